// The outbox brings messages to a publisher's services, whatever happens to the line or to the game. A message is on
// disk before Send returns, and gone after the answer. To each service one leaves at a time, in their order. Each
// carries an id that every attempt repeats, so the receiver can drop what comes twice.
//
//   Outbox::Send("tracking", Json::Object({{"method", "trackEvent"}, {"params", ...}}));
//
// Nothing leaves before Begin, which comes when the player is known. What the receiver refuses for good is dropped, or it would
// hold back all that follows.
#pragma once

#include "engine/json/json.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <deque>
#include <map>

namespace engine {
class WebRequest;
}

namespace game {

class Outbox : public QSingleton<Outbox> {
public:
    static void Send(const std::string& i_Service, const Json& i_Message); // nothing without an address and a yes
    static void Begin();
    static void Wait();      // until the next Begin: another player may come
    static void ForgetAll(); // the player has taken back his yes
    static int pendingCount();
    static void ChangeEach(const std::function<bool(Json& io_Message)>& i_Change); // true: it was changed

    float secondsAfterMessage = 2.5f, secondsAfterFailure = 5;

protected:
    void OnCreated() override;

private:
    struct Letter {
        std::string file;
        std::string service;
        Json message;
    };
    using Letters = std::deque<Letter>;
    Letters::iterator FirstTo(const std::string& i_Service);
    void DeliverTo(const std::string& i_Service); // unless it is under way
    Routine Deliver(std::string i_Service);
    void Drop(Letters::iterator i_Letter);
    void Keep(const Letter& i_Letter);
    Letters m_Letters; // what lies on disk
    uint64_t m_Next = 0;
    bool m_bBegun = false;
    std::map<std::string, RoutineHandle> m_Deliveries; // one service that is away holds back no other
};

} // namespace game
