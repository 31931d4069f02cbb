// The pages at the top show how the match stands: the clock between the scores, a dot for each aircraft, and for the
// player himself what he has achieved.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/ui/controls.h"
#include "engine/ui/image.h"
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
    int m_Shown = -1;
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
        Ref<SceneObject> single, twofold; // arrows: it holds a place more than the other side, or several
        Ref<TextLabel> countdown;         // to the victory that nobody stops
        void Visit(Fields& v);
    };
    void Show(Score& o_Score, const Team* i_Team, Side i_Side);
    void ShowLeader();
    Score m_Own, m_Enemy;
    Ref<TextLabel> m_Leader; // in the last minute, where something else than the scores decides
};

// A dot for each pilot: full while he flies, clear while he has no aircraft, gone when he has none left.
class UIPage_Aircrafts : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    using Dots = std::vector<Ref<Visual>>; // the first is beside the clock; the others follow outwards
    void MakeDots(Dots& io_Dots, int i_Count) const;
    void ShowTeam(const Team* i_Team, Side i_Side, Dots& io_Dots);
    Dots m_Own, m_Enemy;
    float m_Step = 24, m_Room = 280; // units from one to the next, and for all of a team
    float m_DefaultSlotAlpha = 0.35f;
};

// A stroke for each aircraft that the followed player has shot down, and below for what else counts in this mode. Every fifth
// crosses the four before it.
class UIPage_KillCounters : public HudPage {
public:
    static constexpr int c_Marks = 5;
    static std::string ShapeOf(int i_Count, int i_Slot); // empty: nothing is there yet
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    struct Row {
        Ref<SceneObject> sign; // what is counted
        Ref<AtlasImage> slot;
        std::vector<Ref<AtlasImage>> slots;
        int shown = -1;
        void Visit(Fields& v);
        void Show(int i_Count);
    } m_Aircrafts, m_Objectives;
    int32_t m_NumCounters = 7;
    float m_Step = 30; // units from one slot to the next
};

// How long it takes to the server and back; who plays alone has no such line.
class UIPage_ConnectionStatus : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    Ref<TextLabel> m_Label;
    int m_Shown = -1;
    int32_t m_LowThreshold = 80, m_HighThreshold = 160, m_Limit = 200; // ms; above the last it blinks
    Color m_GoodColor{0, 1, 0}, m_FairColor{1, 235 / 255.f, 4 / 255.f}, m_BadColor{1, 0, 0};
};

} // namespace game
