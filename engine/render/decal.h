// A box that paints whatever lies in it: land, sea, roofs, quays, the decks of ships. The depth of what is drawn by then tells where
// it is, so nothing needs a surface of its own for a mark. The object is the box, a cube with sides of 1; as a child of a ship it
// moves with her, and goes when she goes.
//
//   Decal* burn = SceneObject::Make("Burn", ship)->AddComponent<Decal>();
//   burn->material = burnt;                           // its shader includes "decal", all decals of one material are drawn at once
//   burn->transform().SetLocalScale({8, 3, 8});
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "engine/render/material.h"

namespace engine {

struct View;

class Decal : public Component {
public:
    std::shared_ptr<Material> material;      // none: it paints nothing
    Vector4 look;                            // what tells it from the others of its material
    static const std::vector<Decal*>& all(); // enabled ones, in the order in which they are painted
    static void Draw(const View& i_View);    // on whatever is solid, before anything else that is blended

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
