#include "game/menu/home/offer_preview.h"

#include "engine/objects/fields.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/home_button.h"
#include "game/meta/store/offer_rules.h"

namespace game {

static constexpr const char* c_Button = "offer_preview";

void UIElement_OfferPreview::Visit(Fields& v) {
    v("name", m_Name);
    v("timer", m_Timer);
    v("picture", m_Picture);
    v("button", m_Button);
}
void UIElement_OfferPreview::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (const HomeButton* button = HomeButton::Find(c_Button)) m_OnSelectedEvent.Raise(*button);
    });
}
void UIElement_OfferPreview::Refresh() {
    const HomeButton* button = HomeButton::Find(c_Button);
    const auto offer = button && button->IsOpen() ? OffersUtility::GetPreviewed() : std::nullopt;
    BindActive(this, offer.has_value());
    if (!offer) return;
    Bind(m_Name, button->GetTitle());
    if (m_Name) m_Name->SetColor(offer->color);
    const std::string url = framework::RemoteStaticConf::BuildPath(offer->hangarPreviewUrl);
    if (m_Picture && std::exchange(m_Url, url) != url) m_Picture->Set(url);
    m_Ends = offer->endTime;
    ShowTimeLeft();
}
bool UIElement_OfferPreview::ShowTimeLeft() {
    if (!object().activeSelf()) return true;
    Bind(m_Timer, TimeUtility::GetToFutureFormattedDifference(m_Ends));
    return GameTime::utcNowMain() <= m_Ends;
}

} // namespace game

template struct engine::Class<game::UIElement_OfferPreview>;
