// The pages before, between and after the flights: which aircraft next, who shot down the last one, whom the player watches,
// and how the match ended.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/render/camera_effects.h"
#include "engine/ui/image.h"
#include "framework/ui/widgets/handles.h"
#include "game/match/hud/consumables.h"
#include "game/match/hud/objective_mark.h"

namespace game {

class UIElement_HintViewer;

// One of the aircraft that the player has brought.
class UIElement_Aircraft : public Component, protected UIBinder {
public:
    struct Data {
        const InGameAircraft* aircraft = nullptr;
        int lives = 0, key = 0; // the key: on the keyboard
        bool bSelected = false, bHint = false;
        AircraftAbilities active; // consumables for it, in effect
    };
    void SetData(const Data& i_Data);
    auto& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void ShowUpgrades(float i_Part);
    Ref<ZoNGUIButtonHandle> m_MainButton;
    Ref<UISwitchController> m_Switch; // layer "default": "normal", "selected", "locked"
    Ref<TextureImage> m_Thumb;
    Ref<TextLabel> m_Name, m_Description, m_Tier, m_Rarity, m_Lives, m_Key, m_PowerScore;
    Ref<SceneObject> m_Hint, m_WEP, m_EvasiveManeuver;
    Ref<Gauge> m_ProgressBar;
    Color m_ProgressBar_DefaultColor, m_ProgressBar_MaxedColor;
    Listening m_WhileEnabled;
    Event<> m_OnSelectedEvent;
};

class UIPage_InGameHangar : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override { Soften(false); }

private:
    void Refresh();
    void ShowConsumables();
    void Choose(int i_Index);
    void Soften(bool i_bSoft); // the land behind
    Ref<UIElement_Aircraft> m_Slot;
    Ref<TextLabel> m_TitleLabel, m_DescriptionLabel, m_TimerTitle, m_Timer, m_Consumables;
    Ref<UIElement_HintViewer> m_Lesson; // a film while a beginner waits
    float m_Step = 330;                 // from one card to the next
    std::vector<Ref<UIElement_Aircraft>> m_AircraftSlots;
    int m_Shown = -1; // what was chosen when the cards were filled
    Ref<BlurEffect> m_Blur;
    Listening m_WhileThere;
};

class UIPage_DeathReport : public ObjectivePage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;

private:
    Ref<TextLabel> m_MainLabel, m_SourceLabel, m_AircraftLabel;
    Ref<UIElement_ObjectiveBase> m_Pin; // of the place that shot him down, beside its name
    float m_PinGap = 44;                // units
};

class UIPage_Spectator : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override { m_WhileOpen.Stop(); }

private:
    Ref<TextLabel> m_PilotName, m_AircraftName;
    Ref<ZoNGUIButtonHandle> m_Prev, m_Next, m_Leave;
    std::vector<Ref<Visual>> m_TeamColors;
    Listening m_WhileOpen;
};

// Tells how the match ended: one word over the whole width, and the reason.
class UIPage_MatchResults : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;

private:
    Ref<TextLabel> m_TitleLabel, m_DescriptionLabel;
    Ref<Visual> m_Band;
    Color m_VictoryColor, m_DefeatColor;
    Ref<AudioClip> m_VictoryMusic, m_DefeatMusic;
    Ref<AudioSource> m_AudioSource;
    float m_GrowTime = 0.4f, m_ShowTime = 4, m_Time = 0; // s, of the real clock: the match slows down meanwhile
};

} // namespace game
