/*
 * Shows a list of rewards on a screen of its own and calls back once the button is pressed.
 * ShowRewards stores the rewards and the callback, fills the table with copies of a template
 * widget and then shows the screen; the button is listened to from ContentDidAppear on. The widget
 * takes a reward with a fixed amount or one with a range, and both ways end in SetData.
 */
#include "game/menu/home/rewards_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/ui/ui_manager.h"
#include "game/common/formats.h"
#include "game/meta/chests.h"
#include "game/meta/reward_display.h"

namespace game {

// Names the state for the widget's switch. Random and specific cards share one, and so do the two
// sorts of blueprints; a type or currency without a case of its own becomes "other".
static const char* KindOf(const UIReward& i_Reward) {
    switch (i_Reward.type) {
        case Reward::Type::Currency:
            return i_Reward.id == "vcs"                              ? "silver"
                   : i_Reward.id == "vcp"                            ? "gold"
                   : i_Reward.id == ChestsUtility::c_VoucherCurrency ? "voucher"
                                                                     : "other";
        case Reward::Type::Consumable:
            return "consumable";
        case Reward::Type::RandomAircraftCards:
        case Reward::Type::SpecificAircraftCard:
            return "cards";
        case Reward::Type::RandomAircraftBlueprints:
        case Reward::Type::SpecificAircraftBlueprint:
            return "blueprints";
        case Reward::Type::Chest:
            return "chest";
        default:
            return "other";
    }
}

void UIElement_Reward::Visit(Fields& v) {
    v("switch", m_Switch);
    v("amount", m_Amount);
    v("name", m_Name);
    v("tooltip", m_Tooltip);
}
void UIElement_Reward::SetReward(const Reward& i_Reward) {
    const UIReward shown(i_Reward);
    SetData(KindOf(shown), "+" + AppUtils::PrintAmount(i_Reward.amount), RewardDisplay::GetName(shown));
    if (m_Tooltip) m_Tooltip->SetText(RewardDisplay::GetTooltip(shown));
}
void UIElement_Reward::SetPossibleReward(const UIReward& i_Reward) {
    SetData(KindOf(i_Reward), RewardDisplay::PrettifyAmount(i_Reward.minAmount, i_Reward.maxAmount),
            RewardDisplay::GetName(i_Reward));
    if (m_Tooltip) m_Tooltip->SetText(RewardDisplay::GetTooltip(i_Reward));
}
void UIElement_Reward::SetData(const char* i_Kind, const std::string& i_Amount, const std::string& i_Name) {
    Bind(m_Switch, "default", i_Kind);
    Bind(m_Amount, i_Amount);
    // Makes the first letter a capital: "gold" becomes "Gold". The std::min is for the empty name,
    // where substr(1) would throw.
    Bind(m_Name, ToUpper(i_Name.substr(0, 1)) + i_Name.substr(std::min<size_t>(i_Name.size(), 1)));
}

void UIContent_Rewards::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("table", m_Table);
    v("reward", m_Template);
    v("button", m_Button);
}

void UIContent_Rewards::ShowRewards(const std::string& i_Title, std::vector<Reward> i_Rewards,
                                    std::function<void()> i_OnDone) {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Rewards>();
    // Whoever waits for the callback would be stuck if it were dropped here, so it is called at
    // once.
    if (!screen || i_Rewards.empty()) return i_OnDone ? i_OnDone() : void(); // theirs all the same
    UIBinder::Bind(screen->m_Title, i_Title);
    screen->m_Rewards = std::move(i_Rewards);
    screen->m_OnDone = std::move(i_OnDone);
    screen->Fill();
    screen->Show();
}

void UIContent_Rewards::Fill() {
    // The screen can be filled more than once, so the copies of the last time go first.
    for (const auto& shown : m_Shown) Destroy(shown);
    m_Shown.clear();
    if (!m_Template || !m_Table) return;
    for (const Reward& reward : m_Rewards) {
        SceneObject* made = CopyBelow(m_Template->object(), &m_Table->transform());
        // Switched on here, so the template itself may stay hidden.
        made->SetActive(true);
        made->GetComponent<UIElement_Reward>()->SetReward(reward);
        m_Shown.emplace_back(made);
    }
    m_Table->Reposition();
}

void UIContent_Rewards::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        Hide();
        // The callback is taken out of the member before it runs. A second press finds nothing to
        // call, and a callback that opens this screen again can store a new one without losing it.
        if (auto done = std::exchange(m_OnDone, nullptr)) done();
    });
}

} // namespace game

template struct engine::Class<game::UIElement_Reward>;
template struct engine::Class<game::UIContent_Rewards>;
