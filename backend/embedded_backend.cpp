/*
 * Answers the game's PlayFab-style calls out of a local database and serves the files it downloads
 * through web routes. Send turns each call into one answer or one error; Dispatch runs it in a
 * single transaction, finds the account behind the ticket and picks the method; cloud script calls
 * go on through Execute, which checks, runs and remembers the function. The title data text behind
 * m_TitleDataFile is shared with the routes: ServeContent fills it first, and later changes of
 * content rewrite it in place. Dispatch has to set m_TicketInUse before a method runs, because the
 * checks on match servers and devices read it.
 */
#include "backend/embedded_backend.h"

#include "backend/content/environments.h"
#include "backend/functions/profile/delete_player.h"
#include "backend/matchmaking/matchmaking.h"
#include "backend/notifications.h"
#include "backend/player/battles.h"
#include "backend/rewards/untold_rewards.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/random/random.h"
#include "engine/text/characters.h"
#include "engine/text/digest.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "framework/core/dictionary_reader.h"
#include "framework/core/strings.h"
#include "framework/runtime/bundle_file.h"
#include "framework/runtime/static_configuration.h"
#include "game/economy/hangar/tiers.h"
#include "game/records/cloudscript_response.h"
#include "game/records/player_name.h"
#include "game/titledata/server_settings.h"

