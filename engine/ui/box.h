// Rectangles of the interface. Each of the four edges may be tied to another transform: to a part of its rectangle, plus
// some units. Units are pixels of the virtual screen; y grows upwards.
//
//   <TextLabel left="0 20" right="1 -20" top="1 -10"/>      20 units inside the parent's left and right edge
//   <TextLabel left="1 8" leftTo="Icon"/>                   8 units right of the icon
//
// Updates take effect before they return: sizes are read right after them.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/transform.h"
#include "engine/text/enum.h"

#include <array>
#include <string>

namespace engine {

class Box;
class Pane;
class Stage;

struct AnchorPlace {
    float relative = 0;
    int32_t absolute = 0;
    bool bSet = false;
    friend std::string ToText(const AnchorPlace& a);
    friend bool FromText(std::string_view i_Text, AnchorPlace& o_Value); // "relative absolute"; "none"
};
struct Anchor : AnchorPlace {
    Ref<Transform> target; // none: the parent, when the place is set
    Ref<Box> rect;         // the target's, found when it is needed
    bool IsHeld() const { return bSet || target; }
};

enum class AnchorUpdate : int32_t { OnEnable, EveryFrame, OnStart };
ENUM_NAMES(AnchorUpdate)

class Box : public Component {
public:
    Anchor leftAnchor, rightAnchor, bottomAnchor, topAnchor;
    void SetAnchorUpdate(AnchorUpdate i_Mode);

    // Bottom left, top left, top right, bottom right.
    virtual std::array<Vector3, 4> localCorners() const = 0;
    std::array<Vector3, 4> worldCorners() const;
    Vector2 size() const;
    virtual void SetRect(float i_X, float i_Y, float i_Width, float i_Height) = 0; // in the parent's space

    bool IsAnchored() const;
    void UpdateAnchors();
    void ResetAnchors(); // forgets cached targets
    void ResetAndUpdateAnchors() {
        ResetAnchors();
        UpdateAnchors();
    }
    void Move(float i_X, float i_Y); // and its anchors' offsets along

    virtual float alpha() const = 0;
    virtual void SetAlpha(float i_Alpha) = 0;
    float finalAlpha() const; // own transparency times that of all above it
    float alphaAbove() const;
    Box* above() const;           // the nearest around this one
    virtual Pane* pane() const;   // the nearest at or above it
    virtual Stage* stage() const; // the root that it stands on; the first one of all when it stands on none
    float pixelScale() const;     // screen pixels a unit

    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnStart() override;
    void OnDisabled() override;
    void OnParentChanged() override;
    bool HasAwakeBelow() const; // it came late: what lies below was awake before it

    // Everything that a final transparency was worked out from may have changed since this number grew.
    static inline uint32_t s_Alphas = 1;

private:
    AnchorUpdate m_AnchorUpdate = AnchorUpdate::OnEnable;
    const Box* TargetOf(const Anchor& i_Anchor, const Transform*& o_Target) const;
    static inline uint32_t s_Families = 1;
    mutable uint32_t m_SeenAlphas = 0, m_SeenFamilies = 0;
    mutable float m_FinalAlpha = 1;
    mutable Ref<Box> m_Above;
};

// Over a whole hierarchy, parents before children. All sizes are right when it returns, also of what was shown in this
// frame only. A handler of a resize may start another walk.
void UpdateHierarchyAnchors(Transform* i_From, bool i_bReset);

// What is put below a widget is drawn and touched with it, so it moves to the same layer: a popup lies on another one than
// the screens behind its blur. Parts that lie on a layer of their own, such as models, stay there.
void PutBelow(SceneObject& i_Widget, Transform* i_Parent, bool i_bKeepWorldPlace);
SceneObject* CopyBelow(const SceneObject& i_Original, Transform* i_Parent); // silent until it is activated

enum class Pivot : int32_t { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(Pivot)
Vector2 PivotOffset(Pivot i_Pivot); // 0..1 from the bottom left

} // namespace engine
