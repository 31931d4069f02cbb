/*
 * Turns the results of a match into JSON and back, and answers who took part, who won and who did
 * best. The Visit methods name the fields once for both directions, going from the match to its
 * teams, their players and their aircraft. Around them, ToJson drops the mode-specific keys that
 * modeKeys does not list, and Parse fills modeKeys from the keys it finds, so that a record read
 * and written again keeps its mode's parts. The GetOrAdd methods build the tree, and the lookups
 * then search it by player id.
 */
#include "game/records/match_results.h"

#include "engine/json/json_fields.h"
#include "game/records/stored_forms.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace game {

template <class T>
struct JoinedList { // "|a|b|", and "|" for an empty one
    std::vector<T> In(const std::string& i_Text) const { return ZoPlayFabUtils::ReadList<T>(i_Text); }
    std::string Out(const std::vector<T>& i_List) const {
        return i_List.empty() ? "|" : ZoPlayFabUtils::WriteList(i_List);
    }
};

// Both the aircraft and the player call this with their own visitor, so the counts lie flat among
// their other fields. A new key here must not clash with one of theirs, such as "d" or "fT" of an
// aircraft or "hs" of a player.
void CombatCounts::Visit(Fields& v) {
    v("tdd", damageDealt);
    v("dd", damageDealtToAircrafts);
    v("ud", damageDealtToUnits);
    v("de", destroyedEntities);
    v("kl", destroyedAircrafts);
    v("du", destroyedUnits);
    v("da", destroyedAircraftIds);
    v("dui", destroyedUnitIds);
    v("nb", numBombs);
    v("nr", numRockets);
    v("nt", numTorpedos);
    v("bkg", bombsKg);
    v("dtk", damageTaken);
    v("lfm", metresLow);
    v("gt", groundTargetsDestroyed);
    v("tg", controlPointsConquered);
    v("bd", damageDealtToBosses);
    v("db", destroyedBosses);
    v("s", score);
    v("dp", destructionPoints);
}
void AircraftResults::Visit(Fields& v) {
    v("arfId", aircraftId);
    v("arfSkinId", skinId);
    v("fT", flightTime, NotNegative{});
    v("d", bDestroyed);
    counts.Visit(v);
}

struct PlayerMatchData { // the part of a player that belongs to the match alone lies in a map of its own
    PlayerResults& player;
    void Visit(Fields& v) {
        v("lf", player.bHasLeftGame);
        v("hs", player.hangarSize);
        v("ra", player.remainingAircrafts);
        v("hid", player.aircraftIds, JoinedList<std::string>{});
        v("hidx", player.selectedAircraftIndices, JoinedList<int32_t>{});
        v("aml", player.activeModifierIds, JoinedList<std::string>{});
        player.consumables.Visit(v, &ConsumableKind::inResults);
        v("ad", player.aircrafts);
        player.counts.Visit(v);
    }
};
void PlayerResults::Visit(Fields& v) {
    v("id", playerId);
    v("pn", playerName);
    v("lvl", playerLevel);
    v("tier", hangarTier, NotNegative{});
    v("a", avatarId);
    v("ho", hostId);
    v("lo", lobbyId);
    v("ai", bIsAi);
    // The helper only refers to this player, so reading "d" fills the player itself and nothing
    // needs copying back.
    PlayerMatchData data{*this};
    v("d", data);
}

