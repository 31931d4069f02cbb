#include "backend/embedded_backend.h"

#include "backend/content/environments.h"
#include "backend/functions/profile/delete_player.h"
#include "backend/hosting/matchmaking.h"
#include "backend/notifications.h"
#include "backend/rewards/untold_rewards.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/random/random.h"
#include "engine/text/characters.h"
#include "engine/text/digest.h"
#include "engine/text/log.h"
#include "engine/web/web.h"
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

namespace {

struct Refused : std::runtime_error { // an answer that is an error
    PlayFabErrorCode code;
    Refused(PlayFabErrorCode i_Code, const std::string& i_Message) : runtime_error(i_Message), code(i_Code) {}
};

} // namespace

// Whoever knows a device id or a ticket is the player, so only their digests are kept.
struct EmbeddedBackend::LinkKind {
    const char *login, *link, *field, *info;
    bool bNetwork = false; // which alone knows whose token it is
};
const EmbeddedBackend::LinkKind EmbeddedBackend::c_Links[] = {
    {"LoginWithAndroidDeviceID", "AndroidDeviceID", "AndroidDeviceId", "AndroidDeviceInfo"}, // the first: machines
    {"LoginWithCustomID", "CustomID", "CustomId", "CustomIdInfo"},
    {"LoginWithIOSDeviceID", "IOSDeviceID", "DeviceId", "IosDeviceInfo"},
    {"LoginWithFacebook", "FacebookAccount", "AccessToken", "FacebookInfo", true},
    {"LoginWithApple", "Apple", "IdentityToken", "AppleAccountInfo", true},
    {"LoginWithGoogleAccount", "GoogleAccount", "ServerAuthCode", "GoogleInfo", true},
    {"LoginWithGooglePlayGamesServices", "GooglePlayGamesServicesAccount", "ServerAuthCode", "GooglePlayGamesInfo",
     true},
};

EmbeddedBackend::EmbeddedBackend(const std::string& i_DatabaseFile, const std::string& i_DocumentsFolder,
                                 const std::string& i_HostDocumentsFolder)
    : m_Database(i_DatabaseFile), m_Content(i_DocumentsFolder, i_HostDocumentsFolder) {}

bool EmbeddedBackend::GiveOnlyPlayerTo(const std::string& i_DeviceId) {
    Database::Transaction transaction(m_Database);
    const int64_t players = m_Database.Int("SELECT COUNT(*) FROM account").value_or(0);
    if (players == 1)
        m_Database.Run(
            "INSERT OR IGNORE INTO link (kind, credential, account) SELECT 'AndroidDeviceID', ?, id FROM account",
            Digest(i_DeviceId));
    transaction.Commit();
    return players > 0;
}

// The bundles that a folder has, and where it has none: nothing needs to be fetched.
static bool ServeBundles(const std::string& i_Folder, const std::string& i_Name, std::string& o_Body) {
    if (!i_Folder.empty() && Files::Read(Files::Join(i_Folder, i_Name), o_Body)) return true;
    o_Body = i_Name.ends_with("/Linux/Linux") ? framework::BundleManifest().Write() : "";
    return !o_Body.empty() || i_Name.ends_with("/prerequisites.txt");
}

void EmbeddedBackend::ServeContent(const std::string& i_BundlesFolder) const {
    const std::string base = framework::RemoteStaticConf::StorageBaseURL();
    *m_TitleDataFile = m_Content.TitleDataFile();
    Web::Route(base, Files::Join(Assets::root(), "remote"));
    Web::Route(framework::RemoteStaticConf::LocalizationsBaseUrl(), Files::Join(Assets::root(), "Localization"));
    Web::Route(base + "assets/maps/", [](const std::string& i_Name, std::string& o_Body) { // the views of the lands
        return i_Name.ends_with("/picture.jpg") && Assets::ReadFile("maps/" + i_Name, o_Body);
    });
    Web::Route(base + "bundles/", [i_BundlesFolder](const std::string& i_Name, std::string& o_Body) {
        return ServeBundles(i_BundlesFolder, i_Name, o_Body);
    });
    Web::Route(framework::RemoteStaticConf::TitleDataFileFullUrl(),
               [file = m_TitleDataFile](const std::string& i_Rest, std::string& o_Body) {
                   if (i_Rest.empty()) o_Body = *file;
                   return i_Rest.empty();
               });
}

