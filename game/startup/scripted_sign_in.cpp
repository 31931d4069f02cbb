/*
 * Plays the part of the login networks with a cycle of four answers, which moves on with every
 * request that is not silent. A silent request is answered from what KeptSignIn holds, so it
 * depends on earlier turns, on Revoke and on LogOut. The turn and the revoked network are static
 * and thus shared by all instances.
 */
#include "game/startup/scripted_sign_in.h"

#include "engine/objects/loop.h"
#include "framework/backend/client.h"
#include "game/startup/kept_sign_in.h"

#include <algorithm>

namespace game {

namespace {
struct KeyChainInMemory : engine::KeyChain {
    std::map<std::string, std::string> values;
    std::string Read(const std::string& i_Key) override { return values[i_Key]; }
    void Write(const std::string& i_Key, const std::string& i_Value) override { values[i_Key] = i_Value; }
    void Delete(const std::string& i_Key) override { values.erase(i_Key); }
};
} // namespace

// The network has to be in LoginNetwork::All(), as the search result is dereferenced at once.
static const LoginNetwork& Find(engine::SignIn::Network i_Network) {
    const auto all = LoginNetwork::All();
    return **std::find_if(all.begin(), all.end(),
                          [&](const LoginNetwork* i_One) { return i_One->network == i_Network; });
}
static void GiveAccountTo(engine::SignIn::Network i_Network, const std::string& i_Token) {
    // Indexed by the value of the network, so the rows must keep the order of its enumerators.
    static constexpr std::pair<const char*, const char*> c_Logins[] = {
        {"LoginWithFacebook", "AccessToken"},
        {"LoginWithGooglePlayGamesServices", "ServerAuthCode"},
        {"LoginWithApple", "IdentityToken"}};
    const auto& [login, field] = c_Logins[int(i_Network)];
    PlayFabClient::Call(login, Json::Object({{field, i_Token}, {"CreateAccount", true}}), {}, {});
}

void ScriptedSignIn::Use() {
    Services::Set<engine::SignIn>(std::make_unique<ScriptedSignIn>());
    Services::Set<engine::KeyChain>(std::make_unique<KeyChainInMemory>());
}
void ScriptedSignIn::Login(Network i_Network, bool i_bSilent, std::function<void(bool, std::string)> i_Done) {
    const LoginNetwork& network = Find(i_Network);
    // The callback goes through the loop with a copy of the text, since i_Text is a reference that
    // may be gone when it runs.
    auto answer = [i_Done](bool i_bGood, const std::string& i_Text) {
        Loop::Post([i_Done, i_bGood, i_Text] { i_Done(i_bGood, i_Text); });
    };
    auto signIn = [&](const std::string& i_Token, const KeptSignIn::PersonName& i_Name) {
        if (s_Revoked == i_Network) s_Revoked.reset();
        KeptSignIn::Keep(network, {i_Token + "_id", i_Token, KeptSignIn::JoinName(i_Name)});
        answer(true, i_Token);
    };
    if (i_bSilent) {
        const std::string known = KeptSignIn::Read(network).token;
        return answer(!known.empty(), known.empty() ? "not_signed_in" : known);
    }
    // Taken before the turn moves on: a turn of 5 gives 5 % 4 = 1, cancelled, and leaves 6, so the
    // next request fails.
    const int next = GetNext();
    ++s_Turn;
    switch (next) {
        case 0:
            return signIn("developer", {.given = "Dana", .family = "Developer", .nickname = "Dee"});
        case 1:
            return answer(false, "cancelled");
        case 2:
            // Unlike a cancelled request, a failed one also drops the kept token, and a silent
            // request after it gets "not_signed_in".
            KeptSignIn::Forget(network);
            return answer(false, "network_unreachable");
        default:
            GiveAccountTo(i_Network, "somebody_else");
            return signIn("somebody_else", {.given = "Somebody", .family = "Else"});
    }
}
void ScriptedSignIn::Revoke(Network i_Network) {
    KeptSignIn::Forget(Find(i_Network));
    s_Revoked = i_Network;
}
void ScriptedSignIn::LogOut(Network i_Network) {
    if (s_Revoked == i_Network) s_Revoked.reset();
    KeptSignIn::Forget(Find(i_Network));
}

} // namespace game
