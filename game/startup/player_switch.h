// Another player takes over this machine at a host: one who comes along from another machine with a code, or one who has played
// here before.
//
//   const auto answer = PlayerSwitch::TakeAlong(code);
//   co_await answer;
//   if (answer.value().outcome == PlayerSwitch::Outcome::Good) PlayerSwitch::GoOnAs(answer.value().deviceId);
#pragma once

#include "engine/objects/routine.h"
#include "game/common/namespace.h"

#include <string>

namespace game::PlayerSwitch {

enum class Outcome { Good, Wrong, Own, NoAnswer }; // own: the code is of the player who plays here already
struct Result {
    Outcome outcome = Outcome::NoAnswer;
    std::string deviceId; // with which the host lets him in from now on
    std::string error;    // when nobody answers
};
// Nobody plays yet. The same code may be sent again after a lost answer, or by a game that was killed.
engine::Answer<Result> TakeAlong(const std::string& i_Code);

// What the present player has chosen a moment ago is sent first; then the game starts anew.
void GoOnAs(const std::string& i_DeviceId);

} // namespace game::PlayerSwitch
