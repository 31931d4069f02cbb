// Land from a short description: islands with beaches, cliffs, hills and towns, the same on every machine. What flies
// over it asks the same heights that are drawn.
#pragma once

#include "engine/objects/asset.h"
#include "engine/render/texture.h"

#include <vector>

namespace engine {

// Which way something lies, worked out once: a land asks it millions of times.
struct Heading {
    float cos = 1, sin = 0;
    void Set(float i_Degrees);
    Vector2 Turn(Vector2 i_Way) const { return {i_Way.x * cos - i_Way.y * sin, i_Way.x * sin + i_Way.y * cos}; }
};
struct Hill { // raises the land around a point; a negative height makes a bay
    Vector2 center;
    float radius = 500, height = 100, stretch = 1, turn = 0; // longer along x, turned clockwise
    Heading heading;                                         // of the turn, set when the land is loaded
    void Visit(Fields& v);
    float Distance(float i_X, float i_Z) const; // 0 in the middle, 1 at the rim
};
struct Runway { // level ground
    Vector2 center;
    float length = 900, width = 40, turn = 0, height = 20; // a length along z, turned clockwise
    Heading heading;
    void Visit(Fields& v);
    Vector2 Local(float i_X, float i_Z) const; // across and along it
};
struct Town {
    Vector2 center;
    float radius = 200, turn = 0, density = 0.7f;
    bool bWalls = false;
    void Visit(Fields& v);
};

class LandShape : public SettingsAsset {
public:
    float size = 8192;   // metres along each side, centred on the origin
    int32_t cells = 512; // of the grid
    int32_t seed = 1;
    float seaFloor = -60, roughness = 1;
    std::vector<Hill> hills, cliffs; // a cliff lifts what is land already
    std::vector<Runway> runways;
    std::vector<Town> towns;
    Ref<Texture> colors; // the ground from above, computed by build/pictures
    void Visit(Fields& v) override;
    void OnLoaded() override;

    float Height(float i_X, float i_Z) const; // the grid's, straight between its points
    Vector3 Normal(float i_X, float i_Z) const;
    const std::vector<float>& heights() const { return m_Heights; } // (cells + 1)², row by row along x
    float cell() const { return size / float(cells); }
    float lowest() const { return m_Lowest; }
    float highest() const { return m_Highest; }

private:
    float Compute(float i_X, float i_Z) const;
    std::vector<float> m_Heights;
    float m_Lowest = 0, m_Highest = 0;
};

struct House {
    Vector3 place; // on the ground
    Vector3 size;
    float turn = 0;
    Color color;
    enum Kind : int32_t { Plain, Dome, Tower, Wall } kind = Plain;
};
std::vector<House> BuildTown(const LandShape& i_Land, const Town& i_Town);

} // namespace engine
