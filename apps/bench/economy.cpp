// The economy's pace: people who fly, win half of their matches and spend what they get, on a clock of their own. What they
// reach, and when, is printed; the tables under content/documents are tuned by it. And what each function of the loop costs
// beside one that only writes a balance.
#include "backend/simulated_player.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/economy/events/daily_task_rules.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/economy/store/price_utility.h"
#include "game/meta/events/achievement_rules.h"
#include "game/meta/match/skill_battles.h"
#include "game/player/hangar.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/daily_tasks.h"
#include "game/userdata/store/chests.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <fmt/ranges.h>

#include <chrono>

using namespace backend;

namespace {

// A simulated player together with the rules by which he spends. Play and LiveDay fly a match,
// collect, buy until nothing more can be paid, and let Note write down what is new; the benches
// read the public fields afterwards. Changes go through m_Player, while most state is read back
// through GamePlayFab::Get, LivePlayer() and the utilities, none of which is told which player is
// meant.
class Spender {
public:
    // The order counts, as Pace casts its range 0 to 2 to it. Each habit includes the one before:
    // BuysToo watches films as well.
    enum class Habit { OnlyFlies, WatchesFilms, BuysToo };
    // The number names the account and feeds the random generator, so player 7 has the same luck
    // under each habit.
    Spender(std::shared_ptr<EmbeddedBackend> i_Backend, int i_Number, Habit i_Habit = Habit::OnlyFlies)
        : m_Player(std::move(i_Backend)),
          m_Random(i_Number),
          m_bFilms(i_Habit != Habit::OnlyFlies),
          m_bShops(i_Habit == Habit::BuysToo) {
        m_Player.Login("player " + std::to_string(i_Number));
        // What he owns right after the login is the base line: Note records only aircraft beyond
        // it.
        m_Aircrafts = GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->count();
    }
    void Play(int i_Matches) {
        // Matches 1 and 2 are each followed by two minutes, match 3 by four hours. Three matches
        // thus add 14640 seconds here, and 600 matches about 34 days.
        for (int match = 1; match <= i_Matches; ++match) {
            m_Player.Fly(m_Random.Value() < 0.5f);
            // Three matches in a row, then something else for some hours.
            m_Player.now = m_Player.now.AddSeconds(match % 3 ? 120 : 4 * 3600);
            // Films come before the chests, so LookAfterChests already sees what the film did to
            // the slot that is being unlocked.
            if (m_bFilms) WatchFilms();
            if (m_bShops) UseMarket();
            LookAfterChests();
            LookAfterHangar();
            // The third match has just moved the clock on by four hours, so the shops are visited
            // after the long pause, not before it.
            if (m_bShops && match % 3 == 0) LookAfterShops();
            // SpendOnBest buys a single step and tells whether it did, so it is repeated until it
            // finds nothing. Skills come later and get only the silver that the upgrades leave.
            bool bSpent = false;
            while (SpendOnBest()) bSpent = true;
            // Matches are counted from 1 here, so 0 is free to mean that nothing was bought yet.
            if (bSpent && firstUpgrade == 0) firstUpgrade = match;
            LookAfterSkills(match);
            // Last, so that purchases made after this match are noted under its number.
            Note(match);
        }
    }
    // Wins and losses alternate, beginning with a win. Nothing is spent or noted, so what he earns
    // piles up.
    void OnlyFly(int i_Matches) {
        for (int match = 0; match < i_Matches; ++match) m_Player.Fly(match % 2 == 0);
    }
    // Both functions get the same request, so their times can be compared. One call of this method
    // makes two entries in the costs of TimedBackend.
    void LookForBots() {
        const Json request = Json::Object({{"GameModeId", "gm_dogfight"}, {"NumberOfUser", 5}});
        for (const char* function : {"GetTeammates", "GetOpponents"}) m_Player.Ask(function, request);
    }
    // The yardstick for the other functions: it only adds to a balance. As a debug function it is
    // called on a backend for which AllowDevelopers was called before.
    void Earn(int i_Silver) {
        m_Player.Do("Currencies.Debug.add", Json::Object({{"currencyId", "vcs"}, {"amount", i_Silver}}));
    }
    // One who comes each evening: he flies, and takes what waits beside the matches.
    void LiveDay(int i_Matches) {
        // Taken before the first match and set at the end, so a day lasts exactly 24 hours,
        // however far the matches and claims moved the clock in between.
        const DateTime tomorrow = m_Player.now.AddSeconds(24 * 3600);
        m_Player.LoadTitleData(); // passes come and go
        // Tasks and passes are brought up to date before the first match of the day, so that this
        // match can already count for them.
        m_Player.DealTasks();
        m_Player.RefreshActivities();
        for (int match = 0; match < i_Matches; ++match) {
            // The balance is read just before and just after Fly. Silver from TakeWhatWaits goes
            // to silverBeside instead, and what chests bring is in neither sum.
            const int32_t silver = LivePlayer().Balance(Currency::Silver);
            constexpr const char* c_Modes[] = {"gm_dogfight", "gm_koth", "gm_annihilation", "gm_totaldefense"};
            // Range has to leave out its upper end here: the modes have the indices 0 to 3.
            m_Player.Fly(m_Random.Value() < 0.5f, c_Modes[m_Random.Range(0, 4)]);
            silverOfMatches += LivePlayer().Balance(Currency::Silver) - silver;
            TakeWhatWaits();
            LookAfterChests();
            LookAfterHangar();
            while (SpendOnBest()) {
            }
            // The player's own count is used, as the loop variable starts again at 0 each day.
            // Skills are left alone on such days, so trees and firstSkill stay as they were.
            Note(m_Player.matches);
        }
        m_Player.now = tomorrow;
        const BattlePass& pass = *GamePlayFab::Get<PUD_BattlePass>();
        const PTD_BattlePass::Segment* segment = BattlePassUtility::GetSegment();
        // Another id means that another pass has begun, so the days are counted anew. The
        // increment below makes the day on which it is first seen day 1.
        if (pass.id != m_Pass) {
            m_Pass = pass.id;
            m_DaysOfPass = 0;
        }
        ++m_DaysOfPass;
        // Without a running pass there is no segment. Only the first pass that is completed
        // counts; later ones do not overwrite the day.
        if (segment && pass.points >= segment->GetLastPoints() && !passEndedOn) passEndedOn = m_DaysOfPass;
    }
    // Sums over all days lived, filled by LiveDay and TakeWhatWaits. EachDay sets the silver from
    // beside in relation to that from matches.
    int64_t silverOfMatches = 0, silverBeside = 0, goldBeside = 0;
    int passEndedOn = 0; // day of a pass on which its last step was reached first; 0: never

