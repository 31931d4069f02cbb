/*
 * Shows a power score with a caption that fits what it belongs to, and explains the score in a
 * popup when the button is clicked. SetData may be called again whenever the values change; it
 * keeps nothing but what it writes into the labels.
 */
#include "game/menu/hangar/power_score.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/economy/hangar/tiers.h"

namespace game {

void UIElement_PowerScore::Visit(Fields& v) {
    v("caption", m_Caption);
    v("score", m_Score);
    v("button", m_Button);
}
void UIElement_PowerScore::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [] {
        CommonPopups::ShowInformationPopupKeysProceed("power_score_title", "power_score_explanation", {});
    });
}
void UIElement_PowerScore::SetData(const Data& i_Data) {
    Bind(m_Score, AppUtils::PrettyPrintValue(int32_t(i_Data.score)));
    switch (i_Data.layout) {
        // Leaves the caption as it is and changes only the number.
        case PowerScoreLayout::None:
            break;
        case PowerScoreLayout::Hangar:
            Bind(m_Caption, QLocalization::Get("power_score_hangar"));
            break;
        case PowerScoreLayout::Plane:
            Bind(m_Caption, QLocalization::Get("power_score_plane"));
            break;
        case PowerScoreLayout::Total:
            Bind(m_Caption, QLocalization::Get("power_score_total"));
            break;
        // The only layout that reads the tier, which goes into the caption as a Roman numeral.
        case PowerScoreLayout::Tier:
            Bind(m_Caption,
                 QLocalization::Format("power_score_tier", AircraftTierUtility::GetTierRomanNumber(i_Data.tier)));
    }
}

} // namespace game

template struct engine::Class<game::UIElement_PowerScore>;
