// Land from a short description: islands with beaches, cliffs and hills, the same on every machine; and the sea around
// it. What flies over it asks the same heights.
#pragma once

#include "engine/objects/asset.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"

#include <vector>

namespace engine {

struct Hill { // raises the land around a point; a negative height makes a bay
    Vector2 center;
    float radius = 500, height = 100, stretch = 1, turn = 0;
    void Visit(Fields& v);
};

class LandShape : public SettingsAsset {
public:
    float size = 8192;       // metres along each side, centred on the origin
    int32_t cells = 512;     // of the grid
    int32_t seed = 1;
    float seaFloor = -60, roughness = 1;
    std::vector<Hill> hills;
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

class Land : public Renderer {
public:
    Ref<LandShape> shape;
    Ref<class Material> surface;
    Bounds bounds() const override;
    void Draw(const View& i_View) override;
    void Visit(Fields& v) override;
    static Land* Current();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Build();
    struct Tile {
        Mesh near, far;
        Bounds bounds;
    };
    std::vector<std::unique_ptr<Tile>> m_Tiles;
    Bounds m_Bounds;
};

class Sea : public Renderer {
public:
    Color deep{0.03f, 0.16f, 0.27f}, shallow{0.16f, 0.55f, 0.55f};
    Bounds bounds() const override { return {{}, {1e6f, 2, 1e6f}}; }
    void Draw(const View& i_View) override;
    void Visit(Fields& v) override;

private:
    std::unique_ptr<Mesh> m_Mesh;
    std::unique_ptr<Texture> m_Heights;
};

} // namespace engine
