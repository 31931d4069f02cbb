// Takes this program into a match that somebody hosts, and back into it when the line breaks: connects, shows who the
// player is, catches up with the match, and says when the player's aircraft is there.
//
//   guest->onMyAircraftEvent().Subscribe(this, &Flight::Bind);
//   guest->Join("192.168.0.7", 42637, playerId);
#pragma once

#include "engine/objects/component.h"
#include "game/match/network/match_commands.h"
#include "game/match/network/session_commands.h"

namespace game {

class MatchGuest : public Component {
public:
    enum class State : int32_t { Idle, Connecting, Authenticating, Synchronising, Playing, Refused };
    ENUM_NAMES_FRIEND(State, {State::Idle, "Idle"}, {State::Connecting, "Connecting"},
                      {State::Authenticating, "Authenticating"}, {State::Synchronising, "Synchronising"},
                      {State::Playing, "Playing"}, {State::Refused, "Refused"})

    void Join(const std::string& i_Host, int i_Port, const std::string& i_PlayerId); // by its name or address
    void Retry() { Join(m_Host, m_Port, m_PlayerId); }
    void Leave();
    State state() const { return m_State; }
    static constexpr const char* c_UnknownHost = "UnknownHost";
    const std::string& refusal() const { return m_Refusal; } // why, once refused
    const std::string& host() const { return m_Host; }
    double secondsInState() const;
    EventPort<State>& onStateChangedEvent() { return m_OnStateChangedEvent.port(); }
    EventPort<SceneObject&>& onMyAircraftEvent() { return m_OnMyAircraftEvent.port(); }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Go(State i_State);
    void Connect(const std::string& i_Address);
    void Authenticate();
    void OnAnswer(const NetworkCommandPtr& i_Command, int, bool);
    void OnFullSync(const NetworkCommandPtr& i_Command, int, bool);
    void OnMyObject(const std::string& i_Tag, SceneObject& i_Object);

    NetworkMachine* m_Machine = nullptr;
    State m_State = State::Idle;
    double m_Since = 0; // of the state
    std::string m_Host, m_PlayerId, m_Session, m_Refusal;
    int m_Port = 0;
    bool m_bSearching = false; // for the host's address
    double m_Asked = 0;        // when it last asked the host to answer
    Event<State> m_OnStateChangedEvent;
    Event<SceneObject&> m_OnMyAircraftEvent;
};

} // namespace game
