/*
 * Shows rewards as copies of a template in a table, and shrinks the table when they are wider than
 * its place. Copies are kept for the next call and hidden when there are fewer rewards.
 */
#include "game/menu/events/reward_chips.h"

#include "engine/objects/fields.h"
#include "game/menu/home/rewards_screen.h"

namespace game {

void UIElement_Rewards::Visit(Fields& v) {
    v("table", m_Table);
    v("reward", m_Template);
}

void UIElement_Rewards::SetRewards(const std::vector<Reward>& i_Rewards) {
    if (!m_Table || !m_Template) return;
    while (m_Shown.size() < i_Rewards.size())
        m_Shown.emplace_back(CopyBelow(m_Template->object(), &m_Table->transform())->GetComponent<UIElement_Reward>());
    Bounds all;
    for (size_t i = 0; i < m_Shown.size(); ++i) {
        BindActive(m_Shown[i], i < i_Rewards.size());
        if (i < i_Rewards.size()) m_Shown[i]->SetReward(i_Rewards[i]);
    }
    // Back to full size first, or the shrinking for an earlier, longer list would remain.
    m_Table->transform().SetLocalScale(Vector3::One());
    m_Table->Reposition();
    for (const auto& shown : m_Shown)
        if (shown->object().activeSelf()) all.Encapsulate(WidgetBounds(m_Table->transform(), shown->transform()));
    const Visual* place = m_Table->GetComponent<Visual>();
    // Only ever shrinks: 500 units of rewards in a place of 400 give a scale of 0.8, while 300
    // stay at 1.
    if (place && all.size().x > float(place->width()))
        m_Table->transform().SetLocalScale(Vector3::One() * (float(place->width()) / all.size().x));
}

} // namespace game

template struct engine::Class<game::UIElement_Rewards>;
