// A ground target is what one team has on the ground and the other is to destroy: a group of units that has fallen when
// the last of them has. It has no health of its own.
#pragma once

#include "engine/udp/wire_values.h"
#include "game/match/combat/places/group_objective.h"

namespace game {

struct GroundTargetSpawnData final : NetworkRecordOf<GroundTargetSpawnData> {
    static constexpr const char* c_TypeName = "Game.GroundTargetSpawnData";
    int32_t groundTargetId = 0; // counts within its team
    std::string groundTargetName;
    int32_t referenceUnitGroupId = 0;
    std::string referenceTeamName;
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.groundTargetId, s.groundTargetName, s.referenceUnitGroupId, s.referenceTeamName);
    }
};

class GroundTarget : public GroupObjective {
public:
    int groundTargetId() const { return id(); }
    const std::string& groundTargetName() const { return displayName(); }
    bool bIsAlive() const { return referenceUnitGroup() && referenceUnitGroup()->bIsAlive(); }
    bool WillBeDestroyedBy(const std::vector<PredictDamageInput>& i_Inputs) const;

    void FullSync_ExtractData(ResyncableDataWriter& io_Writer) const; // for who joins: the mode sends it
    void FullSync_ApplyData(ResyncableDataReader& io_Reader);

    auto& onGroundTargetDamagedEvent() { return m_OnGroundTargetDamagedEvent.port(); }
    auto& onGroundTargetDestroyedEvent() { return m_OnGroundTargetDestroyedEvent.port(); }

    void NetworkAwake(const NetworkValues& i_Params) override; // with its GroundTargetSpawnData

protected:
    void Register(bool i_bRegister) override;
    void OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                       const EntityDamagedEventParams& i_Params) override;
    void OnUnitDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                         const EntityDamagedEventParams& i_Params) override;

private:
    Event<GroundTarget&, const EntityHealthDamageSource&, const EntityDamagedEventParams&> m_OnGroundTargetDamagedEvent;
    Event<GroundTarget&, const EntityHealthDamageSource&> m_OnGroundTargetDestroyedEvent;
};

class GroundTargetManager final : public GroupObjectiveManager<GroundTargetManager, GroundTarget> {
public:
    static constexpr Main<&GroundTargetManager::count> groundTargetCountMain{};
    static constexpr Main<&GroundTargetManager::Register> RegisterGroundTargetMain{};
    static constexpr Main<&GroundTargetManager::Unregister> UnregisterGroundTargetMain{};
    static constexpr Main<&GroundTargetManager::GetByIndex> GetGroundTargetByIndexMain{};
    static constexpr Main<&GroundTargetManager::GetById> GetGroundTargetByIdMain{};
    static constexpr Main<&GroundTargetManager::GetByUnitGroupId> GetGroundTargetByUnitGroupIdMain{};
};

} // namespace game
