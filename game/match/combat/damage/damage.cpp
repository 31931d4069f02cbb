/*
 * Finds the entity and part behind a collider, packs a hit into a damage record, and traces its
 * source back to an object or a team. Damages and snapshots share one part search, in which an
 * empty part id matches nothing. A source holds ids rather than pointers, so its object and team
 * are looked up anew on each request and may come back null.
 */
#include "game/match/combat/damage/damage.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_object.h"

template struct engine::NetworkRecordType<game::EntityDamagedEventParams>;
template struct engine::NetworkRecordType<game::EntityHealthDamage>;
template struct engine::NetworkRecordType<game::EntityHealthDamageSource>;
template struct engine::NetworkRecordType<game::EntityStateSnapshot>;

namespace game {

// Returns the first match, or null. The pointer leads into the list itself, so it holds only until
// that list grows or shrinks. An empty id isn't found even if an entry carries one, because it
// means the entity as a whole and not a part.
template <class List>
static auto* FindPart(List& i_List, std::string_view i_PartId) {
    auto at = i_PartId.empty()
                  ? i_List.end()
                  : std::find_if(i_List.begin(), i_List.end(), [&](const auto& e) { return e.partId == i_PartId; });
    return at == i_List.end() ? nullptr : &*at;
}

int EntityHealthDamage::FindEntryIndexByPartId(std::string_view i_PartId) const {
    auto* found = FindPart(entries, i_PartId);
    return found ? int(found - entries.data()) : -1;
}
void EntityHealthDamage::AddOrUpdateEntry(const EntityHealthDamageEntry& i_Entry) {
    // The copy lets i_Entry refer to an element of entries, which the erase would otherwise
    // overwrite or destroy.
    EntityHealthDamageEntry entry = i_Entry;
    // The new entry goes to the end and not to the old position, so replacing entries[0] can
    // change what damageType() returns. An entry without a part id replaces nothing and is
    // appended.
    if (int at = FindEntryIndexByPartId(entry.partId); at >= 0) entries.erase(entries.begin() + at);
    entries.push_back(std::move(entry));
}

// Fills in as much as the object offers: null gives an empty source, an object without an entity
// gives its network id alone, and an aircraft adds its player and role.
EntityHealthDamageSource EntityHealthDamageSource::Of(SceneObject* i_Owner) {
    EntityHealthDamageSource source;
    if (!i_Owner) return source;
    source.sourceNetworkObjectId = NetworkObject::GetId(i_Owner);
    const IEntity* entity = i_Owner->GetComponent<IEntity>();
    if (!entity) return source;
    source.sourceEntityCategory = entity->entityCategory();
    source.sourceEntityId = entity->entityId();
    if (auto* aircraft = dynamic_cast<const IEntityAircraft*>(entity)) {
        source.bValidSourcePlayerId = true;
        source.sourcePlayerId = aircraft->ownerPlayerId();
        source.sourceAircraftEntityRole = aircraft->entityRole();
    }
    return source;
}
bool EntityHealthDamageSource::IsNull() const {
    // sourcePlayerId isn't compared, because it has no meaning while bValidSourcePlayerId is
    // false.
    return !bValidSourcePlayerId && sourceNetworkObjectId == 0 && sourceEntityCategory == IEntity::Category::Unknown &&
           sourceEntityId.empty() && sourceAircraftEntityRole == IEntityAircraft::Role::Unknown;
}
SceneObject* EntityHealthDamageSource::GetSourceGo() const {
    return NetworkObject::IsValidNetworkObjectId(sourceNetworkObjectId) ? NetworkObject::FindGo(sourceNetworkObjectId)
                                                                        : nullptr;
}
Team* EntityHealthDamageSource::GetPlayerIdTeam() const {
    Competitor* competitor = bValidSourcePlayerId ? TeamManager::GetCompetitorByPlayerIdMain(sourcePlayerId) : nullptr;
    return competitor ? competitor->team() : nullptr;
}
Team* EntityHealthDamageSource::GetTeam() const {
    // Asking the player first finds the team even when the source object no longer exists.
    if (Team* team = GetPlayerIdTeam()) return team;
    SceneObject* source = GetSourceGo();
    auto* component = source ? source->GetComponent<TeamComponent>() : nullptr;
    return component ? component->team() : nullptr;
}
std::string EntityHealthDamageSource::ToString() const {
    SceneObject* source = GetSourceGo();
    if (!source) return bValidSourcePlayerId ? sourcePlayerId : "Null source.";
    std::string text = fmt::format("{} [{}]", source->name(), sourceNetworkObjectId);
    return bValidSourcePlayerId ? text + " (" + sourcePlayerId + ")" : text;
}
void EntityHealthDamageSource::OnArrived() {
    // An id that fails the check becomes 0, the value that IsNull takes for no object.
    if (!NetworkObject::IsValidNetworkObjectId(sourceNetworkObjectId)) sourceNetworkObjectId = 0;
}

const EntityPartStateSnapshot* EntityStateSnapshot::FindPartState(std::string_view i_PartId) const {
    return FindPart(parts, i_PartId);
}
// A state with an empty part id matches no part and isn't appended either, so it is dropped.
void EntityStateSnapshot::UpdateOrAddPartState(const EntityPartStateSnapshot& i_State) {
    if (auto* known = FindPartState(i_State.partId))
        *known = i_State;
    else if (!i_State.partId.empty())
        parts.push_back(i_State);
}

bool EntityAircraftDamageModifier::OnCheck(const IEntity& i_Target) const {
    auto* aircraft = dynamic_cast<const IEntityAircraft*>(&i_Target);
    return aircraft && aircraft->entityRole() == role;
}
bool EntityUnitDamageModifier::OnCheck(const IEntity& i_Target) const {
    return dynamic_cast<const IEntityUnit*>(&i_Target) != nullptr;
}

EntityHealth* EntityHealthUtils::GetEntityHealth(const Collider* i_Collider) {
    return i_Collider ? i_Collider->object().top().GetComponent<EntityHealth>() : nullptr;
}
EntityHealth* EntityHealthUtils::GetEntityHealth(const Collider* i_Collider, std::string& o_PartId) {
    EntityHealth* health = GetEntityHealth(i_Collider);
    // The part id is overwritten in both cases. An empty one can mean no entity or no part, and
    // the returned pointer tells which.
    o_PartId = health ? health->GetPartIdFromCollider(i_Collider) : "";
    return health;
}
EntityHealthDamage EntityHealthUtils::BuildDamage(std::string i_PartId, float i_Damage, DamageType i_Type,
                                                  const Vector3& i_LocalPoint, const Vector3& i_LocalNormal) {
    EntityHealthDamage damage;
    damage.entries.push_back({std::move(i_PartId), i_Damage, i_Type, i_LocalPoint, i_LocalNormal});
    return damage;
}

} // namespace game
