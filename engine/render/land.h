// The land and the sea of a scene, drawn.
#pragma once

#include "engine/render/land_shape.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"
#include "engine/render/trees.h"

namespace engine {

class Land : public Renderer {
public:
    Ref<LandShape> shape;
    Bounds bounds() const override { return m_Bounds; }
    void Draw(const View& i_View) override;
    void Visit(Fields& v) override;
    static Land* Current();

    // For every shader that wants to know the ground: u_Ground, u_Relief and u_LandSize.
    static void Bind(gl::Program& i_Program);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Build();
    void BuildTiles();
    void BuildRelief();
    void BuildTowns();
    struct Tile {
        int x, z; // its first cell
        Bounds bounds;
        bool bFlat; // no cliff in it
    };
    enum class Ground { Near, Flat, Steep }; // near ground has shadows; each has a program of its own
    void DrawTiles(gl::Program& i_Program, const View& i_View, Ground i_Ground, bool i_bWithShadows) const;
    bool IsFlat(int i_X, int i_Z) const; // the tile that begins there
    struct Square {                      // of a land that goes on for ever, in cells
        int x, z, cells;
        bool bSeen = true;
        float distance = 0;
    };
    void FindFar(const View& i_View);
    void AddFar(const Square& i_Square, const View& i_View);
    bool IsPartOfFar(int i_X, int i_Z) const;
    void DrawFar(const View& i_View) const;

    std::vector<Square> m_Far; // what is drawn as a whole in this picture
    std::vector<Tile> m_Tiles;
    bool m_bFlat = false; // all of them
    gl::Table m_Heights;
    std::vector<std::unique_ptr<Mesh>> m_Towns;
    Trees m_Trees;
    std::unique_ptr<Texture> m_Relief; // slope, the root of the water's depth, and how much the sun reaches
    Vector3 m_ShadedFor;               // the way to the sun
    Bounds m_Bounds;
};

class Sea : public Renderer {
public:
    Color deep{0.02f, 0.18f, 0.31f}, shallow{0.10f, 0.55f, 0.58f};
    Color around;    // what a lake mirrors in place of the lowest sky: the mountains about it,
    float peaks = 0; // which reach so high above the horizon, as a sine; 0: there are none
    Bounds bounds() const override { return {{}, {1e6f, 2, 1e6f}}; }
    void Draw(const View& i_View) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;

private:
    std::unique_ptr<Mesh> m_Mesh;
};

} // namespace engine
