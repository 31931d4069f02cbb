// This screen shows what fits in one place of an aircraft: the items at the left, what the chosen one does and costs at
// the right. Several levels can be bought at once, and the bars show what they bring before anything is paid.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/ui_switch.h"
#include "game/common/namespace.h"
#include "game/economy/hangar/item_lines.h"
#include "game/requests/request.h"

namespace game {

class UIElement_LevelSteps;

class UIContent_AircraftEquipment : public UIContent_Screen {
public:
    void SetData(const std::string& i_AircraftId, const ItemLine& i_Line);
    void UpdateUI();

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    struct Entry {
        std::string id;
        int owned = 0, maxLevel = 1;          // owned: 0 when it is not the player's
        bool bLocked = false;                 // the mark before it is not at its last level
        bool bOutdated = false;               // the next mark is there: nobody goes back
        std::shared_ptr<const ItemData> item; // at the level that it has, or comes with
        int levelsBefore = 0;                 // of the marks before it
    };
    static bool IsNextMark(const Entry& i_Before, const Entry& i_Entry);
    std::vector<Entry> ReadEntries() const;
    std::string LineOf(const Entry& i_Entry, bool i_bFirst) const; // its level, or how one comes by it
    const Entry* selected() const;
    bool IsSuggested(const Entry& i_Entry) const; // to a beginner, as his next step
    ItemCost Cost() const;                        // of what the button would buy
    void Select(int i_Index);
    void SetTarget(int i_Level);
    void ShowSelected();
    void ShowPrice(const Entry& i_Entry);
    void CelebrateLevel(const Entry& i_Entry); // when it has just been paid and is there
    void OnBuy();
    void OnFit();
    bool TellWhatIsMissing(const ItemCost& i_Cost) const;

    Ref<ListView> m_Items, m_Stats;
    Ref<Box> m_Panel;
    Ref<UIElement_LevelSteps> m_Steps;
    Ref<TextLabel> m_Name, m_Level, m_Cards, m_Tokens, m_Price;
    Ref<UISwitchController> m_CardsState, m_TokensState, m_PriceState; // "enough", "missing"
    Ref<AtlasImage> m_Currency;
    Ref<ZoNGUIButtonHandle> m_BuyButton, m_FitButton, m_MinusButton, m_PlusButton;

    std::string m_AircraftId;
    bool m_bOwned = false; // of an aircraft that is not the player's, its items can only be looked at
    ItemLine m_Line;
    std::vector<Entry> m_Entries;
    int m_Selected = 0, m_Target = 1;
    std::pair<std::string, int> m_TargetOf; // the item for which it was chosen, and the level that was owned then
    RequestPtr m_Request;
    std::string m_BoughtId; // waits for its new level
    int m_LevelBefore = 0;
};

} // namespace game
