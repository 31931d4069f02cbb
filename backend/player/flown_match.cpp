#include "backend/player/flown_match.h"

#include "engine/objects/fields.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/match/units.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/match/results.h"

#include <algorithm>
#include <set>

namespace backend {

using namespace game;

void FlownMatch::Visit(engine::Fields& v) {
    v("mode", gameModeId);
    v("counted", bCounts);
    v("won", bWon);
    v("place", place);
    v("ended", ended);
    v("seconds", seconds);
    v("lost", lostAircrafts);
    v("waves", wavesCleared);
    v("comrade", bComrade);
    v("did", counts);
    v("aircrafts", aircrafts);
}

// Numbers that nobody reaches in this time are lies, and so are those below zero.
static void Bound(CombatCounts& io_Counts, int32_t i_Seconds) {
    const int32_t most = std::min(i_Seconds / 2 + 1, 1000); // nobody shoots faster
    for (int32_t* count :
         {&io_Counts.destroyedEntities, &io_Counts.destroyedAircrafts, &io_Counts.destroyedUnits,
          &io_Counts.groundTargetsDestroyed, &io_Counts.controlPointsConquered, &io_Counts.destroyedBosses,
          &io_Counts.numBombs, &io_Counts.numRockets, &io_Counts.numTorpedos})
        *count = std::clamp(*count, 0, most);
    constexpr float c_MostDamage = 1e6f;
    for (float* sum :
         {&io_Counts.damageDealt, &io_Counts.damageDealtToAircrafts, &io_Counts.damageDealtToUnits,
          &io_Counts.damageDealtToBosses, &io_Counts.bombsKg, &io_Counts.score, &io_Counts.destructionPoints})
        *sum = std::clamp(*sum, 0.f, c_MostDamage);
    constexpr float c_Fastest = 250; // m/s
    io_Counts.metresLow = std::clamp(io_Counts.metresLow, 0.f, c_Fastest * float(i_Seconds));
    io_Counts.damageTaken = std::max(io_Counts.damageTaken, 0.f);
}
// The best guns with their pauses and the heaviest bombs, thrown again and again, do no more, nor has any pilot ever shot down more.
static void BoundToAircraft(CombatCounts& io_Counts, float i_Seconds) {
    constexpr float c_DamagePerSecond = 400, c_SecondsForOne = 6;
    constexpr int32_t c_AtOnce = 3; // aircraft that somebody finds before his guns
    for (float* damage : {&io_Counts.damageDealt, &io_Counts.damageDealtToAircrafts, &io_Counts.damageDealtToUnits,
                          &io_Counts.damageDealtToBosses})
        *damage = std::min(*damage, c_DamagePerSecond * i_Seconds);
    io_Counts.destroyedAircrafts =
        std::min(io_Counts.destroyedAircrafts, c_AtOnce + int32_t(i_Seconds / c_SecondsForOne));
}
template <class Known>
static void KeepKnown(std::vector<std::string>& io_Ids, int32_t i_Most, const Known& i_Known) {
    std::erase_if(io_Ids, [&](const std::string& id) { return !i_Known.GetEntryById(id); });
    io_Ids.resize(std::min(io_Ids.size(), size_t(i_Most)));
}
// Nobody drops what he has not brought along.
static void BoundArmaments(FlownMatch& io_Flown, PlayerState& i_Player) {
    auto bound = [&](int32_t CombatCounts::*i_Count, const auto& i_Items) {
        bool bAny = false;
        for (AircraftResults& aircraft : io_Flown.aircrafts) {
            const std::vector<PUD_Armament>& carried = i_Player.Equip(aircraft.aircraftId).armaments;
            const bool bCarries = std::any_of(carried.begin(), carried.end(), [&](const PUD_Armament& i_One) {
                return i_Items.GetMaxLevelFor(i_One.id) > 0;
            });
            if (!bCarries) aircraft.counts.*i_Count = 0;
            bAny |= bCarries;
        }
        if (!bAny) io_Flown.counts.*i_Count = 0;
    };
    bound(&CombatCounts::numBombs, i_Player.Title<PTD_BombsMatch>());
    bound(&CombatCounts::numRockets, i_Player.Title<PTD_RocketsMatch>());
}

static int32_t LengthOf(const MatchReport& i_Report) {
    auto inRange = [](int64_t i_Time) { // any number may have been sent
        return std::clamp<int64_t>(i_Time, 0, INT32_MAX);
    };
    int64_t seconds = inRange(i_Report.endTime > 0 ? i_Report.endTime : i_Report.now) - inRange(i_Report.startTime);
    if (!i_Report.bByServer) seconds = std::min(seconds, i_Report.now - i_Report.began);
    return int32_t(std::clamp<int64_t>(seconds, 0, 3600));
}

// Some records name the aircraft alone. In others, what has no time stayed in the hangar.
static bool HasFlightTimes(const GameModeResults& i_Results) {
    for (const TeamResults& team : i_Results.teams)
        for (const PlayerResults& player : team.players)
            for (const AircraftResults& aircraft : player.aircrafts)
                if (aircraft.flightTime > 0) return true;
    return false;
}

FlownMatch WhatCanBeTrue(const MatchReport& i_Report, const std::string& i_PlayerId, PlayerState& i_Player) {
    FlownMatch flown;
    flown.seconds = LengthOf(i_Report);
    flown.ended = std::clamp(i_Report.endTime > 0 ? i_Report.endTime : i_Report.now,
                             std::min(i_Report.began, i_Report.now), i_Report.now);
    // Who says that his match ended long ago was still in it for as long as he says that it took.
    flown.until = std::min(std::max(flown.ended, i_Report.began + flown.seconds), i_Report.now);
    GameModeResults results = i_Report.results;
    results.SortPlayers();
    const TeamResults* team = results.GetTeamByPlayerId(i_PlayerId);
    if (!team || flown.seconds < PUD_Redeem::c_ShortestMatch) return flown;
    const auto& own = std::find_if(team->players.begin(), team->players.end(),
                                   [&](const PlayerResults& i_One) { return i_One.playerId == i_PlayerId; });
    const PlayerResults& player = *own;
    if (player.bHasLeftGame) return flown; // he left his team alone; what a bot did with his aircraft is not his

    flown.bCounts = true;
    if (i_Player.Title<PTD_GameModes>().GetEntryById(results.gameModeId)) flown.gameModeId = results.gameModeId;
    flown.bWon = i_Report.endTime > 0 && results.HasPlayerWon(i_PlayerId); // who did not see the end has not won
    flown.place = int32_t(own - team->players.begin());
    flown.lostAircrafts = int32_t(std::clamp<int64_t>(int64_t(player.hangarSize) - player.remainingAircrafts, 0,
                                                      int64_t(i_Player.Get<PUD_Hangar>().count())));
    flown.counts = player.counts;
    const bool bHasTimes = HasFlightTimes(results);
    std::set<std::string> seen; // each aircraft is paid once, however often it is named
    for (const AircraftResults& aircraft : player.aircrafts)
        if ((aircraft.flightTime > 0 || !bHasTimes) && // one that stayed in the hangar has neither won nor lost
            i_Player.Get<PUD_OwnedAircraftsInfo>().GetById(aircraft.aircraftId) &&
            seen.insert(aircraft.aircraftId).second)
            flown.aircrafts.push_back(aircraft);
    for (AircraftResults& aircraft : flown.aircrafts) {
        aircraft.flightTime = std::clamp(aircraft.flightTime, 0.f, float(flown.seconds));
        aircraft.skinId.clear();
    }
    flown.wavesCleared = std::max(team->waves.destroyed, 0);
    flown.bComrade = !player.lobbyId.empty() &&
                     std::any_of(team->players.begin(), team->players.end(), [&](const PlayerResults& i_Other) {
                         return i_Other.playerId != i_PlayerId && i_Other.lobbyId == player.lobbyId;
                     });
    if (i_Report.bByServer) {
        if (player.remainingAircrafts > 0 || !bHasTimes) return flown;
        // The others flew on without him.
        float flew = 0;
        for (const AircraftResults& aircraft : flown.aircrafts) flew += aircraft.flightTime;
        flown.until = std::min(flown.until, i_Report.began + int64_t(flew));
        return flown;
    }

    flown.bComrade = false;                // alone at home there is none
    constexpr int32_t c_QuickestWave = 20; // s
    flown.wavesCleared = std::min(flown.wavesCleared, flown.seconds / c_QuickestWave);
    auto bound = [&](CombatCounts& io_Counts) {
        Bound(io_Counts, flown.seconds);
        if (i_Report.bAmongOthers) BoundToAircraft(io_Counts, float(flown.seconds));
        KeepKnown(io_Counts.destroyedAircraftIds, io_Counts.destroyedAircrafts,
                  i_Player.Title<PTD_AircraftsPurchase>());
        KeepKnown(io_Counts.destroyedUnitIds, io_Counts.destroyedUnits, i_Player.Title<PTD_Units>());
    };
    bound(flown.counts);
    for (AircraftResults& aircraft : flown.aircrafts) bound(aircraft.counts);
    BoundArmaments(flown, i_Player);
    return flown;
}

} // namespace backend
