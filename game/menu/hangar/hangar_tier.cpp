/*
 * Shows the hangar's tier and power score and keeps them current while the element is enabled.
 * Changes to the hangar and newly taken player documents both lead to Refresh, which computes
 * everything anew; disabling ends the listening.
 */
#include "game/menu/hangar/hangar_tier.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/tiers.h"
#include "game/player/application_context.h"
#include "game/userdata/hangar/slots.h"

namespace game {

void UIElement_HangarTier::Visit(Fields& v) {
    v("label", m_TierLabel);
    v("power", m_Power);
}
void UIElement_HangarTier::OnEnabled() {
    m_WhileEnabled.To(GamePlayFab::Get<PUD_Hangar>()->onChangedEvent(), [this](const auto&...) { Refresh(); });
    m_WhileEnabled.To(ApplicationContext::userMain()->onDocumentsTakenEvent(),
                      [this] { Refresh(); }); // an upgrade gives power
    // The events only report later changes, so the first values must be fetched here.
    Refresh();
}
void UIElement_HangarTier::Refresh() {
    const int tier = AircraftTierUtility::GetHangarTier();
    Bind(m_TierLabel, QLocalization::Format("hangar_tier", AircraftTierUtility::GetTierRomanNumber(tier)));
    BindActive(m_Power, PowerScoreUtility::IsShown());
    // The tier is passed as 0 because the hangar layout does not read it.
    if (m_Power) m_Power->SetData({PowerScoreLayout::Hangar, 0, PowerScoreUtility::GetHangarPowerScore()});
}

} // namespace game

template struct engine::Class<game::UIElement_HangarTier>;
