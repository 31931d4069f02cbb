// For developers: networks that sign nobody in, and answer each time they are asked something else: signed in, cancelled, failed,
// and signed in as somebody who has an account already. So all that can follow is seen in a row. A page of theirs chooses the
// next answer.
#pragma once

#include "engine/services/services.h"
#include "game/common/namespace.h"

#include <optional>

namespace game {

class ScriptedSignIn : public engine::SignIn {
public:
    static void Use(); // with a key chain that remembers who signed in, until the game ends
    bool IsActive(Network) override { return true; }
    bool IsRevoked(Network i_Network) override { return s_Revoked == i_Network; }
    static void Revoke(Network i_Network); // as if the player had done so on a page of the network
    void Login(Network i_Network, bool i_bSilent,
               std::function<void(bool i_bGood, std::string i_Token)> i_Done) override;
    void LogOut(Network i_Network) override;
    static constexpr const char* c_Answers[] = {"Signed in", "Cancelled", "Failed", "Signed in, but taken"};
    static int GetNext() { return s_Turn % int(std::size(c_Answers)); }
    static void SetNext(int i_Answer) { s_Turn = i_Answer; }

private:
    static inline int s_Turn = 0;
    static inline std::optional<Network> s_Revoked;
};

} // namespace game
