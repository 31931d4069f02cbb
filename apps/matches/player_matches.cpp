/*
 * Plays whole matches with a modelled player in the first seat of the first team, and boils each
 * down to a Felt of plain numbers. RunPlayerMatches numbers all matches of all rows through, and
 * PlaySideBySide spreads them over processes. For each number a PlayerMatch prepares the battle,
 * flies it frame by frame through PlayerModel, and fills the Felt from damage events and from
 * regular looks around. The results are gathered by row, and a row is printed once its last match
 * is in.
 */
#include "apps/matches/player_matches.h"

#include "apps/matches/mode_matches.h"
#include "apps/matches/pilots_of_level.h"
#include "apps/matches/player_model.h"
#include "apps/matches/processes.h"
#include "backend/population/bot_pilots.h"
#include "backend/whole_match.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"
#include "framework/backend/account.h"
#include "framework/runtime/game_modules.h"
#include "game/app/match_modules.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/session/offline_preparation.h"
#include "game/titledata/match/training_battles.h"
#include "game/visuals/effects/effect.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <array>
#include <functional>
#include <map>

using namespace engine;
using namespace framework;
using namespace game;

namespace {

// No strings or pointers may come in here, as they would mean nothing in the process that receives
// it. Row and seed travel along because the receiver sorts the results by them.
struct Felt { // plain bytes: it comes from another process
    int row = 0, seed = 0;
    bool bEnded = false, bWon = false, bByTime = false;
    int kills = 0, lost = 0, crashed = 0;             // his; "crashed" of those that he lost: nobody shot them down
    int allLost = 0;                                  // of both sides
    int attacks = 0;                                  // how often somebody began to shoot at him
    float length = 0;                                 // s, as are all below
    float flown = 0, near = 0, alone = 0, firing = 0; // "near": an enemy is; "alone": the longest time without
    float inSight = 0;                                // an enemy is in range, and hardly beside the middle of the sight
    std::array<float, PlayerModel::c_Doings> doings{};
    float dealt = 0, dealtByFriends = 0, taken = 0, takenFromUnits = 0; // damage, in whole aircraft
};

// The battle for level 1 without defeats. The config is put together by hand from the offline
// modules, after PrepareFirstMatch; mode and seed are in it before it is handed over for the
// choice of the map.
std::shared_ptr<NC_MatchConfig> PrepareFirstBattle() {
    OfflineMatchPreparation::PrepareFirstMatch();
    auto config = std::make_shared<NC_MatchConfig>();
    config->m_GameModeId = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>()->gameModeId;
    config->m_GameSeed = Random::Shared().Range(0, INT32_MAX);
    MatchPreSetup_ChooseMap(*config, 0, {});
    config->m_TeamDescriptors = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchTeamsModule>()->teams;
    // Everybody gets a hangar of just this one aircraft, in place of what the module gave him.
    for (TeamDescriptor& team : config->m_TeamDescriptors)
        for (CompetitorDescriptor& pilot : team.competitors)
            pilot.data.hangar.aircrafts = {MakeStandardAircraft("hurmk1")};
    return config;
}
// The battle of one who has not won yet: the game chooses its mode and its land.
std::shared_ptr<NC_MatchConfig> PrepareTrainingBattle(const PlayerMatchesSettings& i_Settings,
                                                      const backend::Content& i_Content) {
    if (i_Settings.defeats <= 0) return PrepareFirstBattle();
    const auto battle = GamePlayFab::Get<PTD_TrainingBattles>()->GetEntryByBattles(0);
    if (!battle) throw std::runtime_error("there are no battles for beginners");
    auto config = MatchPreSetup_GenerateMatchConfig(
        {.gameModeId = battle->gameModeId, .map = battle->mapId + ":" + battle->mapCondition, .bWithPlayer = false});
    // EnlistPilotsOfLevel adds to the usual skill of the level, so the difference is handed over,
    // not the skill itself: with a usual 0.5 and mates of 0.3 it is -0.2, and 0.5 - 0.2 gives 0.3
    // again. The mates come first because the player sits in team 0.
    const backend::BotPilots::Sides skills = backend::BotPilots::SkillsForBeginner(i_Settings.defeats);
    const float usual = backend::BotPilots::SkillOfLevel(i_Settings.level);
    const float better[] = {skills.mates - usual, skills.opponents - usual};
    EnlistPilotsOfLevel(*config, i_Content, i_Settings.level, better);
    return config;
}
// The player takes over the seat of a pilot who is already enlisted, and with it that pilot's
// hangar. In training, the mode and map of the settings are not used.
std::shared_ptr<NC_MatchConfig> PrepareBattle(const PlayerMatchesSettings& i_Settings, const std::string& i_Mode,
                                              const backend::Content& i_Content) {
    const bool bTraining = i_Settings.bTraining();
    auto config = bTraining ? PrepareTrainingBattle(i_Settings, i_Content)
                            : MatchPreSetup_GenerateMatchConfig({.gameModeId = i_Mode,
                                                                 .map = i_Settings.map,
                                                                 .tier = TierOfPilots(i_Settings.level),
                                                                 .bWithPlayer = false});
    if (!bTraining) EnlistPilotsOfLevel(*config, i_Content, i_Settings.level);
    // Taken only after the pilots are enlisted: that empties and refills the list of competitors,
    // and an earlier reference would dangle. The first team needs at least one seat.
    CompetitorDescriptor& player = config->m_TeamDescriptors[0].competitors[0];
    player.playerId = ZoPlayFabManager::currentUserPlayFabIdMain();
    player.bIsAI = false;
    // In the first battle of all, the level and aggressivity stay as the offline module set them.
    if (i_Settings.level <= 1 && i_Settings.defeats <= 0) return config;
    player.playerLevel = i_Settings.level;
    player.aiAggressivity = backend::BotPilots::c_InterestInPeople;
    return config;
}

// One match from start to end. Play is called once for each object, and its Felt must outlive the
// run, since the event handlers and Look write to it through m_Felt.
class PlayerMatch : public Tracked {
public:
    PlayerMatch(const PlayerMatchesSettings& i_Settings, const std::string& i_Mode, PlayerModel::Kind i_Player,
                int i_Seed)
        : m_Match(
              {.battles = i_Settings.bTraining() ? std::max(i_Settings.defeats, 1) : 5,
               .seed = i_Seed,
               .prepare = [&](const backend::Content& content) { return PrepareBattle(i_Settings, i_Mode, content); }}),
          m_Player(i_Player, i_Seed) {}

