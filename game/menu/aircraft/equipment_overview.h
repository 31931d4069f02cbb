// The overview shows what an aircraft carries, place by place: engine, fuselage and armour, and below them its guns or
// its bombs and rockets. A mark on the tab that is not open says that something there can be improved.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/namespace.h"
#include "game/economy/hangar/item_lines.h"

namespace game {

class UIElement_AircraftEquipment_Overview : public UIElementBase {
public:
    enum class Tab : int32_t { Guns, Armaments };
    void SetAircraft(const std::string& i_AircraftId); // another one shows its guns first
    void UpdateUI();
    Tab selectedTab() const;
    EventPort<const ItemLine&>& onItemSelectedEvent() { return m_OnItemSelectedEvent.port(); }
    EventPort<const std::string&>& onTraitSelectedEvent() { return m_OnTraitSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Fill(const Ref<ListView>& i_List, const std::vector<ItemLine>& i_Places);
    bool CanImprove(Tab i_Tab) const;
    Ref<ListView> m_FrameList, m_WeaponList;
    Ref<UIElement_Tabs> m_Tabs;
    Ref<SceneObject> m_ArmamentsTab, m_GunsMark, m_ArmamentsMark;
    std::string m_AircraftId;
    std::vector<ItemLine> m_Frame, m_Guns, m_Armaments;
    Listening m_WhileEnabled;
    void SelectTrait(const std::string& i_Id) { m_OnTraitSelectedEvent.Raise(i_Id); }
    Event<const ItemLine&> m_OnItemSelectedEvent;
    Event<const std::string&> m_OnTraitSelectedEvent;
};

} // namespace game
