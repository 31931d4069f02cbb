// This service measures how far away the places are where matches run: half of the time that a datagram takes there and
// back. Each place is asked again every few seconds while the menu is open; the last values stay readable afterwards.
//
//   GameLiftAdvancedPing::StartAllMain();
//   const GameLiftServerPing* best = GameLiftAdvancedPing::GetBestPingMain();            // none: nobody has answered yet
#pragma once

#include "framework/runtime/singleton.h"
#include "game/titledata/match/matchmaking.h"

namespace game {

class GameLiftServerPing {
public:
    ~GameLiftServerPing() { m_Measuring.Stop(); }
    std::string locationId;
    std::vector<std::string> addresses; // names and numbers of one machine
    int port = 0;
    GameLiftAdvancedPingSettings::Ping settings;

    bool bHasValue() const { return m_bHasValue; }
    int value() const { return m_Value; } // ms
    void Take(int i_Milliseconds);        // the outcome of a measurement; below 1: it failed

private:
    friend class GameLiftAdvancedPing;
    Routine Measure();
    bool m_bHasValue = false;
    int m_Value = 0;
    RoutineHandle m_Measuring; // an answer that comes after its end reaches nobody
};

class GameLiftAdvancedPing : public ZoSingleton<GameLiftAdvancedPing> {
public:
    void StartAll(); // anew, at the places that the title data names now
    void StopAll();
    const GameLiftServerPing* GetBestPing() const;
    const std::vector<std::unique_ptr<GameLiftServerPing>>& pings() const { return m_Pings; }
    Json GetLatencies() const; // [{locationId, latency}] of those that have answered

    static constexpr Main<&GameLiftAdvancedPing::StartAll> StartAllMain{};
    static constexpr Main<&GameLiftAdvancedPing::StopAll> StopAllMain{};
    static constexpr Main<&GameLiftAdvancedPing::GetBestPing> GetBestPingMain{};
    static constexpr Main<&GameLiftAdvancedPing::GetLatencies> GetLatenciesMain{};

private:
    void Begin();
    void AskForPlaces();
    std::vector<std::unique_ptr<GameLiftServerPing>> m_Pings;
    bool m_bRuns = false;
};

} // namespace game
