// A box that paints whatever lies in it: land, sea, roofs, quays, the decks of ships. The depth of what is drawn by then
// tells where it is, so nothing needs a surface of its own for a mark. The object is the box, a cube with sides of 1; as
// a child of a ship it moves with her, and goes when she goes.
//
//   ZoDecal* burn = SceneObject::Make("Burn", ship)->AddComponent<ZoDecal>();
//   burn->decalMaterial = burnt;                      // its shader includes "decal"; all of one material are drawn at once
//   burn->transform().SetLocalScale({8, 3, 8});
//
// Paint lies flat. One that writes normals lets the surface bulge and sink: there the light falls as on a slope, on what
// was painted and on what was there before.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "engine/render/material.h"
#include "engine/text/enum.h"

namespace engine {

struct View;

enum class ZoDecalKind : int32_t {
    Diffuse,          // its shader writes a colour, and how much of the surface that covers
    Normals,          // its shader writes what Relit answers, without paint
    DiffuseAndNormals // the same, with paint
};
ENUM_NAMES(ZoDecalKind)

class ZoDecal : public Component {
public:
    ZoDecalKind decalKind = ZoDecalKind::Diffuse;
    std::shared_ptr<Material> decalMaterial; // none: it paints nothing
    Vector4 look;                            // what tells it from the others of its material

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// All decals that are enabled, in the order in which they became so.
class ZoDecalRendererSystem {
public:
    static ZoDecalRendererSystem& Instance();
    bool RegisterDecal(ZoDecal* i_Decal); // false: it is there already
    bool UnregisterDecal(const ZoDecal* i_Decal);
    bool IsDecalRegistered(const ZoDecal* i_Decal) const;
    ZoDecal* GetDecalByIndex(int i_Index) const; // none beyond the last
    int decalCount() const { return int(m_Decals.size()); }
    int decalCount(ZoDecalKind i_Kind) const;

private:
    std::vector<ZoDecal*> m_Decals;
};

class ZoDecalRenderer {
public:
    // On whatever is solid, before anything else that is blended: first what only paints, then what changes normals.
    static void Draw(const View& i_View);
};

} // namespace engine
