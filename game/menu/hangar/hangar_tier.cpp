#include "game/menu/hangar/hangar_tier.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/tiers.h"
#include "game/userdata/hangar/slots.h"

namespace game {

void UIElement_HangarTier::Visit(Fields& v) {
    v("label", m_TierLabel);
}
void UIElement_HangarTier::OnEnabled() {
    m_WhileEnabled.To(GamePlayFab::Get<PUD_Hangar>()->onChangedEvent(), [this](const auto&...) { Refresh(); });
    Refresh();
}
void UIElement_HangarTier::Refresh() {
    const int tier = AircraftTierUtility::GetHangarTier();
    Bind(m_TierLabel, QLocalization::Format("hangar_tier", AircraftTierUtility::GetTierRomanNumber(tier)));
}

} // namespace game

template struct engine::Class<game::UIElement_HangarTier>;