    // Damage and losses are counted by the two handlers while RunUntil goes on, and times by Look.
    // What the mode itself reports is read only after a proper end: a match cut off at the limit
    // keeps its tallies, but its length stays 0 and bWon stays false.
    void Play(Felt& o_Felt) {
        constexpr float c_Longest = 700; // s
        m_Felt = &o_Felt;
        m_Match.Start();
        m_Match.mode().combat().aircrafts.onDestroyedEvent().Subscribe(this, &PlayerMatch::OnLost);
        m_Match.mode().combat().aircrafts.onDamagedEvent().Subscribe(this, &PlayerMatch::OnHit);
        int frame = 0;
        o_Felt.bEnded = m_Match.RunUntil(
            [&] {
                m_Match.client().ConfirmLesson();
                // Before Fly, so that the model is given whatever aircraft is his after the
                // choice.
                TakeAircraft();
                m_Player.Fly(own());
                constexpr int c_FramesToLook = 5;
                // One look stands for all the five frames since the last: with frames of 0.02 s,
                // each adds 0.1 s to the times that apply.
                if (++frame % c_FramesToLook == 0) Look(c_FramesToLook * Clock::fixedDeltaTime);
                return m_Match.mode().bGameEnded();
            },
            c_Longest);
        if (!o_Felt.bEnded) return;
        const GameModeResults& results = m_Match.mode().results();
        o_Felt.length = results.playedTime;
        // PrepareBattle seats him in team 0, so its name decides; a match that names another
        // winner or none is not won.
        o_Felt.bWon = results.winnerTeamName == m_Match.config().m_TeamDescriptors[0].teamName;
        o_Felt.bByTime = results.endGameReason == "TimeExpired";
    }

private:
    Aircraft* own() const { return m_Match.client().referencePlayerInstance()->currentAircraft(); }
    // Acts only while the game waits for a choice and he has no aircraft in view; then he takes
    // the first in the order of his hangar that is still available. With none left he chooses
    // nothing, and the match goes on without him.
    void TakeAircraft() {
        GameModeClient& client = m_Match.client();
        if (client.view().aircraft || client.gameState() != GameState::AircraftSelection) return;
        const auto& aircrafts = client.referencePlayerInstance()->hangar().aircrafts;
        const auto left = std::ranges::find_if(aircrafts, [](const auto& a) { return a.availability > 0; });
        if (left != aircrafts.end()) client.AircraftSelection_SelectAircraft(int(left - aircrafts.begin()));
    }
    // Counts aircraft only; other things with health are passed over. His own loss is looked at
    // first, so that it is never taken for a kill, even if he is named as its source.
    void OnLost(EntityHealth& i_Health, const EntityHealthDamageSource& i_By, const EntityDamagedEventParams&) {
        const auto* aircraft = i_Health.GetComponent<Aircraft>();
        if (!aircraft) return;
        ++m_Felt->allLost;
        if (aircraft == own()) {
            ++m_Felt->lost;
            // Adds 1 for any source that is not an aircraft, so being shot down by units counts
            // here just as hitting the ground does.
            m_Felt->crashed += i_By.sourceEntityCategory != IEntity::Category::Aircraft;
        } else if (IsMe(i_By))
            ++m_Felt->kills;
    }
    // Sorts each hit by who suffers it. His own damage is split by whether an aircraft caused it,
    // that of opponents by whether he did; hits on his friends are left out. Nothing is counted
    // while he has no aircraft.
    void OnHit(EntityHealth& i_Health, const EntityHealthDamageSource& i_By, const EntityDamagedEventParams& i_Hit) {
        const auto* aircraft = i_Health.GetComponent<Aircraft>();
        if (!aircraft || !own()) return;
        // The share of health that is gone: from 0.75 to 0.5 adds 0.25 of an aircraft. Should
        // health go up, it counts as 0 and takes nothing off the sum.
        const float damage = std::max(i_Hit.prevEntityHealthPercentage - i_Hit.currEntityHealthPercentage, 0.f);
        if (aircraft == own())
            (i_By.sourceEntityCategory == IEntity::Category::Aircraft ? m_Felt->taken : m_Felt->takenFromUnits) +=
                damage;
        else if (AircraftAIUtils::AreOpponents(aircraft, own()))
            (IsMe(i_By) ? m_Felt->dealt : m_Felt->dealtByFriends) += damage;
    }
    // The id is compared only if the event marks it as valid.
    bool IsMe(const EntityHealthDamageSource& i_By) {
        return i_By.bValidSourcePlayerId &&
               i_By.sourcePlayerId == m_Match.client().referencePlayerInstance()->playerId();
    }
    // Takes the state of this moment for the whole of i_Time. While he is down nothing is added,
    // and m_Alone and m_Peace stand still, so a lonely stretch goes on with his next aircraft.
    void Look(float i_Time) {
        constexpr float c_Near = 1500, c_Pause = 2; // m; s between two attacks
        const Aircraft* me = own();
        if (!AircraftAIUtils::IsAlive(me)) return;
        const Vector3& place = me->transform().position();
        bool bNear = false, bUnderFire = false, bInSight = false;
        for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
            const Aircraft* other = AircraftManager::GetAircraftMain(i);
            if (!AircraftAIUtils::AreOpponents(other, me) || !AircraftAIUtils::IsAlive(other)) continue;
            bNear |= Distance(other->transform().position(), place) < c_Near;
            bInSight |= AircraftAIUtils::IsInFiringRange(me->gunsComponent(), other->transform().position(), 10, 1);
            bUnderFire |= AircraftAIUtils::IsFiring(other->gunsComponent()) &&
                          AircraftAIUtils::IsInFiringRange(other->gunsComponent(), place, 6, 1.1f);
        }
        m_Felt->flown += i_Time;
        m_Felt->inSight += bInSight ? i_Time : 0;
        m_Felt->doings[size_t(m_Player.doing())] += i_Time;
        m_Felt->near += bNear ? i_Time : 0;
        m_Felt->firing += AircraftAIUtils::IsFiring(me->gunsComponent()) ? i_Time : 0;
        // A single enemy within 1500 m ends the stretch: 40 s without one, then one look with one,
        // then 25 s without leave "alone" at 40.
        m_Alone = bNear ? 0 : m_Alone + i_Time;
        m_Felt->alone = std::max(m_Felt->alone, m_Alone);
        m_Peace += i_Time;
        if (!bUnderFire) return;
        // Fire that returns within 2 s belongs to the same attack. If the last look under fire was
        // 1.5 s ago, nothing is added; after 2.5 s it is a new attack.
        m_Felt->attacks += m_Peace > c_Pause;
        m_Peace = 0;
    }
    backend::WholeMatch m_Match;
    PlayerModel m_Player;
    Felt* m_Felt = nullptr;
    // So much peace at the start makes the first fire of the match count as an attack.
    float m_Alone = 0, m_Peace = 1e9f; // s
};

