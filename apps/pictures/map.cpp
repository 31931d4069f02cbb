/*
 * Renders finished lands to JPEG files, either as one picture or as sheets of small pictures to
 * compare. Each function builds an Outlook for a world, asks it for pixels from chosen eyes, and
 * hands them to a Sheet or straight to the JPEG writer. The Outlook is made inside the loop, so
 * one land is torn down before the next is built. The size of a Sheet is fixed before the first
 * picture, so its count must match the Add calls that follow.
 */
#include "apps/pictures/outlook.h"
#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"

#include <stb_image_write.h>

#include <algorithm>
#include <cstdio>
#include <stdexcept>

using namespace engine;

namespace pictures {

void DrawMap(const std::string& i_WorldPath, const std::string& i_Path) {
    Outlook outlook(i_WorldPath);
    const LandShape& land = outlook.land();
    const std::vector<uint8_t> pixels = outlook.Draw(1280, 720, land.seenFrom, land.seenTowards);
    stbi_write_jpg(i_Path.c_str(), 1280, 720, 3, pixels.data(), 80);
}

void DrawSheets(const std::string& i_Folder, const std::vector<std::string>& i_Lands) {
    const auto views = AllOutlooks(i_Lands);
    // The temporary Outlook is gone at the end of this line, so Malta is measured alone and before
    // the others.
    const double malta = Outlook("maps/malta-small/world").Cost();
    // The low sheet gets two pictures for each view, the other two sheets one.
    Sheet air(int(views.size())), sight(int(views.size())), low(int(views.size()) * 2);
    for (const auto& [name, sky] : views) {
        Outlook outlook("maps/" + name + "/world", sky);
        const LandShape& land = outlook.land();
        const Vector3 from = land.seenFrom, towards = land.seenTowards, way = (towards - from).normalized();
        auto draw = [&](Vector3 i_From, Vector3 i_Towards) {
            return outlook.Draw(Sheet::c_Width, Sheet::c_Height, i_From, i_Towards);
        };
        air.Add(draw(from, towards));
        // The eye hangs 900 above the spot and looks at most 60 to the side of it, so the view is
        // under 4 degrees off the vertical. The small shift along the way keeps a heading in the
        // direction.
        sight.Add(draw(outlook.Over(towards, 900), outlook.Over(towards, 0) + Vector3(way.x, 0, way.z) * 60));
        // Both are level and at right angles to each other. They are not normalized again, so a
        // steeper way shortens the distances below.
        const Vector3 flat(way.x, 0, way.z), side(way.z, 0, -way.x);
        low.Add(draw(outlook.Over(towards - flat * 500, 45), outlook.Over(towards + flat * 900, 30)));
        low.Add(draw(outlook.Over(towards + flat * 700 + side * 600, 120), outlook.Over(towards, 0)));
        const double cost = outlook.Cost();
        std::printf("%-30s a frame costs %.2f times one over Malta, %.0f ms of one processor\n",
                    sky.c_str() + sky.rfind('/') + 1, cost / malta, cost * 1000);
    }
    air.Save(i_Folder + "/air.jpg");
    sight.Save(i_Folder + "/bomb_sight.jpg");
    low.Save(i_Folder + "/low.jpg");
}

void DrawView(const std::string& i_Path, const std::string& i_Land, const std::vector<std::string>& i_Places) {
    std::vector<Vector3> places;
    // The third number goes into y, which here is a height over the ground: "-300,200,60" gives x
    // -300, z 200, y 60. Text that does not parse is dropped, and the comparison of the counts
    // below then catches it.
    for (const std::string& text : i_Places)
        if (Vector3 p; std::sscanf(text.c_str(), "%f,%f,%f", &p.x, &p.z, &p.y) == 3) places.push_back(p);
    if (places.size() < 2 || places.size() != i_Places.size())
        throw std::runtime_error("Each view needs two places, as in -300,200,60 0,450,10.");
    // Throws if nothing fits, so the first entry exists. If a land is given without a weather, the
    // first one listed is taken.
    const auto found = AllOutlooks({i_Land});
    Outlook outlook("maps/" + found[0].first + "/world", found[0].second);
    Sheet sheet(int(places.size()) / 2, 2, 960, 540);
    for (size_t i = 1; i < places.size(); i += 2) {
        const Vector3 from = outlook.Over(places[i - 1], places[i - 1].y),
                      towards = outlook.Over(places[i], places[i].y);
        sheet.Add(outlook.Draw(960, 540, from, towards));
        // Prints heights after Over has added the ground, so they are world coordinates and not
        // the heights that were typed.
        std::printf("seenFrom=\"%.0f %.0f %.0f\" seenTowards=\"%.0f %.0f %.0f\"\n", from.x, from.y, from.z, towards.x,
                    towards.y, towards.z); // for its description
    }
    sheet.Save(i_Path);
}

// Low over all that the land has, one place after the other, and out to where it ends.
void DrawTours(const std::string& i_Folder, const std::vector<std::string>& i_Lands) {
    for (const auto& [name, sky] : AllOutlooks(i_Lands)) {
        Outlook outlook("maps/" + name + "/world", sky);
        const LandShape& land = outlook.land();
        std::vector<Vector3> places{land.seenTowards};
        // Centers are flat, so their y becomes the z of the world. The height stays 0 because Over
        // looks up the ground later.
        for (const Town& town : land.towns) places.emplace_back(town.center.x, 0, town.center.y);
        for (const Runway& runway : land.runways) places.emplace_back(runway.center.x, 0, runway.center.y);
        for (const Clearing& clearing : land.clearings) places.emplace_back(clearing.center.x, 0, clearing.center.y);
        for (Vector2 edge : {Vector2(0, 1), Vector2(1, 0), Vector2(0, -1), Vector2(-1, 0)}) // as far as one may fly
            places.emplace_back(edge.x * 6900, 0, edge.y * 6900);
        Sheet sheet(int(places.size()) * 2);
        Vector3 from = land.seenFrom;
        for (const Vector3& place : places) {
            const Vector3 way = Vector3(place.x - from.x, 0, place.z - from.z).normalized();
            for (float away : {420.f, 130.f}) {
                // The eye stands higher the farther away it is: 420 gives 64.4 over the ground,
                // 130 gives 29.6.
                Vector3 eye = outlook.Over(place - way * away, away * 0.12f + 14);
                // Checks the ground every 20 between the place and the eye, and lifts the eye to
                // at least 12 above the highest of these points.
                for (float ahead = 20; ahead < away; ahead += 20) // over whatever stands in the way
                    eye.y = std::max(eye.y, outlook.Over(place - way * ahead, 12).y);
                sheet.Add(outlook.Draw(Sheet::c_Width, Sheet::c_Height, eye, outlook.Over(place + way * 60, 8)));
            }
            // The next place is approached from this one, so the order of the list decides the
            // direction of each view.
            from = place;
        }
        // A path ending in map_desert_noon_asset becomes map_desert_noon.jpg: the folders go, then
        // everything from the last underscore.
        std::string file = sky.substr(sky.rfind('/') + 1);
        sheet.Save(i_Folder + "/" + file.substr(0, file.rfind('_')) + ".jpg");
    }
}

} // namespace pictures
