// Home: the card of an offer whose maker gave it a picture for this place. Where it leads is the home button "offer_preview" of the
// market.
#pragma once

#include "game/menu/home/home_card.h"

namespace game {

class UIElement_OfferPreview : public UIElement_HomeCard {
public:
    UIElement_OfferPreview() : UIElement_HomeCard("offer_preview") {}
    void Refresh() override;
    bool ShowTimeLeft(); // false: its time is over
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Name, m_Timer;
    DateTime m_Ends;
};

} // namespace game
