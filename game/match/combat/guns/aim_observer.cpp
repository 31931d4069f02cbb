/*
 * Sends the aim of each barrel after it has changed and applies what arrives from elsewhere.
 * OnUpdate compares the aims with those last noted and raises the dirty flag, OnStateSerialize
 * writes them and OnStateDeserialize reads them. Extract and ApplyState carry the same aims in the
 * full synchronisation.
 */
#include "game/match/combat/guns/aim_observer.h"

#include "engine/objects/fields.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/network/network_object.h"

namespace game {

void AimObserver::Visit(Fields& v) {
    v("fromOwner", m_bFromOwner);
}
void AimObserver::OnCreated() {
    m_Aimed = FindAimed();
    m_NetObject = GetComponentInParent<NetworkObject>(true);
}
void AimObserver::OnUpdate() {
    if (!m_Aimed) return;
    m_Told.resize(size_t(m_Aimed->aimCount()));
    for (size_t i = 0; i < m_Told.size(); ++i)
        if (const Vector2 aim = m_Aimed->GetAim(int(i)); aim != m_Told[i]) {
            m_Told[i] = aim;
            m_TimesToTell = c_Repetitions;
        }
    // A repetition is spent only when the flag is clear, so three updates that find it clear mark
    // it three times. A new turn meanwhile sets the count back to 3.
    if (m_TimesToTell == 0 || bIsDirty()) return;
    --m_TimesToTell;
    MakeDirty();
}

void AimObserver::OnStateSerialize(float, bool, NetDataWriter& w) {
    w(bool(m_Aimed));
    if (!m_Aimed) return;
    w.PutCount(size_t(m_Aimed->aimCount()));
    for (int i = 0; i < m_Aimed->aimCount(); ++i) w(m_Aimed->GetAim(i));
}
void AimObserver::OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool, NetDataReader& r) {
    if (!r.Get<bool>()) return;
    // A state older than the last one is dropped, and so is one for an object of our own, whose
    // aim is decided here.
    const bool bTakes = m_Aimed && i_CurrentTime >= i_PrevTime && !(m_NetObject && m_NetObject->bIsMine());
    const size_t count = r.GetCount(sizeof(Vector2));
    for (size_t i = 0; i < count; ++i) {
        // Read even when it isn't taken, so that the reader ends up behind this state.
        const auto aim = r.Get<Vector2>();
        if (bTakes && int(i) < m_Aimed->aimCount()) m_Aimed->SetAim(int(i), aim);
    }
}
void AimObserver::Extract(ResyncableDataWriter& w) {
    if (m_bFromOwner || !m_Aimed) return;
    // No count is written, so both sides need the same number of barrels.
    for (int i = 0; i < m_Aimed->aimCount(); ++i) w.WriteParam(m_Aimed->GetAim(i));
}
void AimObserver::ApplyState(float, ResyncableDataReader& r) {
    if (m_bFromOwner || !m_Aimed) return;
    for (int i = 0; i < m_Aimed->aimCount(); ++i) m_Aimed->SetAim(i, r.ReadNextParam<Vector2>(m_Aimed->GetAim(i)));
}

IAimed* GunsNetworkObserverComponent::FindAimed() const {
    return GetComponentInParent<Guns>(true);
}
IAimed* ArmamentsNetworkObserverComponent::FindAimed() const {
    return GetComponentInParent<Armaments>(true);
}

} // namespace game

template struct engine::Class<game::GunsNetworkObserverComponent>;
template struct engine::Class<game::ArmamentsNetworkObserverComponent>;