void EmbeddedBackend::ServeEnvironments(const std::string& i_Folder) {
    m_EnvironmentsFolder = i_Folder;
    Web::Route(framework::RemoteStaticConf::VirtualEnvsFolder(),
               [i_Folder, file = m_TitleDataFile](const std::string& i_Name, std::string& o_Body) {
                   const size_t end = i_Name.find("/TitleData");
                   if (end == std::string::npos) return Files::Read(Files::Join(i_Folder, i_Name), o_Body);
                   const bool bThere = !Environments::Read(i_Folder, i_Name.substr(0, end)).empty();
                   if (bThere) o_Body = *file; // whoever asks for it plays with it already
                   return bThere;
               });
}
void EmbeddedBackend::UseEnvironment(const std::string& i_Name) {
    if (i_Name == m_Environment) return;
    m_Environment = i_Name;
    m_Content.Try(Environments::Read(m_EnvironmentsFolder, i_Name));
    if (!m_TitleDataFile->empty()) *m_TitleDataFile = m_Content.TitleDataFile();
}

void EmbeddedBackend::Send(const std::string& i_Call, const std::string& i_Ticket, const Json& i_Request,
                           Answer i_Answer) {
    Json result;
    framework::PlayFabErrorPtr error;
    try {
        if (!m_EnvironmentsFolder.empty() && i_Call == "ExecuteCloudScript")
            UseEnvironment(i_Request["FunctionParameter"]["vEnv"].AsText());
        if (m_Content.Renew(m_Clock()) && !m_TitleDataFile->empty()) *m_TitleDataFile = m_Content.TitleDataFile();
        result = Dispatch(i_Call, i_Ticket, i_Request);
    } catch (const Refused& refused) {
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

    Database::Transaction transaction(m_Database);
    Json result;
    auto commit = [&] {
        transaction.Commit();
        return result;
    };
    for (const LinkKind& kind : c_Links)
        if (i_Call == kind.login) {
            result = Login(kind, i_Request);
            return commit();
        }
    if (i_Call == "LoginWithDeviceCode") {
        result = LoginWithDeviceCode(i_Ticket, i_Request);
        return commit();
    }

    m_TicketInUse = Digest(i_Ticket);
    auto account = m_Database.Text("SELECT account FROM session WHERE ticket = ?", m_TicketInUse);
    if (!account) throw Refused(PlayFabErrorCode::NotAuthenticated, "Not logged in");
    for (const LinkKind& kind : c_Links)
        for (bool bLink : {true, false})
            if (i_Call == (bLink ? "Link" : "Unlink") + std::string(kind.link)) {
                result = ChangeLink(kind, bLink, *account, i_Request);
                return commit();
            }
    auto method = s_Methods.find(i_Call);
    if (method == s_Methods.end()) throw Refused(PlayFabErrorCode::NotAuthorized, i_Call + " is not for players");
    result = (this->*method->second)(*account, i_Request);
    return commit();
}

// --- accounts

std::string EmbeddedBackend::CredentialOf(const LinkKind& i_Kind, const Json& i_Request) const {
    std::string credential = i_Request[i_Kind.field].AsText();
    if (i_Kind.bNetwork && !credential.empty()) {
        credential = m_FindPerson ? m_FindPerson(credential) : "";
        if (credential.empty()) throw Refused(PlayFabErrorCode::NotAuthorized, "Nobody has signed in with this");
    }
    return credential.empty() ? "" : Digest(credential);
}
void EmbeddedBackend::AddLink(const LinkKind& i_Kind, const std::string& i_Credential, const std::string& i_Account) {
    constexpr int c_MostLinks = 50;
    if (m_Database.Int("SELECT COUNT(*) FROM link WHERE account = ?", i_Account).value_or(0) >= c_MostLinks)
        throw Refused(PlayFabErrorCode::InvalidParams, "This account has too many links");
    m_Database.Run(
        "INSERT INTO link (kind, credential, account) VALUES (?, ?, ?) ON CONFLICT (kind, credential) DO UPDATE SET "
        "account = excluded.account",
        i_Kind.link, i_Credential, i_Account);
}

// A machine that is known already asks again because it has not heard the answer.
Json EmbeddedBackend::LoginWithDeviceCode(const std::string& i_Ticket, const Json& i_Request) {
    const LinkKind& machines = c_Links[0];
    const std::string machine = CredentialOf(machines, i_Request);
    if (!machine.empty() &&
        !m_Database.Int("SELECT 1 FROM link WHERE kind = ? AND credential = ?", machines.link, machine)) {
        const std::string sender = m_Matchmaking ? m_Matchmaking->asker : "";
        const auto account = m_DeviceCodes.Use(m_Database, i_Request["Code"].AsText(), sender, m_Clock());
        if (!account) throw Refused(PlayFabErrorCode::AccountNotFound, "This code opens no account");
        if (account == m_Database.Text("SELECT account FROM session WHERE ticket = ?", Digest(i_Ticket)))
            throw Refused(PlayFabErrorCode::LinkedDeviceAlreadyClaimed, "This machine plays with this account already");
        AddLink(machines, machine, *account);
    }
    return Login(machines, i_Request);
}

Json EmbeddedBackend::Login(const LinkKind& i_Kind, const Json& i_Request) {
    const std::string hash = CredentialOf(i_Kind, i_Request);
    if (hash.empty()) throw Refused(PlayFabErrorCode::InvalidParams, std::string(i_Kind.field) + " is missing");
    int64_t now = m_Clock().unixMilliseconds();
    Deletions::CarryOutDue(m_Database, m_Clock());
    auto account = m_Database.Text("SELECT account FROM link WHERE kind = ? AND credential = ?", i_Kind.link, hash);
    bool bNew = !account;
    if (bNew) {
        if (!i_Request["CreateAccount"].AsBool())
            throw Refused(PlayFabErrorCode::AccountNotFound, "There is no account yet");
        account = framework::ToUpper(SecretHex(8));
        // Whoever was deleted takes his number along: messages and invitations are found by it.
        m_Database.Run("UPDATE last_publisher SET id = id + 1");
        int64_t publisher = m_Database.Int("SELECT id FROM last_publisher").value_or(1);
        m_Database.Run("INSERT INTO account (id, publisher, created) VALUES (?, ?, ?)", *account, publisher, now);
        AddLink(i_Kind, hash, *account);
    }
    if (m_Database.Int("SELECT banned FROM account WHERE id = ?", *account).value_or(0))
        throw Refused(PlayFabErrorCode::AccountBanned, "This account is closed");

    if (i_Kind.link == std::string("CustomID") && IsServerId(i_Request[i_Kind.field].AsText()))
        m_Database.Run("UPDATE account SET match_server = 1 WHERE id = ?", *account);

    std::string ticket = SecretHex(24);
    constexpr int c_Sessions = 10; // the latest of an account; more are somebody who does nothing but log in
    m_Database.Run("DELETE FROM session WHERE created < ?", now - int64_t(30) * 86400 * 1000);
    m_Database.Run(
        "DELETE FROM session WHERE account = ?1 AND created < (SELECT created FROM session WHERE account = ?1 "
        "ORDER BY created DESC LIMIT 1 OFFSET ?2)",
        *account, c_Sessions - 1);
    m_Database.Run("INSERT INTO session (ticket, account, created, device) VALUES (?, ?, ?, ?)", Digest(ticket),
                   *account, now, &i_Kind == c_Links ? hash : "");
    m_Database.Run("UPDATE account SET last_session = ? WHERE id = ?", Digest(ticket), *account);
    Json profile = Json::Object({{"Locations", Json::Array()}});
    if (const auto country = m_Database.Text("SELECT country FROM person WHERE account = ?", *account);
        country && !country->empty())
        profile.Set("Locations", Json::Array({Json::Object({{"CountryCode", *country}})}));
    if (int64_t last = m_Database.Int("SELECT last_login FROM account WHERE id = ?", *account).value_or(0))
        profile.Set("LastLogin", framework::ZoDateTimeFunctionLibrary::BuildFromTimestampUtc(last).Format(
                                     "yyyy-MM-dd'T'HH:mm:ss.fff'Z'"));
    return Json::Object(
        {{"PlayFabId", *account},
         {"SessionTicket", ticket},
         {"EntityToken", Json::Object({{"EntityToken", SecretHex(24)}})},
         {"NewlyCreated", bNew},
         {"InfoResultPayload",
          Json::Object({{"AccountInfo", AccountInfo(*account)},
                        {"PlayerProfile", profile},
                        {"TitleData", Json::Object({{"ServerConfigs", m_Content.Document("ServerConfigs")}})},
                        {"UserReadOnlyData", Json::Object()}})}});
}
bool EmbeddedBackend::IsServerId(const std::string& i_CustomId) const {
    const size_t length = m_ServerSecret.size();
    return length && i_CustomId.size() > length + 1 && i_CustomId.starts_with(m_ServerSecret + "_") &&
           i_CustomId.find_first_not_of("0123456789", length + 1) == i_CustomId.npos;
}
Json EmbeddedBackend::AccountInfo(const std::string& i_Account) {
    Json info = Json::Object(
        {{"PlayFabId", i_Account},
         {"TitleInfo",
          Json::Object(
              {{"DisplayName", m_Database.Text("SELECT name FROM account WHERE id = ?", i_Account).value_or("")}})}});
    m_Database.Each(
        "SELECT kind, COUNT(*) FROM link WHERE account = ? GROUP BY kind",
        [&](const Database::Row& r) {
            for (const LinkKind& kind : c_Links) // with how many, never with what
                if (r.Text(0) == kind.link) info.Set(kind.info, Json::Object({{"Count", r.Int(1)}}));
        },
        i_Account);
    return info;
}
Json EmbeddedBackend::ChangeLink(const LinkKind& i_Kind, bool i_bLink, const std::string& i_Account,
                                 const Json& i_Request) {
    const std::string hash = CredentialOf(i_Kind, i_Request);
    if (!i_bLink) { // the one that is named; without a name all of this kind
        m_Database.Run("DELETE FROM link WHERE account = ?1 AND kind = ?2 AND (?3 = '' OR credential = ?3)", i_Account,
                       i_Kind.link, hash);
        bool bCanEnter = false;
        m_Database.Each(
            "SELECT kind FROM link WHERE account = ?",
            [&](const Database::Row& r) {
                for (const LinkKind& kind : c_Links)
                    bCanEnter |= r.Text(0) == kind.link && (!kind.bNetwork || m_FindPerson);
            },
            i_Account);
        if (!bCanEnter) // and what was deleted comes back
            throw Refused(PlayFabErrorCode::InvalidParams, "The last way into an account cannot be taken away");
        return Json::Object();
    }
    if (hash.empty()) throw Refused(PlayFabErrorCode::InvalidParams, std::string(i_Kind.field) + " is missing");
    auto owner = m_Database.Text("SELECT account FROM link WHERE kind = ? AND credential = ?", i_Kind.link, hash);
    if (owner && *owner != i_Account && !i_Request["ForceLink"].AsBool())
        throw Refused(PlayFabErrorCode::LinkedAccountAlreadyClaimed, "Another account has this link");
    if (owner != i_Account) AddLink(i_Kind, hash, i_Account);
    return Json::Object();
}

// --- data

Json EmbeddedBackend::GetTitleData(const std::string&, const Json& i_Request) {
    Json data = Json::Object();
    for (const Json& key : i_Request["Keys"].elements()) {
        if (data.Has(key.AsText())) continue; // who names one a thousand times gets it once
        if (Json document = m_Content.Document(key.AsText()); !document.IsNull()) data.Set(key.AsText(), document);
    }
    if (i_Request["Keys"].size() == 0)
        for (const auto& [key, text] : m_Content.texts()) data.Set(key, text);
    return Json::Object({{"Data", data}});
}
Json EmbeddedBackend::GetUserData(const std::string& i_Account, const Json& i_Request) {
    const std::string& whose = i_Request["PlayFabId"].AsText();
    if (!whose.empty() && whose != i_Account)
        throw Refused(PlayFabErrorCode::NotAuthorized, "Players see their own data only");
    Json data = Json::Object();
    const auto& keys = i_Request["Keys"].elements();
    Player(m_Database, i_Account).EachDocument([&](const std::string& i_Key, const std::string& i_Text) {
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
    for (const Currency::Kind each : Currency::c_Balances)
        currencies.Set(Currency::BalanceCode(each), Player(m_Database, i_Account).Balance(each));
    return Json::Object({{"Inventory", Json::Array()}, {"VirtualCurrency", currencies}});
}
Json EmbeddedBackend::UpdateDisplayName(const std::string& i_Account, const Json& i_Request) {
    const std::string& name = i_Request["DisplayName"].AsText();
    const std::string chosen = m_Database.Text("SELECT name FROM account WHERE id = ?", i_Account).value_or("");
    if (!chosen.empty() && chosen == name) return Json::Object({{"DisplayName", name}}); // the answer was lost
    if (!chosen.empty())                                                                 // others know it
        throw Refused(PlayFabErrorCode::NotAuthorized, "A name is chosen once");
    const bool bMeansAll = EqualsIgnoringCase(name, "all"); // to whoever runs a host and writes letters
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
    if (i_Request["Data"].size() || i_Request["Statistics"].size())
        throw Refused(PlayFabErrorCode::NotAuthorized, "Only the backend's functions change player data");
    return Json::Object();
}

// --- functions

void EmbeddedBackend::ChangePlayer(const std::string& i_Account,
                                   const std::function<void(game::PlayerState&)>& i_Change) {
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
    UntoldRewards::Tell(heard.IsNumber() ? std::optional(heard.AsInt64()) : std::nullopt, i_Player, io_Extra);
    Json balances = Json::Array(), documents = Json::Object(), statistics = Json::Array();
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
    io_Extra.Set("changes", i_Player.ChangesSoFar());
}

CloudScriptGenericResponse EmbeddedBackend::Execute(const std::string& i_Account, const std::string& i_Function,
                                                    const Json& p, Json& o_BareResult) {
    using Outcome = CloudScriptGenericResponse::ExecutionResult;
    CloudScriptGenericResponse response;
    auto ends = [&response](Outcome i_Outcome, std::string i_Error) {
        response.result = i_Outcome;
        response.error = std::move(i_Error);
        return response;
    };

    DateTime now = m_Clock();
    const Json& service = m_Content.service();
    if (now.unixSeconds() >= service["startMaintenance"].AsInt64() &&
        now.unixSeconds() < service["endMaintenance"].AsInt64()) {
        response.resObject = service;
        return ends(Outcome::SRVMNT, "The backend is being worked on");
    }
    const auto& server = m_Content.Get<game::PTD_ServerConfigs>();
    if (!p["appVersion"].AsText().empty() &&
        !game::IsAppVersionAtLeast(server.RequiredAppVersion, p["appVersion"].AsText()))
        return ends(Outcome::NTUCV, "The game needs an update");
    if (int version = p["tdVersion"].AsInt(); version && version != server.Version)
        return ends(Outcome::NTUTD, "The title data has changed");

    // The last login counts: an older session may go on only on the same device.
    const std::string& device = p["deviceId"].AsText();
    std::string last = m_Database.Text("SELECT last_session FROM account WHERE id = ?", i_Account).value_or("");
    if (!device.empty())
        m_Database.Run("UPDATE session SET device = ? WHERE ticket = ? AND device = ''", Digest(device), m_TicketInUse);
    std::string lastDevice = m_Database.Text("SELECT device FROM session WHERE ticket = ?", last).value_or("");
    std::string thisDevice = m_Database.Text("SELECT device FROM session WHERE ticket = ?", m_TicketInUse).value_or("");
    if (last != m_TicketInUse && lastDevice != thisDevice) {
        response.exception = game::CloudScriptException{game::BrokenRules::MultipleDevicesDetected,
                                                        "The account is in use on another device"};
        return response;
    }

    Player player(m_Database, i_Account);
    const Content& content = m_Content.For(i_Account);
    Ledger state(player, content);
    Call call{player, content, m_Population, m_PilotTables, p, now, state, m_Matchmaking, m_bForDevelopers};
    int64_t known = p["changes"].AsInt64(player.ChangesSoFar()); // to the game; it may have none of its own
    response.notificationResults = ProcessNotifications(call, p["notifications"]["entries"]);
    const bool bRefused = std::any_of(
        response.notificationResults.begin(), response.notificationResults.end(),
        [](const auto& result) { return result.notificationStatus == game::BeNotificationStatus::Rejected; });
    if (bRefused) known = -1; // the game has made this choice already, and hears how things really are
    if (bRefused && p["notifications"]["blockOnFail"].AsBool()) {
        TellChanges(player, known, p, call.extra);
        response.resObject = Json::Object({{"extraResult", call.extra}});
        return ends(Outcome::NOTCNOTR, "A change was refused");
    }

    const Function* function = Function::Find(i_Function);
    if (!function) return ends(Outcome::NOTCNOTR, i_Function + " is not available yet");
    if (function->caller == Function::Caller::MatchServer &&
        !m_Database.Int("SELECT match_server FROM account WHERE id = ?", i_Account).value_or(0))
        return ends(Outcome::NOTCNOTR, i_Function + " is not for players");
    if (function->caller == Function::Caller::Developer && !m_bForDevelopers)
        return ends(Outcome::NOTCNOTR, i_Function + " is for developers");
    // Whoever did not hear the answer asks again, and must not pay again.
    const std::string& callId = p["callId"].AsText();
    const std::string done = callId.empty() || callId.size() > 64 ? "" : i_Function + " " + callId;
    m_Database.Run("SAVEPOINT function");
    try {
        if (auto earlier = done.empty() ? std::nullopt : player.AnswerOfCall(done)) {
            const Json answer = Json::Parse(*earlier);
            call.result = answer["result"];
            call.extra = answer["extra"];
        } else {
            int64_t before = m_Database.changes();
            function->run(call);
            if (game::AircraftTierUtility::IsNextTierOpenedByScore(state))
                game::AircraftTierUtility::CheckUnlockedTiers(state);
            state.Save();
            if (!done.empty() && m_Database.changes() != before && !call.bRepeatable) {
                player.RememberCall(done, Json::Object({{"result", call.result}, {"extra", call.extra}}).Write());
            }
        }
        TellChanges(player, call.bWhole ? INT64_MAX : known, p, call.extra);
        if (call.result.IsObject()) call.result.Set("extraResult", call.extra);
        response.resObject = call.result;
        if (call.bBare) o_BareResult = call.result;
    } catch (const RuleBroken& rule) {
        m_Database.Run("ROLLBACK TO function");
        response.exception = game::CloudScriptException{rule.type, rule.what()};
        Json extra = Json::Object(); // the player saw something else, or he would not have asked
        TellChanges(player, known, p, extra);
        response.resObject = Json::Object({{"extraResult", extra}});
    }
    m_Database.Run("RELEASE function");
    return response;
}

} // namespace backend
