// The chest that the squadron fills: how far it is, what fills it, who has given what, and what its levels bring.
#pragma once

#include "game/menu/squadrons/squadron_page.h"
#include "game/titledata/squadrons/squadrons.h"

namespace game {

class UIElement_Rewards;

// The chest with its level and bar, as the talk has it beside it, too.
class UIElement_SquadronChest : public UIElementBase {
public:
    void SetData(const SquadronChestBasicInfo& i_Chest);
    EventPort<>& onClickEvent() { return m_OnClickEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override; // the time runs on

private:
    void ShowTime();
    SquadronChestBasicInfo m_Chest;
    double m_NextTime = 0;
    Ref<AtlasImage> m_Sign;
    Ref<TextLabel> m_Level, m_Progress, m_Timer;
    Ref<Gauge> m_Bar;
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
    Event<> m_OnClickEvent;
};

// What one level of the chest brings.
class UIElement_SquadronChestLevel : public UIElementBase {
public:
    void SetData(const PTD_SquadronsChest::Level& i_Level, bool i_bReached);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Level, m_Points;
    Ref<UIElement_Rewards> m_Rewards;
    Ref<SceneObject> m_Reached;
};

class UIContent_Squadrons_Chest : public SquadronPage {
public:
    auto& onClaimEvent() { return m_OnClaimEvent.port(); }
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Chest; }
    void Refresh() override;

private:
    void ShowContributors(const SquadronChestInfo& i_Chest, int32_t i_Least);
    Ref<UIElement_SquadronChest> m_Chest;
    Ref<TextLabel> m_State, m_Activities;
    Ref<ZoNGUIButtonHandle> m_ClaimButton;
    Ref<ListView> m_Contributors, m_Levels;
    Event<> m_OnClaimEvent;
};

} // namespace game
