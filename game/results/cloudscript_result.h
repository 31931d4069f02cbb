// Typed results of the backend's functions: a record with its list of fields, and what every object answer may carry besides.
//
//   struct BuySlotResult : CloudScriptResult { ...; void Visit(Fields& v); };
//   if (auto result = CloudScriptResult::Build<BuySlotResult>(response.resObject)) ...
//
// No value is a failed call; a value of another shape gives an empty result.
#pragma once

#include "engine/json/json_fields.h"
#include "framework/backend/document_values.h"
#include "game/common/namespace.h"

#include <optional>

namespace game {

struct CloudScriptResult {
    Json extraResult; // side effects: balances, granted rewards, documents that changed; null when there are none

    template <class T>
    static std::optional<T> Build(const Json& i_Value) {
        if (i_Value.IsNull()) return {};
        T result;
        if (Json object = ZoPlayFabUtils::ConvertObject(i_Value); object.IsObject()) {
            result.extraResult = object["extraResult"].IsObject() ? object["extraResult"] : Json();
            ReadJson(object, result);
        }
        return result;
    }
};

} // namespace game
