// These pages speak to the player at the start of a flight. They tell what the aircraft brings into the fight, for a
// few seconds; and before the very first one how to fly it at all, while the match waits.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/image.h"
#include "framework/core/timers.h"
#include "framework/ui/widgets/handles.h"
#include "game/match/hud/hud_page.h"

namespace game {

class UIElement_AircraftPowerEntry : public Component,
                                     protected UIBinder { // a share of something, as a bar or in parts
public:
    struct Data {
        bool bVisible = false, bLocked = false;
        float value = 0;               // 0..1
        int reached = 0, segments = 0; // no segments: a bar
    };
    void SetData(const Data& i_Data);
    void Visit(Fields& v) override;

private:
    Ref<Gauge> m_ProgressBar;
    Ref<TextLabel> m_ProgressLabel;
    Ref<SceneObject> m_Lock;
    std::vector<Ref<Visual>> m_Segments;
    Color m_DefaultColor, m_ReachedColor, m_MaxedColor;
};

// A trait that acts in this flight.
class UIElement_AircraftAddOn_Trait : public Component, protected UIBinder {
public:
    void SetData(const std::string& i_TraitId, float i_Value); // in parts
    void Visit(Fields& v) override;

private:
    Ref<AtlasImage> m_Icon;
    Ref<TextLabel> m_Name, m_Value;
    Ref<UISwitchController> m_Medal;
};

class UIPage_AircraftPowerFeaturing : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnReferencesChanged() override;
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override;

private:
    void ShowStats(const PlayerInstance& i_Player, bool i_bWithPower);
    void FitToEntries();
    void ShowTraits(const Aircraft* i_Aircraft);
    Ref<Visual> m_Content;
    Ref<SceneObject> m_Power; // a host may leave it out; then only what the aircraft has learned is shown
    Ref<FlowTable> m_Table;
    Ref<TextureImage> m_AircraftSprite;
    Ref<UIElement_AircraftPowerEntry> m_Upgrades, m_SkillTree, m_Traits, m_Consumables;
    Ref<FlowTable> m_LearnedTable;
    std::vector<Ref<UIElement_AircraftAddOn_Trait>> m_LearnedTraits;
    float m_ShowTime = 4; // s
    SimpleTimer m_Shown;
    Ref<SceneObject> m_ShownFor; // once for each life
    bool m_bOpened = false;
};

class UIPage_AdvancedTutorial : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override { m_WhileOpen.Stop(); }

private:
    void Confirm();
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<SceneObject> m_Content;
    Listening m_WhileOpen;
};

} // namespace game
