/*
 * Fills the home card with the previewed offer's title, colour, picture and countdown. Refresh
 * stores the end time before ShowTimeLeft reads it.
 */
#include "game/menu/home/offer_preview.h"

#include "engine/objects/fields.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/home_button.h"
#include "game/meta/store/offer_rules.h"

namespace game {

void UIElement_OfferPreview::Visit(Fields& v) {
    UIElement_HomeCard::Visit(v);
    v("name", m_Name);
    v("timer", m_Timer);
}
void UIElement_OfferPreview::Refresh() {
    const HomeButton* button = OpenButton();
    // Without the button there is no offer either, so button is not null past the check below.
    const auto offer = button ? OffersUtility::GetPreviewed() : std::nullopt;
    BindActive(this, offer.has_value());
    if (!offer) return;
    Bind(m_Name, button->GetTitle());
    if (m_Name) m_Name->SetColor(offer->color);
    const std::string url = framework::RemoteStaticConf::BuildPath(offer->hangarPreviewUrl);
    ShowPicture(url, DynamicSprite::Build(url));
    m_Ends = offer->endTime;
    ShowTimeLeft();
}
bool UIElement_OfferPreview::ShowTimeLeft() {
    // A hidden card answers true, so it does not report an end that nobody sees.
    if (!object().activeSelf()) return true;
    Bind(m_Timer, TimeUtility::GetToFutureFormattedDifference(m_Ends));
    return GameTime::utcNowMain() <= m_Ends;
}

} // namespace game

template struct engine::Class<game::UIElement_OfferPreview>;
