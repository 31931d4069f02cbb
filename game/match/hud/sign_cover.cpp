/*
 * Keeps a list of the enabled covers and computes where a sign has to go so that a cover does not
 * lie over it.
 */
#include "game/match/hud/sign_cover.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace game {

static std::vector<SignCover*> s_Covers;

const std::vector<SignCover*>& SignCover::All() {
    // This is the live list: enabling or disabling a cover while walking through it breaks the
    // loop.
    return s_Covers;
}
void SignCover::OnEnabled() {
    s_Covers.push_back(this);
}
void SignCover::OnDisabled() {
    std::erase(s_Covers, this);
}
void SignCover::Visit(Fields& v) {
    v("hides", m_bHides);
}
Rect SignCover::In(const Transform& i_Page) const {
    const Box* box = GetComponent<Box>();
    if (!box) return {};
    const auto corners = box->worldCorners();
    // Two opposite corners suffice as long as the box is not turned against the page.
    const Vector3 low = i_Page.InverseTransformPoint(corners[0]);
    const Vector3 high = i_Page.InverseTransformPoint(corners[2]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
Vector2 SignCover::MoveOut(const Rect& i_Cover, Vector2 i_Place, float i_Margin) {
    const Rect grown{i_Cover.x - i_Margin, i_Cover.y - i_Margin, i_Cover.width + 2 * i_Margin,
                     i_Cover.height + 2 * i_Margin};
    if (!grown.Contains(i_Place)) return i_Place;
    float part = 0; // of the way from the middle
    auto leave = [&](float i_At, float i_Low, float i_High) {
        if (i_At > 0 && i_Low > 0) part = std::max(part, i_Low / i_At);
        if (i_At < 0 && i_High < 0) part = std::max(part, i_High / i_At);
    };
    leave(i_Place.x, grown.x, grown.xMax());
    leave(i_Place.y, grown.y, grown.yMax());
    // The place slides towards the page's middle up to the first edge: in a grown cover from (90,
    // 40) to (210, 160), (150, 100) gets max(0.6, 0.4) and lands on (90, 60).
    return i_Place * part;
}

} // namespace game

template struct engine::Class<game::SignCover>;
