// Squadrons decides who is in which squadron, with which role, and what each of them may do there. A player is in one
// squadron at most, each squadron has one leader and at most two co-leaders, and whoever founds, joins, leaves or leads
// goes through here:
//
//   const Squadron squadron = Squadrons::Mine(call);             // refuses who is in none
//   Squadrons::RequireLeading(squadron);                         // refuses who may not decide
//   Squadrons::Throw(squadron, player, call);
//
// Nobody acts behind the scenes: what pilots of the game have done since somebody last looked is made up for first (step.h).
#pragma once

#include "backend/player/function.h"
#include "game/records/squadron.h"
#include "game/records/squadron_chat.h"

namespace backend {

// A member of a squadron: a person, or a pilot of the game.
struct Member {
    int64_t player = 0;
    std::string account; // empty: a pilot
    int32_t squadron = game::SquadronId::invalidId;
    game::SquadronRole role = game::SquadronRole::None;
    DateTime joined;
    bool IsPerson() const { return !account.empty(); }
    bool IsLeading() const { return role == game::SquadronRole::Leader || role == game::SquadronRole::CoLeader; }
};

struct Squadron {
    int32_t id = game::SquadronId::invalidId;
    game::SquadronConfig config;
    std::string division;
    int32_t trophies = 0; // of all its people, when it was last looked at
    DateTime founded, stepped;
    int64_t revision = 0;
    std::vector<Member> members; // the leader, the co-leaders, and then who came first
    const Member* Find(int64_t i_Player) const;
    int CountPeople() const;
    bool HasRoom(Call& call) const; // for a person: pilots make way, unless they lead
};

namespace Squadrons {

inline DateTime AtSecond(int64_t i_Seconds) {
    return DateTime::Epoch() + TimeSpan::FromSeconds(i_Seconds);
}

// --- reading

std::optional<Member> MemberOf(Database& io_Database, const std::string& i_Account); // none: he is in no squadron
std::optional<Member> FindMember(Database& io_Database, int64_t i_Player);
std::optional<Squadron> Find(Database& io_Database, int32_t i_Id); // as it is written; none: there is no such one
std::optional<Squadron> Get(int32_t i_Id, Call& call); // up to now, also one of the pilots that nobody has joined yet
Squadron Mine(Call& call);                             // NotInSquadron for who is in none
const Member& Me(const Squadron& i_Squadron, Call& call);
int64_t PlayerId(Call& call);
void RequireLeading(const Squadron& i_Squadron, Call& call); // NoPermission

// --- changing. What the given record says may be old afterwards.

int32_t Found(const game::SquadronConfig& i_Config, Call& call);
void CountTrophies(int32_t i_Squadron, Call& call); // of all its people, as its page shows them
void Change(const Squadron& i_Squadron, const game::SquadronConfig& i_Config, Call& call);
void Join(const Squadron& i_Squadron, const std::string& i_Account, Call& call); // there is room: pilots make way
void Leave(const Member& i_Member, Database& io_Database, DateTime i_Now);       // a leader is followed by another
void Throw(const Squadron& i_Squadron, int64_t i_Player, Call& call);
// To the next role, and a co-leader to leader. The role is said, too: who looks at an old list may not give the squadron away.
void Promote(const Squadron& i_Squadron, int64_t i_Player, game::SquadronRole i_Role, Call& call);
void Demote(const Squadron& i_Squadron, int64_t i_Player, Call& call);

// Whoever sees the squadron, or is invited, hears of it with his next poll.
int64_t NextNumber(Database& io_Database, const char* i_What);
void Touch(Database& io_Database, int32_t i_Squadron);
void TouchInvited(Database& io_Database, const std::string& i_Account);

} // namespace Squadrons

} // namespace backend
