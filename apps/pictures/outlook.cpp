/*
 * Sets up a world under a chosen sky, lets it run for a while, and then renders it from any eye or
 * measures what a frame costs. One camera serves both Draw and Cost, and each points it at a
 * texture of its own before rendering. The land is read through the global current land, so worlds
 * are meant to be built and destroyed one after another. AllOutlooks supplies the pairs of land
 * and sky from which callers build the paths.
 */
#include "apps/pictures/outlook.h"

#include "apps/pictures/sheet.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/match/combat/places/map_render.h"

#include <algorithm>
#include <ctime>
#include <stdexcept>

using namespace engine;

namespace pictures {

Outlook::Outlook(const std::string& i_WorldPath, const std::string& i_Sky) : m_World(Instantiate(i_WorldPath)) {
    // With an empty sky, or a world without these settings, the world keeps the look it came with.
    if (auto* settings = m_World->GetComponent<game::MapRenderSettings>(); settings && !i_Sky.empty()) {
        settings->CacheMapRenderAsset(Assets::Load<Template>(i_Sky));
        settings->ApplyMapRenderSettings();
    }
    // Comes to 24 seconds in coarse steps, run after the sky is applied.
    for (int i = 0; i < 120; ++i) Loop::Frame(0.2); // until smoke has risen
    m_Camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    m_Camera->fieldOfView = 42;
    m_Camera->farPlane = 60000;
}
Outlook::~Outlook() {
    Destroy(m_World);
    Destroy(&m_Camera->object());
    Loop::Frame(0.02);
}

// Ignores the y of the place. Ground below 0 counts as water at 0: a height of 45 over ground at
// -12 gives 45, over ground at 30 it gives 75.
Vector3 Outlook::Over(Vector3 i_Place, float i_Height) const {
    return {i_Place.x, std::max(0.f, land().Height(i_Place.x, i_Place.z)) + i_Height, i_Place.z};
}

std::vector<uint8_t> Outlook::Draw(int i_Width, int i_Height, Vector3 i_From, Vector3 i_Towards) {
    RenderTexture picture(i_Width, i_Height);
    m_Camera->target = &picture;
    m_Camera->transform().SetPose(i_From, Quaternion::LookRotation(i_Towards - i_From));
    Picture::Draw(*m_Camera);
    return FromAbove(picture.Read(), i_Width, i_Height);
}

// Takes the least of six rounds, since other work and first-time loading can only add to a round.
// The clock counts processor time of the whole process, not time on the wall.
double Outlook::Cost() {
    RenderTexture picture(1280, 720);
    m_Camera->target = &picture;
    const Vector3 from = land().seenFrom, towards = land().seenTowards;
    double least = 1e9;
    for (int round = 0; round < 6; ++round) {
        const std::clock_t begin = std::clock();
        for (const Vector3& eye : {from, Over(towards, 150)}) {
            // Aims past the spot by 0.4 of the way to it, so that the second eye, right above the
            // spot, looks ahead and not straight down.
            m_Camera->transform().SetPose(eye, Quaternion::LookRotation(towards + (towards - from) * 0.4f - eye));
            Picture::Draw(*m_Camera);
            picture.Read(); // waits until it is drawn
        }
        // Each round draws two views, hence the half.
        least = std::min(least, double(std::clock() - begin) / CLOCKS_PER_SEC / 2);
    }
    return least;
}

std::vector<std::pair<std::string, std::string>> AllOutlooks(const std::vector<std::string>& i_Wanted) {
    const std::string folder = "packs/maps/"; // of packs/maps/desert/map_desert_noon/map_desert_noon_asset
    // Cuts out the folder after the prefix: in the path above, "desert" lies between position 11
    // and the slash at 17.
    auto landOf = [&](const std::string& i_Path) {
        return i_Path.substr(folder.size(), i_Path.find('/', folder.size()) - folder.size());
    };
    // "desert:noon" needs the land desert and "_noon_" somewhere in the path. The underscores keep
    // a weather from matching inside a longer word.
    auto fits = [&](const std::string& i_Path, const std::string& i_Name) {
        const size_t colon = i_Name.find(':');
        return landOf(i_Path) == i_Name.substr(0, colon) &&
               (colon == std::string::npos || i_Path.find("_" + i_Name.substr(colon + 1) + "_") != std::string::npos);
    };
    const std::vector<std::string> paths = Assets::List(folder, ".xml");
    // Every wanted name must fit something before any result is returned, so a misspelt one stops
    // the run before drawing starts.
    for (const std::string& name : i_Wanted)
        if (std::none_of(paths.begin(), paths.end(), [&](const std::string& path) { return fits(path, name); }))
            throw std::runtime_error("There is no land " + name +
                                     ": see content/maps, and content/packs/maps for its weathers.");
    // Goes through the paths and not the names, so a sky that two names ask for appears once, in
    // the order of the listing.
    std::vector<std::pair<std::string, std::string>> all;
    for (const std::string& path : paths)
        if (i_Wanted.empty() ||
            std::any_of(i_Wanted.begin(), i_Wanted.end(), [&](const std::string& name) { return fits(path, name); }))
            all.emplace_back(landOf(path), path);
    return all;
}

} // namespace pictures
