// These pieces of the login find out who plays: the account behind this machine, or behind another service that the
// player signed in to. The first of them that answers wins; a machine that nobody knows gets a new account. All
// failures are settled with popups here: none ends the chain.
#pragma once

#include "game/startup/initialization_behavior.h"
#include "game/startup/login_network.h"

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
    void TakeDeviceId(); // for the rest of the login: another player of this machine has taken over
    // One who comes along from another machine. Without a code he is asked for one first. False: he has none.
    RoutineFor<bool> TakeAlong(std::string i_Code, std::string i_Message);
    // Tells what went wrong; Quit ends the game, and the answer never comes.
    engine::Answer<Choice> Ask(Offer i_Offer, const std::string& i_Category, const std::string& i_Code,
                               const std::string& i_Message = "");
};

// Forgets a service that this machine does not offer.
class IbInitLoginNetwork : public InitializationFunction {
protected:
    explicit IbInitLoginNetwork(const LoginNetwork& i_Network) : m_Network(i_Network) {}
    InitializationError Run() override;

private:
    const LoginNetwork& m_Network;
};
class IbInitLoginApple : public IbInitLoginNetwork {
public:
    IbInitLoginApple() : IbInitLoginNetwork(LoginNetwork::c_Apple) {}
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
    RoutineFor<std::string> SignIn(); // the token; none: the player does without
    // False: nobody plays with this account, and the player is to choose another one there.
    RoutineFor<bool> Enter(std::string i_Token, LoginResult& o_Result);
    const LoginNetwork& m_Network;
};
class IbLoginApple : public IbLoginNetwork {
public:
    IbLoginApple() : IbLoginNetwork(LoginNetwork::c_Apple) {}
};
class IbLoginFacebook : public IbLoginNetwork {
public:
    IbLoginFacebook() : IbLoginNetwork(LoginNetwork::c_Facebook) {}
};
class IbLoginGooglePlayGames : public IbLoginNetwork {
public:
    IbLoginGooglePlayGames() : IbLoginNetwork(LoginNetwork::c_GooglePlayGames) {}
};

// Logs in an account that comes along from another machine, before there is one here.
class IbLoginDeviceCode : public IbLogin {
public:
    static inline std::string s_Code; // that somebody has for this start

protected:
    Routine Run() override;
};
// Logs in the account of this machine.
class IbLoginCustom : public IbLogin {
protected:
    Routine Run() override;
};
class IbCreateAccount : public IbLogin {
protected:
    Routine Run() override;
};
// Tells everybody who plays.
class IbPostLogin : public InitializationFunction {
protected:
    InitializationError Run() override;
};
// Goes no further with a version that the backend does not serve any more.
class IbAppVersionCheck : public InitializationRoutine {
protected:
    Routine Run() override;
};

} // namespace game