    // Numbers of matches; 0 means that it has not happened.
    int firstUpgrade = 0, firstSkill = 0;
    std::map<int, int> trees, drawnTrees; // by tier: the match after which all of it was unlocked, and at its best
    // In the order of arrival: aircraftAt[0] belongs to the first aircraft gained after the login,
    // tierAt[0] to tier 1.
    std::vector<int> aircraftAt, tierAt;  // the match after which it came
    // Runs parallel to tierAt: both get an entry in the same step of Note.
    std::vector<int> levelAtTier;         // what he was then
    int longestPause = 0;                 // matches without anything new

private:
    // Claims everything that is ready: tasks, achievements, the gift of the calendar and steps of
    // the pass. Their worth is the difference of the balances around all claims, so no single
    // reward has to be added up.
    void TakeWhatWaits() {
        const int32_t silver = LivePlayer().Balance(Currency::Silver), gold = LivePlayer().Balance(Currency::Gold);
        // The loop runs over a copy, since taking a task may change the player's list while it is
        // being walked through.
        for (const PUD_DailyTask& task : std::vector(GamePlayFab::Get<PUD_DailyTasks>()->tasks))
            if (DailyTasksUtility::IsDailyTaskCompleted(task.id)) m_Player.TakeTask(task.id);
        for (const auto& achievement : AchievementsUtility::SelectAchievements(AchievementState::Redeemable))
            m_Player.ClaimAchievement(achievement->id);
        // The claim depends on the simulated clock, not on that of the machine.
        if (RetentionCalendarUtility::IsAccessible() && RetentionCalendarUtility::IsStepClaimable(m_Player.now))
            m_Player.ClaimGift();
        if (const PTD_BattlePass::Segment* segment = BattlePassUtility::GetSegment())
            for (const PTD_BattlePass::Step& step : segment->rewards) {
                // Fetched again for each step, because the claim before it has changed the
                // player's pass. The check and the claim get the same flag, so they speak of the
                // same reward.
                const BattlePass& own = *GamePlayFab::Get<PUD_BattlePass>();
                if (step.pointsToUnlock <= own.points && !own.IsClaimed(step.id, false))
                    m_Player.ClaimOfPass(step.id, false);
            }
        silverBeside += LivePlayer().Balance(Currency::Silver) - silver;
        goldBeside += LivePlayer().Balance(Currency::Gold) - gold;
    }
    // The pass seen last and the days counted for it. Only LiveDay uses them.
    std::string m_Pass;
    int m_DaysOfPass = 0;

