// Talk and chest, and the poll that brings what is new of all that a player sees without asking.
#include "backend/squadrons/talk.h"

#include "backend/squadrons/chest.h"
#include "backend/squadrons/invitations.h"
#include "backend/squadrons/lobbies.h"
#include "backend/squadrons/show.h"
#include "backend/squadrons/step.h"
#include "engine/text/characters.h"
#include "game/records/squadron_texts.h"

#include <algorithm>

namespace backend {

using namespace game;

// One number stands for two sources, the player's invitations and his squadron, and a missing one
// counts as 0. With invitations at 7 and the squadron at 12 it is 12. A client notices a change
// only if this greater number moves.
static int64_t RevisionOf(const Squadron* i_Squadron, Call& call) {
    const int64_t invited =
        call.player.database().Int("SELECT revision FROM invited WHERE account = ?", call.player.id()).value_or(0);
    return std::max(invited, i_Squadron ? i_Squadron->revision : 0);
}
static void NoteThatHeIsHere(Call& call) { // not with each poll: the others see him in the minute
    constexpr int64_t c_Often = 20;        // s
    // The condition in the statement spares most writes: seen at 100, he is written again from 120
    // on. Whoever is in no squadron has no row, and nothing happens.
    call.player.database().Run("UPDATE member SET seen = ?1 WHERE account = ?2 AND seen <= ?1 - ?3",
                               call.now.unixSeconds(), call.player.id(), c_Often);
}

static const Function s_Poll("GetCurrentSquadronChat", [](Call& call) {
    call.bRepeatable = true;
    // These steps come before the revision is read, so that what they change is already in this
    // answer and not only in the next.
    Squadrons::StepApplications(call);
    Lobbies::EndLapsed(call);
    NoteThatHeIsHere(call);
    const auto member = Squadrons::MemberOf(call.player.database(), call.player.id());
    const auto squadron = member ? Squadrons::Get(member->squadron, call) : std::nullopt;
    const int64_t revision = RevisionOf(squadron ? &*squadron : nullptr, call);
    call.result.Set("revision", revision);
    // If nothing is new, the answer is the revision alone. A client that sends none gets -1 here,
    // which matches no revision, and so receives everything.
    if (revision == call.parameters["revision"].AsInt64(-1)) return;
    call.result.Set("invitations", ToJson(Invitations::Of(call)));
    // Without a squadron there can still be invitations, but no talk or chest.
    if (!squadron) return;
    call.result.Set("chat", Talk::Show(*squadron, call).ToJson());
    call.result.Set("basicChestInfo", ToJson(SquadronChest::Basic(*squadron, call)));
    if (Squadrons::Me(*squadron, call).IsLeading())
        call.result.Set("joinRequests", ToJson(Show::Requests(*squadron, call)));
});

// Reads the squadron again, so that the revision includes what the caller has just written. It is
// not tested for null: callers come with the id of a squadron that `Squadrons::Mine` gave them.
static void ShowTalk(int32_t i_Squadron, Call& call) {
    const auto squadron = Squadrons::Find(call.player.database(), i_Squadron);
    call.result.Set("revision", RevisionOf(&*squadron, call));
    call.result.Set("chat", Talk::Show(*squadron, call).ToJson());
}
// Five at once, and then one every two seconds.
static void LimitTalk(Call& call) {
    // `next_message` is the time up to which his messages have used up his allowance; each adds
    // 2000 ms, and it may lie at most 10000 ms ahead. Five sent at time 0 bring it to 10000. A
    // sixth would make 12000 and is refused, but passes at 2000.
    constexpr int64_t c_Each = 2000, c_AtOnce = 5; // ms
    Database& database = call.player.database();
    const int64_t now = call.now.unixMilliseconds();
    int64_t next = database.Int("SELECT next_message FROM member WHERE account = ?", call.player.id()).value_or(0);
    if (next > now + c_Each * c_AtOnce) next = now; // the host's clock was set back
    const int64_t after = std::max(next, now) + c_Each;
    if (after > now + c_Each * c_AtOnce) throw RuleBroken("Too many messages at once", BrokenRules::LimitExceeded);
    database.Run("UPDATE member SET next_message = ? WHERE account = ?", after, call.player.id());
}
static const Function s_Send("SendCurrentSquadronChatMessage", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    // Cleaned before it is measured, so a message of which nothing remains counts as empty.
    const std::string text = SquadronTexts::CleanMessage(call.parameters["message"].AsText());
    const int32_t most = call.content.Get<PTD_SquadronsConfig>().chatMessageMaxLength;
    // Length is counted in UTF-16 units, so most emoji count as two.
    if (text.empty() || int32_t(Utf16Length(text)) > most)
        throw RuleBroken("A message has 1 to " + std::to_string(most) + " characters");
    // Comes after the checks, so a message that is refused for its length uses up nothing of the
    // allowance.
    LimitTalk(call);
    Talk::Note(squadron.id, SquadronChatMessageType::PlayerMessage,
               {.player = Squadrons::Me(squadron, call).player, .text = text}, call.player.database(), call.now);
    ShowTalk(squadron.id, call);
});

// Whoever runs the host reads what was reported, and the player reads nothing more of its author.
static const Function s_Report("SquadronsClient.report", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    Database& database = call.player.database();
    // One statement checks and copies. The message must be in this squadron's room, written by a
    // player, not by the reporter himself, and by an author he has not reported before. If any of
    // this fails, no row is added and the same error follows. The text is copied, so the report
    // does not depend on the message staying.
    const int reported = database.Run(
        "INSERT INTO report (account, author, text, sent, reported) SELECT ?1, player, text, sent, ?2 FROM message "
        "WHERE number = ?3 AND room = ?4 AND type = ?5 AND player != ?6 "
        "AND player NOT IN (SELECT author FROM report WHERE account = ?1)",
        call.player.id(), call.now.unixMilliseconds(), call.parameters["messageId"].AsInt64(),
        Talk::RoomOf(squadron.id), int(SquadronChatMessageType::PlayerMessage), Squadrons::PlayerId(call));
    if (!reported) throw RuleBroken("This message is gone");
    Squadrons::TouchInvited(database, call.player.id()); // nobody else's talk has changed
    ShowTalk(squadron.id, call);
});

static const Function s_Claim("ClaimCurrentSquadronChest", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    // The claim goes first, or the chest's state below would be asked for before it was made.
    call.result.Set("grantedRewards", SquadronChest::Claim(squadron, call));
    call.result.Set("basicChestInfo", ToJson(SquadronChest::Basic(squadron, call)));
});

} // namespace backend
