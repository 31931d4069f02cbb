/*
 * Plays out, after the fact, what a squadron's pilots did since its stored stepped time. Step
 * walks that span in windows of at most a day; for each it reads the squadron afresh, lets
 * PlanArrivals and PlanTalk fill one list of events, sorts the list by time and runs it against
 * the database. Departures, lapsed applications, the hand-over of the lead and the trophy total
 * follow, so that the last two work on the members who are left. StepApplications stands apart: it
 * answers the current player's own applications to squadrons that a pilot leads.
 */
#include "backend/squadrons/step.h"

#include "backend/squadrons/contributions.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/talk.h"
#include "game/common/wrong_clock.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/squadrons/squadrons.h"

#include <algorithm>

namespace backend {

using namespace game;
using PilotSquadrons::Drawn;
using Squadrons::AtSecond;

namespace {

constexpr int64_t c_Minute = 60, c_Hour = 3600, c_Day = 86400; // s

struct Event { // something that happened at a moment that nobody saw
    int64_t when;
    // Gets the moment the event was planned for, not the time of the look, so rows and messages
    // are dated as if somebody had been there.
    std::function<void(DateTime)> happen;
};

// --- who comes

// Two in the first hour, and then one every three hours, until it is a squadron to fly with. The rest of the places is for people.
// Where one has to ask first, nobody comes by himself: friends may want to be alone.
void PlanArrivals(const Squadron& i_Squadron, int64_t i_From, int64_t i_To, std::vector<Event>& o_Events, Call& call) {
    constexpr size_t c_Enough = 12;
    // The min keeps the unsigned subtraction from wrapping round: with 14 members it gives 12 - 12
    // = 0, not a huge number.
    const size_t missing = c_Enough - std::min(i_Squadron.members.size(), c_Enough);
    if (!missing || i_Squadron.id >= PilotSquadrons::c_FirstId) return; // those of pilots are as many as they are
    if (i_Squadron.config.type == SquadronAccessType::Closed) return;
    const int64_t founded = i_Squadron.founded.unixSeconds();
    std::vector<int64_t> moments;
    // A window is open at its start and closed at its end, so a moment on the border of two
    // windows happens in just one of them.
    for (int64_t first : {20 * c_Minute, 45 * c_Minute})
        if (founded + first > i_From && founded + first <= i_To) moments.push_back(founded + first);
    const int64_t regular = founded + 45 * c_Minute;
    // Jumps to the first regular moment after i_From instead of counting up from the founding.
    // Founded at 0 and with i_From at 86400, (86400 - 2700) / 10800 is 7, so n starts at 8 and the
    // moment is 89100. For a younger squadron the max gives n = 1, which is 3 h 45 min after the
    // founding.
    for (int64_t n = std::max<int64_t>((i_From - regular) / (3 * c_Hour), 0) + 1; moments.size() < missing; ++n) {
        const int64_t moment = regular + n * 3 * c_Hour;
        if (moment > i_To) break;
        if (moment > i_From) moments.push_back(moment);
    }
    if (moments.empty()) return;
    // The two early moments are added without regard to how many are missing: with 11 members both
    // may be planned, and one is cut here.
    if (moments.size() > missing) moments.resize(missing);

    // Stays 0 when a pilot leads; for a person it counts the levels whose exp the leader has
    // reached.
    int level = 0;
    const Member& leader = i_Squadron.members.front();
    if (leader.IsPerson()) {
        const int64_t exp = call.player.database()
                                .Int("SELECT value FROM statistic WHERE account = ? AND name = 'Exp'", leader.account)
                                .value_or(0);
        for (const auto& step : call.content.Get<PTD_Levels>().GetItemsByID("player")) level += exp >= step->exp;
    }
    std::vector<PilotFigures> pilots = PilotSquadrons::FreePilots(level, i_Squadron.config.requiredTrophies, call);
    constexpr size_t c_Alike = 60;
    pilots.resize(std::min(pilots.size(), c_Alike));
    for (int64_t moment : moments) {
        if (pilots.empty()) return; // nobody meets its conditions
        const auto chosen = pilots.begin() + long(Drawn(i_Squadron.id, moment) % pilots.size());
        // The number is taken before the erase, which invalidates the iterator. The erase keeps
        // one pilot from being planned twice in a window.
        const int64_t player = Population::c_FirstPublisherId + chosen->number;
        pilots.erase(chosen);
        // Holds call by reference, so the event has to run while that Call lives, as it does in
        // Step.
        o_Events.push_back({moment, [&call, player, id = i_Squadron.id](DateTime i_Now) {
                                call.player.database().Run(
                                    "INSERT INTO member (player, squadron, role, joined) VALUES (?, ?, ?, ?)", player,
                                    id, int(SquadronRole::Pilot), i_Now.unixSeconds());
                                Talk::Note(id, SquadronChatMessageType::JoinNotification, {.player = player},
                                           call.player.database(), i_Now);
                            }});
    }
}

// --- who goes: careers end

void LeaveWhoHasStopped(const Squadron& i_Squadron, Call& call) {
    std::vector<int64_t> living;
    for (const PilotFigures& pilot : call.population.Living(call.now)) living.push_back(pilot.number);
    std::sort(living.begin(), living.end());
    // Goes over the members as they were read before, so Leave can change the table meanwhile
    // without disturbing the loop.
    for (const Member& member : i_Squadron.members)
        if (!member.IsPerson() &&
            !std::binary_search(living.begin(), living.end(), member.player - Population::c_FirstPublisherId)) {
            Contributions::Keep(member, call);
            Squadrons::Leave(*Squadrons::FindMember(call.player.database(), member.player), call.player.database(),
                             call.now);
        }
}

// --- what they say

struct Occasions { // what they talk about, and how many sentences there are for it
    const char* name;
    int count;
};
constexpr Occasions c_Morning{"morning", 8}, c_Chest{"chest", 8}, c_Arrival{"arrival", 8}, c_War{"war", 8},
    c_Evening{"evening", 8};
// 5 * 8 = 40 has to match the constant in step.h: whoever adds sentences here must raise it there
// too.
static_assert(c_Morning.count + c_Chest.count + c_Arrival.count + c_War.count + c_Evening.count ==
              Squadrons::c_SentencesOfPilots);

// At most three a day, at hours of their own: never as if they answered somebody.
void PlanTalk(const Squadron& i_Squadron, int64_t i_From, int64_t i_To, std::vector<Event>& o_Events, Call& call) {
    std::vector<int64_t> speakers;
    // Only pilots who were members when the window opened may speak, so nobody talks in the window
    // in which he arrives.
    for (const Member& member : i_Squadron.members)
        if (!member.IsPerson() && member.joined.unixSeconds() <= i_From) speakers.push_back(member.player);
    if (speakers.empty()) return;
    // A window may begin in the middle of a day and so touch two. From day 10, 15:00 to day 11,
    // 15:00 both days are tried, and the check of the moment below drops the turns outside.
    for (int64_t day = i_From / c_Day; day <= i_To / c_Day; ++day)
        for (int64_t turn = 0; turn < 3; ++turn) {
            // One draw decides the whole turn; the different divisors keep the choices from simply
            // following each other. With 100000 in turn 0: % 10800 is 2800, so 08:46:40; / 7 % 3
            // is 2, so it is not silent; / 13 % 8 is 4, so sentence 5; / 17 % 5 is 2, so the third
            // of five speakers.
            const uint64_t drawn = Drawn(i_Squadron.id, day * 3 + turn);
            constexpr int64_t c_Begins[] = {8 * c_Hour, 14 * c_Hour, 19 * c_Hour};
            const int64_t moment = day * c_Day + c_Begins[turn] + int64_t(drawn % uint64_t(3 * c_Hour));
            constexpr uint64_t c_OftenSilent = 3;
            if (moment <= i_From || moment > i_To || drawn / 7 % c_OftenSilent == 0) continue;
            Occasions about = turn == 0 ? c_Morning : turn == 1 ? c_Chest : c_Evening;
            const bool bWar = call.content.calendar().At("war", AtSecond(moment)).has_value();
            if (turn == 1 && bWar && drawn / 11 % 2) about = c_War;
            // Whoever joined within the day before the moment counts, person or pilot, and goes
            // before the war as a topic. Arrivals planned for this same window are not seen, since
            // i_Squadron was read before they happened.
            const bool bSomebodyNew =
                std::any_of(i_Squadron.members.begin(), i_Squadron.members.end(), [&](const Member& m) {
                    const int64_t joined = m.joined.unixSeconds();
                    return joined < moment && joined > moment - c_Day;
                });
            if (turn == 1 && bSomebodyNew) about = c_Arrival;
            const std::string text = "squadrons_pilot_" + std::string(about.name) + "_" +
                                     std::to_string(1 + drawn / 13 % uint64_t(about.count));
            const int64_t speaker = speakers[drawn / 17 % speakers.size()];
            o_Events.push_back({moment, [&call, speaker, text, id = i_Squadron.id](DateTime i_Now) {
                                    if (Squadrons::FindMember(call.player.database(), speaker))
                                        Talk::Note(id, SquadronChatMessageType::PlayerMessage,
                                                   {.player = speaker, .text = text}, call.player.database(), i_Now);
                                }});
        }
}

// --- who leads

// A pilot who leads gives the lead to the person who has earned two chests here.
void HandOver(int32_t i_Squadron, Call& call) {
    // Reads the squadron again, since the arrivals and departures of this step have changed it.
    // The member in front is taken for the leader.
    Database& database = call.player.database();
    const auto squadron = Squadrons::Find(database, i_Squadron);
    if (!squadron || squadron->members.empty() || squadron->members.front().IsPerson()) return;
    constexpr int c_Earned = 2;
    const auto& chests = call.content.Get<PTD_SquadronsChests>();
    // Without chests in the title data the threshold is 0, so the number of contributions alone
    // decides.
    const int32_t least = chests.entriesCount() ? chests.GetEntryByIndex(0)->minPointsThreshold : 0;
    // The first person in the order of the list who has earned enough gets the lead, and the
    // return below ends the search.
    for (const Member& member : squadron->members) {
        if (!member.IsPerson()) continue;
        const int64_t earned = database
                                   .Int(
                                       "SELECT COUNT(*) FROM contribution WHERE player = ? AND squadron = ? AND "
                                       "occasion GLOB 'chest_*' AND points >= ?",
                                       member.player, i_Squadron, least)
                                   .value_or(0);
        if (earned < c_Earned) continue;
        // The person who will lead is not counted, because his own place as co-leader falls free.
        // Were the maximum 2 and he one of two, the count is 1 and the old leader still becomes
        // co-leader.
        const auto coleaders = std::count_if(squadron->members.begin(), squadron->members.end(), [&](const Member& m) {
            return m.role == SquadronRole::CoLeader && m.player != member.player;
        });
        const SquadronRole after =
            coleaders < SquadronInfo::c_MaxColeaders ? SquadronRole::CoLeader : SquadronRole::Pilot;
        database.Run("UPDATE member SET role = ? WHERE player = ?", int(after), squadron->members.front().player);
        database.Run("UPDATE member SET role = ? WHERE player = ?", int(SquadronRole::Leader), member.player);
        return Talk::Note(i_Squadron, SquadronChatMessageType::PromoteNotification,
                          {.player = member.player, .other = int64_t(SquadronRole::Leader)}, database, call.now);
    }
}

int32_t SumTrophies(const Squadron& i_Squadron, Call& call) {
    // The join finds people only, since pilots have no account; the loop adds the pilots' trophies
    // as they stand now.
    int64_t sum = call.player.database()
                      .Int(
                          "SELECT SUM(p.trophies) FROM member AS m JOIN person AS p ON p.account = m.account WHERE "
                          "m.squadron = ?",
                          i_Squadron.id)
                      .value_or(0);
    for (const Member& member : i_Squadron.members)
        if (!member.IsPerson())
            sum += call.population.At(member.player - Population::c_FirstPublisherId, call.now).trophies;
    return int32_t(sum);
}

} // namespace

void Squadrons::CountTrophies(int32_t i_Squadron, Call& call) {
    Database& database = call.player.database();
    if (const auto squadron = Find(database, i_Squadron))
        database.Run("UPDATE squadron SET trophies = ? WHERE id = ?", SumTrophies(*squadron, call), i_Squadron);
}

bool Squadrons::Step(const Squadron& i_Squadron, Call& call) {
    const int64_t from = i_Squadron.stepped.unixSeconds();
    const int64_t to = Population::StepOf(call.now).unixSeconds();
    Database& database = call.player.database();
    // It goes on from here, with all who came meanwhile. A day is waited for: nobody says the same twice.
    if (WrongClock::Wrote(i_Squadron.stepped, call.now.AddSeconds(c_Day))) {
        // Pulls the founding, and below the joining, back to the present step: arrivals are
        // reckoned from founded and speakers chosen by joined, so times in the future would hold
        // both up.
        database.Run("UPDATE squadron SET stepped = ?1, founded = MIN(founded, ?1) WHERE id = ?2", to, i_Squadron.id);
        database.Run("UPDATE member SET joined = MIN(joined, ?) WHERE squadron = ?", to, i_Squadron.id);
        return true;
    }
    // Nothing is due until the next step begins, and false tells the caller that his record still
    // holds.
    if (from >= to) return false;
    constexpr int64_t c_Remembered = 14 * c_Day; // older talk would be gone from the page
    // After 30 hours there are two windows, one of 24 hours and one of 6. After a longer absence
    // than c_Remembered the time before it is skipped, arrivals included.
    for (int64_t day = std::max(from, to - c_Remembered); day < to; day += c_Day) { // who came yesterday talks today
        // Read anew for each window, so that the pilots who came in the one before count as
        // members and may speak.
        const auto squadron = Find(database, i_Squadron.id);
        std::vector<Event> events;
        PlanArrivals(*squadron, day, std::min(day + c_Day, to), events, call);
        PlanTalk(*squadron, day, std::min(day + c_Day, to), events, call);
        // Messages are shown in the order they were inserted, so events must run in order of time.
        // Being stable, the sort puts an arrival before talk of the same second.
        std::stable_sort(events.begin(), events.end(), [](const Event& a, const Event& b) { return a.when < b.when; });
        for (const Event& event : events) event.happen(AtSecond(event.when));
    }
    if (const auto now = Find(database, i_Squadron.id)) LeaveWhoHasStopped(*now, call);
    database.Run("DELETE FROM application WHERE squadron = ? AND sent < ?", i_Squadron.id, to - c_RequestLapses);
    HandOver(i_Squadron.id, call);
    database.Run("UPDATE squadron SET stepped = ? WHERE id = ?", to, i_Squadron.id);
    // Counted after arrivals and departures, so that it covers just those who are members now.
    CountTrophies(i_Squadron.id, call);
    Touch(database, i_Squadron.id); // pilots have flown, and the chest is fuller
    return true;
}

void Squadrons::StepApplications(Call& call) {
    struct Application {
        int32_t squadron;
        int64_t sent;
    };
    // Gathered first, so that Get and Join run after the query and not inside its callback.
    std::vector<Application> asked;
    call.player.database().Each(
        "SELECT squadron, sent FROM application WHERE account = ? ORDER BY sent",
        [&](const Database::Row& i_Row) {
            asked.push_back({int32_t(i_Row.Int(0)), i_Row.Int(1)});
        },
        call.player.id());
    for (const Application& application : asked) {
        // Between 2 minutes and a second short of 10 after the question. A draw of 1000 gives 1000
        // % 480 = 40, so 160 seconds. It is drawn from the time of asking, so looking again does
        // not put it off.
        const int64_t answered = application.sent + 2 * c_Minute +
                                 int64_t(Drawn(application.squadron, application.sent) % uint64_t(8 * c_Minute));
        if (call.now.unixSeconds() < answered && !WrongClock::Wrote(AtSecond(application.sent), call.now)) continue;
        const auto squadron = Get(application.squadron, call);
        if (!squadron || squadron->members.front().IsPerson()) continue; // a person answers when he likes
        // The oldest application that can be granted wins and ends the loop. A full squadron is
        // passed over, and its application stays for a later call.
        if (squadron->HasRoom(call)) return Join(*squadron, call.player.id(), call);
    }
}

} // namespace backend
