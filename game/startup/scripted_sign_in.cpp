#include "game/startup/scripted_sign_in.h"

#include "engine/objects/loop.h"
#include "framework/backend/client.h"

namespace game {

namespace {
struct KeyChainInMemory : engine::KeyChain {
    std::map<std::string, std::string> values;
    std::string Read(const std::string& i_Key) override { return values[i_Key]; }
    void Write(const std::string& i_Key, const std::string& i_Value) override { values[i_Key] = i_Value; }
    void Delete(const std::string& i_Key) override { values.erase(i_Key); }
};
} // namespace

static std::string KeyOf(engine::SignIn::Network i_Network) {
    return "SignIn-IdentityToken-" + std::to_string(int(i_Network));
}
static void GiveAccountTo(engine::SignIn::Network i_Network, const std::string& i_Token) {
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
    auto& keys = Services::Get<engine::KeyChain>();
    auto answer = [i_Done](bool i_bGood, const std::string& i_Text) {
        Loop::Post([i_Done, i_bGood, i_Text] { i_Done(i_bGood, i_Text); });
    };
    auto signIn = [&](const std::string& i_Token) {
        if (s_Revoked == i_Network) s_Revoked.reset();
        keys.Write(KeyOf(i_Network), i_Token);
        answer(true, i_Token);
    };
    if (i_bSilent) {
        const std::string known = keys.Read(KeyOf(i_Network));
        return answer(!known.empty(), known.empty() ? "not_signed_in" : known);
    }
    const int next = GetNext();
    ++s_Turn;
    switch (next) {
        case 0:
            return signIn("developer");
        case 1:
            return answer(false, "cancelled");
        case 2:
            return answer(false, "network_unreachable");
        default:
            GiveAccountTo(i_Network, "somebody_else");
            return signIn("somebody_else");
    }
}
void ScriptedSignIn::Revoke(Network i_Network) {
    Services::Get<engine::KeyChain>().Delete(KeyOf(i_Network));
    s_Revoked = i_Network;
}
void ScriptedSignIn::LogOut(Network i_Network) {
    if (s_Revoked == i_Network) s_Revoked.reset();
    Services::Get<engine::KeyChain>().Delete(KeyOf(i_Network));
}

} // namespace game
