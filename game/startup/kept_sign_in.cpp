/*
 * Stores a signed-in identity in the key chain, one entry for each network and non-empty part, and
 * puts it together again from those entries. Keep, Read and Forget all walk c_Parts, so a part
 * added there is written, read and deleted alike. JoinName makes the one display name out of the
 * pieces that a network tells.
 */
#include "game/startup/kept_sign_in.h"

#include "engine/services/services.h"
#include "engine/text/log.h"

namespace game {

using KeptSignIn::Identity;
static constexpr std::pair<const char*, std::string Identity::*> c_Parts[] = {
    {"UserId", &Identity::userId}, {"IdentityToken", &Identity::token}, {"UserName", &Identity::name}};

static std::string KeyOf(const LoginNetwork& i_Network, const char* i_Part) {
    return std::string(i_Network.name) + "SignIn-" + i_Part;
}

std::string KeptSignIn::JoinName(const PersonName& i_Name) {
    std::string joined;
    for (const std::string* part : {&i_Name.prefix, &i_Name.given, &i_Name.middle, &i_Name.family, &i_Name.suffix})
        if (!part->empty()) joined += (joined.empty() ? "" : " ") + *part;
    // Given "Ann", family "Lee" and nickname "Ace" become "Ann Lee (Ace)"; a nickname alone stands
    // without brackets.
    if (i_Name.nickname.empty()) return joined;
    return joined.empty() ? i_Name.nickname : joined + " (" + i_Name.nickname + ")";
}
void KeptSignIn::Keep(const LoginNetwork& i_Network, const Identity& i_Identity) {
    auto& chain = Services::Get<engine::KeyChain>();
    // Another user's entries go first, because empty parts are skipped below: a new user without a
    // name would otherwise be shown with the former one's.
    if (Read(i_Network).userId != i_Identity.userId) Forget(i_Network);
    for (const auto& [part, field] : c_Parts) {
        const std::string key = KeyOf(i_Network, part);
        if (const std::string& value = i_Identity.*field; !value.empty())
            chain.Write(key, Json::Object({{"key", key}, {"value", value}}).Write());
    }
}
Identity KeptSignIn::Read(const LoginNetwork& i_Network) {
    Identity identity;
    for (const auto& [part, field] : c_Parts) {
        const std::string entry = Services::Get<engine::KeyChain>().Read(KeyOf(i_Network, part));
        if (!entry.empty()) identity.*field = Json::Parse(entry)["value"].AsText();
    }
    return identity;
}
void KeptSignIn::Forget(const LoginNetwork& i_Network) {
    for (const auto& [part, field] : c_Parts) Services::Get<engine::KeyChain>().Delete(KeyOf(i_Network, part));
}

} // namespace game
