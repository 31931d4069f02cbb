// This page announces waves of enemies: how many have come, how many aircraft of them fly, and shortly before the next
// one when and from where.
#pragma once

#include "game/match/hud/hud_page.h"

namespace game {

class GameMode;
struct WaveGroup;

// The next waves. There are none where no waves come, or when the next one is farther away than so many seconds.
struct IncomingWaves {
    const WaveGroup* group = nullptr;
    float seconds = 0;
    static IncomingWaves Find(const GameMode* i_Mode, float i_Ahead);
    static int CountToDestroy(const GameMode* i_Mode); // how many aircraft hold up the one that is due
};

class UIPage_Waves : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override { m_Signals.Make(m_Signal, m_MaxSignals); }
    void OnOpen() override { OnLateTick(); }
    void OnLateTick() override;

private:
    void ShowCounts();
    Ref<TextLabel> m_Message, m_Counter, m_Aircrafts;
    std::vector<Ref<Visual>> m_EnemyColored;
    Ref<Visual> m_Signal;
    int32_t m_MaxSignals = 8;
    float m_Ahead = 10, m_EdgeMargin = 30; // s; units that a signal keeps from the edge
    WidgetSet<Visual> m_Signals;
};

} // namespace game
