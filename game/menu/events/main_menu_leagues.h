// The leagues: the road of trophies, all ranks, and the tables. Where a season ends while somebody looks at it, the way leads home,
// where its end is told.
//
//   menu.GetFeature<MainMenu_Leagues>().Open();                  // or Open(aircraftId): straight to that aircraft's table
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"
#include "game/menu/base/purchase.h"
#include "game/menu/events/leaderboards_screens.h"
#include "game/meta/events/trophies.h"

namespace game {

class MainMenu_Leagues : public ZoFsmState {
public:
    static constexpr const char *s_StateName_Trophies = "Trophies", *s_StateName_Ranks = "Ranks",
                                *s_StateName_Leaderboards = "Leaderboards";
    void Open(std::string i_AircraftId = ""); // before it is entered
    const std::string& seasonId() const { return m_SeasonId; }
    const std::string& aircraftId() const { return m_AircraftId; }
    std::string startingStateName() const override {
        return m_AircraftId.empty() ? s_StateName_Trophies : s_StateName_Leaderboards;
    }
    void GoBack(); // one step, or out
    void Claim(const TrophiesReward& i_Reward);

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override { m_Page.Close(); }
    void OnStepState(float i_DeltaTime) override;

private:
    std::string m_SeasonId, m_AircraftId;
    PurchasePage m_Page;
};

// A state of the leagues that shows one screen.
class LeaguesState : public ZoFsmState {
protected:
    MainMenu_Leagues& feature() const { return static_cast<MainMenu_Leagues&>(*ownerFsm()); }
    Listening m_WhileHere;
};
class Leagues_Trophies : public LeaguesState {
protected:
    void OnEnterState() override;
    void OnExitState() override;
};
class Leagues_Ranks : public LeaguesState {
protected:
    void OnEnterState() override;
    void OnExitState() override;
};
class Leagues_Leaderboards : public LeaguesState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    using Layout = UIContent_Leagues_Leaderboards_Main::Layout;
    void ShowBoard(Layout i_Layout);
};

} // namespace game
