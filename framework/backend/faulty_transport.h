// A line to the backend that breaks when a test says so: nobody answers, the answer is lost after the work was done, it comes
// late, it is nonsense, or the login has run out.
//
//   auto line = std::make_shared<FaultyTransport>(backend);      // or none: every call is answered with nothing
//   PlayFabClient::SetTransport(line);
//   line->Break("BuySlot", FaultyTransport::Fault::AnswerLost, 2);          // the next two times
//   line->Reply("GetOffers", Json::Object({{"result", "NOTCR"}}), 1);       // what the function answers instead
//
// A developer breaks the next call of the running game, whichever it is: FaultyTransport::OfDeveloper()->BreakNext(...).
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
    // The next call of a function that i_IsMeant, and its repetitions: the game repeats by itself before it tells anybody. What
    // was planned before is forgotten.
    using IsMeant = bool (*)(const std::string& i_Function);
    void BreakNext(Fault i_Fault, IsMeant i_IsMeant, int i_Attempts = 1) {
        m_Next = {Plan{i_Fault, {}}, i_IsMeant, i_Attempts};
    }
    void ReplyNext(const Json& i_Result, IsMeant i_IsMeant, int i_Attempts = 1) {
        m_Next = {Plan{{}, i_Result}, i_IsMeant, i_Attempts};
    }
    // Worked out from the call, when it comes. Null: the call fails.
    using MakeReply = Json (*)(const std::string& i_Function, const Json& i_Parameters);
    void ReplyNext(MakeReply i_Make, IsMeant i_IsMeant, int i_Attempts = 1) {
        m_Next = {Plan{{}, {}, i_Make}, i_IsMeant, i_Attempts};
    }
    void ForgetNext() { m_Next.reset(); }
    bool IsNextPlanned() const { return m_Next && m_Next->callId.IsNull(); }

    // None: this game is no developer's.
    static std::shared_ptr<FaultyTransport> OfDeveloper() { return s_OfDeveloper.lock(); }
    static std::shared_ptr<FaultyTransport> ForDeveloper(std::shared_ptr<BackendTransport> i_Backend) {
        auto line = std::make_shared<FaultyTransport>(std::move(i_Backend));
        line->m_bNotesCalls = false; // a day of them would fill the memory
        s_OfDeveloper = line;
        return line;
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
        MakeReply makeReply = nullptr;
    };
    struct NextPlan {
        Plan plan;
        IsMeant isMeant;
        int attempts;
        Json callId; // of the one that it has met
    };
    std::optional<Plan> TakeNext(const std::string& i_Function, const Json& i_CallId);
    static inline std::weak_ptr<FaultyTransport> s_OfDeveloper;
    std::optional<NextPlan> m_Next;
    bool m_bNotesCalls = true;
    std::shared_ptr<BackendTransport> m_Backend;
    std::map<std::string, std::deque<Plan>> m_Plans;
    std::vector<std::function<void()>> m_Late;
};

inline std::optional<FaultyTransport::Plan> FaultyTransport::TakeNext(const std::string& i_Function,
                                                                      const Json& i_CallId) {
    if (!m_Next || !m_Next->isMeant(i_Function)) return {};
    if (!m_Next->callId.IsNull() && !(m_Next->callId == i_CallId)) m_Next.reset(); // that one is over
    if (!m_Next) return {};
    m_Next->callId = i_CallId;
    const Plan plan = m_Next->plan;
    if (--m_Next->attempts < 1) m_Next.reset();
    return plan;
}
inline void FaultyTransport::Send(const std::string& i_Call, const std::string& i_SessionTicket, const Json& i_Request,
                                  Answer i_Answer) {
    const bool bFunction = i_Call == "ExecuteCloudScript";
    const std::string name = bFunction ? i_Request["FunctionName"].AsText() : i_Call;
    if (m_bNotesCalls) calls.push_back({name, bFunction ? i_Request["FunctionParameter"] : i_Request});

    Plan plan;
    if (auto next = bFunction ? TakeNext(name, i_Request["FunctionParameter"]["callId"]) : std::nullopt)
        plan = *next;
    else if (auto& plans = m_Plans[name]; !plans.empty()) {
        plan = plans.front();
        plans.pop_front();
    }
    if (plan.makeReply) {
        plan.reply = plan.makeReply(name, i_Request["FunctionParameter"]);
        if (plan.reply.IsNull()) plan.fault = Fault::NoLine;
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