    // Opens whatever is ready, then sets one chest to unlock. With slot 1 ready and 2 and 3
    // waiting, slot 1 is opened and, once it is empty, slot 2 is started; slot 3 has to wait for a
    // later round.
    void LookAfterChests() {
        int slot = 0;
        const auto count = int(GamePlayFab::Get<PUD_Chests>()->slots.size());
        // Slots are numbered from 1. The conditions stand in this order so that the bonus is asked
        // for only after a chest was really opened, and only by those who watch films.
        for (slot = 1; slot <= count; ++slot)
            if (ChestsUtility::IsSlotClaimable(slot, LivePlayer(), m_Player.now) && m_Player.OpenChest(slot, false) &&
                m_bFilms)
                m_Player.Do("ApplyChestAdsRewardsBonus");
        // One chest at a time: while a slot is unlocking, no other is started.
        if (ChestsUtility::TryGetUnlockingSlot(slot, LivePlayer(), m_Player.now)) return;
        for (slot = 1; slot <= count; ++slot)
            if (ChestsUtility::GetChestBySlot(slot)) {
                m_Player.StartChest(slot);
                return;
            }
    }
    void LookAfterShops() { // wheel, offers and trade shop: what is free, and what his gold and coins buy
        // The clock has moved on by hours since the last load, and the wheel, the offers and the
        // shop are to be seen as they are now.
        m_Player.LoadTitleData();
        // Neither loop has a counter: each runs until a call returns false, here when no further
        // spin is granted.
        while (m_Player.SpinWheel(-1)) {
        }
        m_Player.TakeOffer();
        // The big chest is tried first each time; the other call is made only when the big one is
        // refused. After any success the big one gets its turn again.
        while (m_Player.BuyTradeShopChest("trade_big") || m_Player.BuyTradeShopChest("")) {
        }
    }
    void WatchFilms() { // all there are
        // The last entry is the match just flown. With an empty list the index would be -1, so the
        // result is tested before it is used.
        const auto& matches = *GamePlayFab::Get<PUD_Redeems>();
        if (const auto match = matches.GetByIndex(matches.count() - 1))
            m_Player.Do("ApplyAdsBattleRewardsBonus", Json::Object({{"matchGuid", match->GUID}}));
        if (int slot = 0; ChestsUtility::TryGetUnlockingSlot(slot, LivePlayer(), m_Player.now))
            m_Player.Do("ChestsReduceTimeAds", Json::Object({{"slot", slot}}));
        m_Player.Buy({"BuyShopChestFree", "chestId", "shop_film"});
    }
    void UseMarket() {                 // what gold and salvage coins are left go into chests and goods
        constexpr int c_GoldKept = 60; // for the next slot
        // With 60 held back he buys at 211 gold but not at 210, and at most one chest after each
        // match.
        if (LivePlayer().Balance(Currency::Gold) > 150 + c_GoldKept)
            m_Player.Buy({"BuyShopChest", "chestId", "shop_big"});
        // Whether he can pay is asked for each good anew, as the purchase before it may have taken
        // the coins.
        for (const LimitedGood& good : LimitedShops::Goods(LimitedShop::SalvageCoins, LivePlayer(), m_Player.now))
            if (PriceUtility::CanPay(good.price)) m_Player.Buy({"BuySalvageCoinsShopEntry", "entryId", good.entry->id});
    }
    // Rewards of tiers come first, since they may pay for the slot; the slot comes before the
    // placing, so that a waiting aircraft can move in at once.
    void LookAfterHangar() {
        data::Hangar& hangar = ApplicationContext::userMain()->hangar();
        for (int tier = 1; tier <= AircraftTierUtility::GetHighestUnlockedTier(); ++tier)
            if (!GamePlayFab::Get<PUD_RewardedTiers>()->IsRewarded(tier)) m_Player.ClaimTier(tier);
        // A slot is bought only if there is room for one more and an aircraft waits for it. Slots
        // are indexed from 0, so the count is the index of the next: with three slots, slot 3 is
        // priced and bought.
        if (hangar.slotCount() < data::Hangar::MAX_HANGAR_SLOT_NUMBER && !hangar.GetInactiveAircrafts().empty()) {
            const auto price = Workshop::GetHangarSlotPrice(hangar.slotCount());
            if (price && PriceUtility::CanPay(*price)) m_Player.BuySlot(hangar.slotCount(), false);
        }
        for (data::Aircraft* aircraft : hangar.GetInactiveAircrafts()) { // the better ones fly
            const std::string& id = aircraft->GetAircraftId();
            // If this finds no slot, the loop below takes the first whose aircraft has a lower
            // tier. With tiers 2, 1, 1 flying, a waiting tier 2 goes to slot 1. Equal tiers never
            // change places, which would be a swap for nothing.
            std::optional<int> slot = hangar.GetSlotIdByAircraft("");
            // Read again for each waiting aircraft, since Place may have changed the hangar a
            // moment ago.
            const std::vector<std::string> flying = hangar.GetHangarAircraftIDs();
            for (int i = 0; i < hangar.slotCount() && !slot; ++i)
                if (AircraftTierUtility::GetAircraftTier(flying[size_t(i)]) < AircraftTierUtility::GetAircraftTier(id))
                    slot = i;
            if (slot) m_Player.Place(*slot, id);
        }
    }
    // Whatever is left after the upgrades goes into draws.
    void LookAfterSkills(int i_Match) {
        // A refused claim has to leave the loop: the same step would be the first claimable one
        // again.
        while (const auto* step = SkillBattlesUtility::GetFirstClaimableStep())
            if (!SkillTreeUtility::IsAccessible() || !m_Player.ClaimSkillBattles(step->battlesToWin)) break;
        if (!SkillTreeUtility::IsAccessible()) return;
        // From the highest tier down, so the best trees get the silver first and the lower ones
        // what remains.
        for (int tier = AircraftTierUtility::GetHighestUnlockedTier(); tier >= 0; --tier) {
            const auto tree = SkillTreeUtility::GetTree(tier);
            // The next skill is looked up after each unlocking, as one skill may open the way to
            // another. A refusal, for instance for want of silver, ends this tree but not the
            // tiers below. A tier without a tree passes through all the steps untouched.
            for (std::string skill; tree && !(skill = SkillTreeUtility::GetFirstUnlockableSkill(tier)).empty();) {
                if (!m_Player.UnlockSkill(tier, skill)) break;
                if (firstSkill == 0) firstSkill = i_Match;
            }
            // emplace leaves an existing entry alone, so the match at which the tree was first
            // complete stays, although this line is reached after every match. The same holds for
            // drawnTrees.
            if (tree && SkillTreeUtility::IsSkillTreeFullyUnlocked(tier)) trees.emplace(tier, i_Match);
            bool bAllBest = tree != nullptr;
            for (size_t i = 0; tree && i < tree->nodes.size(); ++i) {
                const std::string& skill = tree->nodes[i].id;
                // Draws go on until the skill is no longer merely unlocked or the savings are
                // reached: at a price of 100 he still draws with 801 silver, but not with 800.
                while (SkillTreeUtility::GetSkillStatus(tier, skill) == SkillStatus::Unlocked &&
                       LivePlayer().Balance(Currency::Silver) > c_Savings * tree->rerollPrices[0].price.amount)
                    m_Player.DrawSkill(tier, skill, 0);
                // One skill that is not at its best is enough to keep the tree out of drawnTrees.
                bAllBest = bAllBest && SkillTreeUtility::GetSkillStatus(tier, skill) == SkillStatus::Maxed;
            }
            if (bAllBest) drawnTrees.emplace(tier, i_Match);
        }
    }
    static constexpr int c_Savings = 8; // draws that one could still pay: nobody spends his last silver on luck
    // Looks through every line of each active aircraft again at each call, since a purchase
    // changes the balance, the levels and the next prices. True means that one step was bought,
    // and callers repeat it until it is false.
    bool SpendOnBest() {                // the cheapest step on what stands in the hangar
        ItemPlace best;
        int level = 0;
        int64_t least = INT64_MAX;
        for (data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetActiveAircrafts())
            for (const ItemLine& line : ItemLines::Of(aircraft->GetAircraftId()))
                for (const std::string& id : line.ids) {
                    const int owned = ItemLines::OwnedLevel(aircraft->depot(), line.type, id, line.socketId);
                    const auto next = ItemLines::Find(line.type, id, owned + 1);
                    const ItemCost cost = ItemLines::Cost(line.type, id, owned, owned + 1);
                    // No next step means that the item is at its highest level. Only the soft part
                    // of the cost decides which step is cheapest, while CanPay looks at the whole
                    // cost. Of two equal prices the first one found stays.
                    if (!next || cost.soft >= least || !ItemLines::CanPay(aircraft->GetAircraftId(), cost)) continue;
                    // Only the first level of a later mark needs this check; once a mark is owned,
                    // its further levels are free to buy.
                    if (owned == 0 && next->markIndex > 0 && !IsMarkBeforeComplete(*aircraft, line, *next)) continue;
                    best = {aircraft->GetAircraftId(), line.type, id, line.socketId};
                    least = cost.soft;
                    level = owned + 1;
                }
        // Level 0 means that nothing was found. If Improve is refused, false is returned as well,
        // which ends the loops of the callers.
        return level > 0 && m_Player.Improve(best, level);
    }
    // Looks in the same line for the item of the same group whose mark comes just before, and asks
    // whether it is at its highest level. For mark index 2 that is index 1: owned at level 4 of 5,
    // it gives false. Without such an item the answer is false, too, and the step is not bought.
    static bool IsMarkBeforeComplete(const data::Aircraft& i_Aircraft, const ItemLine& i_Line,
                                     const ItemPurchase& i_Next) {
        for (const std::string& id : i_Line.ids)
            if (auto mark = ItemLines::Find(i_Line.type, id, 1);
                mark && mark->markGroup == i_Next.markGroup && mark->markIndex + 1 == i_Next.markIndex)
                return ItemLines::OwnedLevel(i_Aircraft.depot(), i_Line.type, id, i_Line.socketId) >=
                       ItemLines::MaxLevel(i_Line.type, id);
        return false;
    }
    void Note(int i_Match) {
        const int owned = GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->count();
        const int tier = AircraftTierUtility::GetHighestUnlockedTier();
        // One entry for each new aircraft: two gained after match 40 give 40 twice, so the index
        // still tells which aircraft it was.
        for (; m_Aircrafts < owned; ++m_Aircrafts) aircraftAt.push_back(i_Match);
        // The size of tierAt is the highest tier noted so far. A jump from tier 1 to 3 adds two
        // entries with the same match.
        while (int(tierAt.size()) < tier) {
            tierAt.push_back(i_Match);
            levelAtTier.push_back(ApplicationContext::userMain()->statistics().Level());
        }
        int upgrades = 0;
        for (data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetOwnedAircrafts())
            upgrades += UpgradesUtility::GetCurrentUpgrades(aircraft->GetAircraftId());
        // News is any change in the sum of upgrades and aircraft; skills do not count. With news
        // after matches 10 and 25, the longest pause is 14, measured at match 24.
        if (upgrades + owned != m_Progress) m_LastNews = i_Match;
        m_Progress = upgrades + owned;
        longestPause = std::max(longestPause, i_Match - m_LastNews);
    }
    SimulatedPlayer m_Player;
    Random m_Random;
    const bool m_bFilms, m_bShops;
    int m_Aircrafts = 0, m_Progress = 0, m_LastNews = 0;
};

// Every player gets a backend of his own in memory, so nobody's purchases touch another's. What
// each one reached is gathered by label and printed as a spread over all players.
void Pace(benchmark::State& state) {
    constexpr int c_Players = 20, c_Matches = 600;
    LogCapture silence;
    std::map<std::string, std::vector<int>> reached;
    for (auto _ : state)
        for (int number = 1; number <= c_Players; ++number) {
            // The captured log would otherwise grow over all players.
            silence.lines.clear();
            Spender spender(std::make_shared<EmbeddedBackend>(":memory:", "content/documents"), number,
                            Spender::Habit(state.range(0)));
            spender.Play(c_Matches);
            reached["first upgrade"].push_back(spender.firstUpgrade);
            // The first aircraft gained is called the third, which counts on two being owned at
            // the login.
            for (size_t i = 0; i < spender.aircraftAt.size(); ++i)
                reached["aircraft " + std::to_string(i + 3)].push_back(spender.aircraftAt[i]);
            for (size_t i = 0; i < spender.tierAt.size(); ++i)
                reached["tier " + std::to_string(i + 1)].push_back(spender.tierAt[i]);
            for (size_t i = 0; i < spender.levelAtTier.size(); ++i)
                reached["level at " + std::to_string(i + 1)].push_back(spender.levelAtTier[i]);
            // Entered only if it happened. The number of entries printed before "of 20" therefore
            // tells how many players got that far.
            if (spender.firstSkill) reached["first skill"].push_back(spender.firstSkill);
            for (const auto& [tier, match] : spender.trees) reached["tree " + std::to_string(tier)].push_back(match);
            for (const auto& [tier, match] : spender.drawnTrees)
                reached["tree " + std::to_string(tier) + " drawn"].push_back(match);
            reached["without news"].push_back(spender.longestPause);
            reached["silver left"].push_back(LivePlayer().Balance(Currency::Silver));
            reached["gold left"].push_back(LivePlayer().Balance(Currency::Gold));
        }
    for (auto& [what, matches] : reached) {
        // Sorted, the list gives earliest, middle and latest by position. Of 20 entries the middle
        // is the one with index 10; a single entry is all three. A label exists only with at least
        // one entry, so front and back are there.
        std::sort(matches.begin(), matches.end());
        fmt::print("  {:<14} {:>2} of {}: earliest {}, middle {}, latest {}\n", what, matches.size(), c_Players,
                   matches.front(), matches[matches.size() / 2], matches.back());
    }
}
// One iteration is enough, as the printed table is the result; the time is only a by-product.
BENCHMARK(Pace)
    ->Name("economy: 20 players, 600 matches each, with films, market, wheel, offers and trade shop")
    ->ArgName("habit") // only flies, watches films, buys too
    ->DenseRange(0, 2)
    ->Unit(benchmark::kSecond)
    ->Iterations(1);

// What tasks, gifts and passes bring to those who come each day.
void EachDay(benchmark::State& state) {
    constexpr int c_Players = 3, c_Days = 56;
    LogCapture silence;
    for (auto _ : state)
        for (const int perDay : {1, 5, 15})
            for (int number = 1; number <= c_Players; ++number) {
                silence.lines.clear();
                Spender spender(std::make_shared<EmbeddedBackend>(":memory:", "content/documents"), number);
                for (int day = 0; day < c_Days; ++day) spender.LiveDay(perDay);
                // The share is in whole percent of the silver from matches: 300 beside 1200 gives
                // 25. The max keeps the division from meeting a zero.
                fmt::print(
                    "  {:>2} matches a day: last step of a pass on day {}, {} gold beside and {} left, silver "
                    "beside the matches {} %, tiers after {} matches\n",
                    perDay, spender.passEndedOn ? std::to_string(spender.passEndedOn) : "-", spender.goldBeside,
                    LivePlayer().Balance(Currency::Gold),
                    spender.silverBeside * 100 / std::max<int64_t>(spender.silverOfMatches, 1),
                    fmt::join(spender.tierAt, ", "));
            }
}
BENCHMARK(EachDay)->Name("economy: 8 weeks with tasks, gifts and passes")->Unit(benchmark::kSecond)->Iterations(1);

// What prices rise with must rise, too: a victory is to bring more than the ten seconds of a briefing.
void VictoriesAndBriefings(benchmark::State& state) {
    // The index is the tier: tier 0 is tried at level 1, tier 4 at level 20. Pace prints the
    // levels at which its players really arrive.
    constexpr int c_LevelAtTier[] = {1, 5, 10, 16, 20};
    LogCapture silence;
    for (auto _ : state)
        for (int tier = 0; tier < int(std::size(c_LevelAtTier)); ++tier) {
            const auto backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
            // Has to come before the debug function below, which raises the level without any
            // matches.
            backend->AllowDevelopers();
            SimulatedPlayer player(backend);
            player.Login("tier " + std::to_string(tier));
            player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", c_LevelAtTier[tier]}}));
            // The tier is written straight into the backend's state, so it need not be earned.
            backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(),
                                  [&](PlayerState& p) { p.Get<PUD_UnlockedTiers>().SetHighestUnlockedTier(tier); });
            // Reads the silver from the entry of the match itself, not from the balance.
            auto pay = [&](bool i_bWin) { // a goal may pay with the same match
                player.Fly(i_bWin);
                const PUD_Redeems& matches = *GamePlayFab::Get<PUD_Redeems>();
                return matches.GetByIndex(matches.count() - 1)->vcs;
            };
            // Declared in this order on purpose: both matches are over before the balance is read,
            // so the difference printed below holds the briefing alone.
            const int32_t defeat = pay(false), victory = pay(true), before = LivePlayer().Balance(Currency::Silver);
            player.Buy({"BuyShopChestFree", "chestId", "shop_film"});
            fmt::print("  tier {}: the best victory {} silver, defeat {}, briefing {}\n", tier, victory, defeat,
                       LivePlayer().Balance(Currency::Silver) - before);
        }
}
BENCHMARK(VictoriesAndBriefings)
    ->Name("economy: what a victory and a briefing bring at each tier")
    ->Unit(benchmark::kSecond)
    ->Iterations(1);

