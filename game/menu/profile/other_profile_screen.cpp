/*
 * Asks for another player's public profile whenever the screen has appeared and switches between
 * loading, closed, error and success by the answer. The id and the source must be set before the
 * screen is shown, as ShowOtherPlayerProfile does, because the request is built from them. Leaving
 * the screen drops the request and the id, so each showing starts afresh. Lists elsewhere come in
 * through the functions handed over at the end, which decide who has a page and whether it may be
 * opened.
 */
#include "game/menu/profile/other_profile_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/tooltip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/profile/profile_widgets.h"
#include "game/player/application_context.h"
#include "game/requests/functions/profile.h"
#include "game/results/extra_result.h"
#include "game/results/profile/public_profile.h"

#include <algorithm>

namespace game {

void UIContent_OtherPlayerProfile::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("switch", m_Switch);
    v("profile", m_Profile);
    v("retryButton", m_RetryButton);
}
void UIContent_OtherPlayerProfile::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    SetTitle("");
    SetLayout("loading"); // never the one who was looked at before
}
void UIContent_OtherPlayerProfile::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_RetryButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_OtherPlayerProfile::Load);
    Load();
}
void UIContent_OtherPlayerProfile::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    // Cancelled because its callback points to this screen and would otherwise fill it for a
    // player no longer looked at.
    if (m_GetProfileRequest) m_GetProfileRequest->Cancel();
    m_GetProfileRequest = nullptr;
    m_PlayFabPlayerId.clear();
}

void UIContent_OtherPlayerProfile::Load() {
    // A further click on retry while a request runs doesn't start a second one.
    if (ResponseUtils::IsRunning(m_GetProfileRequest)) return;
    SetLayout("loading");
    m_GetProfileRequest = RequestBuilderHelper::BuildSilentRequest<GetPublicProfileResult>(
        PlayFabHandlers::Main::GetProfile,
        Json::Object({{"playFabPlayerId", m_PlayFabPlayerId}, {"requestSource", NameOf(m_ProfileSource)}}),
        [this](IRequest& i_Request) { Take(i_Request); });
    // Executed only once the member holds it, so that IsRunning and Cancel can find the request
    // from its very start.
    m_GetProfileRequest->Execute();
}
void UIContent_OtherPlayerProfile::Take(IRequest& i_Request) {
    const CloudScriptException* exception = ResponseUtils::GetException(i_Request);
    const auto profile = exception ? nullptr : ResponseUtils::GetResult<GetPublicProfileResult>(i_Request);
    // A closed page is an answer of its own and not a failure, so it is told apart before the
    // rest. Other exceptions, a missing result and unavailable online services all end in the
    // error layout.
    if (exception && exception->type == BrokenRules::ProfileNotPublic) return SetLayout("closed");
    if (!profile || !ExtraResult::AreOnlineServicesAvailable(*profile)) return SetLayout("error");
    SetTitle(profile->playerInfo.playerName);
    if (m_Profile) m_Profile->SetData(*profile);
    SetLayout("success");
}

void ProfileUtility::ShowOtherPlayerProfile(const std::string& i_PlayFabPlayerId, ProfileSource i_Source) {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_OtherPlayerProfile>();
    // With no screen or an empty id nothing opens, and the player stays where he is.
    if (!screen || i_PlayFabPlayerId.empty()) return;
    screen->SetPlayFabPlayerId(i_PlayFabPlayerId);
    screen->SetProfileSource(i_Source);
    screen->ShowImmediate();
}
void ProfileUtility::ShowOtherPlayerProfileIfAvailable(const PlayerInfo& i_Player, ProfileSource i_Source,
                                                       Component* i_Row) {
    // One's own page opens even when it is closed to others; for anybody else the flag in the
    // row's data decides, without asking the server.
    const bool bSelf = i_Player.playFabPlayerId == ApplicationContext::userMain()->playerPlayFabId();
    if (bSelf || i_Player.bIsProfilePublic) return ShowOtherPlayerProfile(i_Player.playFabPlayerId, i_Source);
    TooltipUtility::ShowTooltip(i_Row, QLocalization::Get("profile_not_public"), TooltipPosition::Right, 0, false);
}

// Accounts and pilots of the game have pages. Those who fly only for one match, such as the attackers of a wave, have none.
static bool HasPage(const std::string& i_Id) {
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    auto isHex = [&](char c) { return isDigit(c) || (c >= 'A' && c <= 'F'); };
    // "pilot12" has a page, "pilot12a" has none. A bare "pilot" has no digits to check, so it
    // falls through to the account rule and fails there by its length. An account needs exactly 16
    // characters from 0-9 and A-F; small letters don't count.
    constexpr size_t c_Account = 16, c_Pilot = 5;
    if (i_Id.size() > c_Pilot && i_Id.starts_with("pilot"))
        return std::all_of(i_Id.begin() + c_Pilot, i_Id.end(), isDigit);
    return i_Id.size() == c_Account && std::all_of(i_Id.begin(), i_Id.end(), isHex);
}
static const OpensProfiles s_Profiles({.open = &ProfileUtility::ShowOtherPlayerProfileIfAvailable,
                                       .bHasPage = &HasPage});

} // namespace game

template struct engine::Class<game::UIContent_OtherPlayerProfile>;
