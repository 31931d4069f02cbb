// How the match stands, at the top: the clock between the scores, a dot for each aircraft, and for the player himself what he
// has achieved.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/ui/controls.h"
#include "game/match/hud/hud_page.h"

namespace game {

// The time that is left. It is pointed out once at two minutes, once at one, and for the last ten seconds.
class UIPage_Timer : public HudPage {
public:
    enum class Warning : int32_t { None, TwoMinutes, OneMinute, TenSeconds };
    static Warning WarningAt(int i_Seconds, float i_Duration);
    void Visit(Fields& v) override;

protected:
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    Ref<TextLabel> m_Timer;
    Ref<AudioSource> m_AudioSource;
    Ref<AudioClip> m_ExpiringTimer;
    Color m_Color{1, 1, 1}, m_LateColor{1, 1, 1};
    float m_PulseTime = 0.6f; // s
    Warning m_Warned = Warning::None;
    float m_Pulse = 0;
};

// What the two sides have, and how far they are from victory: the player's on the left.
class UIPage_TeamScores : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    struct Score {
        Ref<TextLabel> label;
        Ref<Gauge> bar;
        std::vector<Ref<Visual>> colored;
        void Visit(Fields& v);
    };
    void Show(Score& o_Score, const Team* i_Team, Side i_Side);
    Score m_Own, m_Enemy;
};

// A dot for each pilot: full while he flies, clear while he has no aircraft, gone when he has none left.
class UIPage_Aircrafts : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    void ShowTeam(const Team* i_Team, Side i_Side, std::vector<Ref<Visual>>& o_Dots);
    std::vector<Ref<Visual>> m_Aircrafts0, m_Aircrafts1; // from the middle outwards
    float m_DefaultSlotAlpha = 0.35f;
};

// A mark for each aircraft that the player has shot down, and for what else counts in this mode.
class UIPage_KillCounters : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    Ref<SceneObject> m_Aircrafts, m_Objectives;
    Ref<TextLabel> m_AircraftsLabel, m_ObjectivesLabel;
};

} // namespace game
