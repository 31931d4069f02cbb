#include "game/menu/aircraft/item_widgets.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"

#include <cmath>

namespace game {

void UIElement_ItemCard::Visit(Fields& v) {
    v("title", m_Title);
    v("line", m_Line);
    v("switch", m_Switch);
    v("mark", m_Mark);
    v("fitted", m_Fitted);
}
void UIElement_ItemCard::SetData(const Data& i_Data) {
    Bind(m_Title, i_Data.title);
    Bind(m_Line, i_Data.line);
    Bind(m_Switch, "default", i_Data.state);
    BindActive(m_Mark, i_Data.bMarked);
    BindActive(m_Fitted, i_Data.bFitted);
}

void UIElement_ItemStat::Visit(Fields& v) {
    v("label", m_Label);
    v("value", m_Value);
    v("gain", m_Gain);
    v("bar", m_Bar);
    v("gainBar", m_GainBar);
}
void UIElement_ItemStat::SetData(const ItemStat& i_Now, const ItemStat* i_Then) {
    const float gain = i_Then ? i_Then->value - i_Now.value : 0;
    const bool bChanges = std::abs(gain) >= 0.05f;
    Bind(m_Label, i_Now.label);
    Bind(m_Value, i_Now.text);
    Bind(m_Gain, bChanges ? Format("{0}{1:0.#}", gain > 0 ? "+" : "", gain) : "");
    Bind(m_Bar, bChanges ? std::min(i_Now.part, i_Then->part) : i_Now.part);
    Bind(m_GainBar, bChanges ? std::max(i_Now.part, i_Then->part) : 0);
}

} // namespace game

template struct engine::Class<game::UIElement_ItemCard>;
template struct engine::Class<game::UIElement_ItemStat>;
