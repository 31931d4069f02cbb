// A question that a state of the menu asks while it is open. There is one object for each kind of question; a new one takes the place
// of that which is under way, and who leaves the state hears nothing more. Signs and popups are those of requests.
//
//   m_Leave = AddDecorator<StateRequest>();                                        // in OnInitializeState
//   m_Leave->Send<LeaveSquadronResult>(PlayFabHandlers::Squadron::Leave, {}, [this](const auto&) { Return(); });
//
// What must come to its end without its screen, because it is paid or granted, is a Purchase.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/requests/request_builder.h"

namespace game {

class StateRequest : public ZoFsmStateDecorator {
public:
    enum class Kind {
        Standard,  // with the waiting sign, and popups
        Invisible, // only popups
        Silent,
    };
    // A refusal names the rule, or nothing when nobody answered or the player gave up.
    using OnRefused = std::function<void(const std::string& i_Rule)>;

    template <class T>
    void Send(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters,
              std::function<void(const T& i_Result)> i_OnDone, OnRefused i_OnRefused = {},
              Kind i_Kind = Kind::Standard) {
        Cancel();
        auto onAnswer = [done = std::move(i_OnDone), refused = std::move(i_OnRefused)](IRequest& i_Request) {
            const auto onDone = done; // whoever hears of it may let go of this request
            const auto onRefused = refused;
            const CloudScriptException* exception = ResponseUtils::GetException(i_Request);
            const auto result = exception ? nullptr : ResponseUtils::GetResult<T>(i_Request);
            if (result && onDone) onDone(*result);
            if (!result && onRefused) onRefused(exception ? exception->type : "");
        };
        using Helper = RequestBuilderHelper;
        const auto build = i_Kind == Kind::Standard    ? &Helper::BuildStandardRequest<T>
                           : i_Kind == Kind::Invisible ? &Helper::BuildInvisibleRequest<T>
                                                       : &Helper::BuildSilentRequest<T>;
        m_Request = build(i_Function, i_Parameters, std::move(onAnswer));
        m_Request->Execute();
    }
    bool IsRunning() const { return ResponseUtils::IsRunning(m_Request); }
    void Cancel();

protected:
    void OnStateExit() override { Cancel(); }

private:
    RequestPtr m_Request;
};

} // namespace game
