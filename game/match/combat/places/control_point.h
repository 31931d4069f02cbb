// A place that teams take from each other by shooting at what stands there. Each team has a value, which grows with the
// damage that its members do. A neutral point falls to who has done half of all its units' health, a held one, when nothing
// of it stands any more, to the strongest of the others; then its units rise again, in the new team. What heals there wears
// the attackers' values down.
//
// Every peer does the sums for itself. With each damage the deciding side sends the state that the point had before, so who
// missed something is right again after the next hit. Healing needs no message: it happens everywhere.
#pragma once

#include "game/match/combat/places/control_point_records.h"
#include "game/match/combat/places/group_objective.h"

#include <deque>

namespace game {

class ControlPoint : public GroupObjective {
public:
    using State = ControlPointState;
    using TeamDataState = ControlPointTeamDataState;
    class TeamData {
    public:
        explicit TeamData(std::string i_TeamName) { m_State.teamName = std::move(i_TeamName); }
        const std::string& teamName() const { return m_State.teamName; }
        float teamValue() const { return m_State.teamValue; }
        float prevTeamValue() const { return m_State.prevTeamValue; }
        int numConquests() const { return m_State.numConquests; }
        void SetTeamValue(float i_Value) {
            m_State.prevTeamValue = m_State.teamValue;
            m_State.teamValue = std::max(i_Value, 0.f);
        }
        void SetNumConquests(int i_Count) { m_State.numConquests = std::max(i_Count, 0); }
        const TeamDataState& ExtractState() const { return m_State; }
        void ApplyState(const TeamDataState& i_State) { m_State = i_State; }

    private:
        TeamDataState m_State;
    };

    int controlPointId() const { return id(); }
    const std::string& controlPointName() const { return displayName(); }
    int teamDataCount() const { return int(m_TeamData.size()); }
    const TeamData* GetTeamDataByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= teamDataCount() ? nullptr : &m_TeamData[size_t(i_Index)];
    }
    const TeamData* GetTeamDataByTeam(const Team* i_Team) const {
        return i_Team ? GetTeamDataByTeamName(i_Team->teamName()) : nullptr;
    }
    const TeamData* GetTeamDataByTeamName(std::string_view i_TeamName) const;

    void ChangeControl(const std::string& i_TargetTeamName); // by command, on the deciding side
    bool WillBeConqueredBy(const Team* i_Team, const std::vector<PredictDamageInput>& i_Inputs) const;

    State ExtractState() const;
    void ApplyState(const State& i_State);
    void FullSync_ExtractData(ResyncableDataWriter& io_Writer) const; // for who joins: the mode sends it
    void FullSync_ApplyData(ResyncableDataReader& io_Reader);

    auto& onControlValuesChangedEvent() { return m_OnControlValuesChangedEvent.port(); } // with the damage's source
    // With the time, the last damage's source, who held it before and who holds it now; none: it is neutral.
    auto& onControlChangedEvent() { return m_OnControlChangedEvent.port(); }

    void NetworkAwake(const NetworkValues& i_Params) override; // with its ControlPointSpawnData

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void Register(bool i_bRegister) override;
    void OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                       const EntityDamagedEventParams& i_Params) override;

private:
    void OnControlValuesChanged(const NetworkObjectEvent& i_Event);
    void OnControlChanged(const NetworkObjectEvent& i_Event);
    void ControlValuesChanged(EntityHealth* i_Health, const EntityHealthDamageSource& i_Source,
                              const EntityDamagedEventParams& i_Params);
    void ControlChanged(float i_Timestamp, const std::string& i_TeamName, const EntityHealthDamageSource& i_Source);
    void SendControlChanged(const std::string& i_TeamName, const EntityHealthDamageSource& i_Source);
    std::string FindNextController() const;
    const TeamData* FindStrongest(float i_LeastValue) const;
    bool ProcessAccumulators();
    bool ShareHeal();
    bool ShareDamage();
    std::string controllerName() const { return m_ReferenceTeam ? m_ReferenceTeam->teamName() : ""; }
    TeamData* FindTeamData(std::string_view i_TeamName) {
        return const_cast<TeamData*>(std::as_const(*this).GetTeamDataByTeamName(i_TeamName));
    }

    float m_SharedHealAccumulator = 0;   // health regained, not yet taken from the attackers
    float m_SharedDamageAccumulator = 0; // damage that nobody's team did, not yet shared out
    std::vector<TeamData> m_TeamData;    // in the order of the teams
    std::vector<TeamData*> m_Wearing;    // kept, so that healing allocates nothing
    Event<ControlPoint&, const EntityHealthDamageSource&> m_OnControlValuesChangedEvent;
    Event<ControlPoint&, float, const EntityHealthDamageSource&, Team*, Team*> m_OnControlChangedEvent;
};

class ControlPointManager final : public GroupObjectiveManager<ControlPointManager, ControlPoint> {
public:
    static constexpr Main<&ControlPointManager::count> controlPointCountMain{};
    static constexpr Main<&ControlPointManager::Register> RegisterControlPointMain{};
    static constexpr Main<&ControlPointManager::Unregister> UnregisterControlPointMain{};
    static constexpr Main<&ControlPointManager::GetByIndex> GetControlPointByIndexMain{};
    static constexpr Main<&ControlPointManager::GetById> GetControlPointByIdMain{};
    static constexpr Main<&ControlPointManager::GetByUnitGroup> GetControlPointByUnitGroupMain{};
    static constexpr Main<&ControlPointManager::GetByUnitGroupId> GetControlPointByUnitGroupIdMain{};
};

} // namespace game
