/*
 * Waits until the match has a master, counts its timer down and then triggers one end, built from
 * the command line. Without the option, or on a machine without the master, nothing happens.
 */
#include "game/match/rules/end_on_demand.h"

#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "game/match/rules/game_mode_master.h"

namespace game {

void EndOnDemand::OnTick() {
    std::string wanted = Device::CommandLineValue("--end");
    // A timer that has run out also stops here, so the end is triggered once.
    if (wanted.empty() || !gameMode() || !gameMode()->master() || m_Timer <= 0) return;
    m_Timer -= Clock::deltaTime;
    if (m_Timer > 0) return;
    constexpr std::string_view c_Lost = "lost:";
    const bool bLost = wanted.starts_with(c_Lost);
    if (bLost) wanted.erase(0, c_Lost.size());
    // "lost:Score" has become "Score" by now. A name that none of the reasons 0 to 7 bears leaves
    // TimeExpired.
    int32_t reason = GameMode::c_TimeExpired;
    for (int32_t i = 0; i < 8; ++i) {
        if (gameMode()->NameOfEnd(i) == wanted) reason = i;
    }
    std::string winner = referenceTeam() ? referenceTeam()->teamName() : "";
    if (bLost) {
        const std::string own = std::exchange(winner, "");
        // The last team with another name wins; if there is none, the winner stays empty.
        for (int i = 0; i < TeamManager::teamCountMain(); ++i) {
            const std::string& name = TeamManager::GetTeamByIndexMain(i)->teamName();
            if (name != own) winner = name;
        }
    }
    gameMode()->master()->TriggerEndGame({winner, reason});
}

} // namespace game

template struct engine::Class<game::EndOnDemand>;