struct TeamData {
    TeamResults& team;
    void Visit(Fields& v) {
        v("nA", team.numAircrafts);
        v("tAHP", team.totalAircraftsHp);
        v("nEA", team.numEnemyAircrafts);
        v("tEAHP", team.totalEnemyAircraftsHp);
        v("nGT", team.groundTargets);
        v("nEGT", team.enemyGroundTargets);
        v("rMS", team.referenceMaxScore);
        v("s", team.score);
    }
};
void TeamResults::Waves::Visit(Fields& v) {
    v("wT", total);
    v("wD", destroyed);
    v("wS", spawned);
    v("tWAC", aircrafts);
    v("sCP", savedGroundTargets);
    v("tCP", groundTargets);
    v("rMS", referenceMaxScore);
}
void TeamResults::Visit(Fields& v) {
    v("n", teamName);
    TeamData data{*this};
    v("d", data);
    // The waves lie beside "d" and not in it, which is why EachModePart looks at the team's own
    // map as well as at "d".
    v("gmTD", waves);
    v("p", players);
}
void ControlPointResults::TeamData::Visit(Fields& v) {
    v("tdTN", teamName);
    v("tdV", value);
    v("tdNC", numConquest);
}
void ControlPointResults::Visit(Fields& v) {
    v("cpN", name);
    v("cpTN", teamName);
    v("cpTH", totalHealth);
    v("tdA", teams);
}
void GroundTargetResults::Visit(Fields& v) {
    v("n", name);
    v("id", id);
    v("tH", totalHealth);
    v("cH", currentHealth);
    v("a", bIsAlive);
}
void GameModeResults::Visit(Fields& v) {
    v("gm", gameModeId);
    v("mp", mapId);
    v("mt", mapTier);
    v("mvar", mapVariant);
    v("w", winnerTeamName);
    v("t", teams);
    v("eGR", endGameReason);
    v("md", gameDuration);
    v("pt", playedTime);
    v("nKTW", numKillsToWin);
    v("nTGT", numGroundTargets);
    v("eTGT", bEvenTargets);
    v("nTCP", numControlPoints);
    v("cpA", controlPoints);
    v("gmTDGT", groundTargets);
}

// Calls with every map that holds something of a mode, and with those of its keys that belong to modes.
template <class F>
static void EachModePart(const Json& i_Results, GameModeResults::ModeKeys& io_Keys, F i_Call) {
    // A key missing from these sets goes out in every mode, so a new field that only some modes
    // count has to be entered here too. "s" stands in two sets without conflict, because the keys
    // kept for teams and for players are separate. The "rMS" inside "gmTD" is not touched on its
    // own; it comes and goes with the waves.
    static const std::set<std::string> c_Match = {"nKTW", "nTGT", "eTGT", "nTCP", "cpA", "gmTDGT"}, c_Waves = {"gmTD"},
                                       c_Team = {"nGT", "nEGT", "rMS", "s"},
                                       c_Player = {"gt", "tg", "bd", "db", "s", "dp"};
    i_Call(i_Results, c_Match, io_Keys.match);
    for (const Json& team : i_Results["t"].elements()) {
        i_Call(team, c_Waves, io_Keys.team);
        i_Call(team["d"], c_Team, io_Keys.team);
        for (const Json& player : team["p"].elements()) {
            i_Call(player["d"], c_Player, io_Keys.player);
            // An aircraft holds the same counts as its player and follows the same list of kept
            // keys.
            for (const Json& aircraft : player["d"]["ad"].elements()) i_Call(aircraft, c_Player, io_Keys.player);
        }
    }
}
// Writes everything first and then takes away what the mode does not count. With modeKeys.match =
// {"nKTW"}, the match loses "nTGT", "eTGT", "nTCP", "cpA" and "gmTDGT". Empty modeKeys therefore
// drop all keys of the four sets, whatever values the fields hold.
Json GameModeResults::ToJson() const {
    JsonWriter writer;
    const_cast<GameModeResults*>(this)->Visit(writer); // writing changes no field
    // EachModePart wants keys it may change, as Parse needs it to, so a const method hands it a
    // copy.
    ModeKeys kept = modeKeys;
    EachModePart(writer.json, kept,
                 [](Json i_Map, const std::set<std::string>& i_Known, std::set<std::string>& i_Kept) {
                     for (const std::string& key : i_Known) {
                         if (!i_Kept.contains(key)) i_Map.Remove(key);
                     }
                 });
    return writer.json;
}
// The reset clears modeKeys too, so afterwards they hold just what this document has. They are
// gathered over all teams and players: if a single player has "s", a later ToJson writes "s" for
// every player and aircraft.
void GameModeResults::Parse(const Json& i_Json) {
    *this = {};
    JsonReader reader(i_Json);
    Visit(reader);
    EachModePart(i_Json, modeKeys,
                 [](const Json& i_Map, const std::set<std::string>& i_Known, std::set<std::string>& o_Kept) {
                     for (const std::string& key : i_Known) {
                         if (i_Map.Has(key)) o_Kept.insert(key);
                     }
                 });
}

