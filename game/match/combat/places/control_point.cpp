/*
 * Decides which team holds a point by the damage done to its units. A hit raises the value of the
 * attacking team, healing lowers the values of the attackers, and damage without a team is shared
 * among those who don't hold the point. The master sends hits together with its state, and it
 * alone decides on a change of control; regeneration is counted on each machine by itself. A
 * change of control then clears the values, gives the units to the new team and respawns them.
 * Without a network object the same steps run directly.
 */
#include "game/match/combat/places/control_point.h"

#include "engine/objects/fields.h"
#include "game/match/combat/damage/damage_batches.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/damage/health_effects.h"
#include "game/match/combat/places/unit.h"

#include <cmath>
#include <limits>

namespace game {

using EventId = NetworkObjectEventId;

// --- Who it is

void ControlPoint::NetworkAwake(const NetworkValues& i_Params) {
    // A second call would add the teams twice. Without spawn data the point still gets its teams
    // and finishes waking.
    if (bAwake()) return;
    if (auto data = i_Params.empty() ? nullptr : i_Params[0].GetIf<std::shared_ptr<ControlPointSpawnData>>())
        Awake(data->controlPointId, data->controlPointName, data->referenceUnitGroupId);
    // Teams without a name get no entry; their damage goes to the shared accumulator instead.
    for (int i = 0; i < TeamManager::teamCountMain(); ++i)
        if (const Team* team = TeamManager::GetTeamByIndexMain(i); !team->teamName().empty())
            m_TeamData.emplace_back(team->teamName());
    EndAwake();
}
void ControlPoint::Register(bool i_bRegister) {
    i_bRegister ? ControlPointManager::RegisterControlPointMain(this)
                : ControlPointManager::UnregisterControlPointMain(this);
}
void ControlPoint::OnEnabled() {
    GroupObjective::OnEnabled();
    if (!networkObject()) return;
    networkObject()->RegisterOnEvent(this, &ControlPoint::OnControlChanged, EventId::CONTROL_CHANGED);
    networkObject()->RegisterOnEvent(this, &ControlPoint::OnControlValuesChanged, EventId::CONTROL_VALUES_CHANGED);
}
void ControlPoint::OnDisabled() {
    if (networkObject()) {
        networkObject()->UnregisterFromEvent(this, &ControlPoint::OnControlValuesChanged,
                                             EventId::CONTROL_VALUES_CHANGED);
        networkObject()->UnregisterFromEvent(this, &ControlPoint::OnControlChanged, EventId::CONTROL_CHANGED);
    }
    GroupObjective::OnDisabled();
}
const ControlPoint::TeamData* ControlPoint::GetTeamDataByTeamName(std::string_view i_TeamName) const {
    for (const TeamData& data : m_TeamData)
        if (data.teamName() == i_TeamName) return &data;
    return nullptr;
}

// --- Hits and healing

void ControlPoint::OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                 const EntityDamagedEventParams& i_Params) {
    // Units heal in every step, whole ones too: those end here.
    if (!referenceUnitGroup() || std::fabs(i_Params.prevEntityHealth - i_Params.currEntityHealth) <= c_Tiny) return;
    // Regeneration is applied on the spot and never sent. For a hit, the state is extracted before
    // the hit is counted, so a receiver starts from the master's numbers and adds the same damage
    // to them.
    if (i_Params.damageType == DamageType::HealthRegen)
        ControlValuesChanged(&i_Health, i_Source, i_Params);
    else if (!Network::bIsMaster())
        return;
    else if (networkObject())
        networkObject()->FireEvent(
            EventId::CONTROL_VALUES_CHANGED,
            {Network::serverTime(), std::make_shared<State>(ExtractState()),
             int32_t(NetworkObject::GetId(&i_Health.object())), std::make_shared<EntityHealthDamageSource>(i_Source),
             std::make_shared<EntityDamagedEventParams>(i_Params)});
    else
        ControlValuesChanged(&i_Health, i_Source, i_Params);
}
void ControlPoint::OnControlValuesChanged(const NetworkObjectEvent& i_Event) {
    // The indices follow the order in FireEvent: 0 time, 1 state, 2 unit id, 3 source, 4 damage.
    const auto state = i_Event.Get<std::shared_ptr<State>>(1);
    const auto source = i_Event.Get<std::shared_ptr<EntityHealthDamageSource>>(3);
    const auto params = i_Event.Get<std::shared_ptr<EntityDamagedEventParams>>(4);
    // The state goes first, because the hit is added on top of it. It also takes effect if the
    // unit can't be found here, though the hit itself is then dropped.
    ApplyState(state ? *state : State());
    ControlValuesChanged(NetworkObject::FindType<EntityHealth>(i_Event.Get<int32_t>(2)),
                         source ? *source : EntityHealthDamageSource(), params ? *params : EntityDamagedEventParams());
}