// The backend's work for a whole match, begun, reported and paid, beside as many calls that change nothing.
struct Veteran {
    // Members are built in this order: the log is silent before the backend starts, and the
    // backend exists before the player who needs it.
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    explicit Veteran(bool i_bTasks = true) {
        // Emptied before the login, so none of the 500 matches meets an achievement. The early
        // return below leaves out tasks and pass as well.
        if (!i_bTasks) backend->ChangeDocument(PTD_Achievements::c_Key, Json::Array());
        player.Login("veteran");
        for (int match = 0; match < 500; ++match) player.Fly(match % 2 == 0);
        if (!i_bTasks) return;
        // Dealt after the 500 matches, so these have not already used up the tasks and the pass
        // that the timed matches are to count for.
        player.DealTasks();
        player.RefreshActivities(); // a pass begins
    }
};
// The difference to MatchPaidWithoutTasks is what counting for achievements, tasks and a pass
// costs; ThreeEmptyCalls shows what the calls cost by themselves.
void MatchPaid(benchmark::State& state) {
    Veteran veteran;
    for (auto _ : state) {
        veteran.silence.lines.clear();
        veteran.player.Fly(true);
    }
}
BENCHMARK(MatchPaid)->Name("economy: a match paid after 500 others")->Unit(benchmark::kMicrosecond);
void MatchPaidWithoutTasks(benchmark::State& state) { // no achievement, no daily task and no pass counts it
    Veteran veteran(false);
    for (auto _ : state) {
        veteran.silence.lines.clear();
        veteran.player.Fly(true);
    }
}
BENCHMARK(MatchPaidWithoutTasks)
    ->Name("economy: a match paid after 500 others, without tasks")
    ->Unit(benchmark::kMicrosecond);
