/*
 * Makes one switch for each consumable kind by copying a template, then keeps its count, its state
 * and its tooltip up to date. A click on a switch either turns the kind on or off or shows why
 * that cannot be done; after a change the switch raises its event and the bar refreshes all of
 * them. News from ConsumablesUtility takes another way: the bar first turns off every kind with
 * none left, then refreshes. A switch needs Init before its first Refresh, which uses m_Kind
 * unchecked.
 */
#include "game/menu/home/consumables_bar.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/market_utility.h"
#include "game/publisher/tamblor.h"

namespace game {

void UIElement_Loadout_Consumable::Visit(Fields& v) {
    v("button", m_Button);
    v("icon", m_Icon);
    v("amount", m_Amount);
    v("switch", m_Switch);
    v("tooltip", m_Tooltip);
}
void UIElement_Loadout_Consumable::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_Loadout_Consumable::OnClick);
}

void UIElement_Loadout_Consumable::Refresh(const FeatureState& i_Feature) {
    const int count = ConsumablesUtility::GetCount(*m_Kind);
    const bool bActive = i_Feature.IsUnlocked() && ConsumablesUtility::IsActive(*m_Kind);
    m_bRunOut = i_Feature.IsUnlocked() && ConsumablesUtility::CanBeActivatedWithCurrentHangar(*m_Kind) && count < 1;
    // The first reason that applies wins: the locked feature, then the hangar, then the empty
    // stock. With the feature unlocked, a hangar that fits and a count of 0, m_bRunOut is true and
    // the text is the one about buying.
    m_WhyNot = !i_Feature.IsUnlocked() ? i_Feature.BuildUnlockConditionText(Feature::Consumables)
               : !ConsumablesUtility::CanBeActivatedWithCurrentHangar(*m_Kind)
                   ? QLocalization::Get(m_Kind->key + std::string("_cannot_be_activated_hangar_tooltip"))
               : m_bRunOut ? QLocalization::Get(m_Kind->key + std::string("_buy_tooltip"))
                           : "";
    if (m_Icon) m_Icon->SetShape("icon " + std::string(m_Kind->sign));
    Bind(m_Amount, "x" + std::to_string(count));
    // Being active outranks any reason against it: an active kind with a count of 0 still reads
    // "on", and OnClick still lets the player turn it off.
    Bind(m_Switch, "default", bActive ? "on" : m_WhyNot.empty() ? "off" : "unavailable");
    std::string text = ConsumablesUtility::GetName(*m_Kind) + "\n" + ConsumablesUtility::GetInfo(*m_Kind);
    if (!m_WhyNot.empty()) text += "\n" + m_WhyNot;
    if (m_Tooltip) m_Tooltip->SetText(std::move(text));
}

void UIElement_Loadout_Consumable::OnClick() {
    if (!m_Kind) return;
    const bool bActive = ConsumablesUtility::IsActive(*m_Kind);
    if (!bActive && !m_WhyNot.empty()) {
        TooltipUtility::What why = ConsumablesUtility::GetName(*m_Kind) + "\n" + m_WhyNot;
        static constexpr const char* c_Page = "consumables";
        // The button to the market is offered only for an empty stock, since buying would not help
        // against a locked feature or an unsuitable hangar.
        if (m_bRunOut && MarketUtility::IsOpen(c_Page))
            why.rows.push_back(TooltipElementConfiguration::GreenButton(QLocalization::Get("missing_get_more"), [] {
                MarketUtility::Show(c_Page, UiClickWindow::Consumables);
            }));
        return TooltipUtility::ShowTooltip(this, why, TooltipPosition::Top, 0, false);
    }
    ConsumablesUtility::SetActive(*m_Kind, !bActive);
    m_OnSwitchedEvent.Raise();
}

void UIElement_ConsumablesBar::Visit(Fields& v) {
    v("consumable", m_Template);
    v("table", m_Table);
}
void UIElement_ConsumablesBar::OnEnabled() {
    for (const ConsumableKind& kind : ConsumableKind::All()) {
        // Tested before each copy, so enabling the bar a second time makes no further switches:
        // m_Shown outlives the disabling.
        if (m_Shown.size() == ConsumableKind::All().size() || !m_Template || !m_Table) break;
        SceneObject* made = CopyBelow(m_Template->object(), &m_Table->transform());
        // Init keeps the address of the kind, which is why the loop goes by reference.
        m_Shown.emplace_back(made->GetComponent<UIElement_Loadout_Consumable>())->Init(kind);
        made->SetActive(true);
    }
    // OnDisabled stops these listeners, so each enabling must connect the old switches again as
    // well.
    for (const auto& shown : m_Shown)
        m_WhileEnabled.To(shown, &UIElement_Loadout_Consumable::onSwitchedEvent, this,
                          &UIElement_ConsumablesBar::Refresh);
    m_WhileEnabled.To(ConsumablesUtility::onConsumablesChangedEvent(),
                      [this](const auto&...) { OnConsumablesChanged(); });
    Refresh();
}
void UIElement_ConsumablesBar::Refresh() {
    const FeatureState feature = FeaturesFlagsUtility::ComputeState(Feature::Consumables);
    for (const auto& shown : m_Shown) {
        // A feature that is visible but still locked keeps its switches on show, and they tell
        // what unlocks it.
        BindActive(shown, feature.IsVisible());
        shown->Refresh(feature);
    }
    Reposition(m_Table);
}
// What has run out is chosen no longer, also not for later.
void UIElement_ConsumablesBar::OnConsumablesChanged() {
    ConsumablesUtility::SetupConsumablesModule();
    for (const ConsumableKind& kind : ConsumableKind::All())
        if (ConsumablesUtility::GetCount(kind) < 1) ConsumablesUtility::SetActive(kind, false);
    Refresh();
}

static const HomeButton s_Consumables(
    {.name = "consumables", .icon = "icon boost", .place = HomePlace::Elsewhere, .features = {Feature::Consumables}});

} // namespace game

template struct engine::Class<game::UIElement_Loadout_Consumable>;
template struct engine::Class<game::UIElement_ConsumablesBar>;
