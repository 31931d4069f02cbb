// Accounts decides who may come in, and as whom: accounts, what opens each of them, and their sessions. Whoever knows a
// device id or a ticket is the player, so only their digests are kept.
//
//   if (Accounts::IsLogin(call)) return accounts.Login(call, request, visitor);      // with his new ticket
//   const auto account = accounts.OwnerOf(ticket);                                    // none: nobody has logged in with it
#pragma once

#include "backend/content/content.h"
#include "backend/player/device_codes.h"
#include "framework/backend/client.h"

namespace backend {

// Thrown where the answer to a call is an error.
struct Refused : std::runtime_error {
    framework::PlayFabErrorCode code;
    Refused(framework::PlayFabErrorCode i_Code, const std::string& i_Message)
        : runtime_error(i_Message), code(i_Code) {}
};

class Accounts {
public:
    Accounts(Database& io_Database, const Content& i_Content) : m_Database(io_Database), m_Content(i_Content) {}
    // Whoever logs in by this word, "_" and a number is a match server of ours.
    void SetServerSecret(const std::string& i_Secret) { m_ServerSecret = i_Secret; }
    // Who a token of a network belongs to, by a name that stays; empty: nobody. Only the network itself can tell, so without
    // this nobody gets in by such a token, nor links one.
    using FindPerson = std::function<std::string(const std::string& i_Token)>;
    void SetSignInNetworks(FindPerson i_FindPerson) { m_FindPerson = std::move(i_FindPerson); }

    struct Visitor {
        const std::string& ticket; // of the session that he has already; empty: none
        std::string address;       // empty: this very machine
        DateTime now;
    };
    static bool IsLogin(const std::string& i_Call);
    Json Login(const std::string& i_Call, const Json& i_Request, const Visitor& i_Visitor);
    std::optional<std::string> OwnerOf(const std::string& i_Ticket);
    // It was opened with the word that match servers have today: whoever knows an older one leads nothing any more.
    bool IsMatchServer(const std::string& i_Ticket);
    // The last login counts: an older session may go on only on the same device.
    bool MayGoOn(const std::string& i_Account, const std::string& i_Ticket, const std::string& i_Device);

    static bool ChangesLinks(const std::string& i_Call);
    Json ChangeLinks(const std::string& i_Call, const std::string& i_Account, const Json& i_Request);
    // By which the host of these accounts shows who he is, whatever his address. It lies beside them, so that no copy lacks it.
    std::string HostKey();
    void LinkDevice(const std::string& i_DeviceId, const std::string& i_Account); // unless it opens another one already

private:
    struct LinkKind;
    static const LinkKind c_Links[];
    Json LoginByLink(const LinkKind& i_Kind, const Json& i_Request, DateTime i_Now);
    void TakeDeviceCode(const Json& i_Request, const Visitor& i_Visitor);
    std::string Create(DateTime i_Now);
    std::string BeginSession(const std::string& i_Account, const std::string& i_Device, const std::string& i_Word,
                             DateTime i_Now); // its ticket
    void Link(const LinkKind& i_Kind, const std::string& i_Account, const Json& i_Request);
    void Unlink(const LinkKind& i_Kind, const std::string& i_Account, const Json& i_Request);
    void AddLink(const LinkKind& i_Kind, const std::string& i_Credential, const std::string& i_Account);
    std::string CredentialOf(const LinkKind& i_Kind,
                             const Json& i_Request) const; // as it is stored; empty: none is named
    Json Describe(const std::string& i_Account);
    Json DescribeProfile(const std::string& i_Account);
    bool IsServerId(const std::string& i_CustomId) const;

    Database& m_Database;
    const Content& m_Content;
    DeviceCodes m_DeviceCodes;
    FindPerson m_FindPerson;
    std::string m_ServerSecret;
};

} // namespace backend
