// The few things that all screens about equipment are made of: a card for an item or for a place of the aircraft, and a row with
// what an item does.
#pragma once

#include "framework/ui/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/aircraft/item_stats.h"

namespace game {

class UIElement_ItemCard : public UIElementBase {
public:
    struct Data {
        std::string title, line;
        std::string state = "normal"; // "selected", "locked"
        bool bMarked = false;         // there is something to do
        bool bFitted = false;
    };
    void SetData(const Data& i_Data);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Title, m_Line;
    Ref<UISwitchController> m_Switch;
    Ref<SceneObject> m_Mark, m_Fitted;
};

class UIElement_ItemStat : public UIElementBase {
public:
    void SetData(const ItemStat& i_Now, const ItemStat* i_Then = nullptr); // then: after what could be bought
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Label, m_Value, m_Gain;
    Ref<Gauge> m_Bar, m_GainBar;
};

} // namespace game
