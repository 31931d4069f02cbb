// A player's page is made of these widgets: who he is, his squadron, how he fights, and his aces. The blocks are the
// same for the player himself, for others, and for pilots of the game.
//
//   m_Profile->SetData(profile);        // all of them
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

struct GetPublicProfileResult;
class UIElement_Avatar;
class UIElement_Flag;
class UIElement_SquadronBadge;

class UIElement_Profile_PlayerInfo : public UIElementBase {
public:
    void SetData(const GetPublicProfileResult& i_Profile);
    void Visit(Fields& v) override;

private:
    Ref<UIElement_Avatar> m_Avatar;
    Ref<UIElement_Flag> m_Flag;
    Ref<TextLabel> m_Name, m_Level, m_Exp, m_Rank, m_Trophies, m_Power;
    Ref<Gauge> m_ExpBar;
    Ref<SceneObject> m_Leagues, m_PowerRoot; // seen by who has come so far himself
    Ref<UISwitchController> m_Medal;
};

class UIElement_Profile_SquadronInfo : public UIElementBase {
public:
    void SetData(const GetPublicProfileResult& i_Profile);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layer "squadron": "default", "noSquadron", "locked"
    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<TextLabel> m_Name, m_Role;
};

class UIElement_Profile_CombatStats : public UIElementBase {
public:
    void SetData(const GetPublicProfileResult& i_Profile);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_LastStatsTitle;
    std::vector<Ref<TextLabel>> m_Last, m_Best; // damage, aircraft, victories
    Ref<SceneObject> m_Figures, m_Nothing;      // the second one stands there before the first battle
};

// One of the places for aces.
class UIElement_Ace : public UIElementBase {
public:
    EventPort<int>& onAddEvent() {
        return m_OnAddEvent.port();
    } // its place; an empty place has a plus where somebody hears of it
    void SetData(const GetPublicProfileResult& i_Profile, int i_Place);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<UISwitchController> m_Switch; // layer "default": "free", "occupied"
    Ref<UIElement_ABSprite> m_Picture;
    Ref<TextLabel> m_Name, m_Kind, m_Kills, m_WinRatio, m_WinStreak, m_Time;
    Ref<ZoNGUIButtonHandle> m_AddButton;
    Listening m_WhileEnabled;
    int m_Place = 0;
    Event<int> m_OnAddEvent;
};

class UIElement_Profile : public UIElementBase {
public:
    void SetData(const GetPublicProfileResult& i_Profile);
    const std::vector<Ref<UIElement_Ace>>& aces() const { return m_Aces; }
    void Visit(Fields& v) override;

private:
    Ref<UIElement_Profile_PlayerInfo> m_PlayerInfo;
    Ref<UIElement_Profile_SquadronInfo> m_SquadronInfo;
    Ref<UIElement_Profile_CombatStats> m_CombatStats;
    std::vector<Ref<UIElement_Ace>> m_Aces;
};

} // namespace game
