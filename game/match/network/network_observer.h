// Continuous state (where an aircraft is, what its guns do, how the match stands) goes out ten times a second, without
// resending. A component that has some derives from NetworkObserverComponent and stands in one of the two lists of its
// NetworkObject: what the owner sends, or what the deciding side sends.
//
//   void OnStateSerialize(float, bool, NetDataWriter& w) override { w(m_Throttle, m_Position); }
//   void OnStateDeserialize(float, float, bool, NetDataReader& r) override { r(m_Throttle, m_Position); }
//
// On the deciding side the reader holds bytes of a stranger: check values, and throw WireError to drop the message.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/udp/wire.h"
#include "game/common/namespace.h"

namespace game {

class NetworkObserverComponent : public Component {
public:
    bool bIsDirty() const { return m_bIsDirty; } // has state to send
    EventPort<NetworkObserverComponent&>& onBecomeDirtyEvent() { return m_OnBecomeDirtyEvent.port(); }
    void MakeDirty(bool i_bGenerateEvent = true) {
        if (std::exchange(m_bIsDirty, true)) return;
        if (i_bGenerateEvent) m_OnBecomeDirtyEvent.Raise(*this);
    }
    void ResetDirtyState() { m_bIsDirty = false; }
    void Frame() { // the object's, once a frame
        if (!m_bIsDirty && !HasCustomDirtyFlagManagement()) MakeDirty();
    }

    virtual bool HasCustomDirtyFlagManagement() const { return false; } // true: sent only after MakeDirty
    // The deciding side leaves it out for the others: an aircraft's pilot gets more than who watches it.
    virtual bool ConcernsClient(int /*i_ClientId*/) const { return true; }

    // Times are the sender's, in seconds of the server's clock; the previous one is 0 at first, and may be the later.
    void SerializeState(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) {
        OnStateSerialize(i_Time, i_bOwnerState, io_Writer);
    }
    void DeserializeState(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState, NetDataReader& io_Reader) {
        OnStateDeserialize(i_PrevTime, i_CurrentTime, i_bOwnerState, io_Reader);
    }

protected:
    virtual void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) = 0;
    virtual void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                                    NetDataReader& io_Reader) = 0;

private:
    Event<NetworkObserverComponent&> m_OnBecomeDirtyEvent;
    bool m_bIsDirty = true;
};

} // namespace game
