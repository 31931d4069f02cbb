/*
 * Pairs the squadrons that have people when a war is first looked at, reckons how the two sides
 * stand, and pays the player when it is over. Matches come in through the task book as
 * contributions. Of turns these into points and closes the war an hour after its end; Describe and
 * Heroes build on it. Refresh copies the standing into the player's record, and EndOf settles that
 * record from the same places that Heroes lists. The rules are dereferenced without a check
 * further down, so AreWaged has to be asked first.
 */
#include "backend/squadrons/war.h"

#include "backend/activities/activity_kinds.h"
#include "backend/activities/milestone_events.h"
#include "backend/rewards/draw.h"
#include "backend/squadrons/contributions.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "game/common/wrong_clock.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/squadrons/squadron_wars.h"

#include <algorithm>

namespace backend {

using namespace game;
using Contributions::Share;

static const PTD_MilestoneEvent& EventOf(Call& call) {
    return call.content.Get<PTD_MilestoneEvent>(PTD_MilestoneEvent::KeyOf("war"));
}
// Null where the event carries no rules for wars. AreWaged tests for that; Front and EndOf
// dereference the result and count on the test having been made.
static const MilestoneEvent::SquadronWar* RulesOf(Call& call) {
    const auto& rules = EventOf(call).squadronWar;
    return rules ? &*rules : nullptr;
}
bool SquadronWars::AreWaged(Call& call) {
    return call.content.Get<PTD_SquadronWarsConfig>().bFeatureEnabled && RulesOf(call);
}

// --- who fights whom

static int32_t FindPilots(int32_t i_Squadron, const Occasion& i_War, Call& call) {
    // Starts at an id drawn from the squadron and the number of the war and goes round the ring
    // from there, so that asking again in the same war leads to the same pilots. Behind the last
    // id the remainder brings it back to c_FirstId. The squadron itself is passed over, since it
    // may be one of pilots that a person has joined.
    for (int64_t turn = 0; turn < PilotSquadrons::c_Count; ++turn) {
        const int32_t id =
            PilotSquadrons::c_FirstId + int32_t((PilotSquadrons::Drawn(i_Squadron, i_War.number) + uint64_t(turn)) %
                                                uint64_t(PilotSquadrons::c_Count));
        if (id != i_Squadron && PilotSquadrons::Find(id, call)) return id;
    }
    // Reached only when no id of the ring would do. The first is then named without being looked
    // up, so that the row of the war gets an opponent.
    return PilotSquadrons::c_FirstId;
}
// A strength of 0 says that the opponent is a squadron of people, whose points are summed from its
// contributions. Above 0 the opponent is pilots, and the number multiplies their lead. OR IGNORE
// leaves a row that conflicts with an existing one unwritten, so an earlier pairing is not
// replaced.
static void Enter(const Occasion& i_War, int32_t i_Squadron, int32_t i_Opponent, int i_People, Database& io_Database) {
    io_Database.Run("INSERT OR IGNORE INTO war (id, squadron, opponent, strength) VALUES (?, ?, ?, ?)", i_War.id,
                    i_Squadron, i_Opponent, i_People);
}
static void PairAll(const Occasion& i_War, Call& call) {
    Database& database = call.player.database();
    // One row of this war is enough to show that the pairing was done. Whoever is founded later is
    // entered by Of, one squadron at a time.
    if (database.Int("SELECT 1 FROM war WHERE id = ? LIMIT 1", i_War.id)) return;
    struct Strong {
        int32_t squadron;
        int people;
        int64_t points; // of the last wars
    };
    std::vector<Strong> all;
    // The strength is the sum of the last two closed wars, and 0 for who has none. Length comes
    // before the id in the order because ids that differ in a number at their end would sort
    // wrongly as text: 10 would stand before 9. The join leaves out squadrons without people.
    database.Each(
        "SELECT s.id, COUNT(m.account), COALESCE((SELECT SUM(points) FROM (SELECT points FROM war WHERE squadron = "
        "s.id AND "
        "closed = 1 ORDER BY length(id) DESC, id DESC LIMIT 2)), 0) AS strength FROM squadron AS s JOIN member AS m ON "
        "m.squadron = s.id AND "
        "m.account IS NOT NULL GROUP BY s.id ORDER BY strength, s.id",
        [&](const Database::Row& i_Row) {
            all.push_back({int32_t(i_Row.Int(0)), int(i_Row.Int(1)), i_Row.Int(2)});
        });
    for (size_t i = 0; i < all.size(); ++i) {
        // The list rises in strength, so it is enough to look at the next one: it may have at most
        // one and a half times the points. 100 and 150 are paired, as 300 <= 300, but 100 and 151
        // are not, as 302 > 300. Two with 0 are alike; 0 and 1 are not.
        const bool bAlike = i + 1 < all.size() && all[i + 1].points * 2 <= all[i].points * 3;
        if (!bAlike) {
            Enter(i_War, all[i].squadron, FindPilots(all[i].squadron, i_War, call), all[i].people, database);
            continue;
        }
        // Both rows are written at once, so that either side finds the other. The next squadron is
        // then skipped, as it has its opponent already.
        Enter(i_War, all[i].squadron, all[i + 1].squadron, 0, database);
        Enter(i_War, all[i + 1].squadron, all[i].squadron, 0, database);
        ++i;
    }
}

// --- how it stands

double SquadronWars::LeadOfPilots(double i_Drawn) {
    constexpr double c_Match = 12.5; // points
    // Below a quarter the lead is negative: the pilots then fall behind what their like have done
    // in the player's squadron.
    constexpr std::pair<double, double> c_Steps[] = {{0, -6},    {0.25, 0}, {0.5, 5},
                                                     {0.75, 10}, {0.9, 20}, {1, 32}}; // matches
    for (size_t i = 1; i < std::size(c_Steps); ++i) {
        const auto& [from, less] = c_Steps[i - 1];
        const auto& [to, more] = c_Steps[i];
        // A straight line between two steps. For 0.6 it lies between 5 matches at 0.5 and 10 at
        // 0.75: 5 + 5 * 0.1 / 0.25 = 7 matches, or 87.5 points.
        if (i_Drawn <= to) return c_Match * (less + (more - less) * (i_Drawn - from) / (to - from));
    }
    return c_Match * c_Steps[std::size(c_Steps) - 1].second;
}
static int32_t PointsOfPilots(const Squadron& i_Against, const Occasion& i_War, const std::vector<Share>& i_Shares,
                              int i_People, Call& call) {
    double points = 0;
    // A share of -1 marks a member who counts elsewhere in this war; the maximum keeps it from
    // taking points away.
    for (const Share& share : i_Shares) // as much as those who fly beside the player
        if (share.player >= Population::c_FirstPublisherId) points += std::max(share.points, 0);
    constexpr uint64_t c_Parts = 100000;
    // Adding 1000 to the number keeps this draw apart from the one that FindPilots makes with the
    // plain number. The remainder gives 0 to 0.99999, so 1 itself is not drawn here.
    const double drawn = double(PilotSquadrons::Drawn(i_Against.id, 1000 + i_War.number) % c_Parts) / double(c_Parts);
    // The lead grows evenly with the time of the war and stays whole once it has ended. Half way
    // through, with two people and a draw of 0.5, it is 0.5 * 2 * 62.5 = 62.5 points; with 30 from
    // the shares that makes 92, the fraction being cut.
    const double passed =
        std::clamp((call.now - i_War.begin).totalSeconds() / (i_War.end - i_War.begin).totalSeconds(), 0., 1.);
    return int32_t(std::max(points + passed * i_People * SquadronWars::LeadOfPilots(drawn), 0.));
}

// The points have to be set before the targets, which are laid out from the total score and from
// which side is first. Names stay empty here, because reckoning does not need them; Describe puts
// them in.
static SquadronWarProgress Front(const SquadronWars::War& i_War, Call& call) {
    SquadronWarProgress front;
    front.mySquadron = {i_War.own.points, i_War.own.squadron, "", ""};
    front.opponentSquadron = {i_War.opponent.points, i_War.opponent.squadron, "", ""};
    const MilestoneEvent::SquadronWar& rules = *RulesOf(call);
    front.targets =
        SquadronWarsUtility::MakeTargets(SquadronWarsUtility::ComputeScore(front, rules).total, i_War.bFirst, rules);
    return front;
}
// While the war is open, the points stored in its row are not used: both sides are reckoned anew
// from the contributions. Once it is closed and its time is over, the row alone answers, so later
// changes to members or contributions do not alter the result.
SquadronWars::War SquadronWars::Of(const Squadron& i_Squadron, const Occasion& i_War, Call& call) {
    Database& database = call.player.database();
    PairAll(i_War, call);
    War war{.own = {i_Squadron.id}};
    int people = 0;
    bool bFound = false, bClosed = false;
    auto read = [&] {
        database.Each(
            "SELECT opponent, strength, points, opponent_points, targets, closed FROM war WHERE id = ? AND squadron = "
            "?",
            [&](const Database::Row& i_Row) {
                bFound = true;
                war.opponent = {int32_t(i_Row.Int(0)), int32_t(i_Row.Int(3))};
                people = int(i_Row.Int(1));
                war.own.points = int32_t(i_Row.Int(2));
                war.targets = int32_t(i_Row.Int(4));
                bClosed = i_Row.Int(5) != 0;
            },
            i_War.id, i_Squadron.id);
    };
    read();
    if (!bFound) { // founded since, or one of pilots that a person has joined
        // At least 1, because 0 would mark an opponent of people, and the points of the pilots
        // would then not be reckoned.
        Enter(i_War, i_Squadron.id, FindPilots(i_Squadron.id, i_War, call), std::max(i_Squadron.CountPeople(), 1),
              database);
        read();
    }
    war.bFirst = war.own.squadron < war.opponent.squadron;
    if (bClosed && !i_War.IsAt(call.now)) return war;
    // Both rows are opened again, or the opponent would keep a result from a time that has not
    // come yet.
    if (bClosed) // by a clock that was ahead
        database.Run("UPDATE war SET closed = 0 WHERE id = ? AND squadron IN (?, ?)", i_War.id, war.own.squadron,
                     war.opponent.squadron);
    const std::vector<Share> shares = Contributions::Of(i_Squadron, i_War, call);
    war.own.points = Contributions::Sum(shares);
    if (people > 0)
        war.opponent.points = PointsOfPilots(i_Squadron, i_War, shares, people, call);
    else {
        const auto other = Squadrons::Find(database, war.opponent.squadron); // gone: what its people did still counts
        war.opponent.points = Contributions::Sum(other.value_or(Squadron{.id = war.opponent.squadron}), i_War, call);
    }
    const SquadronWarProgress front = Front(war, call);
    war.targets = 0;
    for (size_t i = 0; i < front.targets.size(); ++i)
        war.targets += SquadronWarsUtility::GetOwner(front, i, *RulesOf(call)) == SquadronWarsUtility::Owner::Mine;
    // Only the own row is closed. That of an opponent of people closes when Of is asked for that
    // squadron.
    if (i_War.end.AddSeconds(c_LastReports) <= call.now)
        database.Run(
            "UPDATE war SET points = ?, opponent_points = ?, targets = ?, won = ?, closed = 1 WHERE id = ? AND "
            "squadron = ?",
            war.own.points, war.opponent.points, war.targets, int(war.bWon()), i_War.id, i_Squadron.id);
    return war;
}

// The database is asked first, then the pilots. If neither knows the squadron, its points and id
// remain and its name is empty.
static SquadronWarProgress::Squadron Named(const SquadronWars::Side& i_Side, Call& call) {
    SquadronWarProgress::Squadron named{i_Side.points, i_Side.squadron, "", ""};
    auto squadron = Squadrons::Find(call.player.database(), i_Side.squadron);
    if (!squadron) squadron = PilotSquadrons::Find(i_Side.squadron, call);
    if (squadron) {
        named.name = squadron->config.name;
        named.badgeId = squadron->config.badgeId;
    }
    return named;
}
SquadronWarProgress SquadronWars::Describe(const Squadron& i_Squadron, const Occasion& i_War, Call& call) {
    const War war = Of(i_Squadron, i_War, call);
    // War keeps only how many targets are held, so they are laid out once more. Changing the sides
    // afterwards leaves the targets right, as Named keeps the points.
    SquadronWarProgress front = Front(war, call);
    front.mySquadron = Named(war.own, call);
    front.opponentSquadron = Named(war.opponent, call);
    return front;
}

// Pilots who fight as a whole share what they have done by numbers that stay the same during this war.
static void AddPilots(const SquadronWars::Side& i_Side, int i_War, std::vector<SquadronWars::Hero>& o_Heroes,
                      Call& call) {
    const auto squadron = PilotSquadrons::Find(i_Side.squadron, call);
    if (!squadron) return;
    // Weights run from 1 to 9. With weights 3, 9 and 4 and 100 points the shares are 18, 56 and
    // 25: each is cut to a whole number, so their sum may fall a little short. Without members
    // nothing is divided.
    auto weight = [&](const Member& member) { return int64_t(1 + PilotSquadrons::Drawn(member.player, i_War) % 9); };
    int64_t sum = 0;
    for (const Member& member : squadron->members) sum += weight(member);
    for (const Member& member : squadron->members)
        o_Heroes.push_back({member.player, int32_t(i_Side.points * weight(member) / sum), i_Side.squadron, true});
}
static void AddMembers(const Squadron& i_Squadron, const Occasion& i_War, std::vector<SquadronWars::Hero>& o_Heroes,
                       Call& call) {
    // Who has left stays in the list if he has brought points, and a member is listed even with 0
    // or -1.
    for (const Share& share : Contributions::Of(i_Squadron, i_War, call))
        if (share.bMember || share.points > 0)
            o_Heroes.push_back({share.player, share.points, i_Squadron.id, share.bMember});
}
std::vector<SquadronWars::Hero> SquadronWars::Heroes(const Squadron& i_Squadron, const Occasion& i_War, Call& call) {
    const Side opponent = Of(i_Squadron, i_War, call).opponent;
    std::vector<Hero> heroes;
    AddMembers(i_Squadron, i_War, heroes, call);
    if (const auto other = Squadrons::Find(call.player.database(), opponent.squadron))
        AddMembers(*other, i_War, heroes, call);
    else
        AddPilots(opponent, i_War.number, heroes, call);
    std::sort(heroes.begin(), heroes.end(), [](const Hero& a, const Hero& b) { // the same for both squadrons
        // Equal points are ordered by player, since sort may leave equals in whatever order; the
        // place paid at the end could then differ from the one on the page.
        return a.points != b.points ? a.points > b.points : a.player < b.player;
    });
    return heroes;
}

// --- the player's part in it

// For whom he counts in this war: who changes his squadron counts for the new one from the next war on.
static int32_t SquadronOf(const Occasion& i_War, Call& call) {
    Database& database = call.player.database();
    // A contribution settles it, even if he has moved on since. Without one his present squadron
    // counts, provided that he joined before the end or that his joining bears the date of a clock
    // that was ahead.
    if (const auto counted = database.Int("SELECT squadron FROM contribution WHERE occasion = ? AND player = ?",
                                          i_War.id, Squadrons::PlayerId(call)))
        return int32_t(*counted);
    const auto member = Squadrons::MemberOf(database, call.player.id());
    const bool bInTime = member && (member->joined < i_War.end || WrongClock::Wrote(member->joined, call.now));
    return bInTime ? member->squadron : SquadronId::invalidId;
}
void SquadronWars::Refresh(const Occasion& i_War, Call& call) {
    if (!AreWaged(call)) return;
    const auto member = Squadrons::MemberOf(call.player.database(), call.player.id());
    const auto squadron = member ? Squadrons::Find(call.player.database(), member->squadron) : std::nullopt;
    auto& records = call.state.Get<PUD_MilestoneEvents>();
    auto record = records.GetById(i_War.id);
    // A record is begun, or an ended one taken up again, only while the war is on. One that is
    // still open is also brought up to date after the end, for the matches paid late.
    if (!squadron || ((!record || record->bEnded) && !i_War.IsAt(call.now))) return;
    if (record && record->bEnded) { // by a clock that was ahead
        MilestoneEvents::GoOn(i_War, call);
        record = records.GetById(i_War.id);
    }
    SquadronWarProgress front = Describe(*squadron, i_War, call);
    front.bCanParticipate = SquadronOf(i_War, call) == squadron->id;
    front.squadronWhenStarted = record ? record->squadronWar.squadronWhenStarted : squadron->id;
    // The pointer stays null after a record is added, and by that the next condition knows that
    // the front must be written into the new one.
    if (!record) records.Add(MilestoneEvents::Make(i_War, MilestoneEventType::SquadronWar, call));
    if (!record || !(record->squadronWar == front))
        records.Change(i_War.id, [&](PUD_MilestoneEvent& o_Record) { o_Record.squadronWar = front; });
}

static const TaskBook s_WarBook("squadron_war", [](const Deeds& i_Deeds, Call& call) {
    if (!i_Deeds.bMatch || !i_Deeds.bForTables || !SquadronWars::AreWaged(call)) return;
    // The war is found by the time of the match and not by the present, so a match reported after
    // the end still counts for the war in which it was flown.
    const auto war = call.content.calendar().At("war", i_Deeds.when);
    if (!war || !Contributions::SquadronAt(i_Deeds.when, *war, call)) return;
    SquadronWars::Refresh(*war, call); // his game has not asked yet how things are
    constexpr int32_t c_MostOfMatch = 60;
    // A match worth 75 by the rules brings 60. Only if the contribution was taken is the record
    // reckoned a second time.
    const int32_t points = std::min(MilestoneEvents::Count(war->id, i_Deeds, call), c_MostOfMatch);
    if (Contributions::Add(*war, points, i_Deeds.when, call)) SquadronWars::Refresh(*war, call);
});

static int PlaceOf(const Squadron& i_Squadron, const Occasion& i_War, int32_t& o_Points, Call& call) {
    int place = 0;
    for (const SquadronWars::Hero& hero : SquadronWars::Heroes(i_Squadron, i_War, call)) {
        ++place;
        // Both must fit: who has changed squadrons can stand in the list twice, with his points in
        // the old one and with -1 in the new one. If he is not found, the place is 0 and o_Points
        // is left as it was.
        if (hero.player != Squadrons::PlayerId(call) || hero.squadron != i_Squadron.id) continue;
        o_Points = std::max(hero.points, 0);
        return place;
    }
    return 0;
}
static ActivityAction EndOf(const PUD_MilestoneEvent& i_Record, const Occasion& i_War, Call& call) {
    const int32_t id = SquadronOf(i_War, call);
    // A squadron that is gone is replaced by a bare one with its id, which is enough to find its
    // contributions.
    const auto squadron = Squadrons::Find(call.player.database(), id).value_or(Squadron{.id = id});
    Json granted = Json::Array();
    int place = 0;
    if (SquadronId::IsValid(id)) {
        int32_t points = 0;
        place = PlaceOf(squadron, i_War, points, call);
        SquadronWarProgress front = SquadronWars::Describe(squadron, i_War, call);
        front.squadronWhenStarted = i_Record.squadronWar.squadronWhenStarted;
        front.bCanParticipate = true;
        call.state.Get<PUD_MilestoneEvents>().Change(
            i_War.id, [&](PUD_MilestoneEvent& o_Record) { o_Record.squadronWar = front; });
        const MilestoneEvent::SquadronWar& rules = *RulesOf(call);
        const auto* segment = EventOf(call).GetSegmentByTier(i_Record.tierWhenActivated);
        std::vector<Reward> rewards;
        const bool bPaid = !i_Record.granted.empty(); // by a clock that was ahead
        // The least points of the segment are asked for both kinds of reward: those of each target
        // held and those of the place. Who holds two targets gets the rewards of both, and that of
        // his place if the war has a leaderboard for him.
        if (segment && points >= segment->minLeaderboardPoints && !bPaid) {
            for (size_t i = 0; i < rules.targets.size(); ++i)
                if (SquadronWarsUtility::GetOwner(front, i, rules) == SquadronWarsUtility::Owner::Mine)
                    rewards.insert(rewards.end(), rules.targets[i].rewards.begin(), rules.targets[i].rewards.end());
            const auto* ofPlace = MilestoneEventsUtility::HasLeaderboard(i_War.id, call.state)
                                      ? segment->GetLeaderboardRewardByPlace(place)
                                      : nullptr;
            if (ofPlace) rewards.insert(rewards.end(), ofPlace->rewards.begin(), ofPlace->rewards.end());
        }
        for (Reward& reward : rewards) reward.source.type = Reward::SourceType::MilestoneEventLeaderboard;
        granted = GrantAll(rewards, call);
    }
    // Also reached without a squadron, with place 0 and nothing granted, so that the record does
    // not stay open.
    MilestoneEvents::End(i_War.id, place, granted, call);
    return {i_War.id, ActivityType::MilestoneEvent, ActivityActionType::End,
            Json::Object({{"grantedRewards", granted}})};
}

static const Show::Part s_NextWar([](const Squadron&, SquadronInfo& io_Info, Call& call) {
    if (!SquadronWars::AreWaged(call)) return;
    constexpr double c_Ahead = 30 * 86400; // s
    // A war that is running is in this span too, but has begun already; the one after it is what
    // the page is told.
    for (const Occasion& war : call.content.calendar().Between("war", call.now, call.now.AddSeconds(c_Ahead)))
        if (war.begin > call.now) {
            io_Info.nextWar = war.begin;
            return;
        }
});

static const ActivityKind s_WarKind("squadron_war", [](ActivityNews& io_News, Call& call) {
    if (!SquadronWars::AreWaged(call)) return;
    const Calendar& calendar = call.content.calendar();
    // Copies, gathered before the first is ended, because EndOf changes the very records that are
    // walked through here.
    std::vector<PUD_MilestoneEvent> over;
    for (const auto& record : call.state.Get<PUD_MilestoneEvents>())
        if (record->type == MilestoneEventType::SquadronWar && !record->bEnded) {
            // A war that ends at 12:00 is settled from 13:00 on. Until then the news only say when
            // to look again.
            const DateTime closed = record->endDate.AddSeconds(SquadronWars::c_LastReports);
            if (closed <= call.now)
                over.push_back(*record);
            else if (record->endDate <= call.now)
                io_News.ChangesAt(closed);
        }
    for (const PUD_MilestoneEvent& record : over)
        if (const auto war = calendar.Find("war", record.id); war && io_News.MayEnd(war->end, call))
            io_News.result.actionResults.push_back(EndOf(record, *war, call));
    constexpr double c_Week = 7 * 86400; // s
    // Only the first war in the span is looked after: a running one is refreshed and changes at
    // its end, a coming one changes at its beginning.
    for (const Occasion& war : calendar.Between("war", call.now, call.now.AddSeconds(c_Week))) {
        if (war.IsAt(call.now)) SquadronWars::Refresh(war, call);
        io_News.ChangesAt(war.IsAt(call.now) ? war.end : war.begin);
        break;
    }
});

} // namespace backend