// The widths go with those in PrintRow, where the units take up part of a column: "with any" has 8
// places, there 6 for the number and 2 for " %". Change both together.
void PrintHead() {
    fmt::print(
        "{:16} {:8} {:>3} | {:>5} {:>8} {:>5} {:>7} | {:>5} {:>7} {:>8} {:>6} | {:>12} {:>6} {:>6} {:>9} {:>8}\n",
        "mode", "player", "of", "kills", "with any", "lost", "crashed", "won", "by time", "2-4 min*", "length",
        "all lost/min", "near/m", "alone", "attacks/m", "firing/m");
}
// Three kinds of figures: means for each match, shares of the matches in percent, and rates for
// each minute in the air. At least one match is needed, as the sums are divided by their number.
void PrintRow(const std::string& i_Mode, const std::string& i_Player, const std::vector<Felt>& i_Matches) {
    auto sum = [&](auto i_Of) { // a member of each, or what a function makes of it
        float total = 0;
        for (const Felt& match : i_Matches) total += float(std::invoke(i_Of, match));
        return total;
    };
    const float count = float(i_Matches.size());
    // In minutes. The lower bound keeps the rates finite when nobody flew or no match ended. Rates
    // divide sum by sum, so long flights weigh more: 6 attacks in 3 minutes and none in 1 make 1.5
    // a minute, not the mean of 2 and 0.
    const float flown = std::max(sum(&Felt::flown) / 60, 0.01f), length = std::max(sum(&Felt::length) / 60, 0.01f);
    auto mean = [&](auto i_Of) { return sum(i_Of) / count; };
    auto percent = [&](auto i_Of) { return 100 * mean(i_Of); };
    auto eachMinute = [&](auto i_Of) { return sum(i_Of) / flown; };
    fmt::print("{:16} {:8} {:3} | {:5.2f} {:6.0f} % {:5.2f} {:7.2f} |", i_Mode, i_Player, i_Matches.size(),
               mean(&Felt::kills), percent([](const Felt& f) { return f.kills > 0; }), mean(&Felt::lost),
               mean(&Felt::crashed));
    fmt::print(" {:3.0f} % {:5.0f} % {:6.0f} % {:4.0f} s |", percent(&Felt::bWon), percent(&Felt::bByTime),
               percent([](const Felt& f) { return !f.bByTime && f.length >= 120 && f.length <= 240; }),
               mean(&Felt::length));
    // The losses of both sides are set against the length of the matches, since they go on while
    // he is down; the other rates are for his time in the air.
    fmt::print(" {:12.2f} {:4.0f} s {:4.0f} s {:9.2f} {:6.1f} s\n", sum(&Felt::allLost) / length,
               eachMinute(&Felt::near), mean(&Felt::alone), eachMinute(&Felt::attacks), eachMinute(&Felt::firing));
    auto part = [&](PlayerModel::Doing i_Doing) {
        // From seconds in each minute to percent: 15 s of 60 are 25 %.
        return 100 / 60.f * eachMinute([&](const Felt& f) { return f.doings[size_t(i_Doing)]; });
    };
    using Doing = PlayerModel::Doing;
    // Doing::Nothing has no figure of its own, so the four may add up to less than 100.
    fmt::print("   of the time {:.0f} % evading, {:.0f} % raiding, {:.0f} % hunting, {:.0f} % patrolling; ",
               part(Doing::Evading), part(Doing::Raiding), part(Doing::Hunting), part(Doing::Patrolling));
    fmt::print(
        "an enemy in the sight {:.1f} s/m; a match {:.1f} aircraft's worth of hits dealt, {:.1f} by all friends, "
        "{:.1f} taken from aircraft, {:.1f} from others\n",
        eachMinute(&Felt::inSight), mean(&Felt::dealt), mean(&Felt::dealtByFriends), mean(&Felt::taken),
        mean(&Felt::takenFromUnits));
    std::fflush(stdout);
}

} // namespace

