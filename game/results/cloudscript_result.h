// Typed results of the backend's functions: a record with its list of fields, and what every object answer may carry besides.
//
//   struct BuySlotResult : CloudScriptResult { ...; void Visit(Fields& v); };
//   if (auto result = CloudScriptResult::Build<BuySlotResult>(response.resObject)) ...
//
// No value is a failed call, and so is one with a damaged list; a value of another shape gives an empty result. A function
// that answers with a bare array has a result with c_bArray and a Parse that takes it.
#pragma once

#include "engine/json/json_fields.h"
#include "engine/text/log.h"
#include "framework/backend/document_values.h"
#include "game/common/namespace.h"

#include <optional>

namespace game {

struct CloudScriptResult {
    Json extraResult; // side effects: balances, granted rewards, documents that changed; null when there are none

    virtual ~CloudScriptResult() = default;
    void Visit(Fields&) {}                        // some functions answer with nothing else
    void EmptyExtraResult() { extraResult = {}; } // what others apply already
    // Takes over the other's side effects: its rewards come after these, and all else is as the other says.
    void CombineTo(const CloudScriptResult& i_Other);

    template <class T>
    static std::optional<T> Build(const Json& i_Value) {
        if (i_Value.IsNull()) return {};
        T result;
        Json value = ZoPlayFabUtils::ConvertObject(i_Value);
        try {
            if constexpr (requires { T::c_bArray; }) {
                if (value.IsArray()) ReadJson(value, result);
            } else if (value.IsObject()) {
                result.extraResult = value["extraResult"].IsObject() ? value["extraResult"] : Json();
                ReadJson(value, result);
            }
        } catch (const std::exception& error) { // whoever waits for the answer would wait for ever
            Log::Error("The answer of a function could not be read: {}", error.what());
            return {};
        }
        return result;
    }
};

} // namespace game
