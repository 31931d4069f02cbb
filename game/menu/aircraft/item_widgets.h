// The few things that all screens about equipment are made of: a card for an item or for a place of the aircraft, and a row with
// what an item does.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/aircraft/item_stats.h"
#include "game/menu/aircraft/trait_widgets.h"

namespace game {

class UIElement_ItemCard : public UIElementBase {
public:
    struct Data {
        std::string title, line;
        std::string icon;             // a shape; none where all cards are of one kind
        std::string state = "normal"; // "selected", "locked"
        std::string status = "none";  // "maxed", "upgrade", "promotion": there is something that can be paid
        bool bFitted = false;
        bool bForTokens = false;             // such ones have a colour of their own
        framework::AssetRef picture;         // shown when there is one
        int markIndex = 0, maxMarkIndex = 0; // of those that the item comes in; only one of them is no news
        std::string tip;
        std::string aircraftId;  // whose traits these are
        std::vector<int> traits; // learned ones that make it better, by their place in the aircraft's line
    };
    void SetData(const Data& i_Data);
    EventPort<const std::string&>& onTraitSelectedEvent() { return m_OnTraitSelectedEvent.port(); }
    void Visit(Fields& v) override;

private:
    void ShowTraits(const Data& i_Data);
    void PickTrait(const std::string& i_Id) { m_OnTraitSelectedEvent.Raise(i_Id); }
    std::vector<Ref<UIElement_Aircraft_TraitButton>> m_Traits; // one below the other
    Event<const std::string&> m_OnTraitSelectedEvent;
    Ref<TextLabel> m_Title, m_Line;
    Ref<TextLabel> m_Marks, m_AllMarks; // strokes over each other: those reached, and all
    Ref<AtlasImage> m_Icon;
    Ref<UISwitchController> m_Switch; // layers "default" and "status"
    Ref<SceneObject> m_Fitted, m_ForTokens;
    Ref<framework::UIElement_ABSprite> m_Picture;
    Ref<HoverTip> m_Tip;
};

class UIElement_ItemStat : public UIElementBase {
public:
    void SetData(const ItemStat& i_Now, const ItemStat* i_Then = nullptr); // then: after what could be bought
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    Ref<TextLabel> m_Label, m_Value, m_Gain;
    Ref<Gauge> m_Bar, m_GainBar;
    Ref<UISwitchController> m_Switch; // layer "default": "better", "worse"
};

// A panel around a list becomes as high as the rows need, if there is room. The edge moves that hangs on the panel's opposite side.
void FitPanelToRows(const Ref<Box>& i_Panel, const Ref<ListView>& i_Rows);

} // namespace game