void ThreeEmptyCalls(benchmark::State& state) {
    Veteran veteran;
    for (auto _ : state) {
        veteran.silence.lines.clear();
        // Three calls, as many as a match needs to be begun, reported and paid.
        for (int call = 0; call < 3; ++call) veteran.player.Ask("Handlers.forceProcessNotifications");
    }
}
BENCHMARK(ThreeEmptyCalls)
    ->Name("economy: a match paid after 500 others, three empty calls")
    ->Unit(benchmark::kMicrosecond);

// Each function of the loop alone, for somebody with 500 matches behind him, beside one that only writes a balance.
class TimedBackend final : public EmbeddedBackend {
public:
    using EmbeddedBackend::EmbeddedBackend;
    struct Cost {
        std::chrono::duration<double, std::micro> time{};
        int calls = 0;
    };
    std::map<std::string, Cost> costs; // by function

    void Send(const std::string& i_Call, const std::string& i_Ticket, const Json& i_Request, Answer i_Answer) override {
        const auto began = std::chrono::steady_clock::now();
        // The clock is stopped before the answer is passed on, so the client's own work with it is
        // not counted. The lambda refers to the arguments and the start time of this call, and so
        // relies on being answered before Send returns.
        EmbeddedBackend::Send(i_Call, i_Ticket, i_Request, [&](const auto&... i_Values) {
            Cost& cost = costs[i_Request["FunctionName"].AsText()];
            cost.time += std::chrono::steady_clock::now() - began;
            ++cost.calls;
            i_Answer(i_Values...);
        });
    }
};
void EachFunction(benchmark::State& state) {
    LogCapture silence;
    const auto backend = std::make_shared<TimedBackend>(":memory:", "content/documents");
    backend->AllowDevelopers();
    Spender veteran(backend, 1, Spender::Habit::BuysToo);
    veteran.OnlyFly(500); // so that he has all to buy
    // Forgets the login and the 500 flights, so that only the calls made in the loop below are
    // averaged.
    backend->costs.clear();
    for (auto _ : state) {
        silence.lines.clear();
        // Playing, with the habit of buying too, calls the functions of matches, chests, hangar
        // and shops. Earn and LookForBots add those that Play does not reach.
        veteran.Play(100);
        for (int i = 0; i < 100; ++i) veteran.Earn(10000);
        for (int i = 0; i < 100; ++i) veteran.LookForBots();
    }
    // An entry comes into being together with its first counted call, so the division never meets
    // a zero.
    for (const auto& [function, cost] : backend->costs)
        fmt::print("  {:<40} {:>6.1f} us, {} calls\n", function, cost.time.count() / cost.calls, cost.calls);
}
BENCHMARK(EachFunction)->Name("economy: each function after 500 matches")->Unit(benchmark::kMillisecond)->Iterations(1);

} // namespace