void ControlPoint::ControlValuesChanged(EntityHealth* i_Health, const EntityHealthDamageSource& i_Source,
                                        const EntityDamagedEventParams& i_Params) {
    const float damage = i_Params.prevEntityHealth - i_Params.currEntityHealth;
    if (!i_Health || !referenceUnitGroup() || std::fabs(damage) <= c_Tiny) return;
    bool bChanged = false;
    const Team* team = i_Source.GetTeam();
    // Damage is positive for a loss: from 40 to 55 health it is -15, and the heal accumulator
    // grows by 15. Damage of a named team goes straight to its value, and a name without an entry
    // changes nothing.
    if (damage < 0)
        m_SharedHealAccumulator -= damage;
    else if (!team || team->teamName().empty())
        m_SharedDamageAccumulator += damage;
    else if (TeamData* data = FindTeamData(team->teamName())) {
        data->SetTeamValue(data->teamValue() + damage);
        bChanged = true;
    }
    // ProcessAccumulators must stand on the left: behind a true bChanged it would be skipped and
    // the accumulators left unshared.
    if (ProcessAccumulators() || bChanged) m_OnControlValuesChangedEvent.Raise(*this, i_Source);
    if (!Network::bIsMaster() || FindNextController() == controllerName()) return;
    // The callback keeps a Ref and its own copy of the source, and asks again who comes next,
    // since the point may be gone or the values may have moved by the time it runs.
    EntityHealthNetworkHelper::WhenAllAreStruck([point = Ref<ControlPoint>(this), i_Source] {
        const std::string next = point ? point->FindNextController() : "";
        if (point && next != point->controllerName()) point->SendControlChanged(next, i_Source);
    });
}

// Both results are stored before they are joined, so that damage is shared even if healing already
// changed something. What is left above c_Tiny waits for the next call.
bool ControlPoint::ProcessAccumulators() {
    const bool bHealed = ShareHeal();
    const bool bDamaged = ShareDamage();
    if (m_SharedHealAccumulator <= c_Tiny) m_SharedHealAccumulator = 0;
    if (m_SharedDamageAccumulator <= c_Tiny) m_SharedDamageAccumulator = 0;
    return bHealed || bDamaged;
}
// All attackers lose alike, until the weakest of them has nothing left; the rest is shared among the others.
bool ControlPoint::ShareHeal() {
    if (m_SharedHealAccumulator <= c_Tiny) return false;
    // The pointers refer to entries of m_TeamData, which must not grow or shrink while they are in
    // use.
    m_Wearing.clear();
    float least = std::numeric_limits<float>::max();
    for (TeamData& data : m_TeamData)
        if (data.teamValue() > c_Tiny && data.teamName() != controllerName()) {
            m_Wearing.push_back(&data);
            least = std::min(least, data.teamValue());
        }
    bool bChanged = false;
    while (!m_Wearing.empty() && m_SharedHealAccumulator > c_Tiny) {
        // With 50 to heal and attackers at 10 and 30, the first round takes 10 from both and
        // leaves 30. The second takes 20 from the one that remains, and 10 stay in the
        // accumulator.
        const float count = float(m_Wearing.size()), share = Clamp(m_SharedHealAccumulator / count, 0, least);
        if (share <= c_Tiny) break;
        m_SharedHealAccumulator = std::max(m_SharedHealAccumulator - share * count, 0.f);
        least = std::numeric_limits<float>::max();
        // Backwards, so that erasing an entry doesn't move those still to be visited.
        for (size_t i = m_Wearing.size(); i-- > 0;) {
            m_Wearing[i]->SetTeamValue(m_Wearing[i]->teamValue() - share);
            // The test for exactly 0 works because a share that is capped by the weakest equals
            // its value, and a number minus itself is 0.
            if (m_Wearing[i]->teamValue() == 0)
                m_Wearing.erase(m_Wearing.begin() + ptrdiff_t(i));
            else
                least = std::min(least, m_Wearing[i]->teamValue());
        }
        bChanged = true;
    }
    return bChanged;
}
bool ControlPoint::ShareDamage() {
    // The holder gets no part: 30 damage with three teams gives 15 to each of the two others, or
    // 10 to all three while nobody holds the point. With nobody to take it, the damage stays in
    // the accumulator.
    const int count = teamDataCount() - (m_ReferenceTeam ? 1 : 0);
    if (m_SharedDamageAccumulator <= c_Tiny || count <= 0) return false;
    const float share = m_SharedDamageAccumulator / float(count);
    m_SharedDamageAccumulator -= share * float(count);
    for (TeamData& data : m_TeamData)
        if (data.teamName() != controllerName()) data.SetTeamValue(data.teamValue() + share);
    return true;
}

