// Services with which players sign in. Whoever has linked one opens his account with it from any machine. What is different about
// each stands in one table; the login, the account page and its popups are the same for all.
#pragma once

#include "engine/services/services.h"
#include "framework/backend/client.h"
#include "game/common/namespace.h"

#include <array>

namespace game {

struct LoginNetwork {
    engine::SignIn::Network network;
    const char *name, *id, *info; // in the log, for backend and texts, and in what the backend says of a link
    struct {
        const char *login, *signIn, *link, *unlink; // the first at the start, the others on the account page
    } errors;                                       // categories of popups
    bool bIsWaitedFor;                              // it shows nothing of its own while it signs in
    bool (*isWanted)();                             // at the start
    void (*setWanted)(bool);
    bool (*mayLink)();
    void (*login)(const std::string& i_Token, bool i_bCreateAccount, OnResult, OnError, Json i_Info);
    void (*link)(const std::string& i_Token, bool i_bForce, OnResult, OnError);
    void (*unlink)(const std::string& i_Token, OnResult, OnError);
    static const LoginNetwork c_Apple, c_Facebook, c_GooglePlayGames;
    static std::array<const LoginNetwork*, 3> All() { return {&c_Apple, &c_Facebook, &c_GooglePlayGames}; }

    bool IsActive() const { return Services::Get<engine::SignIn>().IsActive(network); }
    bool IsLinked() const;
    void LogOut() const { Services::Get<engine::SignIn>().LogOut(network); }
};

} // namespace game
