// Who plays: the account behind this machine, or behind another service that the player signed in to. The first of them that
// answers wins; a machine that nobody knows gets a new account. All failures are settled with popups here: none ends the chain.
#pragma once

#include "engine/services/services.h"
#include "framework/backend/client.h"
#include "game/startup/initialization_behavior.h"

namespace game {

std::string ServerConfigsKey(); // of the document that a login brings along
void TakeServerConfigs(const Json& i_LoginInfo);

class IbLogin : public InitializationRoutine {
public:
    static Json GetCombinedInfoRequestParams(); // what the backend is to tell with the login

protected:
    struct Answer {
        LoginResult result;
        PlayFabErrorPtr error;
        bool Is(PlayFabErrorCode i_Code) const { return error && error->Error == i_Code; }
        std::string code() const { return error ? std::string(NameOf(error->Error)) : "UnknownError"; }
    };
    using Pending = engine::Answer<Answer>;
    static OnResult Good(const Pending& i_Pending);
    static OnError Bad(const Pending& i_Pending);

    enum class Choice { Retry, Cancel };
    enum class Offer { RetryCancel, RetryQuit, Quit };
    // Tells what went wrong; Quit ends the game, and the answer never comes.
    engine::Answer<Choice> Ask(Offer i_Offer, const std::string& i_Category, const std::string& i_Code,
                               const std::string& i_Message = "");
};

struct LoginNetwork { // another service with which players sign in
    engine::SignIn::Network network;
    const char *name, *errorCategory;
    bool (*isWanted)();
    void (*setWanted)(bool);
    void (*login)(const std::string& i_Token, OnResult, OnError);
    static const LoginNetwork c_Facebook, c_GooglePlayGames;
};

class IbInitLoginNetwork : public InitializationFunction { // forgets a service that this machine does not offer
protected:
    explicit IbInitLoginNetwork(const LoginNetwork& i_Network) : m_Network(i_Network) {}
    InitializationError Run() override;

private:
    const LoginNetwork& m_Network;
};
class IbInitLoginFacebook : public IbInitLoginNetwork {
public:
    IbInitLoginFacebook() : IbInitLoginNetwork(LoginNetwork::c_Facebook) {}
};
class IbInitLoginGooglePlayGames : public IbInitLoginNetwork {
public:
    IbInitLoginGooglePlayGames() : IbInitLoginNetwork(LoginNetwork::c_GooglePlayGames) {}
};

class IbLoginNetwork : public IbLogin {
protected:
    explicit IbLoginNetwork(const LoginNetwork& i_Network) : m_Network(i_Network) {}
    Routine Run() override;

private:
    Routine SignIn(std::string& o_Token);                                      // none: the player does without
    Routine Enter(std::string i_Token, LoginResult& o_Result, bool& o_bAgain); // again: with another account there
    const LoginNetwork& m_Network;
};
class IbLoginFacebook : public IbLoginNetwork {
public:
    IbLoginFacebook() : IbLoginNetwork(LoginNetwork::c_Facebook) {}
};
class IbLoginGooglePlayGames : public IbLoginNetwork {
public:
    IbLoginGooglePlayGames() : IbLoginNetwork(LoginNetwork::c_GooglePlayGames) {}
};

class IbLoginCustom : public IbLogin { // the account of this machine
protected:
    Routine Run() override;
};
class IbCreateAccount : public IbLogin {
protected:
    Routine Run() override;
};
class IbPostLogin : public InitializationFunction { // tells everybody who plays
protected:
    InitializationError Run() override;
};
class IbAppVersionCheck : public InitializationRoutine { // a version that the backend no longer serves stays here
protected:
    Routine Run() override;
};

} // namespace game
