// Home: the sign that shows what VIP days bring, where a host wants it. What stands on it is the home button "vip" of the market.
#pragma once

#include "game/menu/home/home_card.h"

namespace game {

class UIElement_VipPreview : public UIElement_HomeCard {
public:
    UIElement_VipPreview() : UIElement_HomeCard("vip") {}
    void Refresh() override;
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Title, m_Benefits;
};

} // namespace game
