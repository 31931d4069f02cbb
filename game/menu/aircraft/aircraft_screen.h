// One aircraft: what it carries at the left, what it can do at the right, and the places of the hangar below. The model stands
// in the middle and can be turned. What else is there depends on whose it is: one in the hangar can be rearranged, one in
// reserve waits for a place, and of one that the player lacks the screen says how to get it.
#pragma once

#include "framework/core/timers.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/common/namespace.h"
#include "game/menu/aircraft/fitted_items.h"

namespace game {

class UIElement_AircraftEquipment_Overview;
class UIElement_Aircraft_SlotList;
class UIElement_AircraftTrophiesInfo;
class UIElement_Aircraft_TraitsPreview;
class UIElement_PowerScore;

class UIContent_Aircraft : public UIContent_Screen {
public:
    enum class Kind : int32_t { Active, Inactive, Store }; // in a slot, owned but in none, not the player's

    // The slot: where one in reserve would go.
    void ShowAircraft(const std::string& i_AircraftId, int i_SlotIndex);
    const std::string& aircraftId() const { return m_AircraftId; }
    int slotIndex() const { return m_Slot; }
    Kind kind() const { return m_Kind; }

    EventPort<const ItemLine&>& onItemSelectedEvent() { return m_OnItemSelectedEvent.port(); }
    EventPort<const std::string&>& onTraitsSelectedEvent() {
        return m_OnTraitsSelectedEvent.port();
    } // one of them, or none
    EventPort<>& onPaintsSelectedEvent() { return m_OnPaintsSelectedEvent.port(); }
    EventPort<>& onSalvageSelectedEvent() { return m_OnSalvageSelectedEvent.port(); }
    EventPort<>& onTrophiesSelectedEvent() { return m_OnTrophiesSelectedEvent.port(); }
    EventPort<int>& onSlotSelectedEvent() { return m_OnSlotSelectedEvent.port(); }
    EventPort<>& onMoveToHangarSelectedEvent() { return m_OnMoveToHangarSelectedEvent.port(); }
    EventPort<>& onHangarSetupSelectedEvent() { return m_OnHangarSetupSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Follow();
    void UpdateUI();
    void UpdateHead();
    void UpdateStats();
    void FitStats();
    void UpdateButtons();
    void UpdateWays();
    void UpdateTraits(bool i_bShown);
    void UpdateStore();

    Ref<UIElement_AircraftEquipment_Overview> m_Equipment;
    Ref<ListView> m_Stats;
    float m_StatHeight = 0; // of its rows, where there is room enough
    Ref<Box> m_StatsPanel;
    Ref<UIElement_Aircraft_SlotList> m_SlotList;
    Ref<TextLabel> m_Line, m_Upgrades;
    Ref<Gauge> m_UpgradesBar;
    Ref<ZoNGUIButtonHandle> m_MoveButton, m_SetupButton;
    Ref<TextLabel> m_MoveLabel;
    Ref<ZoNGUIButtonHandle> m_SalvageButton; // when there are cards that no aircraft needs
    Ref<TextLabel> m_SalvageLabel;
    Ref<Visual> m_Rarity;
    Ref<HoverTip> m_RarityTip;
    Ref<SceneObject> m_BoostMark, m_EvasiveMark;

    Ref<UIElement_Aircraft_TraitsPreview> m_Traits; // each of these is there when it is open
    Ref<ZoNGUIButtonHandle> m_Paints;
    Ref<SceneObject> m_NewPaint; // a mark on their button
    Ref<UIElement_AircraftTrophiesInfo> m_Trophies;
    Ref<UIElement_PowerScore> m_PowerScore;

    Ref<SceneObject> m_Store, m_Blueprints;     // for one that is not the player's
    Ref<ZoNGUIButtonHandle> m_BlueprintsButton; // to where they are sold
    RealTimeTimer m_Comes;                      // when one that is announced can be had
    Ref<TextLabel> m_BlueprintsLabel, m_StoreText, m_LockText;
    Ref<Gauge> m_BlueprintsBar;
    Ref<UIElement_TimerDisplay> m_ComingSoon;

    std::string m_AircraftId;
    int m_Slot = 0;
    Kind m_Kind = Kind::Store;
    std::vector<FittedItems::PlaceStat> m_ShownStats;
    Listening m_WhileFollowed; // the documents of this aircraft
    Event<const ItemLine&> m_OnItemSelectedEvent;
    Event<const std::string&> m_OnTraitsSelectedEvent;
    Event<int> m_OnSlotSelectedEvent;
    Event<> m_OnMoveToHangarSelectedEvent, m_OnHangarSetupSelectedEvent, m_OnPaintsSelectedEvent,
        m_OnTrophiesSelectedEvent, m_OnSalvageSelectedEvent;
};

} // namespace game