// --- Who holds it

// The strongest that does not hold it, of those that have come so far; the earlier one of equals.
const ControlPoint::TeamData* ControlPoint::FindStrongest(float i_LeastValue) const {
    // A team that misses the least value by no more than c_Tiny still counts, which absorbs
    // rounding from the shared parts.
    const TeamData* strongest = nullptr;
    for (const TeamData& data : m_TeamData)
        if (data.teamName() != controllerName() && i_LeastValue - data.teamValue() <= c_Tiny &&
            (!strongest || data.teamValue() > strongest->teamValue()))
            strongest = &data;
    return strongest;
}
std::string ControlPoint::FindNextController() const {
    float total, current;
    ComputeTotalAndCurrentHealth(total, current);
    // Half of the total health is enough only while nobody holds the point: with 400 in total, 200
    // damage takes it. A held point has to lose all its units' health first.
    const TeamData* next = m_ReferenceTeam ? nullptr : FindStrongest(total / 2);
    // Ruins neither heal nor can be hit: somebody must take them, or the point is lost for the whole match.
    if (!next && current <= c_Tiny) next = FindStrongest(0);
    // The present holder's name means that nothing changes; callers compare against it.
    return next ? next->teamName() : controllerName();
}
void ControlPoint::ChangeControl(const std::string& i_TargetTeamName) {
    if (Network::bIsMaster()) SendControlChanged(i_TargetTeamName, {});
}
void ControlPoint::SendControlChanged(const std::string& i_TeamName, const EntityHealthDamageSource& i_Source) {
    if (networkObject())
        networkObject()->FireEvent(EventId::CONTROL_CHANGED, {Network::serverTime(), i_TeamName,
                                                              std::make_shared<EntityHealthDamageSource>(i_Source)});
    else
        ControlChanged(Network::serverTime(), i_TeamName, i_Source);
}
void ControlPoint::OnControlChanged(const NetworkObjectEvent& i_Event) {
    const auto source = i_Event.Get<std::shared_ptr<EntityHealthDamageSource>>(2);
    ControlChanged(i_Event.Get<float>(0, -1), i_Event.Get<std::string>(1),
                   source ? *source : EntityHealthDamageSource());
}
void ControlPoint::ControlChanged(float i_Timestamp, const std::string& i_TeamName,
                                  const EntityHealthDamageSource& i_Source) {
    // A repeated event for the same team ends here, so it neither counts another conquest nor
    // respawns the units again.
    if (i_TeamName == controllerName()) return;
    for (TeamData& data : m_TeamData) {
        if (data.teamName() == i_TeamName) data.SetNumConquests(data.numConquests() + 1);
        data.SetTeamValue(0);
    }
    m_SharedHealAccumulator = m_SharedDamageAccumulator = 0;
    // Kept before the team is replaced, because the listeners are told both the old and the new
    // one.
    Team* previous = m_ReferenceTeam.get();
    m_ReferenceTeam = TeamManager::GetTeamByNameMain(i_TeamName);
    if (const UnitGroup* group = referenceUnitGroup()) {
        // This has to come before the respawn, since it asks who is still alive under the previous
        // holder.
        group->ForAll([](Unit& unit) { // who still stood there leaves with a bang
            auto* effects = unit.GetComponent<EntityHealthEffects>();
            if (effects && unit.entityHealth() && unit.entityHealth()->bIsAlive()) effects->ForceEffects();
        });
        // The units change sides before they respawn, so they come back as those of the new team.
        SetTeamOfUnits(i_TeamName);
        group->ForAll([](Unit& unit) {
            if (unit.entityHealth()) unit.entityHealth()->Respawn(true);
        });
    }
    m_OnControlChangedEvent.Raise(*this, i_Timestamp, i_Source, previous, m_ReferenceTeam.get());
}

