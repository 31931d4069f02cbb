/*
 * Deals daily tasks into the places of the player's list, counts progress on them and pays for
 * them. Deal fills empty places whose time has come, and Renew replaces tasks that grew old; both,
 * like Change, choose through Draw, which takes from the title data what CanBeDone allows for this
 * hangar and the open modes. Count adds progress. Collect pays and leaves the place empty with a
 * later refreshTimestamp, which SecondsToNext reads for the next Deal. That field holds the due
 * time of an empty place, but the time of dealing for a filled one.
 */
#include "game/meta/events/daily_deal.h"

#include "game/common/wrong_clock.h"
#include "game/economy/features.h"
#include "game/economy/hangar/item_lines.h"
#include "game/meta/events/task_words.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/titledata/events/daily_tasks_config.h"
#include "game/titledata/hangar/equipment.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

#include <algorithm>
#include <set>

namespace game {

using Type = DailyTaskType;
using Definition = std::shared_ptr<const PTD_DailyTask>;

// Callers take a null result as a task that the configuration does not know, and check for it
// before they use it.
static Definition Find(const std::string& i_TaskId, PlayerState& p) {
    const PTD_DailyTasks& all = p.Title<PTD_DailyTasks>();
    return all.GetEntryByIndex(all.FindEntryIndexById(i_TaskId));
}

PlayerTask DailyTasksUtility::AsPlayerTask(const PTD_DailyTask& i_Task) {
    struct Words {
        Type type;
        const char *word, *condition, *value;
    };
    // One row for a type at most. An empty condition means that the word alone says it all; the
    // three armament types share one word and differ only in the value.
    static constexpr Words c_Words[] = {{Type::DESTR_TARGETS, "DestroyUnit", "", ""},
                                        {Type::DESTR_AIRCRAFTS, "DestroyAircraft", "", ""},
                                        {Type::MAKE_DMGS, "DealDamage", "", ""},
                                        {Type::USE_BOMBS, "UseArmament", "Armament", "bomb"},
                                        {Type::USE_ROCKETS, "UseArmament", "Armament", "rocket"},
                                        {Type::USE_TORPEDOS, "UseArmament", "Armament", "torpedo"},
                                        {Type::PLAY_MATCH, "PlayBattle", "", ""},
                                        {Type::PLAY_GM_DEFAULT, "PlayBattle", "GameMode", "gm_dogfight"},
                                        {Type::WIN_MATCH, "WinBattle", "", ""},
                                        {Type::WIN_GM_DEFAULT, "WinBattle", "GameMode", "gm_dogfight"},
                                        {Type::WIN_TOP_1, "WinBattle", "Place", "1"},
                                        {Type::WIN_TOP_2, "WinBattle", "Place", "2"},
                                        {Type::WIN_TOP_3, "WinBattle", "Place", "3"},
                                        {Type::UPGR_AIRCRAFTS, "UpgradeItem", "", ""},
                                        {Type::BUY_EQUIP, "BuyItem", "", ""}};
    PlayerTask task;
    task.id = i_Task.id;
    for (const Words& words : c_Words) {
        // No row for the type leaves task.type as it was constructed, while the conditions below
        // are still added.
        if (words.type != i_Task.type) continue;
        task.type = words.word;
        if (*words.condition) task.conditions.push_back({words.condition, words.value});
    }
    if (i_Task.constraint != DailyTaskConstraint::none)
        task.conditions.push_back({"AircraftClass", NameOf(i_Task.constraint)});
    // A streakNumber of 1 gives "true", one of 3 gives "3", and 0 adds no condition at all.
    if (i_Task.streakNumber > 0) // a window over so many matches
        task.conditions.push_back(
            {"OneMatch", i_Task.streakNumber == 1 ? "true" : std::to_string(i_Task.streakNumber)});
    return task;
}
PlayerTask DailyTasksUtility::AsPlayerTask(const std::string& i_TaskId, PlayerState& p) {
    const Definition definition = Find(i_TaskId, p);
    return definition ? AsPlayerTask(*definition) : PlayerTask();
}

// --- what the hangar can do ---

static std::vector<std::string> Flown(DailyTaskConstraint i_Class, PlayerState& p) {
    std::vector<std::string> ids;
    // Empty slots are passed over. With a class given, its name has to equal the one that
    // TaskWords finds for the aircraft; with none, whatever stands in a slot counts.
    for (const auto& slot : p.Get<PUD_Hangar>())
        if (!slot->aircraft.empty() &&
            (i_Class == DailyTaskConstraint::none || TaskWords::ClassOfAircraft(slot->aircraft, p) == NameOf(i_Class)))
            ids.push_back(slot->aircraft);
    return ids;
}
static bool Carries(const std::string& i_AircraftId, Type i_Type, PlayerState& p) {
    const std::vector<PUD_Armament>& armaments = p.Equip(i_AircraftId).armaments;
    return std::any_of(armaments.begin(), armaments.end(), [&](const PUD_Armament& i_Armament) {
        // The kind of an armament is not stored with it: it counts as a bomb or a rocket when the
        // matching title document has a level above 0 for its id.
        return i_Type == Type::USE_BOMBS     ? p.Title<PTD_BombsMatch>().GetMaxLevelFor(i_Armament.id) > 0
               : i_Type == Type::USE_ROCKETS ? p.Title<PTD_RocketsMatch>().GetMaxLevelFor(i_Armament.id) > 0
                                             : false; // torpedoes: nobody carries any yet
    });
}
// Counts what is left to do on one aircraft: items not yet owned that have a level to get, or
// levels still missing on owned ones. With one item at level 2 of 5 and another unowned with 4
// levels, this gives 1 for new items and 3 for upgrades.
static int CountOpenSteps(const std::string& i_AircraftId, bool i_bNewItems, PlayerState& p) {
    const AircraftDepot& depot = p.Depot(i_AircraftId);
    int steps = 0;
    for (const ItemLine& line : ItemLines::Of(i_AircraftId, p))
        for (const std::string& id : line.ids) {
            const int owned = ItemLines::OwnedLevel(depot, line.type, id, line.socketId);
            if (i_bNewItems)
                steps += owned == 0 && ItemLines::MaxLevel(line.type, id, p) > 0;
            else if (owned > 0)
                steps += ItemLines::MaxLevel(line.type, id, p) - owned;
        }
    return steps;
}
// Dogfights have nothing on the ground, and a beginner flies nothing else.
static bool HasMode(bool i_bDogfight, PlayerState& p, DateTime i_Now) {
    // Asks whether at least one open mode is of the wanted sort, so both questions can be true for
    // the same player. With no modes at all both are false.
    const auto modes = GameModesUtility::GetModesOfNextBattle(p, i_Now);
    return std::any_of(modes.begin(), modes.end(), [i_bDogfight](const GameModesUtility::Mode& i_Mode) {
        return (i_Mode->assetKey == "GM_DOGFIGHT") == i_bDogfight;
    });
}
bool DailyTasksUtility::CanBeDone(const PTD_DailyTask& i_Task, PlayerState& p, DateTime i_Now) {
    const std::vector<std::string> aircraft = Flown(i_Task.constraint, p);
    auto any = [&aircraft](auto i_Holds) { return std::any_of(aircraft.begin(), aircraft.end(), i_Holds); };
    switch (i_Task.type) {
        case Type::None:
            return false;
        case Type::DESTR_TARGETS:
            return !aircraft.empty() && HasMode(false, p, i_Now);
        case Type::PLAY_GM_DEFAULT:
        case Type::WIN_GM_DEFAULT:
            return !aircraft.empty() && HasMode(true, p, i_Now);
        case Type::USE_BOMBS:
        case Type::USE_TORPEDOS:
            // Bombs and torpedoes need a mode other than the dogfight as well as the armament.
            // Rockets enter below this check, since they need only an aircraft that carries them.
            if (!HasMode(false, p, i_Now)) return false;
            [[fallthrough]];
        case Type::USE_ROCKETS:
            return any([&](const std::string& i_Id) { return Carries(i_Id, i_Task.type, p); });
        case Type::UPGR_AIRCRAFTS:
        case Type::BUY_EQUIP: {
            int steps = 0;
            for (const std::string& id : aircraft) steps += CountOpenSteps(id, i_Task.type == Type::BUY_EQUIP, p);
            // The open steps of the fitting aircraft are added up and held against the upper end
            // of the task's range: with a maximum of 5, two aircraft with 2 and 3 open steps are
            // enough.
            return steps >= i_Task.refValue.max;
        }
        default:
            return !aircraft.empty();
    }
}

// --- dealing ---

static bool PaysGold(const std::string& i_TaskId, PlayerState& p) {
    const Definition definition = Find(i_TaskId, p);
    return definition && definition->vcp.max > 0;
}
// One that fits beside the others, or an empty place that asks again in an hour. Whoever gets it in place of another one wants
// something else to do, not more or less of the same.
static PUD_DailyTask Draw(const std::vector<PUD_DailyTask>& i_Others, const std::string& i_InPlaceOf, PlayerState& p,
                          DateTime i_Now, DailyTasksUtility::Random i_Random) {
    const int32_t level = FeaturesFlagsUtility::ComputeUserState(p).level;
    std::set<Type> taken;
    // The type of the task that gives way is blocked too, so the new one differs in kind. Deal
    // passes an empty id here, as it replaces nothing.
    if (const Definition former = Find(i_InPlaceOf, p)) taken.insert(former->type);
    bool bGoldTaken = false;
    int dealt = 0;
    for (const PUD_DailyTask& other : i_Others) {
        // The place that is being filled must not count as one of the others, or its own gold and
        // number would distort the choice below.
        const Definition definition = other.id == i_InPlaceOf ? nullptr : Find(other.id, p);
        if (!definition) continue;
        taken.insert(definition->type);
        bGoldTaken |= PaysGold(other.id, p);
        ++dealt;
    }
    const int all = p.Title<PTD_DailyTasksConfig>().numOfTasks;
    // With no gold among the others, the last missing place asks for gold without a throw, and
    // earlier ones do so with a chance of one in all. For 3 tasks: one other task gives a throw of
    // 1 to 3, two others make it certain. Once gold is taken, no random number is drawn.
    const bool bGold = !bGoldTaken && (dealt + 1 >= all || i_Random(1, all) == 1);
    std::vector<Definition> fitting, preferred;
    for (const Definition definition : p.Title<PTD_DailyTasks>()) {
        if (level < definition->level.min || level > definition->level.max || taken.contains(definition->type) ||
            !DailyTasksUtility::CanBeDone(*definition, p, i_Now))
            continue;
        fitting.push_back(definition);
        // Gold is a preference, not a condition. If no fitting task is on the wanted side, the
        // choice falls back to everything that fits, which can then pay gold or not against the
        // wish.
        if ((definition->vcp.max > 0) == bGold) preferred.push_back(definition);
    }
    constexpr int64_t c_AskAgain = 3600; // s
    const std::vector<Definition>& choice = preferred.empty() ? fitting : preferred;
    if (choice.empty()) return {.refreshTimestamp = i_Now.unixSeconds() + c_AskAgain};
    // Random includes both ends, hence the minus 1. The empty choice has already returned, so the
    // range holds at least index 0.
    const PTD_DailyTask& task = *choice[size_t(i_Random(0, int(choice.size()) - 1))];
    const int32_t range = task.level.max - task.level.min;
    // levelFactor says how far the player is through the task's level range: level 15 in a range
    // of 10 to 20 gives 0.5. A range of a single level gives 0 and avoids a division by zero.
    return {.id = task.id,
            .levelFactor = range > 0 ? float(level - task.level.min) / float(range) : 0,
            .refreshTimestamp = i_Now.unixSeconds(),
            .dealtTimestamp = i_Now.unixSeconds()};
}
int64_t DailyTasksUtility::SecondsToNext(const PUD_DailyTask& i_Place, DateTime i_Now, PlayerState& p) {
    const int64_t longest = p.Title<PTD_DailyTasksConfig>().tasksRefreshInterval;
    // Goes back from the due time by one full interval, to the moment when a wait of that length
    // would have begun. If WrongClock finds that this was written by a wrong clock, the place is
    // due at once instead of staying shut for as long as the clock was off.
    const DateTime begun = DateTime::Epoch() + TimeSpan::FromSeconds(i_Place.refreshTimestamp - longest);
    if (longest > 0 && WrongClock::Wrote(begun, i_Now)) return 0;
    return std::max<int64_t>(i_Place.refreshTimestamp - i_Now.unixSeconds(), 0);
}
void DailyTasksUtility::Deal(PlayerState& p, DateTime i_Now, Random i_Random) {
    if (!FeaturesFlagsUtility::IsEnabled(Feature::DailyTasks, p)) return;
    const DailyTasksConfig& config = p.Title<PTD_DailyTasksConfig>();
    p.Get<PUD_DailyTasks>().Change([&](DailyTaskList& o_List) {
        // A list without places starts with numStartingTasks; a later call widens it to
        // numOfTasks. Places are only added, so a smaller number in the configuration removes
        // none.
        const int places = o_List.tasks.empty() ? config.numStartingTasks : config.numOfTasks;
        if (int(o_List.tasks.size()) < places) o_List.tasks.resize(size_t(places));
        int left = std::max(config.numRefreshedTasks, 1);
        for (PUD_DailyTask& place : o_List.tasks) {
            // A task that the configuration has dropped cannot be done any more.
            if (!place.id.empty() && !Find(place.id, p)) place = {};
            // The order matters: left goes down only for a place that is empty and due. With
            // numRefreshedTasks at 1 and two such places, the first is filled and the second waits
            // for another call. A draw that finds nothing uses up its turn as well.
            if (!place.id.empty() || SecondsToNext(place, i_Now, p) > 0 || left-- <= 0) continue;
            place = Draw(o_List.tasks, "", p, i_Now, i_Random);
        }
    });
}

bool DailyTasksUtility::IsOutdated(const PUD_DailyTask& i_Task, DateTime i_Login, DateTime i_Now, PlayerState& p) {
    const int64_t interval = p.Title<PTD_DailyTasksConfig>().tasksRefreshInterval;
    // Where no time of dealing was stored, refreshTimestamp stands in for it; Draw writes the same
    // moment to both.
    const int64_t dealt = i_Task.dealtTimestamp > 0 ? i_Task.dealtTimestamp : i_Task.refreshTimestamp;
    // A clock that was ahead by some hours takes nobody's progress.
    const bool bOld = dealt + interval <= i_Login.unixSeconds() ||
                      WrongClock::Wrote(DateTime::Epoch() + TimeSpan::FromSeconds(dealt - interval), i_Now);
    // Age is measured at the login, not now, so a task does not grow old during a session. With an
    // interval of 86400, one dealt at 100000 is old for a login at 186400, but not a second
    // earlier. An interval of 0 turns renewal off.
    return interval > 0 && !i_Task.id.empty() && bOld && !IsDailyTaskCompleted(i_Task.id, p);
}
void DailyTasksUtility::Renew(PlayerState& p, DateTime i_Login, DateTime i_Now, Random i_Random) {
    if (!FeaturesFlagsUtility::IsEnabled(Feature::DailyTasks, p)) return;
    const std::vector<PUD_DailyTask> before = p.Get<PUD_DailyTasks>().tasks; // what is done is asked of them
    int left = std::max(p.Title<PTD_DailyTasksConfig>().numRefreshedTasks, 1);
    for (size_t i = 0; i < before.size() && left > 0; ++i) {
        if (!IsOutdated(before[i], i_Login, i_Now, p)) continue;
        // Draws against the current list, not the copy, so that tasks renewed earlier in this loop
        // block their types and gold too. Nothing here changes the size of the list, so index i
        // means the same place in both.
        const PUD_DailyTask other = Draw(p.Get<PUD_DailyTasks>().tasks, before[i].id, p, i_Now, i_Random);
        if (other.id.empty()) continue; // better than none
        p.Get<PUD_DailyTasks>().Change([&](DailyTaskList& o_List) { o_List.tasks[i] = other; });
        // Only a real replacement uses up the allowance; a task for which nothing else was found
        // keeps its place and progress.
        --left;
    }
}

// --- what the player does with them ---

void DailyTasksUtility::Count(const std::string& i_TaskId, int64_t i_Amount, bool i_bMatch, PlayerState& p) {
    const Definition definition = Find(i_TaskId, p);
    if (!definition || IsDailyTaskCompleted(i_TaskId, p)) return; // what was reached stays reached
    p.Get<PUD_DailyTasks>().Change([&](DailyTaskList& o_List) {
        for (PUD_DailyTask& task : o_List.tasks) {
            if (task.id != i_TaskId) continue;
            // Negative amounts become 0. The limit of half of INT32_MAX, used again for the old
            // total below, keeps the sum of both within int32_t.
            const auto amount = int32_t(std::clamp<int64_t>(i_Amount, 0, INT32_MAX / 2));
            const auto window = size_t(std::max(definition->streakNumber, 0));
            if (i_bMatch && window > 0) { // also a match that brought nothing takes its place in the window
                // The window slides: with streakNumber 3, progress 5, 0, 7 and a new 4 become 0,
                // 7, 4.
                task.progress.push_back(amount);
                while (task.progress.size() > window) task.progress.erase(task.progress.begin());
            } else if (amount > 0) {
                // Outside a window, and for whatever is not a match, progress[0] holds the running
                // total. An amount of 0 creates no entry.
                if (task.progress.empty()) task.progress.push_back(0);
                task.progress[0] = std::min(task.progress[0], INT32_MAX / 2) + amount;
            }
        }
    });
}
// An empty id finds nothing, although empty places carry one. The pointer leads into the list
// itself, so it holds only until the list changes its size.
static PUD_DailyTask* FindOwn(DailyTaskList& io_List, const std::string& i_TaskId) {
    for (PUD_DailyTask& task : io_List.tasks)
        if (!i_TaskId.empty() && task.id == i_TaskId) return &task;
    return nullptr;
}
DailyTasksUtility::Payment DailyTasksUtility::Collect(const std::vector<std::string>& i_TaskIds, PlayerState& p,
                                                      DateTime i_Now, int32_t i_Times) {
    Payment payment;
    Expect(!i_TaskIds.empty(), "No task is named");
    for (const std::string& id : i_TaskIds) {
        Expect(IsDailyTaskCompleted(id, p), "The task '" + id + "' is not done, or was paid");
        // Both amounts are read while the task still stands in its place, because the Change below
        // clears it.
        payment.silver += GetSilver(id, p) * i_Times;
        payment.gold += GetGold(id, p) * i_Times;
        const int64_t next = i_Now.unixSeconds() + p.Title<PTD_DailyTasksConfig>().tasksRefreshInterval;
        // The fresh value drops id and progress and sets the due time one interval ahead, so Deal
        // leaves the place empty until then.
        p.Get<PUD_DailyTasks>().Change(
            [&](DailyTaskList& o_List) { *FindOwn(o_List, id) = {.refreshTimestamp = next}; });
    }
    p.ChangeBalance(Currency::Silver, payment.silver);
    p.ChangeBalance(Currency::Gold, payment.gold);
    return payment;
}
void DailyTasksUtility::SpeedUp(const std::string& i_TaskId, PlayerState& p) {
    const int32_t films = GetFilms(i_TaskId, p);
    Expect(GetPlayerDailyTask(i_TaskId, p) && films > 0, "No film does anything for this task");
    Expect(!IsDailyTaskCompleted(i_TaskId, p), "The task is done");
    // Rounds up, so that the stated number of films is enough: a goal of 10 with 3 films adds 4
    // each time, 12 in all. The check above also keeps films from being 0 in this division.
    Count(i_TaskId, (GetRefValue(i_TaskId, p) + films - 1) / films, false, p);
}
void DailyTasksUtility::Change(const std::string& i_TaskId, PlayerState& p, DateTime i_Now, Random i_Random) {
    // The price belongs to the task that goes, so it is asked before the place gets another one.
    const int32_t price = GetChangePrice(i_TaskId, p);
    Expect(GetPlayerDailyTask(i_TaskId, p) && price > 0, "This task cannot be changed");
    Expect(!IsDailyTaskCompleted(i_TaskId, p), "The task is done: its reward waits");
    p.Get<PUD_DailyTasks>().Change([&](DailyTaskList& o_List) {
        PUD_DailyTask& place = *FindOwn(o_List, i_TaskId);
        place = Draw(o_List.tasks, i_TaskId, p, i_Now, i_Random);
        // Draw answers with an empty place when nothing fits; the player must not pay for that, so
        // the gold is taken only after this check.
        Expect(!place.id.empty(), "There is no other task for this hangar");
    });
    p.ChangeBalance(Currency::Gold, -int64_t(price));
}

} // namespace game
