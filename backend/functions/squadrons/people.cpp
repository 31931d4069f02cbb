// With these functions people come into a squadron, go, and lead it.
#include "backend/matchmaking/matchmaking.h"
#include "backend/squadrons/contributions.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "backend/squadrons/step.h"
#include "game/titledata/squadrons/squadrons.h"

namespace backend {

using namespace game;

// Whoever is out of the squadron is out of its lobby, and nobody searches for a match for him.
static std::vector<std::string> LobbiesOf(const std::string& i_Account, Call& call) {
    // To be called while he is still in the squadron: afterwards the lobby no longer names him and
    // would not be found. Both seats are searched, as he may be host or guest.
    std::vector<std::string> ids;
    call.player.database().Each(
        "SELECT id FROM lobby WHERE host = ?1 OR guest = ?1",
        [&](const Database::Row& i_Row) { ids.push_back(i_Row.Text(0)); }, i_Account);
    return ids;
}
// Works from ids gathered earlier, and does nothing where there is no matchmaking.
static void EndSearches(const std::vector<std::string>& i_Lobbies, Call& call) {
    for (const std::string& lobby : i_Lobbies)
        if (call.matchmaking) call.matchmaking->StopLobby(lobby);
}

// A request lapses after two weeks, and nobody has more than five: leaders read them all.
static void Apply(const Squadron& i_Squadron, Call& call) {
    constexpr int c_OfPlayer = 5, c_ToSquadron = 50;
    Database& database = call.player.database();
    const std::string& account = call.player.id();
    // His lapsed requests go first. Otherwise they would count towards his five, and an old one to
    // this same squadron would block the new row below.
    database.Run("DELETE FROM application WHERE account = ? AND sent < ?", account,
                 call.now.unixSeconds() - Squadrons::c_RequestLapses);
    // Both counts leave out his request to this squadron, so asking again is not refused at the
    // limit. With five open requests, one of them here, `others` is 4 and he passes; with five
    // elsewhere it is 5 and he is refused.
    const int64_t others =
        database.Int("SELECT COUNT(*) FROM application WHERE account = ? AND squadron != ?", account, i_Squadron.id)
            .value_or(0);
    const int64_t waiting =
        database.Int("SELECT COUNT(*) FROM application WHERE squadron = ? AND account != ?", i_Squadron.id, account)
            .value_or(0);
    if (others >= c_OfPlayer || waiting >= c_ToSquadron)
        throw RuleBroken("There are too many open requests", BrokenRules::LimitExceeded);
    // A repeated request keeps its old row and time. Then no row is added and the squadron is not
    // touched, so its members are not told of news that is none.
    if (database.Run("INSERT OR IGNORE INTO application (account, squadron, sent) VALUES (?, ?, ?)", account,
                     i_Squadron.id, call.now.unixSeconds()))
        Squadrons::Touch(database, i_Squadron.id);
}
static const Function s_Join("JoinSquadron", [](Call& call) {
    Database& database = call.player.database();
    const auto squadron = Squadrons::Get(call.parameters["squadronId"].AsInt(SquadronId::invalidId), call);
    if (!squadron) throw RuleBroken("There is no such squadron", BrokenRules::SquadronIsGone);
    if (Squadrons::MemberOf(database, call.player.id()))
        throw RuleBroken("The player is in a squadron already", BrokenRules::AlreadyInSquadron);
    // A player without a row in `person` counts as having 0 trophies, and so comes in only where
    // none are required.
    if (database.Int("SELECT trophies FROM person WHERE account = ?", call.player.id()).value_or(0) <
        squadron->config.requiredTrophies)
        throw RuleBroken("It asks for more trophies", BrokenRules::TrophiesRequirementNotMet);
    // Only an open squadron takes him at once. With every other type he leaves a request that
    // waits for a leader.
    if (squadron->config.type == SquadronAccessType::Open)
        Squadrons::Join(*squadron, call.player.id(), call);
    else {
        // `Squadrons::Get` can also bring a squadron that has no row in the database yet. It is
        // written first, so that the request points to one that is stored.
        if (!Squadrons::Find(database, squadron->id)) PilotSquadrons::Write(*squadron, call);
        Apply(*squadron, call);
    }
    // Asked for by id, because `squadron` was read before he joined or applied.
    call.result.Set("FullSquadronInfo", Show::Now(squadron->id, call));
});

static const Function s_Leave("LeaveSquadron", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    // A reference into `squadron`, which therefore has to live until the end of the function.
    const Member& me = Squadrons::Me(squadron, call);
    // The order matters: his contributions are kept and his lobbies noted while he is still a
    // member, then he leaves, and only then do the searches end, by the ids noted before.
    Contributions::Keep(me, call);
    const std::vector<std::string> lobbies = LobbiesOf(me.account, call);
    Squadrons::Leave(me, call.player.database(), call.now);
    EndSearches(lobbies, call);
});

