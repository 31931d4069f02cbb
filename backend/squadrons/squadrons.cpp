/*
 * Reads squadrons and their members from the database and carries out the changes of membership,
 * role and settings. Get and Mine first let Step bring a squadron up to now and then hand out a
 * copy of the rows. The changing functions check the rules mostly against that copy but write to
 * the tables, so a caller who needs the new state has to read again. Enter and Remove keep the
 * member row in step with what the standings, lobbies, applications and invitations say of a
 * person.
 */
#include "backend/squadrons/squadrons.h"

#include "backend/letters/letters.h"
#include "backend/squadrons/contributions.h"
#include "backend/squadrons/lobbies.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/step.h"
#include "backend/squadrons/talk.h"
#include "backend/standings/people.h"
#include "game/titledata/squadrons/squadrons.h"

#include <algorithm>

namespace backend {

using namespace game;
using Squadrons::AtSecond;

const Member* Squadron::Find(int64_t i_Player) const {
    for (const Member& member : members)
        if (member.player == i_Player) return &member;
    return nullptr;
}
int Squadron::CountPeople() const {
    return int(std::count_if(members.begin(), members.end(), [](const Member& m) { return m.IsPerson(); }));
}
// A pilot who leads or co-leads keeps his place like a person, so a squadron can be full with a
// pilot still in it.
static bool MakesWay(const Member& i_Member) {
    return !i_Member.IsPerson() && i_Member.role == SquadronRole::Pilot;
}
// With a limit of 20 and 20 members there is still room if one of them is a pilot without a
// leading role. Join applies the same condition when it looks for a place.
bool Squadron::HasRoom(Call& call) const {
    return int(members.size()) < call.content.Get<PTD_SquadronsConfig>().membersLimit ||
           std::any_of(members.begin(), members.end(), MakesWay);
}

// --- reading

#define MEMBER_COLUMNS "player, COALESCE(account, ''), squadron, role, joined"
// Reads by position, so the order here and in MEMBER_COLUMNS must change together. A pilot has
// NULL as account, which COALESCE turns into the empty text that IsPerson asks for.
static Member ReadMember(const Database::Row& i_Row) {
    return {i_Row.Int(0), i_Row.Text(1), int32_t(i_Row.Int(2)), SquadronRole(i_Row.Int(3)), AtSecond(i_Row.Int(4))};
}
// Finds people only: the NULL account of a pilot equals nothing in SQL.
std::optional<Member> Squadrons::MemberOf(Database& io_Database, const std::string& i_Account) {
    std::optional<Member> member;
    io_Database.Each(
        "SELECT " MEMBER_COLUMNS " FROM member WHERE account = ?",
        [&](const Database::Row& i_Row) { member = ReadMember(i_Row); }, i_Account);
    return member;
}
std::optional<Member> Squadrons::FindMember(Database& io_Database, int64_t i_Player) {
    std::optional<Member> member;
    io_Database.Each(
        "SELECT " MEMBER_COLUMNS " FROM member WHERE player = ?",
        [&](const Database::Row& i_Row) { member = ReadMember(i_Row); }, i_Player);
    return member;
}
// Does not call Step, so Step's work may still be due. Sorting by role puts the leader first
// because the roles are numbered from the highest down; Join relies on the order when it looks for
// a pilot from the back.
std::optional<Squadron> Squadrons::Find(Database& io_Database, int32_t i_Id) {
    std::optional<Squadron> squadron;
    io_Database.Each(
        "SELECT name, description, country, badge, required_trophies, closed, division, trophies, founded, stepped, "
        "revision FROM squadron WHERE id = ?",
        [&](const Database::Row& i_Row) {
            squadron = Squadron{.id = i_Id,
                                .config = {.badgeId = i_Row.Text(3),
                                           .name = i_Row.Text(0),
                                           .description = i_Row.Text(1),
                                           .countryCode = i_Row.Text(2),
                                           .requiredTrophies = int32_t(i_Row.Int(4)),
                                           .type = SquadronAccessType(i_Row.Int(5))},
                                .division = i_Row.Text(6),
                                .trophies = int32_t(i_Row.Int(7)),
                                .founded = AtSecond(i_Row.Int(8)),
                                .stepped = AtSecond(i_Row.Int(9)),
                                .revision = i_Row.Int(10)};
        },
        i_Id);
    // Without a squadron there is nothing the members could be added to.
    if (!squadron) return {};
    io_Database.Each(
        "SELECT " MEMBER_COLUMNS " FROM member WHERE squadron = ? ORDER BY role, joined, player",
        [&](const Database::Row& i_Row) { squadron->members.push_back(ReadMember(i_Row)); }, i_Id);
    return squadron;
}
std::optional<Squadron> Squadrons::Get(int32_t i_Id, Call& call) {
    Database& database = call.player.database();
    // What was read before Step is old once Step returns true, so it is read again; otherwise the
    // first copy still holds.
    if (const auto written = Find(database, i_Id)) return Step(*written, call) ? Find(database, i_Id) : written;
    return PilotSquadrons::Find(i_Id, call);
}
// A missing member row and a squadron that Get cannot find end in the same refusal.
Squadron Squadrons::Mine(Call& call) {
    const auto member = MemberOf(call.player.database(), call.player.id());
    const auto squadron = member ? Get(member->squadron, call) : std::nullopt;
    if (!squadron) throw RuleBroken("The player is in no squadron", BrokenRules::NotInSquadron);
    return *squadron;
}
// This is the number that Enter writes into member.player, so it can be compared with the members'
// numbers. Without an account row it is 0.
int64_t Squadrons::PlayerId(Call& call) {
    return call.player.database().Int("SELECT publisher FROM account WHERE id = ?", call.player.id()).value_or(0);
}
// The result points into the given squadron, which must outlive it.
const Member& Squadrons::Me(const Squadron& i_Squadron, Call& call) {
    for (const Member& member : i_Squadron.members)
        if (member.account == call.player.id()) return member;
    throw RuleBroken("The player is in another squadron", BrokenRules::PlayerNotInSquadron);
}
void Squadrons::RequireLeading(const Squadron& i_Squadron, Call& call) {
    if (!Me(i_Squadron, call).IsLeading()) throw RuleBroken("Only its leaders decide that", BrokenRules::NoPermission);
}

// --- changing

int64_t Squadrons::NextNumber(Database& io_Database, const char* i_What) {
    // Raised first and read afterwards: with 41 as last, 42 is stored and returned. The row for
    // i_What must exist, or nothing is raised and the result is 0.
    io_Database.Run("UPDATE number SET last = last + 1 WHERE what = ?", i_What);
    return io_Database.Int("SELECT last FROM number WHERE what = ?", i_What).value_or(0);
}
void Squadrons::Touch(Database& io_Database, int32_t i_Squadron) {
    // Squadrons and invited people draw on the same counter, so a revision taken later is the
    // greater one, whichever of the two it is for.
    io_Database.Run("UPDATE squadron SET revision = ? WHERE id = ?", NextNumber(io_Database, "revision"), i_Squadron);
}
void Squadrons::TouchInvited(Database& io_Database, const std::string& i_Account) {
    io_Database.Run(
        "INSERT INTO invited (account, revision) VALUES (?, ?) ON CONFLICT (account) DO UPDATE SET revision = "
        "excluded.revision",
        i_Account, NextNumber(io_Database, "revision"));
}

// The standings are given name and badge along with the number, so Change has to call this again
// for its people. Remove passes invalidId and an empty config for somebody who is in none.
static void ShowOnTables(Database& io_Database, const std::string& i_Account, int32_t i_Squadron,
                         const SquadronConfig& i_Config) {
    People::SetSquadron(io_Database, i_Account, {i_Squadron, i_Config.name, i_Config.badgeId});
}
static void Write(int32_t i_Id, const SquadronConfig& i_Config, Database& io_Database) {
    io_Database.Run(
        "UPDATE squadron SET name = ?, description = ?, country = ?, badge = ?, required_trophies = ?, closed = ? "
        "WHERE id = ?",
        i_Config.name, i_Config.description, i_Config.countryCode, i_Config.badgeId, i_Config.requiredTrophies,
        int(i_Config.type), i_Id);
}
static void Enter(const std::string& i_Account, int32_t i_Squadron, SquadronRole i_Role, Call& call) {
    Database& database = call.player.database();
    // The player number comes from the account row, and without such a row nobody is entered. Room
    // and earlier membership are for the caller to check.
    database.Run(
        "INSERT INTO member (player, account, squadron, role, joined) SELECT publisher, id, ?, ?, ? FROM account "
        "WHERE id = ?",
        i_Squadron, int(i_Role), call.now.unixSeconds(), i_Account);
    database.Run("DELETE FROM application WHERE account = ?", i_Account); // he asks nobody else any more
}
static void SetRole(Database& io_Database, int64_t i_Player, SquadronRole i_Role) {
    io_Database.Run("UPDATE member SET role = ? WHERE player = ?", int(i_Role), i_Player);
}

// The caller must have made sure that the founder is in no squadron yet. The row is inserted
// before Write, which only updates, and the founder enters before the trophies are counted, so
// that his own are among them.
int32_t Squadrons::Found(const SquadronConfig& i_Config, Call& call) {
    Database& database = call.player.database();
    const auto id = int32_t(NextNumber(database, "squadron"));
    database.Run("INSERT INTO squadron (id, name, founded, stepped) VALUES (?, ?, ?, ?)", id, i_Config.name,
                 call.now.unixSeconds(), call.now.unixSeconds());
    Write(id, i_Config, database);
    Enter(call.player.id(), id, SquadronRole::Leader, call);
    ShowOnTables(database, call.player.id(), id, i_Config);
    CountTrophies(id, call);
    Talk::Note(id, SquadronChatMessageType::CreateNotification, {.player = PlayerId(call)}, database, call.now);
    return id;
}
// Asks for no role; RequireLeading is there for that. No note goes to the talk, so Touch is what
// gives the change a new revision.
void Squadrons::Change(const Squadron& i_Squadron, const SquadronConfig& i_Config, Call& call) {
    Database& database = call.player.database();
    Write(i_Squadron.id, i_Config, database);
    for (const Member& member : i_Squadron.members)
        if (member.IsPerson()) ShowOnTables(database, member.account, i_Squadron.id, i_Config);
    Touch(database, i_Squadron.id);
}

void Squadrons::Join(const Squadron& i_Squadron, const std::string& i_Account, Call& call) {
    Database& database = call.player.database();
    // Asks the table, since i_Squadron knows nothing of his membership elsewhere.
    if (MemberOf(database, i_Account)) throw RuleBroken("He is in a squadron already", BrokenRules::AlreadyInSquadron);
    // Has to come before Leave and Enter, which work on the tables and not on i_Squadron.
    if (!Find(database, i_Squadron.id)) PilotSquadrons::Write(i_Squadron, call); // he is the first person in it
    if (int(i_Squadron.members.size()) >= call.content.Get<PTD_SquadronsConfig>().membersLimit) {
        // Searching from the back picks the plain pilot who came last. If the 20th member is a
        // person and the 19th such a pilot, the 19th goes.
        auto pilot = std::find_if(i_Squadron.members.rbegin(), i_Squadron.members.rend(), MakesWay);
        if (pilot == i_Squadron.members.rend()) throw RuleBroken("There is no place left", BrokenRules::SquadronIsFull);
        Contributions::Keep(*pilot, call);
        // He is no leader and others stay, so this neither passes on the lead nor deletes the
        // squadron.
        Leave(*pilot, database, call.now);
    }
    Enter(i_Account, i_Squadron.id, SquadronRole::Pilot, call);
    ShowOnTables(database, i_Account, i_Squadron.id, i_Squadron.config);
    CountTrophies(i_Squadron.id, call);
    // Enter has just written his row, so MemberOf finds him and knows his player number.
    Talk::Note(i_Squadron.id, SquadronChatMessageType::JoinNotification,
               {.player = MemberOf(database, i_Account)->player}, database, call.now);
}

// Who follows a leader: of the highest role the people first, and of those who has the most trophies.
static void GiveLead(int32_t i_Squadron, Database& io_Database, DateTime i_Now) {
    // The old leader's row must be gone by now, or he would be chosen again. Role counts before
    // anything else: a co-leading pilot comes before a person without a leading role. Between two
    // people of the same role with 300 and 500 trophies, the one with 500 follows; at a tie, who
    // joined first.
    const auto next = io_Database.Int(
        "SELECT m.player FROM member AS m LEFT JOIN person AS p ON p.account = m.account WHERE m.squadron = ? "
        "ORDER BY m.role, m.account IS NULL, p.trophies DESC, m.joined, m.player LIMIT 1",
        i_Squadron);
    if (!next) return;
    SetRole(io_Database, *next, SquadronRole::Leader);
    Talk::Note(i_Squadron, SquadronChatMessageType::PromoteNotification,
               {.player = *next, .other = int64_t(SquadronRole::Leader)}, io_Database, i_Now);
}
// Writes no note of the departure itself, so that Leave and Throw can each say what happened.
static void Remove(const Member& i_Member, Database& io_Database, DateTime i_Now) {
    io_Database.Run("DELETE FROM member WHERE player = ?", i_Member.player);
    if (i_Member.IsPerson()) { // his lobby is one of this squadron, and so are his invitations
        const std::string& account = i_Member.account;
        ShowOnTables(io_Database, account, SquadronId::invalidId, {});
        Lobbies::Leave(account, io_Database);
        if (io_Database.Run("DELETE FROM invitation WHERE account = ?", account))
            Squadrons::TouchInvited(io_Database, account);
    }
    // With the last member the squadron goes too, and its talk with it. Nobody is left to lead,
    // hence the return.
    if (!io_Database.Int("SELECT 1 FROM member WHERE squadron = ? LIMIT 1", i_Member.squadron)) {
        io_Database.Run("DELETE FROM message WHERE room = ?", Talk::RoomOf(i_Member.squadron));
        io_Database.Run("DELETE FROM squadron WHERE id = ?", i_Member.squadron);
        return;
    }
    // The role comes from the given record, as the row is already deleted.
    if (i_Member.role == SquadronRole::Leader) GiveLead(i_Member.squadron, io_Database, i_Now);
}
void Squadrons::Leave(const Member& i_Member, Database& io_Database, DateTime i_Now) {
    // The note comes first because Remove may delete the whole talk; written afterwards, it would
    // stay behind without a squadron.
    Talk::Note(i_Member.squadron, SquadronChatMessageType::LeaveNotification, {.player = i_Member.player}, io_Database,
               i_Now);
    Remove(i_Member, io_Database, i_Now);
}

// Refuses the caller himself as well, so a leader can neither throw out nor demote himself.
static const Member& Other(const Squadron& i_Squadron, int64_t i_Player, Call& call) {
    const Member* member = i_Squadron.Find(i_Player);
    if (!member || member->account == call.player.id())
        throw RuleBroken("He is not in this squadron any more", BrokenRules::ExpectedValuesNotMatch);
    return *member;
}
void Squadrons::Throw(const Squadron& i_Squadron, int64_t i_Player, Call& call) {
    const Member &me = Me(i_Squadron, call), &member = Other(i_Squadron, i_Player, call);
    // A co-leader has to be demoted before he can be thrown out.
    if (!me.IsLeading() || member.role != SquadronRole::Pilot)
        throw RuleBroken("Only its leaders throw somebody out, and only pilots", BrokenRules::NoPermission);
    Database& database = call.player.database();
    Contributions::Keep(member, call); // what he has earned stays his
    Talk::Note(i_Squadron.id, SquadronChatMessageType::KickNotification, {.player = me.player, .other = member.player},
               database, call.now);
    // Remove and not Leave, or the talk would also say that he left by himself.
    Remove(member, database, call.now);
}

void Squadrons::Promote(const Squadron& i_Squadron, int64_t i_Player, SquadronRole i_Role, Call& call) {
    const Member &me = Me(i_Squadron, call), &member = Other(i_Squadron, i_Player, call);
    if (me.role != SquadronRole::Leader) throw RuleBroken("Only its leader promotes", BrokenRules::NoPermission);
    // If he is a co-leader already and an old list still asks for CoLeader, next is Leader, the
    // two differ, and the lead stays where it is.
    const SquadronRole next = member.role == SquadronRole::Pilot ? SquadronRole::CoLeader : SquadronRole::Leader;
    if (i_Role != next) throw RuleBroken("He has another role by now", BrokenRules::ExpectedValuesNotMatch);
    const auto coleaders = std::count_if(i_Squadron.members.begin(), i_Squadron.members.end(),
                                         [](const Member& m) { return m.role == SquadronRole::CoLeader; });
    // The limit does not matter when the lead is handed over: one co-leader rises and the old
    // leader takes his place, so their number stays the same.
    if (next == SquadronRole::CoLeader && coleaders >= SquadronInfo::c_MaxColeaders)
        throw RuleBroken("There are enough co-leaders", BrokenRules::CoLeaderLimitExceeded);
    Database& database = call.player.database();
    SetRole(database, member.player, next);
    if (next == SquadronRole::Leader) SetRole(database, me.player, SquadronRole::CoLeader); // they change places
    if (member.IsPerson())                                                                  // he may be away for days
        Letters::Post(
            database, member.account,
            {.type = InboxMessage::Type::SquadronPromotion, .squadronName = i_Squadron.config.name, .newRole = next},
            call.now);
    Talk::Note(i_Squadron.id, SquadronChatMessageType::PromoteNotification,
               {.player = member.player, .other = int64_t(next)}, database, call.now);
}
void Squadrons::Demote(const Squadron& i_Squadron, int64_t i_Player, Call& call) {
    const Member &me = Me(i_Squadron, call), &member = Other(i_Squadron, i_Player, call);
    if (me.role != SquadronRole::Leader || member.role != SquadronRole::CoLeader)
        throw RuleBroken("Only its leader takes a role away", BrokenRules::NoPermission);
    SetRole(call.player.database(), member.player, SquadronRole::Pilot);
    // The same type as for a promotion; the role in other tells that it went down.
    Talk::Note(i_Squadron.id, SquadronChatMessageType::PromoteNotification,
               {.player = member.player, .other = int64_t(SquadronRole::Pilot)}, call.player.database(), call.now);
}

} // namespace backend
