// A line to the backend that breaks when a test says so: nobody answers, the answer is lost after the work was done, it comes
// late, it is nonsense, or the login has run out.
//
//   auto line = std::make_shared<FaultyTransport>(backend);      // or none: every call is answered with nothing
//   PlayFabClient::SetTransport(line);
//   line->Break("BuySlot", FaultyTransport::Fault::AnswerLost, 2);          // the next two times
//   line->Reply("GetOffers", Json::Object({{"result", "NOTCR"}}), 1);       // what the function answers instead
#pragma once

#include "framework/backend/client.h"

#include <algorithm>
#include <deque>
#include <map>
#include <optional>

namespace framework {

class FaultyTransport : public BackendTransport {
public:
    enum class Fault { NoLine, AnswerLost, Late, Nonsense, SessionExpired };
    explicit FaultyTransport(std::shared_ptr<BackendTransport> i_Backend = nullptr) : m_Backend(std::move(i_Backend)) {}

    // By the name of a function, or of any other call.
    void Break(const std::string& i_Name, Fault i_Fault, int i_Times = 1) {
        m_Plans[i_Name].insert(m_Plans[i_Name].end(), size_t(i_Times), Plan{i_Fault, {}});
    }
    void Reply(const std::string& i_Function, const Json& i_Result, int i_Times = 1) {
        m_Plans[i_Function].insert(m_Plans[i_Function].end(), size_t(i_Times), Plan{{}, i_Result});
    }
    void DeliverLate() {
        for (auto& answer : std::exchange(m_Late, {})) answer();
    }

    struct Sent {
        std::string name;
        Json request; // of a function: its parameters
    };
    std::vector<Sent> calls;
    int CountOf(const std::string& i_Name) const {
        return int(std::count_if(calls.begin(), calls.end(), [&](const Sent& s) { return s.name == i_Name; }));
    }

    void Send(const std::string& i_Call, const std::string& i_SessionTicket, const Json& i_Request,
              Answer i_Answer) override;

private:
    static PlayFabErrorPtr Broken() { return MakePlayFabError(PlayFabErrorCode::Unknown, "The line is down", 0); }
    struct Plan {
        std::optional<Fault> fault;
        Json reply;
    };
    std::shared_ptr<BackendTransport> m_Backend;
    std::map<std::string, std::deque<Plan>> m_Plans;
    std::vector<std::function<void()>> m_Late;
};

inline void FaultyTransport::Send(const std::string& i_Call, const std::string& i_SessionTicket, const Json& i_Request,
                                  Answer i_Answer) {
    const bool bFunction = i_Call == "ExecuteCloudScript";
    const std::string name = bFunction ? i_Request["FunctionName"].AsText() : i_Call;
    calls.push_back({name, bFunction ? i_Request["FunctionParameter"] : i_Request});

    Plan plan;
    if (auto& plans = m_Plans[name]; !plans.empty()) {
        plan = plans.front();
        plans.pop_front();
    }
    auto ask = [=, backend = m_Backend](Answer i_Then) {
        if (!plan.reply.IsNull())
            i_Then(Json::Object({{"FunctionResult", plan.reply}}), nullptr);
        else if (backend)
            backend->Send(i_Call, i_SessionTicket, i_Request, i_Then);
        else
            i_Then(Json::Object(), nullptr);
    };
    if (!plan.fault) return ask(i_Answer);
    switch (*plan.fault) {
        case Fault::NoLine:
            return i_Answer({}, Broken());
        case Fault::AnswerLost:
            return ask([i_Answer](const Json&, PlayFabErrorPtr) { i_Answer({}, Broken()); });
        case Fault::Late:
            m_Late.push_back([ask, i_Answer] { ask(i_Answer); });
            return;
        case Fault::Nonsense:
            return i_Answer("<html>Bad gateway</html>", nullptr);
        case Fault::SessionExpired:
            return i_Answer({}, MakePlayFabError(PlayFabErrorCode::ExpiredAuthToken, "The session is over", 401));
    }
}

} // namespace framework
