// CallBackend calls one function of the backend inside a routine, without a waiting sign. No object as result: it
// failed.
//
//   BackendAnswer answer;
//   co_await CallBackend("EndBattleClient", request, answer);
#pragma once

#include "engine/json/json.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace game {

struct BackendAnswer {
    Json result;
    std::string error; // its code
    bool bOk() const { return result.IsObject(); }
};
Routine CallBackend(std::string i_Function, Json i_Parameters, BackendAnswer& o_Answer);

} // namespace game
