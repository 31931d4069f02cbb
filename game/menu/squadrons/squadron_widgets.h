// All pages of squadrons are made of these rows, and of badges.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/squadron_badge.h"
#include "game/records/squadron.h"

namespace game {

class UIElement_Avatar;
class UIElement_Flag;

// A division of wars: its sign, and where there is room its name. Nothing is seen of none.
class UIElement_Squadrons_DivisionEntry : public UIElementBase {
public:
    void SetData(const std::string& i_DivisionId, bool i_bCurrent = false);
    void SetChosen(bool i_bChosen) { BindActive(m_Chosen, i_bChosen); }
    void Visit(Fields& v) override;

private:
    Ref<UISwitch> m_Picture;
    Ref<SceneObject> m_Current, m_Chosen;
    Ref<TextLabel> m_Name;
};

// A row for a person: a member, a contributor, somebody who asks to join, a comrade to invite. Only its end differs.
class UIElement_SquadronPerson : public UIElementBase {
public:
    struct Data {
        int place = 0; // 0: he has none
        PlayerInfo player;
        SquadronRole role = SquadronRole::None;
        std::string detail;           // in place of the role
        std::string value;            // what he is measured by
        const char* end = "trophies"; // "trophies", "points", "request"
        std::string whyNot;           // what its sign tells at the end "far"
        bool bHighlighted = false;
    };
    void SetData(const Data& i_Data);
    const PlayerInfo& player() const { return m_Player; }
    // With the player's number.
    EventPort<int64_t>& onAcceptEvent() { return m_OnAcceptEvent.port(); }
    EventPort<int64_t>& onRejectEvent() { return m_OnRejectEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    PlayerInfo m_Player;
    std::string m_WhyNot;
    Ref<UISwitchController> m_Switch; // layers "end", "role", "highlight"
    Ref<TextLabel> m_Place, m_Name, m_Role, m_Value;
    Ref<UIElement_Avatar> m_Avatar;
    Ref<UIElement_Flag> m_Flag;
    Ref<ZoNGUIButtonHandle> m_AcceptButton, m_RejectButton, m_WhyButton;
    Listening m_WhileEnabled;
    Event<int64_t> m_OnAcceptEvent, m_OnRejectEvent;
};

// A squadron in a list of several.
class UIElement_SquadronEntry : public UIElementBase {
public:
    void SetData(const SquadronBasicInfo& i_Squadron, bool i_bMine);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layer "highlight"
    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<UIElement_Flag> m_Flag;
    Ref<UIElement_Squadrons_DivisionEntry> m_Division;
    Ref<TextLabel> m_Name, m_Type, m_Members, m_Required, m_Trophies;
};

} // namespace game
