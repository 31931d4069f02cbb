/*
 * Takes a player through the login as one routine whose progress is kept in m_Step. Each block of
 * Run sends its question, waits for the answer, uses it, and only then moves m_Step on; a failure
 * goes through Fail and ends the routine with m_Step unchanged. Retry starts Run again, which
 * passes over the blocks already done. The order matters: the account comes first, and the
 * versions of the title data are set as shared parameters before the first backend function is
 * asked.
 */
#include "game/startup/login.h"

#include "engine/services/device.h"
#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "game/app/application_context.h"
#include "game/records/cloudscript_response.h"
#include "game/results/profile/player_results.h"
#include "game/titledata/server_settings.h"

namespace game {

// A good answer has a result and no error; one from Bad has an error and an empty result. The
// error pointer may be null, so it is tested before use.
struct LoginAnswer { // of one question to the backend
    Json result;
    PlayFabErrorPtr error;
    bool bGood = false;
};
using OutcomeAnswer = engine::Answer<LoginAnswer>;
static OnResult Good(const OutcomeAnswer& i_Answer) {
    // The callback holds a copy of the answer, and copies share one outcome: giving it here wakes
    // the routine that awaits its own local copy.
    return [i_Answer](const Json& r) { i_Answer({r, nullptr, true}); };
}
static OnError Bad(const OutcomeAnswer& i_Answer) {
    return [i_Answer](PlayFabErrorPtr e) { i_Answer({{}, e, false}); };
}
// A function's own result; what is no good answer counts as a failure.
static void AskFunction(const char* i_Name, const OutcomeAnswer& i_Answer) {
    ZoGamePlayFabManager::ExecuteCloudScriptMain(
        i_Name, Json::Object(), false,
        [i_Answer](const Json& i_Result) {
            CloudScriptGenericResponse response;
            // Three things must hold: the reply can be parsed, its result is OK, and it carries no
            // exception. A call that went through can therefore still fail here; it then gets an
            // error of code Unknown with the exception's message, or the response's own error text
            // if there was no exception.
            bool bGood = CloudScriptGenericResponse::TryParse(i_Result, response) &&
                         response.result == CloudScriptGenericResponse::ExecutionResult::OK && !response.exception;
            std::string why = response.exception ? response.exception->message : response.error;
            i_Answer({response.resObject, bGood ? nullptr : MakePlayFabError(PlayFabErrorCode::Unknown, why), bGood});
        },
        Bad(i_Answer), "login");
}

Login& Login::Begin(std::shared_ptr<BackendTransport> i_Backend) {
    // The transport is set before the component exists, because its OnStart begins to ask the
    // backend.
    PlayFabClient::SetTransport(std::move(i_Backend));
    SceneObject* login = SceneObject::Make("Login");
    login->SurviveSceneLoads();
    return *login->AddComponent<Login>();
}

void Login::Retry() {
    m_Error.clear();
    // m_Step is not reset, so a login that failed at Step::Player asks for the player next and
    // does not open the account again.
    StartRoutine(Run(), m_Routine);
}
bool Login::Fail(const std::string& i_What, const PlayFabErrorPtr& i_Error) {
    m_Error = i_What + ": " + (i_Error ? i_Error->ErrorMessage : "no answer");
    Log::Error("[Login] {}", m_Error);
    m_OnFailed.Raise(m_Error);
    // Always true, so that callers can write "not good && Fail(...)" and leave in one condition.
    // Without an error object the text ends in "no answer", as in "The clock cannot be set: no
    // answer". m_Error is filled before the event, so a listener finds the same text in error().
    return true;
}

Routine Login::Run() {
    auto user = ApplicationContext::userMain();
    auto datasets = ApplicationContext::datasetsMain();
    if (m_Step == Step::Account) {
        const std::string device = ZoGamePlayFabManager::BuildCustomIdMain();
        OutcomeAnswer known;
        ZoPlayFabManager::LoginWithDeviceIdMain(device, false, Good(known), Bad(known));
        co_await known;
        LoginAnswer login = known.value();
        // Only AccountNotFound leads to the second call, the one with true. Any other failure
        // stops below, so a lost connection does not make a second account for a known player.
        if (!login.bGood && login.error && login.error->Error == PlayFabErrorCode::AccountNotFound) { // a new player
            OutcomeAnswer made;
            ZoPlayFabManager::LoginWithDeviceIdMain(device, true, Good(made), Bad(made));
            co_await made;
            login = made.value();
        }
        if (!login.bGood && Fail("The account cannot be opened", login.error)) co_return;
        user->InitProfileId(login.result["PlayFabId"].AsText());
        user->InitProfileName(login.result["InfoResultPayload"]["AccountInfo"]["TitleInfo"]["DisplayName"].AsText());
        if (auto* store = CurrentTitleData()) store->LoadDataFrom(login.result["InfoResultPayload"]["TitleData"]);
        ZoGamePlayFabManager::SetSharedParameterMain("appVersion", Device::applicationVersion(), true);
        ZoGamePlayFabManager::SetSharedParameterMain("deviceId", device, true);
        ZoGamePlayFabManager::SetSharedParameterMain("platform", "ANDROID",
                                                     true); // the one kind of client that the functions know
        m_Step = Step::TitleData;
    }
    if (m_Step == Step::TitleData) {
        engine::Answer<bool> loaded;
        datasets->InitData([loaded] { loaded(true); }, [loaded] { loaded(false); });
        co_await loaded;
        if (!loaded.value() && Fail("The title data cannot be loaded", nullptr)) co_return;
        // The versions can be read only once InitData has succeeded. The patches of the next step
        // do not change these two parameters.
        const PTD_ServerConfig& server = *GamePlayFab::Get<PTD_ServerConfigs>();
        ZoGamePlayFabManager::SetSharedParameterMain("tdVersion", server.Version, true);
        ZoGamePlayFabManager::SetSharedParameterMain("tdVersionMinor", server.VersionMinor, true);
        m_Step = Step::Patches;
    }
    if (m_Step == Step::Patches) {
        OutcomeAnswer patches;
        AskFunction("GetRefreshedPatchedTitleData", patches);
        co_await patches;
        if (!patches.value().bGood && Fail("The title data cannot be brought up to date", patches.value().error))
            co_return;
        if (auto result = CloudScriptResult::Build<GetRefreshedPatchedTitleDataResult>(patches.value().result);
            result && CurrentTitleData()) {
            std::vector<ZoPlayFabEntry> entries;
            for (const auto& [key, text] : result->patchedTitleData) entries.push_back({key, text});
            CurrentTitleData()->ParseTitleData(entries);
        }
        // Comes after ParseTitleData, so the patched entries are already in the store, and runs as
        // well when there was nothing to patch.
        datasets->InitLocalData();
        m_Step = Step::Player;
    }
    if (m_Step == Step::Player) {
        OutcomeAnswer player;
        AskFunction("InitPlayer", player);
        co_await player;
        if (!player.value().bGood && Fail("The player cannot be loaded", player.value().error)) co_return;
        if (auto result = CloudScriptResult::Build<InitPlayerResult>(player.value().result)) {
            user->InitPlayerDataAndStatistics(result->playerData, result->playerStatistics);
            user->SetHasFerrowActions(result->bHasFerrowActions);
            for (const auto& [code, amount] : result->virtualCurrencies)
                ZoPlayFabEconomy::SetLocalCurrencyMain(code, amount);
            if (result->extraResult.Has("currencies"))
                user->UpdateCurrencies(FromJson<Currencies>(result->extraResult["currencies"]));
            user->beNotifications().Load(); // choices that the backend has not confirmed yet
        }
        m_Step = Step::Time;
    }
    if (m_Step == Step::Time) {
        engine::Answer<bool> synced;
        ZoPlayFabTime::SyncTimeMain([synced] { synced(true); }, [synced](PlayFabErrorPtr) { synced(false); });
        co_await synced;
        if (!synced.value() && Fail("The clock cannot be set", nullptr)) co_return;
        m_Step = Step::Activities;
    }
    // This last block needs no test of m_Step: whoever gets here has passed all the others, and a
    // retry after a failure here starts with Step::Activities and skips straight to it.
    OutcomeAnswer activities;
    AskFunction("Activities.refresh", activities);
    co_await activities;
    if (!activities.value().bGood && Fail("The activities cannot be loaded", activities.value().error)) co_return;
    // Set before the event is raised, so that listeners already see IsDone() as true.
    m_Step = Step::Done;
    Log::Info("{}: {} aircraft, {} silver, {} gold", user->PlayerName(), user->GetOwnedAircraftsCount(),
              ZoPlayFabEconomy::GetCurrencyMain("CS"), ZoPlayFabEconomy::GetCurrencyMain("CP"));
    m_OnDone.Raise();
}

} // namespace game

template struct engine::Class<game::Login>;
