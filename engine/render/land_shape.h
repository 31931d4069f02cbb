// Land from a short description: islands with beaches, cliffs, hills and towns, or a plain with a river, the same on every
// machine. What flies over it asks the same heights that are drawn.
//
// Water lies at the height 0 everywhere: a lake in the mountains is carved down to it, and the land rises around it.
#pragma once

#include "engine/objects/asset.h"
#include "engine/render/ground_look.h"
#include "engine/render/land_forms.h"
#include "engine/render/texture.h"
#include "engine/render/town.h"

#include <optional>
#include <vector>

namespace engine {

enum class LandEdge : int32_t {
    Sea,
    Land
}; // what lies beyond the grid: open water, or the same land once more, mirrored
ENUM_NAMES(LandEdge, {LandEdge::Sea, "sea"}, {LandEdge::Land, "land"})

class LandShape : public SettingsAsset {
public:
    float size = 8192;   // metres along each side, centred on the origin
    int32_t cells = 512; // of the grid
    int32_t seed = 1;
    LandEdge edge = LandEdge::Sea;
    float fine = 1;       // how much farther than elsewhere its small forms are drawn: those of floes would close up
    float seaFloor = -60; // no water is deeper
    std::optional<float> plain; // what lies where no hill is; the floor of the sea when nothing is said
    float roughness = 1;
    float crests = 0; // how much of a hill is ridges and the valleys between them: 0.7 are high mountains
    float terraces = 0.5f, beaches = 1; // how strongly slopes are stepped, and how flat it is at the water
    std::vector<Hill> hills, cliffs;    // a cliff lifts what is land already
    std::vector<Mesa> mesas;
    Dunes dunes;
    Floes floes;
    std::vector<Course> courses;
    Woods woods;
    std::vector<Clearing> clearings;
    std::vector<Runway> runways;
    std::vector<Town> towns;
    GroundLook ground;   // from which it is painted
    Ref<Texture> colors; // or a picture that build/pictures made of it before
    Vector3 seenFrom{-2600, 620, -3900}, seenTowards{-260, 0, 500}; // for its picture
    void Visit(Fields& v) override;
    void OnLoaded() override;

    float Height(float i_X, float i_Z) const; // the grid's, straight between its points
    Vector3 Normal(float i_X, float i_Z) const;
    float Wood(float i_X, float i_Z) const; // 0 open land .. 1 trees, whose height is in that of the land
    Texture& picture() const;               // the ground from above
    const std::vector<float>& heights() const { return m_Heights; } // (cells + 1)², row by row along x
    float cell() const { return size / float(cells); }
    float lowest() const { return m_Lowest; }
    float highest() const { return m_Highest; }
    float beneath() const { return plain ? std::max(*plain, seaFloor) : seaFloor; }

private:
    float Hills(float i_X, float i_Z) const;
    float Ground(float i_X, float i_Z) const; // before anything was built
    float Compute(float i_X, float i_Z) const;
    void PlantWoods();
    float TreesAt(int i_X, int i_Z) const;
    size_t Index(int i_X, int i_Z) const { return size_t(i_Z) * size_t(cells + 1) + size_t(i_X); }
    float Inside(float i_Place) const; // a place beyond the edge, folded back
    std::vector<float> m_Heights;
    std::vector<uint8_t> m_Woods; // empty where there are none
    float m_Lowest = 0, m_Highest = 0;
    mutable std::unique_ptr<Texture> m_Painted; // the last one: it ends before what it reads
};

} // namespace engine
