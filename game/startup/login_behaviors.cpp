/*
 * Finds out which account plays and hands it on through the blackboard. The logins share two
 * entries there: LoginResult, which is null until one of them succeeds and makes the others pass,
 * and PlayFabCustomId, the id that the machine logs in with. Each attempt turns the backend's
 * callbacks into a Pending that the routine awaits, and a failure goes to Ask, whose popup decides
 * what happens next. IbPostLogin needs a LoginResult; it fills the user, the options and the
 * server settings from it, and these settings are what IbAppVersionCheck reads.
 */
#include "game/startup/login_behaviors.h"

#include "engine/random/random.h"
#include "engine/services/host_players.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/app/local_data.h"
#include "game/common/documents.h"
#include "game/common/game_options.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/startup/enter_code_popup.h"
#include "game/startup/player_switch.h"
#include "game/titledata/server_settings.h"

namespace game {

// --- what all logins share ---

std::string ServerConfigsKey() { // some versions of the game have title data of their own
    const std::string suffix = ZoGamePlayFabManager::GetSharedParameterMain("titleDataSuffix").AsText();
    // In spite of its name the suffix goes in front: "beta" gives "beta." followed by the plain
    // key.
    return suffix.empty() ? PTD_ServerConfigs::c_Key : suffix + "." + PTD_ServerConfigs::c_Key;
}
void TakeServerConfigs(const Json& i_LoginInfo) {
    // The documents know no suffix: each goes by its own name here, whatever version of the game it is for.
    Json titleData = Json::Object();
    // The lookup uses the key that GetCombinedInfoRequestParams asked for. If titleDataSuffix
    // changed between request and answer, the document would not be found.
    if (const Json& server = i_LoginInfo["TitleData"][ServerConfigsKey()]; !server.IsNull())
        titleData.Set(PTD_ServerConfigs::c_Key, server);
    if (auto* store = CurrentTitleData()) store->LoadDataFrom(titleData);
    const PTD_ServerConfig& server = *GamePlayFab::Get<PTD_ServerConfigs>();
    ZoGamePlayFabManager::SetSharedParameterMain("tdVersion", server.Version, true);
    ZoGamePlayFabManager::SetSharedParameterMain("tdVersionMinor", server.VersionMinor, true);
}
Json IbLogin::GetCombinedInfoRequestParams() {
    // TakeServerConfigs and IbPostLogin live on this payload: without GetTitleData there are no
    // server settings, and without GetUserAccountInfo no display name and no linked services.
    return Json::Object({{"GetPlayerProfile", true},
                         {"GetTitleData", true},
                         {"GetUserAccountInfo", true},
                         {"GetUserReadOnlyData", true},
                         {"TitleDataKeys", Json::Array({ServerConfigsKey()})},
                         {"UserReadOnlyDataKeys", Json::Array({"GiftCodesToClaim"})},
                         {"ProfileConstraints", Json::Object({{"ShowLastLogin", true}, {"ShowLocations", true}})}});
}
OnResult IbLogin::Good(const Pending& i_Pending) {
    // A result that is not null is the mark of success which all logins here test, so a good
    // answer must carry one even if its Json is empty.
    return [i_Pending](const Json& i_Result) { i_Pending({std::make_shared<const Json>(i_Result), nullptr}); };
}
OnError IbLogin::Bad(const Pending& i_Pending) {
    return [i_Pending](PlayFabErrorPtr i_Error) { i_Pending({nullptr, i_Error}); };
}

engine::Answer<IbLogin::Choice> IbLogin::Ask(Offer i_Offer, const std::string& i_Category, const std::string& i_Code,
                                             const std::string& i_Message) {
    // Which choices can come back depends on the offer. RetryCancel gives either; RetryQuit can
    // only give Retry, so its callers go on without looking at the choice; Quit is handed no
    // callback, and whoever awaits it stays there.
    NotifyFailure();
    engine::Answer<Choice> answer;
    auto retry = [answer] { answer(Choice::Retry); };
    auto cancel = [answer] { answer(Choice::Cancel); };
    if (i_Offer == Offer::RetryCancel)
        CommonPopups::ShowErrorPopupRetryCancel(i_Category, i_Code, i_Message, retry, cancel);
    else if (i_Offer == Offer::RetryQuit)
        CommonPopups::ShowErrorPopupRetryQuit(i_Category, i_Code, i_Message, retry);
    else
        CommonPopups::ShowErrorPopupQuit(i_Category, i_Code, i_Message);
    return answer;
}

// --- other services ---

InitializationError IbInitLoginNetwork::Run() {
    if (m_Network.IsActive()) return {};
    m_Network.LogOut();
    // The options are saved only if the wish was set, so a start without it writes nothing.
    if (m_Network.isWanted()) {
        m_Network.setWanted(false);
        GameOptions::SaveMain();
    }
    return {};
}

Routine IbLoginNetwork::Run() {
    if (!m_Network.IsActive() || !m_Network.isWanted() ||
        OwnerBlackboard().Get<LoginResult>(InitializationKeys::LoginResult)) {
        Complete();
        co_return;
    }
    ZoPlayFabManager::ForgetClientCredentialsMain();
    LoginResult result;
    // Three ways out: no token, a login that worked, or a cancelled one, for which Enter also
    // returns true. When Enter returns false the loop goes back to SignIn for another account.
    for (bool bChosen = false; !bChosen;) {
        const std::string token = co_await SignIn();
        if (token.empty()) break;
        bChosen = co_await Enter(token, result);
    }
    // The result is still null if the player gave up. That counts as not logged in, and a later
    // login takes its turn.
    OwnerBlackboard().SetObject(InitializationKeys::LoginResult, result);
    Complete();
}

struct SignInOutcome {
    bool bGood = false;
    std::string text; // the token, which no log may hold, or why there is none
};
RoutineFor<std::string> IbLoginNetwork::SignIn() {
    auto& signIn = Services::Get<engine::SignIn>();
    while (true) {
        SignInOutcome outcome;
        // The silent try comes first, and the second one follows only if it brought no token. The
        // reason for a silent failure is overwritten, so the popup below tells of the second try
        // alone.
        for (bool bSilent : {true, false}) {
            engine::Answer<SignInOutcome> answer;
            signIn.Login(m_Network.network, bSilent, [answer](bool i_bGood, std::string i_Text) {
                answer({i_bGood, std::move(i_Text)});
            });
            co_await answer;
            outcome = answer.value();
            if (outcome.bGood && !outcome.text.empty()) break;
        }
        if (outcome.bGood) co_return outcome.text;
        // Giving up is no failure: no popup appears, and the empty token tells Run to do without
        // this service.
        if (outcome.text.empty() || outcome.text == "cancelled") co_return "";
        auto choice = Ask(Offer::RetryCancel, m_Network.errors.login, outcome.text);
        co_await choice;
        if (choice.value() == Choice::Cancel) co_return "";
    }
}

RoutineFor<bool> IbLoginNetwork::Enter(std::string i_Token, LoginResult& o_Result) {
    while (true) {
        Pending pending;
        m_Network.login(i_Token, false, Good(pending), Bad(pending), GetCombinedInfoRequestParams());
        co_await pending;
        const Answer answer = pending.value();
        if (answer.result) {
            Log::Info("[{}] logged in", m_Network.name);
            o_Result = answer.result;
            co_return true;
        }
        Log::Warning("[{}] login failed: {}", m_Network.name, answer.code());
        const bool bBanned = answer.Is(PlayFabErrorCode::AccountBanned);
        auto choice =
            Ask(bBanned ? Offer::Quit : Offer::RetryCancel, "ERR_LOGIN", answer.code(), bBanned ? m_Network.name : "");
        co_await choice;
        // True with o_Result untouched: Run stops asking and stores a null result.
        if (choice.value() == Choice::Cancel) co_return true;
        if (answer.Is(PlayFabErrorCode::AccountNotFound)) { // nobody plays with this one: let him choose another
            // SignIn tries silently first, so a session left open could bring back the very
            // account that nobody plays with. After other errors the loop tries again with the
            // same token.
            m_Network.LogOut();
            co_return false;
        }
    }
}

// --- this machine ---

void IbLogin::TakeDeviceId() {
    // Must run after the host's choice of player has changed, since the id is built anew here. The
    // blackboard's copy serves the next login call, the shared parameter the later requests; both
    // have to name the same player.
    const std::string id = ZoGamePlayFabManager::BuildCustomIdMain();
    OwnerBlackboard().SetString(InitializationKeys::PlayFabCustomId, id);
    ZoGamePlayFabManager::SetSharedParameterMain("deviceId", id, true);
}

RoutineFor<bool> IbLogin::TakeAlong(std::string i_Code, std::string i_Message) {
    std::string wrong;
    while (true) {
        if (i_Code.empty()) { // an account that he does not want would only be in his way
            const auto typed = UIContent_Popup_EnterDeviceCode::Ask(
                {.message = i_Message, .without = QLocalization::Get("device_code_enter_without"), .typed = wrong});
            co_await typed;
            i_Code = typed.value();
            if (i_Code.empty()) co_return false;
        }
        const auto answer = PlayerSwitch::TakeAlong(i_Code);
        co_await answer;
        PlayerSwitch::Result result = answer.value();
        // A player who could not be stored here is treated like a missing answer. The code is
        // kept, so a retry sends it again without asking the player to type it.
        if (result.outcome == PlayerSwitch::Outcome::Good && !HostPlayers::Play(result.deviceId))
            result = {PlayerSwitch::Outcome::NoAnswer, "", "NotStored"};
        if (result.outcome == PlayerSwitch::Outcome::Good) {
            TakeDeviceId();
            co_return true;
        }
        if (result.outcome == PlayerSwitch::Outcome::NoAnswer) {
            auto again = Ask(Offer::RetryQuit, "ERR_LOGIN", result.error);
            co_await again;
            continue;
        }
        NotifyFailure();
        // Emptying i_Code is what makes the next round ask again; the popup then shows the wrong
        // code as already typed.
        wrong = std::exchange(i_Code, "");
        i_Message = QLocalization::Get("device_code_wrong");
    }
}
Routine IbLoginDeviceCode::Run() {
    const std::string code = std::exchange(s_Code, ""); // once: the game may start anew
    // This logs nobody in. It only changes the device id, with which IbLoginCustom then logs in;
    // if no code is accepted the old id stays, so the outcome need not be looked at.
    if (!code.empty()) co_await TakeAlong(code, "");
    Complete();
}

static std::string LastName() { // of who played at this host from here
    return HostPlayers::IsAtHost() ? HostPlayers::All().front().name : "";
}
// Who was logged out from another machine makes room for who played here before.
Routine IbLoginCustom::Run() {
    size_t unknown = 0;
    while (!OwnerBlackboard().Get<LoginResult>(InitializationKeys::LoginResult)) {
        const std::string customId = OwnerBlackboard().GetString(InitializationKeys::PlayFabCustomId);
        Pending pending;
        ZoPlayFabManager::LoginWithDeviceIdMain(customId, false, Good(pending), Bad(pending),
                                                GetCombinedInfoRequestParams());
        co_await pending;
        const Answer answer = pending.value();
        // Stored even when null, which keeps the loop running and lets IbCreateAccount see that an
        // account is needed.
        OwnerBlackboard().SetObject(InitializationKeys::LoginResult, answer.result);
        if (answer.result) break;
        if (answer.Is(PlayFabErrorCode::AccountNotFound)) {
            // The order counts: the id has to be taken after PutLast, or the next round would ask
            // for the same unknown player again.
            HostPlayers::PutLast();
            TakeDeviceId();
            // Each known player gets one try. With two players the first miss makes unknown 1, and
            // 1 < 2 goes round again; the second makes it 2, and the search ends. With one player
            // or none the first miss ends it.
            if (++unknown < HostPlayers::All().size()) continue;
            bool bHasCome = false;
            // A name means that somebody did play here, so he is asked for a code before a new
            // account is made. Without a name there is nobody to ask for.
            if (const std::string name = LastName(); !name.empty()) {
                RoutineFor<bool> coming = TakeAlong("", QLocalization::Format("device_code_unknown_player", name));
                bHasCome = co_await std::move(coming);
            }
            if (bHasCome) continue;
            Log::Info("[IbLoginCustom] Nobody has played here yet: a new account will be made");
            break;
        }
        Log::Warning("[IbLoginCustom] login failed: {}", answer.code());
        // The machine's id is the key to the account: support gets a number that stands for it.
        const bool bBanned = answer.Is(PlayFabErrorCode::AccountBanned);
        auto choice = Ask(bBanned ? Offer::Quit : Offer::RetryQuit, "ERR_LOGIN", answer.code(),
                          bBanned ? SafeFormat("{0:X8}", ZoHashFunctionLibrary::Hash(customId, false)) : "");
        // The choice is not read: after a ban the wait does not end, and otherwise it can only be
        // Retry, which the loop does anyway.
        co_await choice;
    }
    Complete();
}

Routine IbCreateAccount::Run() {
    // Read once, since nothing in the loop changes it. It is the id that the last TakeDeviceId
    // left, so the new account belongs to that player of the machine.
    const std::string customId = OwnerBlackboard().GetString(InitializationKeys::PlayFabCustomId);
    while (!OwnerBlackboard().Get<LoginResult>(InitializationKeys::LoginResult)) {
        ZoPlayFabManager::ForgetClientCredentialsMain();
        Pending pending;
        ZoPlayFabManager::LoginWithDeviceIdMain(customId, true, Good(pending), Bad(pending),
                                                GetCombinedInfoRequestParams());
        co_await pending;
        const Answer answer = pending.value();
        OwnerBlackboard().SetObject(InitializationKeys::LoginResult, answer.result);
        if (answer.result) break;
        auto choice = Ask(Offer::RetryQuit, "ERR_PC", answer.code());
        co_await choice;
    }
    Complete();
}

// --- afterwards ---

InitializationError IbPostLogin::Run() {
    const LoginResult result = OwnerBlackboard().Get<LoginResult>(InitializationKeys::LoginResult);
    if (!result) return InitializationBehaviorError{"NotLoggedIn", ""};
    const Json& info = (*result)["InfoResultPayload"];
    // The three flags are written in both directions, so a service that was unlinked elsewhere is
    // switched off here too.
    GameOptions::Set_bAppleLoginActiveMain(info["AccountInfo"].Has("AppleAccountInfo"));
    GameOptions::Set_bFacebookLoginActiveMain(info["AccountInfo"].Has("FacebookInfo"));
    GameOptions::Set_bGooglePlayGamesLoginActiveMain(info["AccountInfo"].Has("GooglePlayGamesInfo"));
    GameOptions::SaveMain();
    const bool bOthersPlayHere = HostPlayers::All().size() > 1; // and what they chose last may still wait for them
    // Local data is cleared only for a new account on a machine with at most one player; with two
    // it stays, even if the account is new.
    if ((*result)["NewlyCreated"].AsBool() && !bOthersPlayHere) AppUtils::ClearLocalUserData();

    TakeServerConfigs(info);
    if (const auto* account = ZoPlayFabManager::instance(); account && account->bCurrentUserHasLastLogin())
        ZoGamePlayFabManager::SetSharedParameterMain("lastLoginTimestamp",
                                                     account->currentUserLastLogin().unixMilliseconds(), true);
    auto user = ApplicationContext::userMain();
    user->InitProfileId((*result)["PlayFabId"].AsText());
    AccountPreferences::TakeOverFromMachine();
    user->InitProfileName(info["AccountInfo"]["TitleInfo"]["DisplayName"].AsText());
    // Comes after InitProfileName, so that the host is told the name from this login.
    HostPlayers::SetName(user->PlayerName());
    return {};
}

Routine IbAppVersionCheck::Run() {
    // Relies on the server settings that TakeServerConfigs loaded during IbPostLogin.
    if (GamePlayFab::Get<PTD_ServerConfigs>()->IsAppVersionCompatible()) {
        Complete();
        co_return;
    }
    NotifyFailure();
    CommonPopups::ShowWrongAppVersionPopup();
    engine::Answer<bool> never; // the popup leads out of the game
    // Nobody else holds this answer, so the wait does not end and Complete() is not reached: the
    // chain stops here behind the popup.
    co_await never;
}

} // namespace game
