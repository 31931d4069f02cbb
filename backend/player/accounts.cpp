/*
 * Turns what a player shows at login into an account and a session. One table of link kinds drives
 * logins, linking and unlinking alike: the credential in a request becomes a digest, the digest
 * finds a row in link, and that row names the account. A login then stores a session under the
 * digest of a fresh ticket, by which later calls find their owner. Refusals are thrown as Refused,
 * in places after something was written, so a caller has to undo the writes of a refused call. The
 * word of the match servers and the lookup of network tokens must be set before the logins that
 * need them.
 */
#include "backend/player/accounts.h"

#include "engine/random/random.h"
#include "engine/text/digest.h"
#include "engine/text/signature.h"
#include "framework/core/strings.h"

namespace backend {

using framework::PlayFabErrorCode;

// The text in link has two uses: it follows "Link" or "Unlink" in the name of a call, and it is
// stored as the kind of each row. Changing it would cut off the links that are stored already. The
// field is where a request carries the credential, and info is the key under which AccountInfo
// counts them.
struct Accounts::LinkKind {
    const char *login, *link, *field, *info;
    bool bNetwork = false; // which alone knows whose token it is
};
// The first entry is used by its position in TakeDeviceCode, LoginByLink and LinkDevice, so new
// kinds belong further down.
const Accounts::LinkKind Accounts::c_Links[] = {
    {"LoginWithAndroidDeviceID", "AndroidDeviceID", "AndroidDeviceId", "AndroidDeviceInfo"}, // the first: machines
    {"LoginWithCustomID", "CustomID", "CustomId", "CustomIdInfo"},
    {"LoginWithIOSDeviceID", "IOSDeviceID", "DeviceId", "IosDeviceInfo"},
    {"LoginWithFacebook", "FacebookAccount", "AccessToken", "FacebookInfo", true},
    {"LoginWithApple", "Apple", "IdentityToken", "AppleAccountInfo", true},
    {"LoginWithGoogleAccount", "GoogleAccount", "ServerAuthCode", "GoogleInfo", true},
    {"LoginWithGooglePlayGamesServices", "GooglePlayGamesServicesAccount", "ServerAuthCode", "GooglePlayGamesInfo",
     true},
};
// It is not in the table because it is a device login with one step before it.
static constexpr const char* c_LoginWithDeviceCode = "LoginWithDeviceCode";

// --- logins

bool Accounts::IsLogin(const std::string& i_Call) {
    return i_Call == c_LoginWithDeviceCode || std::any_of(std::begin(c_Links), std::end(c_Links),
                                                          [&](const LinkKind& kind) { return i_Call == kind.login; });
}

Json Accounts::Login(const std::string& i_Call, const Json& i_Request, const Visitor& i_Visitor) {
    if (i_Call == c_LoginWithDeviceCode) {
        // The code ties the machine to the account first; the ordinary device login then finds
        // this link and needs no word of its own about codes.
        TakeDeviceCode(i_Request, i_Visitor);
        return LoginByLink(c_Links[0], i_Request, i_Visitor.now);
    }
    for (const LinkKind& kind : c_Links)
        if (i_Call == kind.login) return LoginByLink(kind, i_Request, i_Visitor.now);
    throw Refused(PlayFabErrorCode::InvalidParams, i_Call + " is no login");
}

// A machine that is known already asks again because it has not heard the answer.
void Accounts::TakeDeviceCode(const Json& i_Request, const Visitor& i_Visitor) {
    const LinkKind& machines = c_Links[0];
    const std::string machine = CredentialOf(machines, i_Request);
    // A request without a machine returns here too, and LoginByLink refuses it with the name of
    // the missing field.
    if (machine.empty() ||
        m_Database.Int("SELECT 1 FROM link WHERE kind = ? AND credential = ?", machines.link, machine))
        return;
    const auto account = m_DeviceCodes.Use(m_Database, i_Request["Code"].AsText(), i_Visitor.address, i_Visitor.now);
    if (!account) throw Refused(PlayFabErrorCode::AccountNotFound, "This code opens no account");
    // Without a valid ticket OwnerOf gives nothing, which never equals an account, so a visitor
    // who is not logged in passes.
    if (account == OwnerOf(i_Visitor.ticket))
        throw Refused(PlayFabErrorCode::LinkedDeviceAlreadyClaimed, "This machine plays with this account already");
    AddLink(machines, machine, *account);
}

Json Accounts::LoginByLink(const LinkKind& i_Kind, const Json& i_Request, DateTime i_Now) {
    const std::string hash = CredentialOf(i_Kind, i_Request);
    if (hash.empty()) throw Refused(PlayFabErrorCode::InvalidParams, std::string(i_Kind.field) + " is missing");
    auto account = m_Database.Text("SELECT account FROM link WHERE kind = ? AND credential = ?", i_Kind.link, hash);
    const bool bNew = !account;
    if (bNew) {
        // An unknown credential opens a new account only if the request asks for one; otherwise a
        // client would get an empty account where it expected its old one.
        if (!i_Request["CreateAccount"].AsBool())
            throw Refused(PlayFabErrorCode::AccountNotFound, "There is no account yet");
        account = Create(i_Now);
        AddLink(i_Kind, hash, *account);
    }
    // This comes before BeginSession, so a closed account gets no ticket.
    if (m_Database.Int("SELECT banned FROM account WHERE id = ?", *account).value_or(0))
        throw Refused(PlayFabErrorCode::AccountBanned, "This account is closed");
    // The kind is compared as text, not as a pointer. The id has to be looked at in the request
    // itself, since the digest no longer shows how it is built.
    const bool bServer = i_Kind.link == std::string("CustomID") && IsServerId(i_Request[i_Kind.field].AsText());
    const std::string word = bServer ? Digest(m_ServerSecret) : "";
    if (bServer) m_Database.Run("UPDATE account SET match_server = 1 WHERE id = ?", *account); // which gets no letters

    // Only a device login knows the device at once, which is recognised by the address of the
    // first entry in the table. Other sessions start with an empty device, and MayGoOn fills it
    // in.
    const std::string ticket = BeginSession(*account, &i_Kind == c_Links ? hash : "", word, i_Now);
    return Json::Object(
        {{"PlayFabId", *account},
         {"SessionTicket", ticket},
         {"EntityToken", Json::Object({{"EntityToken", SecretHex(24)}})},
         {"NewlyCreated", bNew},
         {"InfoResultPayload",
          Json::Object({{"AccountInfo", Describe(*account)},
                        {"PlayerProfile", DescribeProfile(*account)},
                        {"TitleData", Json::Object({{"ServerConfigs", m_Content.Document("ServerConfigs")}})},
                        {"UserReadOnlyData", Json::Object()}})}});
}

std::string Accounts::Create(DateTime i_Now) {
    const std::string account = framework::ToUpper(SecretHex(8));
    // Whoever was deleted takes his number along: messages and invitations are found by it.
    m_Database.Run("UPDATE last_publisher SET id = id + 1");
    // The counter is raised before it is read and does not depend on the accounts that exist, so a
    // deletion frees no number.
    const int64_t publisher = m_Database.Int("SELECT id FROM last_publisher").value_or(1);
    m_Database.Run("INSERT INTO account (id, publisher, created) VALUES (?, ?, ?)", account, publisher,
                   i_Now.unixMilliseconds());
    return account;
}

std::string Accounts::BeginSession(const std::string& i_Account, const std::string& i_Device, const std::string& i_Word,
                                   DateTime i_Now) {
    // This is 2,592,000,000, more than 32 bits with a sign can hold, hence the wide type from the
    // first factor on.
    constexpr int64_t c_Longest = int64_t(30) * 86400 * 1000; // ms
    constexpr int c_Sessions = 10; // the latest of an account; more are somebody who does nothing but log in
    const int64_t now = i_Now.unixMilliseconds();
    const std::string ticket = SecretHex(24);
    // Outdated sessions of all accounts go, not just those of the one that logs in.
    m_Database.Run("DELETE FROM session WHERE created < ?", now - c_Longest);
    // The inner query skips nine and takes the time of the tenth latest session; whatever is older
    // goes. With fewer than ten it yields NULL, the comparison is not true, and nothing is
    // deleted.
    m_Database.Run(
        "DELETE FROM session WHERE account = ?1 AND created < (SELECT created FROM session WHERE account = ?1 "
        "ORDER BY created DESC LIMIT 1 OFFSET ?2)",
        i_Account, c_Sessions - 1);
    m_Database.Run("INSERT INTO session (ticket, account, created, device, word) VALUES (?, ?, ?, ?, ?)",
                   Digest(ticket), i_Account, now, i_Device, i_Word);
    // The digest is noted, as in the session table, because MayGoOn compares the two.
    m_Database.Run("UPDATE account SET last_session = ? WHERE id = ?", Digest(ticket), i_Account);
    return ticket;
}

std::optional<std::string> Accounts::OwnerOf(const std::string& i_Ticket) {
    return m_Database.Text("SELECT account FROM session WHERE ticket = ?", Digest(i_Ticket));
}

bool Accounts::IsMatchServer(const std::string& i_Ticket) {
    // The word is compared as it stands today, so after a change of the secret the older sessions
    // stop counting as match servers. Without a secret there are none.
    return !m_ServerSecret.empty() &&
           m_Database
               .Int("SELECT 1 FROM session WHERE ticket = ? AND word = ?", Digest(i_Ticket), Digest(m_ServerSecret))
               .has_value();
}

bool Accounts::MayGoOn(const std::string& i_Account, const std::string& i_Ticket, const std::string& i_Device) {
    const std::string session = Digest(i_Ticket);
    // The first call that names a device settles it for the session; later ones find it filled and
    // change nothing. The digest is made as for a device login, so both can be compared.
    if (!i_Device.empty())
        m_Database.Run("UPDATE session SET device = ? WHERE ticket = ? AND device = ''", Digest(i_Device), session);
    const std::string last = m_Database.Text("SELECT last_session FROM account WHERE id = ?", i_Account).value_or("");
    auto deviceOf = [this](const std::string& i_Session) {
        return m_Database.Text("SELECT device FROM session WHERE ticket = ?", i_Session).value_or("");
    };
    // Say someone logs in on a phone and then on a tablet: the tablet has the last session, and
    // the phone, being another device, may not go on. A second login on the same phone leaves its
    // older session alive.
    return last == session || deviceOf(last) == deviceOf(session);
}

bool Accounts::IsServerId(const std::string& i_CustomId) const {
    const size_t length = m_ServerSecret.size();
    // With a word of five characters the "_" is at index 5 and the digits begin at 6, so at least
    // seven characters are needed. One character that is no digit makes it an ordinary id.
    return length && i_CustomId.size() > length + 1 && i_CustomId.starts_with(m_ServerSecret + "_") &&
           i_CustomId.find_first_not_of("0123456789", length + 1) == i_CustomId.npos;
}

std::string Accounts::HostKey() {
    if (const auto known = m_Database.Text("SELECT secret FROM host_key")) return *known;
    const std::string secret = SigningKey::Make();
    // If another host was quicker, this inserts nothing, and the read below returns the key of
    // that host instead of the one made here.
    m_Database.Run("INSERT INTO host_key (secret) SELECT ? WHERE NOT EXISTS (SELECT 1 FROM host_key)", secret);
    return m_Database.Text("SELECT secret FROM host_key").value_or(""); // two hosts may share the file
}

// --- what a login tells

Json Accounts::Describe(const std::string& i_Account) {
    const std::string name = m_Database.Text("SELECT name FROM account WHERE id = ?", i_Account).value_or("");
    Json info = Json::Object({{"PlayFabId", i_Account}, {"TitleInfo", Json::Object({{"DisplayName", name}})}});
    m_Database.Each(
        "SELECT kind, COUNT(*) FROM link WHERE account = ? GROUP BY kind",
        [&](const Database::Row& r) {
            for (const LinkKind& kind : c_Links) // with how many, never with what
                if (r.Text(0) == kind.link) info.Set(kind.info, Json::Object({{"Count", r.Int(1)}}));
        },
        i_Account);
    return info;
}
Json Accounts::DescribeProfile(const std::string& i_Account) {
    // The list is there even when no country is known; LastLogin, by contrast, is left out as long
    // as no login is noted.
    Json profile = Json::Object({{"Locations", Json::Array()}});
    const auto country = m_Database.Text("SELECT country FROM person WHERE account = ?", i_Account);
    if (country && !country->empty())
        profile.Set("Locations", Json::Array({Json::Object({{"CountryCode", *country}})}));
    if (const int64_t last = m_Database.Int("SELECT last_login FROM account WHERE id = ?", i_Account).value_or(0))
        profile.Set("LastLogin", framework::ZoDateTimeFunctionLibrary::BuildFromTimestampUtc(last).Format(
                                     "yyyy-MM-dd'T'HH:mm:ss.fff'Z'"));
    return profile;
}

// --- links: what opens an account

bool Accounts::ChangesLinks(const std::string& i_Call) {
    // For Apple these are "LinkApple" and "UnlinkApple".
    return std::any_of(std::begin(c_Links), std::end(c_Links), [&](const LinkKind& kind) {
        return i_Call == std::string("Link") + kind.link || i_Call == std::string("Unlink") + kind.link;
    });
}
Json Accounts::ChangeLinks(const std::string& i_Call, const std::string& i_Account, const Json& i_Request) {
    for (const LinkKind& kind : c_Links) {
        if (i_Call == std::string("Link") + kind.link) Link(kind, i_Account, i_Request);
        if (i_Call == std::string("Unlink") + kind.link) Unlink(kind, i_Account, i_Request);
    }
    return Json::Object();
}

std::string Accounts::CredentialOf(const LinkKind& i_Kind, const Json& i_Request) const {
    std::string credential = i_Request[i_Kind.field].AsText();
    // A network token is exchanged for the lasting name of its owner, and only that name is
    // digested. A token that belongs to nobody is refused, while an absent one gives an empty
    // result that the callers judge for themselves.
    if (i_Kind.bNetwork && !credential.empty()) {
        credential = m_FindPerson ? m_FindPerson(credential) : "";
        if (credential.empty()) throw Refused(PlayFabErrorCode::NotAuthorized, "Nobody has signed in with this");
    }
    return credential.empty() ? "" : Digest(credential);
}
void Accounts::AddLink(const LinkKind& i_Kind, const std::string& i_Credential, const std::string& i_Account) {
    constexpr int c_MostLinks = 50;
    // Links of all kinds count together: with 49 one more is accepted, with 50 it is refused.
    if (m_Database.Int("SELECT COUNT(*) FROM link WHERE account = ?", i_Account).value_or(0) >= c_MostLinks)
        throw Refused(PlayFabErrorCode::InvalidParams, "This account has too many links");
    // Kind and credential together open one account. If they opened another one before, the link
    // moves and that account loses it.
    m_Database.Run(
        "INSERT INTO link (kind, credential, account) VALUES (?, ?, ?) ON CONFLICT (kind, credential) DO UPDATE SET "
        "account = excluded.account",
        i_Kind.link, i_Credential, i_Account);
}
void Accounts::LinkDevice(const std::string& i_DeviceId, const std::string& i_Account) {
    // Unlike AddLink, this leaves a link that exists with its present owner.
    m_Database.Run("INSERT OR IGNORE INTO link (kind, credential, account) VALUES (?, ?, ?)", c_Links[0].link,
                   Digest(i_DeviceId), i_Account);
}

void Accounts::Link(const LinkKind& i_Kind, const std::string& i_Account, const Json& i_Request) {
    const std::string hash = CredentialOf(i_Kind, i_Request);
    if (hash.empty()) throw Refused(PlayFabErrorCode::InvalidParams, std::string(i_Kind.field) + " is missing");
    const auto owner = m_Database.Text("SELECT account FROM link WHERE kind = ? AND credential = ?", i_Kind.link, hash);
    if (owner && *owner != i_Account && !i_Request["ForceLink"].AsBool())
        throw Refused(PlayFabErrorCode::LinkedAccountAlreadyClaimed, "Another account has this link");
    // A missing owner also differs from the account. A link that is there already is not written
    // again, so repeating the call does not run into the limit.
    if (owner != i_Account) AddLink(i_Kind, hash, i_Account);
}
// The one that is named; without a name all of this kind.
void Accounts::Unlink(const LinkKind& i_Kind, const std::string& i_Account, const Json& i_Request) {
    m_Database.Run("DELETE FROM link WHERE account = ?1 AND kind = ?2 AND (?3 = '' OR credential = ?3)", i_Account,
                   i_Kind.link, CredentialOf(i_Kind, i_Request));
    // What remains is examined after the deletion. A link to a network counts only while its
    // tokens can be looked up, since nobody could log in with it otherwise.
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
}

} // namespace backend