namespace backend {

using framework::MakePlayFabError;
using framework::PlayFabErrorCode;
using game::CloudScriptGenericResponse;
using Outcome = CloudScriptGenericResponse::ExecutionResult;

EmbeddedBackend::EmbeddedBackend(const std::string& i_DatabaseFile, const std::string& i_DocumentsFolder,
                                 const std::string& i_HostDocumentsFolder)
    : m_Database(i_DatabaseFile), m_Content(i_DocumentsFolder, i_HostDocumentsFolder) {}

// Counting and linking share one transaction, so the account counted is the one linked. With
// exactly one account the device is linked to it. With two or more nothing is linked, yet the
// answer is still true: it tells whether there are players at all, not whether a link was made.
bool EmbeddedBackend::GiveOnlyPlayerTo(const std::string& i_DeviceId) {
    Database::Transaction transaction(m_Database);
    const int64_t players = m_Database.Int("SELECT COUNT(*) FROM account").value_or(0);
    if (players == 1) m_Accounts.LinkDevice(i_DeviceId, *m_Database.Text("SELECT id FROM account"));
    transaction.Commit();
    return players > 0;
}

// The bundles that a folder has, and where it has none: nothing needs to be fetched.
static bool ServeBundles(const std::string& i_Folder, const std::string& i_Name, std::string& o_Body) {
    if (!i_Folder.empty() && Files::Read(Files::Join(i_Folder, i_Name), o_Body)) return true;
    // The manifest of all bundles is answered with one that lists nothing, and prerequisites.txt
    // with an empty body that still counts as found. Other names end with an empty body and false.
    o_Body = i_Name.ends_with("/Linux/Linux") ? framework::BundleManifest().Write() : "";
    return !o_Body.empty() || i_Name.ends_with("/prerequisites.txt");
}

// A host writes what he names in English, and perhaps in one language more. Everybody else reads his English, not the key. Each
// language is completed once, since everybody who logs in asks for his.
static bool ServeTexts(const std::string& i_Name, std::string& o_Body) {
    // The key is the full path, so another asset root gets entries of its own. Entries stay until
    // the process ends: a language file changed on disk is not read again once it has been served.
    static std::map<std::string, std::string> s_Completed; // by its file
    const std::string folder = Files::Join(Assets::root(), "Localization"), file = Files::Join(folder, i_Name);
    if (const auto known = s_Completed.find(file); known != s_Completed.end()) {
        o_Body = known->second;
        return true;
    }
    // Leaving before anything is stored means that a missing language is looked for again the next
    // time.
    if (!Files::Read(file, o_Body)) return false;
    std::string english;
    Files::Read(Files::Join(folder, "English.txt"), english);
    const auto own = framework::QDictionaryByteReader(o_Body).ReadDictionary();
    // Only keys that the language lacks are added. The leading line break separates the entry from
    // whatever the file ended with, and line breaks within a text are written as a backslash and
    // an n, so that an entry stays on one line. For English itself nothing is added, as it has
    // every key already.
    for (const auto& [key, text] : framework::QDictionaryByteReader(english).ReadDictionary())
        if (!own.contains(key)) o_Body += "\n" + key + "=" + Replace(text, "\n", "\\n");
    s_Completed[file] = o_Body;
    return true;
}

void EmbeddedBackend::ServeContent(const std::string& i_BundlesFolder) const {
    // The title data is built here before its route exists. From then on the text is not empty,
    // which is what tells Send and UseEnvironment to keep it up to date.
    const std::string base = framework::RemoteStaticConf::StorageBaseURL();
    *m_TitleDataFile = m_Content.TitleDataFile();
    Web::Route(base, Files::Join(Assets::root(), "remote"));
    Web::Route(framework::RemoteStaticConf::LocalizationsBaseUrl(), &ServeTexts);
    // Only names that end in /picture.jpg are looked up among the assets; anything else under this
    // address is answered as not found.
    Web::Route(base + "assets/maps/", [](const std::string& i_Name, std::string& o_Body) { // the views of the lands
        return i_Name.ends_with("/picture.jpg") && Assets::ReadFile("maps/" + i_Name, o_Body);
    });
    // The folder is captured by value, since the route is used long after this call has returned.
    Web::Route(base + "bundles/", [i_BundlesFolder](const std::string& i_Name, std::string& o_Body) {
        return ServeBundles(i_BundlesFolder, i_Name, o_Body);
    });
    Web::Route(framework::RemoteStaticConf::TitleDataFileFullUrl(),
               [file = m_TitleDataFile](const std::string& i_Rest, std::string& o_Body) {
                   // The lambda holds a copy of the pointer, not of the text, so it serves
                   // whatever was last written there. It answers for exactly this address: with
                   // anything left over behind it, nothing is found.
                   if (i_Rest.empty()) o_Body = *file;
                   return i_Rest.empty();
               });
}

void EmbeddedBackend::ServeEnvironments(const std::string& i_Folder) {
    // A folder that is not empty also switches on the handling of vEnv in Send.
    m_EnvironmentsFolder = i_Folder;
    Web::Route(framework::RemoteStaticConf::VirtualEnvsFolder(),
               [i_Folder, file = m_TitleDataFile](const std::string& i_Name, std::string& o_Body) {
                   // What stands before /TitleData is the name of the environment:
                   // "spring/TitleData" gives "spring". Names without that part are plain files in
                   // the folder.
                   const size_t end = i_Name.find("/TitleData");
                   if (end == std::string::npos) return Files::Read(Files::Join(i_Folder, i_Name), o_Body);
                   // An environment from which nothing can be read counts as not there, and its
                   // title data is not served.
                   const bool bThere = !Environments::Read(i_Folder, i_Name.substr(0, end)).empty();
                   if (bThere) o_Body = *file; // whoever asks for it plays with it already
                   return bThere;
               });
}
void EmbeddedBackend::UseEnvironment(const std::string& i_Name) {
    // Most calls name the environment already in use, and this spares them reading it again. It
    // also means that changed files of the current environment are not picked up here.
    if (i_Name == m_Environment) return;
    m_Environment = i_Name;
    m_Content.Try(Environments::Read(m_EnvironmentsFolder, i_Name));
    // An empty text means that ServeContent has not run, so there is no served file to renew.
    if (!m_TitleDataFile->empty()) *m_TitleDataFile = m_Content.TitleDataFile();
}

// The answer is given once, after the try block, with either a result or an error. Since it stands
// outside, an exception thrown by the receiver is not mistaken for a failure of the backend.
void EmbeddedBackend::Send(const std::string& i_Call, const std::string& i_Ticket, const Json& i_Request,
                           Answer i_Answer) {
    Json result;
    framework::PlayFabErrorPtr error;
    try {
        // The environment is switched before the content is renewed and the call dispatched, so
        // that the call is judged by the data it names. Other calls leave the environment as it
        // is.
        if (!m_EnvironmentsFolder.empty() && i_Call == "ExecuteCloudScript")
            UseEnvironment(i_Request["FunctionParameter"]["vEnv"].AsText());
        if (m_Content.Renew(m_Clock()) && !m_TitleDataFile->empty()) *m_TitleDataFile = m_Content.TitleDataFile();
        result = Dispatch(i_Call, i_Ticket, i_Request);
    } catch (const Refused& refused) {
        // A refusal carries a code and a text meant for the player, so both are passed on. The
        // texts of other exceptions go to the log only.
        error = MakePlayFabError(refused.code, refused.what());
    } catch (const std::exception& e) { // a busy or full disk: nothing was changed, and the game may try again
        Log::Error("The backend could not answer {}: {}", i_Call, e.what());
        // Where its files lie is nobody else's affair.
        error =
            MakePlayFabError(PlayFabErrorCode::InternalServerError, "The backend cannot write or read just now", 500);
    }
    i_Answer(result, error);
}

Json EmbeddedBackend::Dispatch(const std::string& i_Call, const std::string& i_Ticket, const Json& i_Request) {
    // This table is the list of what a logged-in player may call, apart from the login and link
    // calls handled separately. A name that is not in it is refused, so a new method stays out of
    // reach until it is entered here.
    static const std::map<std::string, Method> s_Methods{
        {"GetTitleData", &EmbeddedBackend::GetTitleData},
        {"GetUserData", &EmbeddedBackend::GetUserData},
        {"GetPlayerStatistics", &EmbeddedBackend::GetPlayerStatistics},
        {"GetUserInventory", &EmbeddedBackend::GetUserInventory},
        {"UpdateUserTitleDisplayName", &EmbeddedBackend::UpdateDisplayName},
        {"GetTime", &EmbeddedBackend::GetTime},
        {"UpdateUserData", &EmbeddedBackend::AcceptNothing},
        {"UpdatePlayerStatistics", &EmbeddedBackend::AcceptNothing},
        {"ExecuteCloudScript", &EmbeddedBackend::ExecuteCloudScript},
        {"GetTitleNews", &EmbeddedBackend::Empty},
        {"GetCatalogItems", &EmbeddedBackend::Empty},
        {"GetStoreItems", &EmbeddedBackend::Empty},
        {"GetPlayerSegments", &EmbeddedBackend::Empty},
        {"GetLeaderboard", &EmbeddedBackend::Empty},
        {"GetLeaderboardAroundPlayer", &EmbeddedBackend::Empty},
        {"GetFriendsList", &EmbeddedBackend::Empty},
        {"GetFriendLeaderboard", &EmbeddedBackend::Empty},
        {"GetFriendLeaderboardAroundPlayer", &EmbeddedBackend::Empty}};

    // One transaction spans the whole call. Whatever throws below leaves before Commit.
    Database::Transaction transaction(m_Database);
    Json result;
    if (Accounts::IsLogin(i_Call)) {
        // Due deletions come before the login and in the same transaction, so the login already
        // sees the database without what they removed.
        Deletions::CarryOutDue(m_Database, m_Clock());
        result = m_Accounts.Login(i_Call, i_Request, {i_Ticket, m_Matchmaking ? m_Matchmaking->asker : "", m_Clock()});
        transaction.Commit();
        return result;
    }
    // Everything but a login needs a ticket with an owner, and the methods below get the account
    // from here, not from the request.
    const auto account = m_Accounts.OwnerOf(i_Ticket);
    if (!account) throw Refused(PlayFabErrorCode::NotAuthenticated, "Not logged in");
    // MayAsk, IsOfRunningMatch and WhyNot read this later in the same call, to tell match servers
    // from players and one device from another.
    m_TicketInUse = i_Ticket;
    if (Accounts::ChangesLinks(i_Call)) {
        result = m_Accounts.ChangeLinks(i_Call, *account, i_Request);
    } else {
        const auto method = s_Methods.find(i_Call);
        if (method == s_Methods.end()) throw Refused(PlayFabErrorCode::NotAuthorized, i_Call + " is not for players");
        result = (this->*method->second)(*account, i_Request);
    }
    transaction.Commit();
    return result;
}

// --- data

Json EmbeddedBackend::GetTitleData(const std::string&, const Json& i_Request) {
    Json data = Json::Object();
    for (const Json& key : i_Request["Keys"].elements()) {
        if (data.Has(key.AsText())) continue; // who names one a thousand times gets it once
        // A key without a document is left out without an error.
        if (Json document = m_Content.Document(key.AsText()); !document.IsNull()) data.Set(key.AsText(), document);
    }
    // Only a request that names no keys gets everything. One that names a single unknown key gets
    // an empty Data object instead.
    if (i_Request["Keys"].size() == 0)
        for (const auto& [key, text] : m_Content.texts()) data.Set(key, text);
    return Json::Object({{"Data", data}});
}
Json EmbeddedBackend::GetUserData(const std::string& i_Account, const Json& i_Request) {
    // An empty PlayFabId means the player himself.
    const std::string& whose = i_Request["PlayFabId"].AsText();
    if (!whose.empty() && whose != i_Account)
        throw Refused(PlayFabErrorCode::NotAuthorized, "Players see their own data only");
    Json data = Json::Object();
    const auto& keys = i_Request["Keys"].elements();
    Player(m_Database, i_Account).EachDocument([&](const std::string& i_Key, const std::string& i_Text) {
        // Without keys every document of the player is sent.
        if (keys.empty() || std::find(keys.begin(), keys.end(), Json(i_Key)) != keys.end())
            data.Set(i_Key, Json::Object({{"Value", i_Text}}));
    });
    return Json::Object({{"Data", data}});
}
Json EmbeddedBackend::GetPlayerStatistics(const std::string& i_Account, const Json&) {
    Json statistics = Json::Array();
    m_Database.Each(
        "SELECT name, value, version FROM statistic WHERE account = ?",
        [&](const Database::Row& r) {
            statistics.Append(Json::Object({{"StatisticName", r.Text(0)}, {"Value", r.Int(1)}, {"Version", r.Int(2)}}));
        },
        i_Account);
    return Json::Object({{"Statistics", statistics}});
}
Json EmbeddedBackend::GetUserInventory(const std::string& i_Account, const Json&) {
    Json currencies = Json::Object();
    // Each kind of balance gets an entry, whatever its amount. Inventory is always sent empty.
    for (const Currency::Kind each : Currency::c_Balances)
        currencies.Set(Currency::BalanceCode(each), Player(m_Database, i_Account).Balance(each));
    return Json::Object({{"Inventory", Json::Array()}, {"VirtualCurrency", currencies}});
}
Json EmbeddedBackend::UpdateDisplayName(const std::string& i_Account, const Json& i_Request) {
    const std::string& name = i_Request["DisplayName"].AsText();
    // An empty name means that none was chosen yet. The comparison below is exact: whoever is
    // called "Ann" may send "Ann" again and is told yes without a write, but "ann" is refused as a
    // second choice.
    const std::string chosen = m_Database.Text("SELECT name FROM account WHERE id = ?", i_Account).value_or("");
    if (!chosen.empty() && chosen == name) return Json::Object({{"DisplayName", name}}); // the answer was lost
    if (!chosen.empty())                                                                 // others know it
        throw Refused(PlayFabErrorCode::NotAuthorized, "A name is chosen once");
    const bool bMeansAll = EqualsIgnoringCase(name, "all"); // to whoever runs a host and writes letters
    // The query gives a value only when a row matches, so its presence decides, not the number. It
    // ignores case, so "ann" is taken once somebody else is "Ann". The names of the population are
    // asked last, and all these cases get the same answer, which does not tell the player the
    // reason.
    if (!game::PlayerNameRule::IsGood(name) || bMeansAll ||
        m_Database.Int("SELECT 1 FROM account WHERE name = ? COLLATE NOCASE AND id != ?", name, i_Account) ||
        m_Population.IsNameTaken(name, m_Clock()))
        throw Refused(PlayFabErrorCode::NameNotAvailable, "This name is not available");
    m_Database.Run("UPDATE account SET name = ? WHERE id = ?", name, i_Account);
    return Json::Object({{"DisplayName", name}});
}
Json EmbeddedBackend::GetTime(const std::string&, const Json&) {
    return Json::Object({{"Time", m_Clock().Format("yyyy-MM-dd'T'HH:mm:ss.fff'Z'")}});
}
Json EmbeddedBackend::AcceptNothing(const std::string&, const Json& i_Request) {
    // A request that would change nothing succeeds with an empty object; a single entry of data or
    // statistics is enough for a refusal.
    if (i_Request["Data"].size() || i_Request["Statistics"].size())
        throw Refused(PlayFabErrorCode::NotAuthorized, "Only the backend's functions change player data");
    return Json::Object();
}

// --- functions

void EmbeddedBackend::ChangePlayer(const std::string& i_Account,
                                   const std::function<void(game::PlayerState&)>& i_Change) {
    // This path does not pass through Dispatch, so it opens a transaction itself. The ledger has
    // to be saved before the commit, or the change would be missing from it.
    Database::Transaction transaction(m_Database);
    Player player(m_Database, i_Account);
    if (!player.HasDocument("Hangar")) return; // nobody plays under this name
    Ledger state(player, m_Content.For(i_Account));
    i_Change(state);
    state.Save();
    transaction.Commit();
}
Json EmbeddedBackend::ExecuteCloudScript(const std::string& i_Account, const Json& i_Request) {
    const std::string& function = i_Request["FunctionName"].AsText();
    // This stays null unless the function asked for a bare answer and succeeded. Then its result
    // replaces the whole response, appVersion included; refusals and broken rules always come in
    // the usual form.
    Json bare;
    CloudScriptGenericResponse response = Execute(i_Account, function, i_Request["FunctionParameter"], bare);
    response.appVersion = game::RunningAppVersion();
    return Json::Object({{"FunctionName", function},
                         {"FunctionResult", bare.IsNull() ? response.ToJson() : bare},
                         {"Logs", Json::Array()},
                         {"ExecutionTimeSeconds", 0}});
}

// What the player has now, as far as the game does not know it: a repeated or a refused call puts right what an answer that
// was lost, or somebody else, has changed.
static void TellChanges(Player& i_Player, int64_t i_Known, const Json& i_Parameters, Json& io_Extra) {
    const Json& heard = i_Parameters["changes"];
    // A game that sent no number is told apart from one that sent 0, which is why an optional is
    // passed.
    UntoldRewards::Tell(heard.IsNumber() ? std::optional(heard.AsInt64()) : std::nullopt, i_Player, io_Extra);
    Json balances = Json::Array(), documents = Json::Object(), statistics = Json::Array();
    // Balances are sent whole each time, while documents and statistics depend on i_Known: the
    // callers pass -1 to have everything told and INT64_MAX to have none of them told.
    for (const Currency::Kind each : Currency::c_Balances)
        balances.Append(Json::Object({{"id", Currency(each).rewardId()}, {"amount", i_Player.Balance(each)}}));
    const Json custom = i_Player.Document("CustomCurrencies");
    for (const Json& currency : custom.elements()) balances.Append(currency);
    i_Player.EachChangeSince(
        i_Known, [&](const std::string& i_Key, const std::string& i_Text) { documents.Set(i_Key, i_Text); },
        [&](const std::string& i_Name, int32_t i_Value) {
            statistics.Append(Json::Object({{"StatisticName", i_Name}, {"Value", i_Value}}));
        });
    io_Extra.Set("currencies", balances);
    if (documents.size()) io_Extra.Set("documents", documents);
    io_Extra.Set(Player::c_CurrentSquadron, i_Player.Document(Player::c_CurrentSquadron));
    if (statistics.size()) io_Extra.Set("statistics", statistics);
    // Read last, after Tell and the rest have had their turn. The game sends this number back as
    // "changes" in a later call, and it becomes i_Known there.
    io_Extra.Set("changes", i_Player.ChangesSoFar());
}

// Who flies while the host changes the game's data ends his match with those of its beginning, and is paid. A server loads them when
// it is given a match, and leads no other.
bool EmbeddedBackend::IsOfRunningMatch(const std::string& i_Account, const std::string& i_Function, const Json& p) {
    if (m_Accounts.IsMatchServer(m_TicketInUse)) return true;
    Player player(m_Database, i_Account);
    // For a player, no function but EndBattleClient passes, and only with the id of a match that
    // he began.
    return i_Function == "EndBattleClient" && Battles(player).BeganAt(p["matchId"].AsText());
}

// Checks in a fixed order: maintenance, then versions, then the device. The first that fails fills
// o_Response and ends the call before any notification or function is handled.
bool EmbeddedBackend::MayAsk(const std::string& i_Account, const std::string& i_Function, const Json& p,
                             CloudScriptGenericResponse& o_Response) {
    auto refuse = [&](Outcome i_Outcome, const char* i_Why) {
        o_Response.result = i_Outcome;
        o_Response.error = i_Why;
        return false;
    };
    const int64_t now = m_Clock().unixSeconds();
    const Json& service = m_Content.service();
    // The end is not part of the window: from 100 to 200, a call at 100 or 199 is refused and one
    // at 200 goes through.
    if (now >= service["startMaintenance"].AsInt64() && now < service["endMaintenance"].AsInt64()) {
        o_Response.resObject = service;
        return refuse(Outcome::Maintenance, "The backend is being worked on");
    }
    const auto& server = m_Content.Get<game::PTD_ServerConfigs>();
    const std::string& game = p["appVersion"].AsText();
    const int version = p["tdVersion"].AsInt();
    // A game that does not state its version is not held to be too old.
    const bool bGameTooOld = !game.empty() && !game::IsAppVersionAtLeast(server.RequiredAppVersion, game);
    // The data must match exactly, in both directions: if the server has 12, then 11 and 13 are
    // both refused. A version of 0 skips the check.
    const bool bOtherData = version && version != server.Version;
    // If both are wrong, the game's own age is reported, since the update has to come first.
    if ((bGameTooOld || bOtherData) && !IsOfRunningMatch(i_Account, i_Function, p))
        return bGameTooOld ? refuse(Outcome::GameTooOld, "The game needs an update")
                           : refuse(Outcome::TitleDataTooOld, "The title data has changed");
    if (m_Accounts.MayGoOn(i_Account, m_TicketInUse, p["deviceId"].AsText())) return true;
    // This is told as a broken rule in the exception, not through refuse, so the result code is
    // left as it was.
    o_Response.exception = game::CloudScriptException{game::BrokenRules::MultipleDevicesDetected,
                                                      "The account is in use on another device"};
    return false;
}

// Handles the choices that came along with the call, before its function runs, and returns whether
// the function may run. A refused choice stops it only if the game set blockOnFail; otherwise the
// call goes on, and the game merely hears everything anew.
bool EmbeddedBackend::TakeChoices(Call& call, int64_t& io_Known, CloudScriptGenericResponse& o_Response) {
    const Json& choices = call.parameters["notifications"];
    o_Response.notificationResults = ProcessNotifications(call, choices["entries"]);
    const bool bRefused = std::any_of(
        o_Response.notificationResults.begin(), o_Response.notificationResults.end(),
        [](const auto& result) { return result.notificationStatus == game::BeNotificationStatus::Rejected; });
    if (!bRefused) return true;
    io_Known = -1; // the game has made this choice already, and hears how things really are
    if (!choices["blockOnFail"].AsBool()) return true;
    TellChanges(call.player, io_Known, call.parameters, call.extra);
    o_Response.resObject = Json::Object({{"extraResult", call.extra}});
    o_Response.result = Outcome::NotPossible;
    o_Response.error = "A change was refused";
    return false;
}

// An empty text means that the function may run. Otherwise the text continues the function's name,
// as in "X is for developers". The null check has to come first, since the others look into the
// function.
std::string EmbeddedBackend::WhyNot(const Function* i_Function) {
    if (!i_Function) return "is not available yet";
    if (i_Function->caller == Function::Caller::MatchServer && !m_Accounts.IsMatchServer(m_TicketInUse))
        return "is not for players";
    if (i_Function->caller == Function::Caller::Developer && !m_bForDevelopers) return "is for developers";
    return "";
}

// Whoever did not hear the answer asks again, and must not pay again.
void EmbeddedBackend::RunOnce(const std::string& i_Name, const Function& i_Function, Call& call) {
    const std::string& callId = call.parameters["callId"].AsText();
    // The function's name is part of the key, so the same id sent to two functions does not mix up
    // their answers. A call with no id, or one longer than 64 characters, runs without being
    // remembered.
    const std::string done = callId.empty() || callId.size() > 64 ? "" : i_Name + " " + callId;
    // The stored answer is given again and the function does not run. Execute still calls
    // TellChanges afterwards, which sets the balances in the extras to what they are now.
    if (const auto earlier = done.empty() ? std::nullopt : call.player.AnswerOfCall(done)) {
        const Json answer = Json::Parse(*earlier);
        call.result = answer["result"];
        call.extra = answer["extra"];
        return;
    }
    const int64_t before = m_Database.changes();
    i_Function.run(call);
    // Tiers are opened before the save, so that they are written together with the score that
    // opened them.
    if (game::AircraftTierUtility::IsNextTierOpenedByScore(call.state))
        game::AircraftTierUtility::CheckUnlockedTiers(call.state);
    // Saving has to come before the comparison below: a change that exists only in the ledger
    // would not be counted, and the call would not be remembered.
    call.state.Save();
    // A call that wrote nothing may simply run again, so its answer is not kept. What is kept
    // holds only the function's own extras, since TellChanges has not run yet.
    if (!done.empty() && m_Database.changes() != before && !call.bRepeatable)
        call.player.RememberCall(done, Json::Object({{"result", call.result}, {"extra", call.extra}}).Write());
}

// Goes from the checks to the choices, then to the function and its extras. Refusals return early
// with a filled response; they do not throw, so Dispatch still commits what was written up to
// then, such as the choices.
CloudScriptGenericResponse EmbeddedBackend::Execute(const std::string& i_Account, const std::string& i_Function,
                                                    const Json& p, Json& o_BareResult) {
    CloudScriptGenericResponse response;
    if (!MayAsk(i_Account, i_Function, p, response)) return response;

    Player player(m_Database, i_Account);
    const Content& content = m_Content.For(i_Account);
    Ledger state(player, content);
    Call call{player, content, m_Population, m_PilotTables, p, m_Clock(), state, m_Matchmaking, m_bForDevelopers};
    // The fallback is read before anything runs, so a game that sends no number hears of what
    // changed during this very call.
    int64_t known = p["changes"].AsInt64(player.ChangesSoFar()); // to the game; it may have none of its own
    if (!TakeChoices(call, known, response)) return response;

    const Function* function = Function::Find(i_Function);
    if (const std::string why = WhyNot(function); !why.empty()) {
        response.result = Outcome::NotPossible;
        response.error = i_Function + " " + why;
        return response;
    }
    // Opened after the choices, so that a broken rule undoes what the function wrote but not what
    // the choices wrote before it.
    m_Database.Run("SAVEPOINT function");
    try {
        RunOnce(i_Function, *function, call);
        // For a whole answer no document or statistic is added, as no change is later than
        // INT64_MAX.
        TellChanges(player, call.bWhole ? INT64_MAX : known, p, call.extra);
        // Only an object can take the extras; a result of another kind goes out without them.
        if (call.result.IsObject()) call.result.Set("extraResult", call.extra);
        response.resObject = call.result;
        if (call.bBare) o_BareResult = call.result;
    } catch (const RuleBroken& rule) {
        // Has to come before TellChanges, which would otherwise report values that are being taken
        // back. The extras start afresh for the same reason: call.extra may hold what the undone
        // function put there. The remembered answer is undone too, so a repeated call is judged
        // anew.
        m_Database.Run("ROLLBACK TO function");
        response.exception = game::CloudScriptException{rule.type, rule.what()};
        Json extra = Json::Object(); // the player saw something else, or he would not have asked
        TellChanges(player, known, p, extra);
        response.resObject = Json::Object({{"extraResult", extra}});
    }
    // Rolling back to a savepoint leaves it open, so it is released on both paths. Exceptions
    // other than RuleBroken skip this and end the whole transaction in Dispatch without a commit.
    m_Database.Run("RELEASE function");
    return response;
}

} // namespace backend
