// The backend that ships inside the game: accounts, documents and functions on one database file. The game reaches it
// through the client's transport only, so a hosted one can take its place.
//
//   PlayFabClient::SetTransport(std::make_shared<EmbeddedBackend>(folder + "/player.db", "content/documents"));
#pragma once

#include "backend/player/accounts.h"
#include "backend/player/function.h"
#include "framework/backend/client.h"
#include "game/records/cloudscript_response.h"

namespace backend {

class EmbeddedBackend : public framework::BackendTransport {
public:
    // Throws DatabaseDamaged for a damaged file: KeepAside moves it away, and the next try begins anew.
    // The second folder has documents of hosts alone: at home nobody brings players together.
    EmbeddedBackend(const std::string& i_DatabaseFile, const std::string& i_DocumentsFolder,
                    const std::string& i_HostDocumentsFolder = {});
    void Send(const std::string& i_Call, const std::string& i_SessionTicket, const Json& i_Request,
              Answer i_Answer) override;
    const Content& content() const { return m_Content; }
    // At home a saved game belongs to whoever has the file: a single player is found from this device too, though its id was
    // lost or the file came from another machine. False: nobody has played here yet.
    bool GiveOnlyPlayerTo(const std::string& i_DeviceId);
    void ChangeDocument(const std::string& i_Key, const Json& i_Document) {
        m_Content.ChangeDocument(i_Key, i_Document);
    }
    // What the game downloads, from this machine; bundles from a folder that the program documents wrote.
    void ServeContent(const std::string& i_BundlesFolder = {}) const;
    // For developers: title data of their own, a folder for each (backend/content/environments.h). Who plays with one says so in
    // each call.
    void ServeEnvironments(const std::string& i_Folder);
    void SetClock(std::function<DateTime()> i_Clock) {
        m_Clock = std::move(i_Clock);
    } // tests need no hours for a chest

    void AllowDevelopers() { m_bForDevelopers = true; } // functions that give whatever is asked for; never on a host
    // Whoever logs in by this word is a match server of ours, and may call the functions for servers.
    void SetServerSecret(const std::string& i_Secret) { m_Accounts.SetServerSecret(i_Secret); }
    void SetSignInNetworks(Accounts::FindPerson i_FindPerson) { m_Accounts.SetSignInNetworks(std::move(i_FindPerson)); }
    std::string HostKey() { return m_Accounts.HostKey(); }
    // What nobody has asked for by a function. The player hears of it with his next answer.
    void ChangePlayer(const std::string& i_Account, const std::function<void(game::PlayerState&)>& i_Change);
    void SetMatchmaking(Matchmaking* i_Matchmaking) { m_Matchmaking = i_Matchmaking; } // has to outlive this

private:
    using Method = Json (EmbeddedBackend::*)(const std::string& i_Account, const Json& i_Request);
    Json Dispatch(const std::string& i_Call, const std::string& i_Ticket, const Json& i_Request);
    Json GetTitleData(const std::string&, const Json& i_Request);
    Json GetUserData(const std::string& i_Account, const Json& i_Request);
    Json GetPlayerStatistics(const std::string& i_Account, const Json& i_Request);
    Json GetUserInventory(const std::string& i_Account, const Json&);
    Json UpdateDisplayName(const std::string& i_Account, const Json& i_Request);
    Json GetTime(const std::string&, const Json&);
    Json AcceptNothing(const std::string&, const Json& i_Request); // the game sends empty sets
    Json Empty(const std::string&, const Json&) { return Json::Object(); }
    Json ExecuteCloudScript(const std::string& i_Account, const Json& i_Request);
    // A call goes three steps: may this game ask at all, then the small choices that came along, then the function. Some results
    // travel bare, and leave the response as it is.
    game::CloudScriptGenericResponse Execute(const std::string& i_Account, const std::string& i_Function,
                                             const Json& i_Parameters, Json& o_BareResult);
    bool MayAsk(const std::string& i_Account, const std::string& i_Function, const Json& i_Parameters,
                game::CloudScriptGenericResponse& o_Response);
    bool IsOfRunningMatch(const std::string& i_Account, const std::string& i_Function, const Json& i_Parameters);
    bool TakeChoices(Call& call, int64_t& io_Known, game::CloudScriptGenericResponse& o_Response);
    std::string WhyNot(const Function* i_Function); // he may call it; empty: he may
    void RunOnce(const std::string& i_Name, const Function& i_Function, Call& call);

    Database m_Database;
    Content m_Content;
    Population m_Population{m_Content};
    PilotTables m_PilotTables{m_Population};
    std::function<DateTime()> m_Clock = &DateTime::UtcNow;
    std::shared_ptr<std::string> m_TitleDataFile = std::make_shared<std::string>(); // as it is served; empty: it is not
    std::string m_EnvironmentsFolder, m_Environment; // empty: there are none, and none is in use
    void UseEnvironment(const std::string& i_Name);
    bool m_bForDevelopers = false;
    Matchmaking* m_Matchmaking = nullptr;
    Accounts m_Accounts{m_Database, m_Content};
    std::string m_TicketInUse; // of the call that is being answered
};

} // namespace backend
