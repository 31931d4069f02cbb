/*
 * Answers an invitation to a lobby, with a plain refusal or through up to three questions in a
 * row: other aircraft, a higher tier, leaving the present lobby. A question that does not apply is
 * skipped, and a no ends the row unless he may keep his own aircraft. Coming is passed on by value
 * from step to step and gathers what Go sends at last. The invitation leaves the local list
 * through Forget.
 */
#include "game/menu/squadrons/lobby_reply.h"

#include "engine/json/json_fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/common/sentences.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/matchmaking/luggage.h"
#include "game/menu/squadrons/lobby_hangar_popup.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/player/application_context.h"
#include "game/requests/functions/squadrons.h"
#include "game/results/squadrons/lobby_results.h"

namespace game {

using LobbyUtility::Squadron;

// Filters a copy and puts the whole list back; an id that is not in it leaves the list as it was.
void LobbyReply::Forget(const std::string& i_LobbyId) {
    std::vector<SquadronLobbyInvitation> left = Squadron().invitations();
    std::erase_if(left, [&](const SquadronLobbyInvitation& one) { return one.lobbyId == i_LobbyId; });
    Squadron().UpdateInvitations(std::move(left));
}
void LobbyReply::Reject(const SquadronLobbyInvitation& i_Invitation) {
    // Runs on success and on failure alike, so a refused invitation is gone from the list even if
    // the refusal did not get through. The id is copied because the answer comes after this method
    // has returned.
    auto forget = [id = i_Invitation.lobbyId] { Forget(id); };
    Send<LobbyResult>(
        PlayFabHandlers::Lobby::ReplyInvitation,
        Json::Object({{"lobbyId", i_Invitation.lobbyId}, {"answer", "Reject"}}),
        [forget](const LobbyResult&) { forget(); }, [forget](const std::string&) { forget(); });
}

// i_Text is the middle of the text keys: "higher_tier" gives
// "lobby_invitation_popup_higher_tier_title". i_Message comes already translated.
void LobbyReply::Ask(const char* i_Text, const std::string& i_Message, std::function<void()> i_OnYes,
                     std::function<void()> i_OnNo, const std::vector<std::string>& i_Aircraft) {
    const std::string text = std::string("lobby_invitation_popup_") + i_Text;
    // i_Then may be empty, as the no of two of the three questions is; calling an empty
    // std::function would throw.
    auto here = [self = Ref<LobbyReply>(this)](std::function<void()> i_Then) { // unless he has left the page
        return [self, then = std::move(i_Then)] {
            if (self && then) then();
        };
    };
    const std::string title = QLocalization::Get(text + "_title"), yes = QLocalization::Get(text + "_confirm_button"),
                      no = QLocalization::Get(text + "_cancel_button");
    // Only a question with aircraft needs the popup with places. If that one cannot be had, the
    // plain popup asks the same, since the message names the aircraft too.
    auto* popup = i_Aircraft.empty()
                      ? nullptr
                      : UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_SquadronLobby_ReadjustHangar>();
    if (!popup)
        return CommonPopups::ShowPopup(title, i_Message, yes, no, here(std::move(i_OnYes)), here(std::move(i_OnNo)));
    popup->Init(title, i_Message, yes, "", no, here(std::move(i_OnYes)), {}, here(std::move(i_OnNo)), true);
    popup->ShowImmediate();
    popup->SetAircraft(i_Aircraft);
}

void LobbyReply::Accept(const SquadronLobbyInvitation& i_Invitation, std::function<void()> i_OnJoined) {
    const SquadronLobbyData data = i_Invitation.lobbyData.value_or(SquadronLobbyData());
    const auto& config = *GamePlayFab::Get<PTD_PlayWithSquadronConfig>();
    Coming coming{
        .invitation = i_Invitation, .what = LobbyUtility::DescribeMode(data), .onJoined = std::move(i_OnJoined)};
    // The invitation carries only the host's id; his name stays empty if he is not among the
    // comrades.
    for (const SquadronMemberInfo& comrade : LobbyUtility::GetComrades())
        if (comrade.player.playerId == i_Invitation.hostPlayerId) coming.host = comrade.player.playerName;

    const int own = AircraftTierUtility::GetHangarTier();
    // With a host of tier 4 and an allowed difference of 1, the hangar is worked out for tier 5.
    const auto others =
        LobbyUtility::ComputeCompatibleHangarForTier(data.hostTier + config.allowedHangarTierDifference);
    const auto advice = LobbyUtility::HangarAdvice::For(own, data.hostTier, others.tier, config);
    // Both ways meet in AskToLeaveOther, since a yes to the warning goes on there.
    auto next = [this](bool i_bHard, const Coming& i_Coming) {
        i_bHard ? WarnOfStrongOnes(i_Coming) : AskToLeaveOther(i_Coming);
    };
    // Here aircrafts stays empty, so Go sends no overrides.
    if (!advice.bOther) return next(advice.bHardAsIs, coming);
    std::vector<std::string> names;
    for (const std::string& aircraft : others.aircrafts) names.push_back(AircraftTexts::Name(aircraft));
    Coming withOthers = coming;
    withOthers.aircrafts = others.aircrafts;
    const char* text = advice.bMayKeep ? "hangar_change_suggestion" : "hangar_change_mandatory";
    Ask(
        text,
        QLocalization::Format(std::string("lobby_invitation_popup_") + text + "_top_text", coming.host, coming.what,
                              ListOf(names)),
        [next, withOthers, advice] { next(advice.bHardWithOthers, withOthers); },
        [next, coming, advice] {
            // A no to the suggestion goes on with his own aircraft, and with the warning that
            // belongs to them. A no to the mandatory change ends here, and the invitation stays in
            // the list.
            if (advice.bMayKeep) next(advice.bHardAsIs, coming);
        },
        others.aircrafts);
}
void LobbyReply::WarnOfStrongOnes(Coming i_Coming) {
    Ask("higher_tier",
        QLocalization::Format("lobby_invitation_popup_higher_tier_top_text", i_Coming.host, i_Coming.what),
        [this, i_Coming] { AskToLeaveOther(i_Coming); });
}
void LobbyReply::AskToLeaveOther(Coming i_Coming) {
    // Read only now, after the earlier popups, so that the lobby he holds at this moment counts.
    if (!Squadron().lobby()) return Go(i_Coming);
    Ask("change_lobby",
        QLocalization::Format("lobby_invitation_popup_change_lobby_top_text", i_Coming.host, i_Coming.what),
        [this, i_Coming] { Go(i_Coming); });
}

void LobbyReply::Go(const Coming& i_Coming) {
    SquadronLobbyGuestData data{.consumables = Luggage::Consumables(), .hangarOverrides = i_Coming.aircrafts};
    ReadJson(Luggage::Latencies(), data.latencies);
    const std::string& id = i_Coming.invitation.lobbyId;
    const auto& old = Squadron().lobby();
    // Someone who sits in a lobby leaves it and joins the other in one call; otherwise this is a
    // plain acceptance. The function chosen below hangs on the same condition and must keep
    // matching these parameters.
    Json parameters = old ? Json::Object({{"leavingLobbyId", old->id}, {"joiningLobbyId", id}})
                          : Json::Object({{"lobbyId", id}, {"answer", "Accept"}});
    parameters.Set("data", data.ToJson());
    Send<LobbyResult>(
        old ? PlayFabHandlers::Lobby::Change : PlayFabHandlers::Lobby::ReplyInvitation, parameters,
        [id, joined = i_Coming.onJoined](const LobbyResult& i_Result) {
            Forget(id);
            // Without a lobby in the answer the one he holds stays, and onJoined is not called.
            if (!i_Result.lobbyInfo) return;
            // Emptied first, so that UpdateLobby is never led straight from one lobby to another.
            Squadron().UpdateLobby({});
            Squadron().UpdateLobby(i_Result.lobbyInfo);
            if (joined) joined();
        },
        [id](const std::string& i_Rule) { // he has been told why
            // After a failure without a rule the invitation stays, and he can accept it again.
            if (!i_Rule.empty()) Forget(id);
        });
}

} // namespace game

template struct engine::Class<game::LobbyReply>;