static const Function s_Answer("HandleCurrentSquadronJoinRequest", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    Squadrons::RequireLeading(squadron, call);
    Database& database = call.player.database();
    // Finds the account only if this player has a request open to this very squadron, so a leader
    // cannot take in somebody who never asked.
    const auto account = database.Text(
        "SELECT a.id FROM application AS q JOIN account AS a ON a.id = q.account WHERE q.squadron = ? "
        "AND a.publisher = ?",
        squadron.id, call.parameters["playerId"].AsInt64());
    // Success means that the leader's decision was carried out. No request: FAILURE. Refused:
    // SUCCESS. Accepted while in no squadron: SUCCESS, and he joins. Accepted but already in a
    // squadron: FAILURE, and his request is still removed.
    bool bDone = account.has_value();
    const bool bAccepted = account && call.parameters["decision"].AsText() == "ACCEPT";
    const bool bElsewhere = bAccepted && Squadrons::MemberOf(database, *account);
    // Thrown before the request is deleted, or it would be lost. Room is not asked for when he is
    // already in a squadron, since he takes no place here.
    if (bAccepted && !bElsewhere && !squadron.HasRoom(call)) // he waits until there is some
        throw RuleBroken("There is no room for one more", BrokenRules::SquadronIsFull);
    if (account) {
        database.Run("DELETE FROM application WHERE account = ? AND squadron = ?", *account, squadron.id);
        Squadrons::Touch(database, squadron.id);
    }
    if (bAccepted) {
        bDone = !bElsewhere;
        if (bDone) Squadrons::Join(squadron, *account, call);
    }
    call.result.Set("result", bDone ? "SUCCESS" : "FAILURE");
    call.result.Set("fullSquadronInfo", Show::Now(squadron.id, call));
});

static const Function s_Throw("KickCurrentSquadronMember", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    const int64_t player = call.parameters["playerId"].AsInt64();
    const Member* member = squadron.Find(player);
    // Noted before he is thrown out, as in leaving. A number that is not in the squadron gives no
    // lobbies, and the call still goes on to `Squadrons::Throw`.
    const std::vector<std::string> lobbies = member ? LobbiesOf(member->account, call) : std::vector<std::string>();
    Squadrons::Throw(squadron, player, call);
    EndSearches(lobbies, call);
    call.result.Set("FullSquadronInfo", Show::Now(squadron.id, call));
});
static const Function s_Promote("SquadronsClient.promote", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    // Begins as None, so that the role has a defined value even if the text names none.
    SquadronRole role = SquadronRole::None;
    FromName(call.parameters["role"].AsText(), role);
    Squadrons::Promote(squadron, call.parameters["playerId"].AsInt64(), role, call);
    call.result.Set("FullSquadronInfo", Show::Now(squadron.id, call));
});
static const Function s_Demote("SquadronsClient.demote", [](Call& call) {
    // Unlike in promoting, the client names no role here.
    const Squadron squadron = Squadrons::Mine(call);
    Squadrons::Demote(squadron, call.parameters["playerId"].AsInt64(), call);
    call.result.Set("FullSquadronInfo", Show::Now(squadron.id, call));
});

} // namespace backend