// Only damage from i_Team is predicted. On a held point no unit may have health left; on a free
// one the team's value plus the predicted damage must exceed half of the total. With 400 in total,
// a value of 150 and 60 predicted, 210 is enough.
bool ControlPoint::WillBeConqueredBy(const Team* i_Team, const std::vector<PredictDamageInput>& i_Inputs) const {
    if (!i_Team || m_ReferenceTeam == i_Team || !referenceUnitGroup()) return false;
    const std::vector<Prediction> units = Predict(i_Inputs, [=](const Team* source) { return source == i_Team; });
    if (m_ReferenceTeam)
        return std::none_of(units.begin(), units.end(), [](const Prediction& unit) { return unit.left > c_Tiny; });
    const TeamData* data = GetTeamDataByTeam(i_Team);
    float total, current, value = data ? data->teamValue() : 0;
    ComputeTotalAndCurrentHealth(total, current);
    for (const Prediction& unit : units) value += unit.now - unit.left;
    return data && total < 2 * value;
}

// --- What travels

ControlPoint::State ControlPoint::ExtractState() const {
    State state;
    state.bHasReferenceUnitGroup = referenceUnitGroup() != nullptr;
    state.referenceGroupId = referenceUnitGroup() ? referenceUnitGroup()->groupId() : -1;
    state.bHasReferenceTeam = bool(m_ReferenceTeam);
    state.referenceTeamName = controllerName();
    state.sharedHealAccumulator = m_SharedHealAccumulator;
    state.sharedDamageAccumulator = m_SharedDamageAccumulator;
    for (const TeamData& data : m_TeamData) state.teamDataStates.push_back(data.ExtractState());
    return state;
}
// Teams are matched by name: one that is unknown here is skipped, and one that the state leaves
// out keeps its value. No event is raised, so that is left to the caller.
void ControlPoint::ApplyState(const State& i_State) {
    SetReferenceUnitGroup(i_State.bHasReferenceUnitGroup ? UnitManager::GetUnitGroupByIdMain(i_State.referenceGroupId)
                                                         : nullptr);
    m_ReferenceTeam = i_State.bHasReferenceTeam ? TeamManager::GetTeamByNameMain(i_State.referenceTeamName) : nullptr;
    m_SharedHealAccumulator = i_State.sharedHealAccumulator;
    m_SharedDamageAccumulator = i_State.sharedDamageAccumulator;
    for (const TeamDataState& state : i_State.teamDataStates)
        if (TeamData* data = FindTeamData(state.teamName)) data->ApplyState(state);
}
// FullSync_ApplyData reads by position, so both have to keep the same order: references, healing,
// damage, the number of teams, then a name and a value for each.
void ControlPoint::FullSync_ExtractData(ResyncableDataWriter& w) const {
    ExtractReferences(w);
    w.WriteParam(m_SharedHealAccumulator);
    w.WriteParam(m_SharedDamageAccumulator);
    w.WriteParam(int32_t(teamDataCount()));
    for (const TeamData& data : m_TeamData) {
        w.WriteParam(data.teamName());
        w.WriteParam(data.teamValue());
    }
}
void ControlPoint::FullSync_ApplyData(ResyncableDataReader& r) {
    ApplyReferences(r);
    m_SharedHealAccumulator = r.ReadNextParam<float>();
    m_SharedDamageAccumulator = r.ReadNextParam<float>();
    // Unlike ApplyState, this rebuilds the list from the data, so pointers to the old entries are
    // no longer valid. A negative count leaves it empty.
    m_TeamData.clear();
    const int most = r.data() ? r.data()->paramsCount() : 0; // no more than there can be
    for (int count = std::min(r.ReadNextParam<int32_t>(), most); count > 0; --count) {
        TeamData& data = m_TeamData.emplace_back(r.ReadNextParam<std::string>());
        data.SetTeamValue(r.ReadNextParam<float>());
    }
    // Raised once at the end, when the listeners can see the complete values.
    m_OnControlValuesChangedEvent.Raise(*this, {});
}

} // namespace game

// These stand outside the namespace because an engine template can't be explicitly instantiated
// from within game.
template struct engine::Class<game::ControlPoint>;
template struct engine::Class<game::ControlPointManager>;
