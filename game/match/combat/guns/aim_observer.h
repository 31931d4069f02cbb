// This observer tells everybody else where the barrels of an entity point. Turrets and turning launchers say it alike.
// An aircraft's gunner aims at home and tells the server, which tells all others; what the deciding side owns is aimed
// there.
//
// Most guns rest most of the time, so nothing is sent but after a turn, the last pose more than once, since messages may be
// lost. Who joins later gets all poses with the full synchronisation.
#pragma once

#include "engine/math/vector.h"
#include "game/match/network/network_observer.h"
#include "game/match/network/resyncable_data.h"

namespace game {

class NetworkObject;

// Something with barrels, which point somewhere: yaw and pitch, in degrees.
struct IAimed {
    virtual int aimCount() const = 0;
    virtual Vector2 GetAim(int i_Index) const = 0;
    virtual void SetAim(int i_Index, const Vector2& i_Aim) = 0;

protected:
    ~IAimed() = default;
};

class AimObserver : public NetworkObserverComponent, public IResyncable {
public:
    bool HasCustomDirtyFlagManagement() const override { return true; }
    bool ConcernsClient(int) const override { return !m_bFromOwner; } // what the server aims itself has no owner afar
    void Extract(ResyncableDataWriter& io_Writer) override;
    void ApplyState(float, ResyncableDataReader& io_Reader) override;
    void Visit(Fields& v) override;

protected:
    virtual IAimed* FindAimed() const = 0; // on an object above it
    void OnCreated() override;
    void OnUpdate() override;
    void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) override;
    void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                            NetDataReader& io_Reader) override;

private:
    static constexpr int c_Repetitions = 3;
    bool m_bFromOwner = false; // it stands among the owner's observers
    Ref<IAimed> m_Aimed;
    Ref<NetworkObject> m_NetObject;
    std::vector<Vector2> m_Told;
    int m_TimesToTell = 0;
};

class GunsNetworkObserverComponent final : public AimObserver {
protected:
    IAimed* FindAimed() const override;
};
class ArmamentsNetworkObserverComponent final : public AimObserver {
protected:
    IAimed* FindAimed() const override;
};

} // namespace game
