/*
 * Puts one skill into its cell and draws the links between cells as plain quads. Show looks the
 * skill up through Drawables and hands the result to the cell's parts; a click raises an event
 * that carries the cell itself, so the listener can ask it for its skill. For the links, SetLines
 * stores the list and marks the image changed, and Fill builds the geometry from what was stored.
 */
#include "game/menu/aircraft/skill_widgets.h"

#include "engine/objects/fields.h"
#include "engine/ui/atlas.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/ladder.h"
#include "game/menu/aircraft/drawables.h"

namespace game {

void UIElement_SkillTree_Node::Visit(Fields& v) {
    v("icon", m_Icon);
    v("picture", m_Picture);
    v("value", m_Value);
    v("price", m_Price);
    v("bar", m_Bar);
    v("switch", m_Switch);
    v("button", m_Button);
}
void UIElement_SkillTree_Node::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSelectedEvent.Raise(*this); });
}
void UIElement_SkillTree_Node::Show(int i_Tier, const std::string& i_SkillId) {
    static constexpr const char* c_States[] = {"locked", "open", "dear", "unlocked", "best"};
    m_SkillId = i_SkillId;
    const UIElement_Drawable::Data data = Drawables::OfSkill(i_Tier, i_SkillId);
    UIElement_Drawable::ShowSign(data, m_Icon, m_Picture);
    // The state's number picks the name, so c_States must keep the order of the enum.
    Bind(m_Switch, "default", c_States[int(data.state)]);
    Bind(m_Value, AircraftTraitsUtility::DisplayValue(data.held / 100));
    Bind(m_Price, std::to_string(data.unlockPrice.amount));
    Bind(m_Bar, Ladder::ShareOf(data.ladder, data.held));
}

void UIElement_SkillTree_Lines::Visit(Fields& v) {
    AtlasImage::Visit(v);
    v("lit", m_Lit);
    v("thickness", m_Thickness);
}
void UIElement_SkillTree_Lines::SetLines(std::vector<Line> i_Lines, float i_Gap) {
    m_Lines = std::move(i_Lines);
    m_Gap = i_Gap;
    MarkChanged();
}
void UIElement_SkillTree_Lines::Fill(Geometry& g) {
    const ShapeSprite& white = Atlas::Shape("white", 1);
    if (!white.bValid) return;
    const Vector4 uv = white.region.uv();
    // One point in the middle of the white shape serves all corners, so its edges can't bleed into
    // a line.
    const float u = (uv.x + uv.z) / 2, v = (uv.y + uv.w) / 2, half = m_Thickness / 2;
    auto box = [&](float x0, float y0, float x1, float y1, const Color& i_Color) {
        // Each box grows by half the thickness on all sides, which also closes the corners where
        // two boxes meet. Sorting the ends lets a line run upwards or downwards.
        g.Quad(std::min(x0, x1) - half, std::min(y0, y1) - half, std::max(x0, x1) + half, std::max(y0, y1) + half, u, v,
               u, v, i_Color);
    };
    for (bool bLit : {false, true}) // the lit ones lie above the others
        for (const Line& line : m_Lines) {
            if (line.bLit != bLit) continue;
            const Color& colour = bLit ? m_Lit : color();
            if (line.from.y == line.to.y) {
                box(line.from.x, line.from.y, line.to.x, line.to.y, colour);
                continue;
            }
            // From (0, 0) to (100, 50) with a gap of 40 the line turns at x = 20: across to 20,
            // down to 50, then across to 100.
            const float bend = line.from.x + 0.5f * m_Gap;
            box(line.from.x, line.from.y, bend, line.from.y, colour);
            box(bend, line.from.y, bend, line.to.y, colour);
            box(bend, line.to.y, line.to.x, line.to.y, colour);
        }
}

} // namespace game

template struct engine::Class<game::UIElement_SkillTree_Node>;
template struct engine::Class<game::UIElement_SkillTree_Lines>;