// Finds the element whose key member equals the value, or appends one. An empty value matches
// nothing, so each call with one adds another element. The reference points into the vector, and a
// later call that appends to the same list may leave it dangling: finish with one team before
// adding the next, or fetch it again.
template <class T, class M>
static T& GetOrAdd(std::vector<T>& io_List, M i_Key, const std::string& i_Value) {
    for (T& element : io_List) {
        if (element.*i_Key == i_Value && !i_Value.empty()) return element;
    }
    T& added = io_List.emplace_back();
    added.*i_Key = i_Value;
    return added;
}
TeamResults& GameModeResults::GetOrAddTeam(const std::string& i_TeamName) {
    return GetOrAdd(teams, &TeamResults::teamName, i_TeamName);
}
PlayerResults& TeamResults::GetOrAddPlayer(const std::string& i_PlayerId) {
    return GetOrAdd(players, &PlayerResults::playerId, i_PlayerId);
}
AircraftResults& PlayerResults::GetOrAddAircraft(const std::string& i_AircraftId) {
    return GetOrAdd(aircrafts, &AircraftResults::aircraftId, i_AircraftId);
}
// Sums the lives left of all players in the list, AI players and those who left included.
int TeamResults::ComputeTeamRemainingAircrafts() const {
    int count = 0;
    for (const PlayerResults& player : players) count += player.remainingAircrafts;
    return count;
}
// The pointer leads into teams and holds only until that list changes. Null means that no team has
// the player.
const TeamResults* GameModeResults::GetTeamByPlayerId(const std::string& i_PlayerId) const {
    for (const TeamResults& team : teams) {
        for (const PlayerResults& player : team.players) {
            if (player.playerId == i_PlayerId) return &team;
        }
    }
    return nullptr;
}
const PlayerResults* GameModeResults::GetPlayer(const std::string& i_PlayerId) const {
    if (const TeamResults* team = GetTeamByPlayerId(i_PlayerId)) {
        // Both searches run in the same order, so this finds the very player by whom the team was
        // chosen.
        for (const PlayerResults& player : team->players) {
            if (player.playerId == i_PlayerId) return &player;
        }
    }
    return nullptr;
}
bool GameModeResults::HasPlayerWon(const std::string& i_PlayerId) const {
    const TeamResults* team = GetTeamByPlayerId(i_PlayerId);
    // Without the check for an empty winner, a team without a name would count as the winner of a
    // match that nobody won.
    return team && !winnerTeamName.empty() && team->teamName == winnerTeamName;
}

// Damage counts in whole points, so that a scratch decides nothing. What a mode does not count is alike for all.
static bool IsBetter(const PlayerResults& a, const PlayerResults& b) {
    // The tuple compares from left to right and the smaller one comes first, so counts where more
    // is better are negated, while lost aircraft stay positive. Damage of 100.4 and 99.8 both
    // rounds to 100, and then the ground targets decide.
    auto order = [](const PlayerResults& p) {
        return std::tuple(-std::nearbyint(p.counts.damageDealt), -p.counts.groundTargetsDestroyed,
                          -p.counts.destroyedAircrafts, -p.counts.controlPointsConquered, p.lostAircrafts());
    };
    return order(a) < order(b);
}
void GameModeResults::SortPlayers() {
    // The sort is stable: players equal in all five values keep the order they had.
    for (TeamResults& team : teams) std::stable_sort(team.players.begin(), team.players.end(), IsBetter);
}

} // namespace game
