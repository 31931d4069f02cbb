// All aircraft of the scene, in the order in which they came. It drives them, so that they advance together, and is where
// everybody else finds them.
#pragma once

#include "framework/runtime/physics_manager.h"
#include "framework/runtime/singleton.h"
#include "game/match/aircraft/aircraft.h"

namespace game {

class Competitor;

// The physics phases reach it as an IZoPhysicsObject, from OnEnabled, which registers it, until
// OnDisabled, which takes it off again.
class AircraftManager : public ZoSingletonSingleScene<AircraftManager>, public IZoPhysicsObject {
public:
    bool RegisterAircraft(Aircraft* i_Aircraft);
    bool UnregisterAircraft(Aircraft* i_Aircraft);
    // Empty entries are counted too, so an index below this count can still give null from
    // GetAircraft.
    int aircraftCount() const { return int(m_AircraftList.size()); }
    // An index out of range, such as the -1 of GetAircraftIndex, gives null instead of reading
    // past the list.
    Aircraft* GetAircraft(int i_Index) const {
        return i_Index >= 0 && i_Index < aircraftCount() ? m_AircraftList[size_t(i_Index)].get() : nullptr;
    }
    int GetAircraftIndex(Aircraft* i_Aircraft) const;
    Aircraft* GetAircraftByPlayerId(const std::string& i_PlayerId, bool i_bAllowDestroyed) const;
    Aircraft* GetAircraftByCompetitor(const Competitor* i_Competitor, bool i_bAllowDestroyed) const;
    void SetSeaLevel(float i_EnvSeaLevel);
    // Outsiders get the port of the event; raising it is left to the manager's own methods.
    auto& onAircraftRegisteredEvent() { return m_OnAircraftRegisteredEvent.port(); }
    auto& onAircraftUnregisteredEvent() { return m_OnAircraftUnregisteredEvent.port(); }

    // These wrap the methods above as constants of the class, so that a caller needs no instance
    // at hand.
    static constexpr Main<&AircraftManager::RegisterAircraft> RegisterAircraftMain{};
    static constexpr Main<&AircraftManager::UnregisterAircraft> UnregisterAircraftMain{};
    static constexpr Main<&AircraftManager::aircraftCount> aircraftCountMain{};
    static constexpr Main<&AircraftManager::GetAircraft> GetAircraftMain{};
    static constexpr Main<&AircraftManager::GetAircraftByPlayerId> GetAircraftByPlayerIdMain{};
    static constexpr Main<&AircraftManager::SetSeaLevel> SetSeaLevelMain{};

    void PreparePhysics() override;
    void BeginPhysics(int, float) override;
    void PrePhysicsStep(float i_DeltaTime) override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float i_DeltaTime) override;
    void EndPhysics(int, float) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    template <class F>
    void ForAll(F i_Call);
    // The order is that of registration, and an entry may be empty, so whoever walks the list
    // tests each one before use.
    std::vector<Ref<Aircraft>> m_AircraftList;
    // Zero until SetSeaLevel is called; an aircraft that leaves gets zero back too.
    float m_EnvSeaLevel = 0;
    Event<Aircraft&> m_OnAircraftRegisteredEvent, m_OnAircraftUnregisteredEvent;
};

} // namespace game
