/*
 * Carries the answers about squadrons between JSON and the result structs. Where key and field
 * simply match, a Visit names the pair; where an answer needs a decision, such as a text that
 * means success or an entry nested in another object, a Parse reads it by hand. Optional fields
 * let a caller tell an absent part from an empty one.
 */
#include "game/results/squadrons/squadron_results.h"

#include "game/records/stored_forms.h"

namespace game {

void EditSquadronResult::Validation::Parse(const Json& i_Json) {
    *this = {};
    // The reset before this drops the reasons of an earlier parse, which would otherwise pile up.
    bSucceeded = i_Json["succeeded"].AsBool();
    for (const Json& name : i_Json["reasons"].elements()) {
        Reason reason{};
        // A reason may come as "WrongName" or as "WRONG_NAME". A name that fits neither is
        // dropped, so a refusal can end up with no reasons.
        if (FromExactName(name.AsText(), reason) || FromExactName(FromScreamingSnake(name.AsText()), reason))
            reasons.push_back(reason);
    }
}
Json EditSquadronResult::Validation::ToJson() const {
    Json names = Json::Array();
    for (Reason reason : reasons) names.Append(NameOf(reason));
    return Json::Object({{"succeeded", bSucceeded}, {"reasons", names}});
}
void EditSquadronResult::Visit(Fields& v) {
    SquadronResult::Visit(v);
    v("result", validation);
}

void HandleJoinRequestResult::Parse(const Json& i_Json) {
    // Any text but exactly "SUCCESS" counts as a refusal.
    bSucceeded = i_Json["result"].AsText() == "SUCCESS";
    if (i_Json["fullSquadronInfo"].IsObject()) squadronInfo.emplace().Parse(i_Json["fullSquadronInfo"]);
}

void GetSquadronChatResult::Visit(Fields& v) {
    v("revision", revision);
    v("chat", chat);
    v("basicChestInfo", chestInfo);
    v("joinRequests", joinRequests);
    v("invitations", invitations);
}
void SendSquadronMessageResult::Visit(Fields& v) {
    v("revision", revision);
    v("chat", chat);
}
void ClaimSquadronChestResult::Visit(Fields& v) {
    v("grantedRewards", grantedRewards);
    v("basicChestInfo", chestInfo);
}

void StartSquadronWarSeasonResult::Visit(Fields& v) {
    v("seasons", seasons);
    v("seasonDivision", seasonDivision);
}
void EndSquadronWarSeasonResult::Visit(Fields& v) {
    v("seasons", seasons);
    v("squadronParticipated", bSquadronParticipated);
    v("result", outcome);
}

void SquadronWarLeaderboardEntry::Visit(Fields& v) {
    v("contributionFor", squadronId);
    v("playerState", playerState, BackendEnum<State>{});
    v("leaderboardEntry", leaderboardEntry);
}
void GetSquadronWarLeaderboardResult::Parse(const Json& i_Json) {
    const Json& ranking = i_Json["heroRanking"];
    ReadJson(ranking["entries"], entries);
    // The player's own entry is taken only beside a list that has entries; otherwise it stays
    // unset.
    if (!entries.empty() && ranking["myPlayerEntry"].IsObject())
        myPlayerEntry = FromJson<SquadronWarLeaderboardEntry>(ranking["myPlayerEntry"]);
}

} // namespace game