// Names are checked before any match begins, so a mistyped one costs no time. Several rows can be
// under way at once, and they are printed in the order in which they are completed.
bool RunPlayerMatches(const PlayerMatchesSettings& i_Settings) {
    const std::vector<std::string> known = ListModes();
    // Training has a single row for each player, under a label that is no mode; that is why the
    // check below lets it pass.
    const std::vector<std::string> modes = i_Settings.bTraining()     ? std::vector<std::string>{"not won yet"}
                                           : i_Settings.modes.empty() ? known
                                                                      : i_Settings.modes;
    for (const std::string& mode : modes) {
        if (i_Settings.bTraining() || std::ranges::count(known, mode) > 0) continue;
        fmt::print(stderr, "There is no mode '{}'. There are: {}\n", mode, fmt::join(known, " "));
        return false;
    }
    std::vector<PlayerModel::Kind> players;
    for (const std::string& name : i_Settings.players) {
        PlayerModel::Kind kind;
        if (!FromName(name, kind)) {
            fmt::print(stderr, "There is no player '{}'. There are: off chaser clumsy average good\n", name);
            return false;
        }
        players.push_back(kind);
    }
    if (players.empty())
        players = {PlayerModel::Kind::Off, PlayerModel::Kind::Clumsy, PlayerModel::Kind::Average,
                   PlayerModel::Kind::Good};

    // The players change fastest: with four of them, row 6 is the second mode with the third
    // player.
    const int rows = int(modes.size() * players.size());
    auto modeOf = [&](int i_Row) { return modes[size_t(i_Row) / players.size()]; };
    auto playerOf = [&](int i_Row) { return players[size_t(i_Row) % players.size()]; };
    auto play = [&](int i_Match) {
        // With 8 matches from seed 1, match 19 is row 2 with seed 1 + 3 = 4. Each row thus plays
        // the same seeds, which makes the rows comparable.
        Felt felt{.row = i_Match / i_Settings.count, .seed = i_Settings.seed + i_Match % i_Settings.count};
        LogCapture silence;
        Picture::bSeen = ZoEffectFunctionLibrary::s_bEnabled = false; // nobody looks
        // Created and played in one expression: PlayerMatch keeps a reference to the string that
        // modeOf returns, and this temporary lives just until the expression ends.
        PlayerMatch(i_Settings, modeOf(felt.row), playerOf(felt.row), felt.seed).Play(felt);
        return felt;
    };
    std::map<int, std::vector<Felt>> matches;
    int ended = 0;
    PrintHead();
    std::fflush(stdout); // else each process says it, too
    PlaySideBySide<Felt>(rows * i_Settings.count, i_Settings.processes, play, [&](const Felt& i_Felt) {
        auto& row = matches[i_Felt.row];
        row.push_back(i_Felt);
        ended += i_Felt.bEnded;
        if (!i_Felt.bEnded) fmt::print("{} seed {}: did not end\n", modeOf(i_Felt.row), i_Felt.seed);
        if (int(row.size()) == i_Settings.count) PrintRow(modeOf(i_Felt.row), NameOf(playerOf(i_Felt.row)), row);
    });
    // A process that breaks off delivers no Felt, so its row never reaches the full count above.
    // It is printed here with what did arrive.
    for (const auto& [row, felt] : matches) // in which one broke off
        if (int(felt.size()) < i_Settings.count) PrintRow(modeOf(row), NameOf(playerOf(row)), felt);
    // Matches that hit the time limit and those that never reported are both missing from this
    // number.
    return ended == rows * i_Settings.count;
}
