/*
 * Fills a row with reward cards and shrinks the row to its frame. The cards are copied from a
 * template under the table and kept from one call to the next, so a later, shorter list reuses the
 * first ones and hides the rest. The fitting comes last, since it measures the cards that are
 * active by then.
 */
#include "game/menu/base/reward_cards.h"

#include "engine/objects/fields.h"
#include "engine/ui/tween.h"
#include "game/menu/base/rewards_screen.h"

namespace game {

// Goes back to full scale, arranges, then measures the active children together. The smaller of
// the two ratios wins: in a frame of 600 by 200, cards of 900 by 200 get min(1, 0.67, 1) = 0.67.
// It never enlarges, and without a Visual or with nothing to measure the scale stays at one.
void FitIntoPlace(FlowTable& io_Table) {
    Transform& table = io_Table.transform();
    ScaleTween::Begin(io_Table.object(), 0, Vector3::One());
    UpdateHierarchyAnchors(&table, false); // new ones have their size only then
    io_Table.Reposition();
    Bounds all;
    for (SceneObject* child : io_Table.object().children())
        if (child->activeSelf()) all.Encapsulate(WidgetBounds(table, child->transform()));
    const Visual* place = io_Table.GetComponent<Visual>();
    const Vector3 size = all.size();
    if (place && size.x > 0 && size.y > 0)
        ScaleTween::Begin(
            io_Table.object(), 0,
            Vector3::One() * std::min({1.f, float(place->width()) / size.x, float(place->height()) / size.y}));
}

void UIElement_Rewards::Visit(Fields& v) {
    v("table", m_Table);
    v("reward", m_Template);
}

void UIElement_Rewards::SetRewards(const std::vector<Reward>& i_Rewards, bool i_bOffered, bool i_bFirstLarge) {
    if (!m_Table || !m_Template) return;
    while (m_Shown.size() < i_Rewards.size())
        m_Shown.emplace_back(CopyBelow(m_Template->object(), &m_Table->transform())->GetComponent<UIElement_Reward>());
    for (size_t i = 0; i < m_Shown.size(); ++i) {
        BindActive(m_Shown[i], i < i_Rewards.size());
        if (i < i_Rewards.size()) m_Shown[i]->SetReward(i_Rewards[i], i_bOffered);
    }
    constexpr float c_Large = 1.3f;
    // Set in both cases, because a reused card may still be large from the call before.
    if (!i_Rewards.empty()) m_Shown[0]->transform().SetLocalScale(Vector3::One() * (i_bFirstLarge ? c_Large : 1));
    FitIntoPlace(*m_Table);
}

} // namespace game

template struct engine::Class<game::UIElement_Rewards>;
