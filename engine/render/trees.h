// Trees that stand near the eye, each where the ground's picture shows it from above. Farther away that picture is enough, so they
// sink into it. What one flies into is the wood itself, which the land lifts; a lone tree stops nobody.
#pragma once

#include "engine/math/vector.h"
#include "engine/render/gl.h"
#include "engine/text/enum.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

class LandShape;
struct View;

struct Tree {
    Vector3 foot;
    float radius, height; // of the crown, and of all
    float shade;          // 0 dark .. 1 bright
    enum Place : uint8_t {
        Alone,
        Wood,
        Hedge
    } stands; // only the top of one in a wood is seen, and no trunk in a hedge
};
std::vector<Tree> TreesIn(const LandShape& i_Land, Vector2 i_From, Vector2 i_To);

class Trees {
public:
    void Draw(const LandShape& i_Land, const View& i_View);
    void Clear() { m_Patches.clear(); }

private:
    struct Patch {
        gl::Buffer buffer;
        std::vector<size_t> ends; // of the indices, when only a part of the trees is drawn
        size_t close = 0;         // how many follow for whoever is near, in place of those
        float lowest = 0, highest = 0;
    };
    struct Near { // a patch that may be seen
        int x, z;
        float distance;
        uint32_t key() const { return uint32_t(z) << 16 | uint32_t(x); }
    };
    static std::vector<Near> FindNear(const LandShape& i_Land, const Vector3& i_Eye);
    void Plant(const LandShape& i_Land, const std::vector<Near>& i_Near);
    void Forget(const std::vector<Near>& i_Near);
    std::unordered_map<uint32_t, std::unique_ptr<Patch>> m_Patches;
};

} // namespace engine
