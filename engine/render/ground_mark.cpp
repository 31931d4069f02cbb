/*
 * Shows the mark as one decal box, made when first needed and then moved, switched on and off;
 * each Show writes the place, size and material values anew.
 */
#include "engine/render/ground_mark.h"

#include "engine/objects/scene_object.h"
#include "engine/render/decal.h"

#include <algorithm>

namespace engine {

static Ref<SceneObject>& Rings() {
    static auto* s_Rings = new Ref<SceneObject>;
    return *s_Rings;
}

void GroundMark::Show(const GroundMark& i_Mark) {
    Ref<SceneObject>& rings = Rings();
    if (!rings) {
        rings = SceneObject::Make("GroundMark");
        rings->AddComponent<ZoDecal>()->decalMaterial = std::make_shared<Material>("rings");
    }
    rings->SetActive(true);
    // With a radius of 100 at height 20 and a ceiling of 60, the box is 240 wide and reaches from
    // -90 to 60. A ceiling below that still leaves it 1 high.
    const float reach = i_Mark.outerRadius * 1.2f, // room for the line itself
        low = i_Mark.place.y - i_Mark.outerRadius - 10,
                high = std::max(std::min(i_Mark.place.y + i_Mark.outerRadius + 10, i_Mark.ceiling), low + 1);
    Transform& place = rings->transform();
    place.SetPosition({i_Mark.place.x, (low + high) / 2, i_Mark.place.z});
    place.SetLocalScale({reach * 2, high - low, reach * 2});
    Material& material = *rings->GetComponent<ZoDecal>()->decalMaterial;
    material.Set("_Inner", i_Mark.inner);
    material.Set("_Outer", i_Mark.outer);
    material.Set("_Fill", i_Mark.fill);
    material.Set("_InnerPart", i_Mark.innerRadius / std::max(i_Mark.outerRadius, 0.001f));
    material.Set("_Filled", i_Mark.filled);
}
void GroundMark::Hide() {
    if (Rings()) Rings()->SetActive(false);
}

} // namespace engine
