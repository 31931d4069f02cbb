// These records describe a hit: who dealt it, which parts it struck, and the health that it met. These records travel
// with every damage, so that all peers compute the same from it.
//
//   EntityHealthDamage damage = EntityHealthUtils::BuildDamage("wing_left", 30, DamageType::Bullet, point, normal);
//   health->AddDamage(EntityHealthDamageSource::Of(aircraft), damage);
#pragma once

#include "engine/text/enum.h"
#include "engine/udp/wire_values.h"
#include "game/match/combat/entity_container.h"
#include "game/match/network/resyncable_data.h"

#include <string>
#include <vector>

namespace engine {
class Collider;
class SceneObject;
} // namespace engine

namespace game {

class EntityHealth;
class Team;

// These numbers travel in the records and give the positions in
// EntityStateSnapshot::damageReductions, so reordering them changes the meaning of both.
enum class DamageType : int32_t { Generic, Bullet, Bomb, Rocket, Torpedo, Flak, Collision, Water, HealthRegen };
// The last type, HealthRegen, is 8, which makes 9 with Generic at 0. A new type must raise this
// too.
inline constexpr int c_DamageTypeCount = 9;

// One strike on one part. Several of them make up an EntityHealthDamage.
struct EntityHealthDamageEntry {
    std::string partId; // empty: only the entity as a whole
    float damage = 0;
    DamageType damageType = DamageType::Generic;
    Vector3 localSpaceImpactPoint, localSpaceImpactNormal; // in the frame of the part's root
    void ScaleDamage(float i_Scale) { damage *= i_Scale; }

    // One template serves both writing and reading, with Self const or not, so the two can't
    // differ in the order of the fields. The other records here do the same.
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.partId, s.damage, s.damageType, s.localSpaceImpactPoint, s.localSpaceImpactNormal);
    }
};

struct EntityHealthDamage final : NetworkRecordOf<EntityHealthDamage> {
    static constexpr const char* c_TypeName = "Game.EntityHealthDamage";
    std::vector<EntityHealthDamageEntry> entries; // a part may be struck more than once

    // The first entry speaks for the whole damage, even if later entries have other types. Combine
    // appends, so it leaves this type as it was unless there were no entries before.
    DamageType damageType() const { return entries.empty() ? DamageType::Generic : entries[0].damageType; }
    int FindEntryIndexByPartId(std::string_view i_PartId) const;
    void AddOrUpdateEntry(const EntityHealthDamageEntry& i_Entry); // in place of the first one for the same part
    // Entries for the same part stay separate: 30 and 20 on one wing remain two entries and aren't
    // summed to 50. Taking i_Other by value also allows a damage to be combined with itself, as
    // the insert then doesn't read from the vector that it grows.
    void Combine(EntityHealthDamage i_Other) {
        entries.insert(entries.end(), i_Other.entries.begin(), i_Other.entries.end());
    }
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.entries);
    }
};

// Who dealt a damage, in ids that mean the same on all peers. sourcePlayerId counts only while
// bValidSourcePlayerId is set, and sourceEntityId must be read together with sourceEntityCategory,
// since aircraft and units share that field.
struct EntityHealthDamageSource final : NetworkRecordOf<EntityHealthDamageSource> {
    static constexpr const char* c_TypeName = "Game.EntityHealthDamageSource";
    int32_t sourceNetworkObjectId = 0;
    bool bValidSourcePlayerId = false;
    std::string sourcePlayerId;
    IEntity::Category sourceEntityCategory = IEntity::Category::Unknown;
    std::string sourceEntityId;
    IEntityAircraft::Role sourceAircraftEntityRole = IEntityAircraft::Role::Unknown;

    static EntityHealthDamageSource Of(SceneObject* i_Owner); // of the aircraft or unit on that object
    bool IsNull() const;
    // Null if the id isn't valid or no object is found for it, so callers must check.
    SceneObject* GetSourceGo() const;
    // Null without a valid player id, without a competitor for it, or if that competitor has no
    // team.
    Team* GetPlayerIdTeam() const;
    Team* GetTeam() const; // the player's, else the object's
    // Empty for any other category, so a unit's id can't be mistaken for an aircraft's.
    std::string GetSourceAircraftId() const {
        return sourceEntityCategory == IEntity::Category::Aircraft ? sourceEntityId : "";
    }
    std::string GetSourceUnitId() const {
        return sourceEntityCategory == IEntity::Category::Unit ? sourceEntityId : "";
    }
    std::string ToString() const;
    void OnArrived();
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.sourceNetworkObjectId, s.bValidSourcePlayerId);
        // The flag has to travel first, because the reader decides by it whether a player id
        // follows. Without one, sourcePlayerId keeps what it held before the read.
        if (s.bValidSourcePlayerId) w(s.sourcePlayerId);
        w(s.sourceEntityCategory);
        TravelIfAny(w, s.sourceEntityId);
        w(s.sourceAircraftEntityRole);
    }
};

struct EntityPartStateSnapshot {
    std::string partId;
    float currentHealth = 0;
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.partId, s.currentHealth);
    }
};

// An entity's health at one moment: whole, or only the parts that a damage strikes.
struct EntityStateSnapshot final : NetworkRecordOf<EntityStateSnapshot> {
    static constexpr const char* c_TypeName = "Game.EntityStateSnapshot";
    float damageScale = 0;
    std::vector<float> damageReductions; // by DamageType
    float currentHealth = 0, healthRegenCooldownTimer = 0;
    std::vector<EntityPartStateSnapshot> parts;

    const EntityPartStateSnapshot* FindPartState(std::string_view i_PartId) const;
    // The cast is allowed because this overload runs on a snapshot that isn't const. The pointer
    // leads into parts, so a later UpdateOrAddPartState that appends can leave it dangling.
    EntityPartStateSnapshot* FindPartState(std::string_view i_PartId) {
        return const_cast<EntityPartStateSnapshot*>(std::as_const(*this).FindPartState(i_PartId));
    }
    void UpdateOrAddPartState(const EntityPartStateSnapshot& i_State);
    template <class Wire, class Self> // in events, and in what somebody who joins late is told
    static void Travel(Wire& w, Self& s) {
        w(s.damageScale);
        w.LongList(s.damageReductions);
        w(s.currentHealth, s.healthRegenCooldownTimer, s.parts);
    }
};

// Negative damage heals: who counts what was taken asks for the clamped values.
struct EntityDamagedEventParams final : NetworkRecordOf<EntityDamagedEventParams> {
    static constexpr const char* c_TypeName = "Game.EntityDamagedEventParams";
    DamageType damageType = DamageType::Generic;
    // damage is the amount as given to the constructor, and may differ from the health really
    // lost, which follows from the previous and current values.
    float damage = 0, normalizedDamage = 0, prevEntityHealth = 0, currEntityHealth = 0, prevEntityHealthPercentage = 0,
          currEntityHealthPercentage = 0;
    EntityDamagedEventParams() = default;
    EntityDamagedEventParams(DamageType i_Type, float i_Damage, float i_NormalizedDamage, float i_PrevHealth,
                             float i_CurrHealth, float i_PrevPercentage, float i_CurrPercentage)
        : damageType(i_Type),
          damage(i_Damage),
          normalizedDamage(i_NormalizedDamage),
          prevEntityHealth(i_PrevHealth),
          currEntityHealth(i_CurrHealth),
          prevEntityHealthPercentage(i_PrevPercentage),
          currEntityHealthPercentage(i_CurrPercentage) {}
    // If a damage of 50 takes health from 20 to 0, this gives 20. If healing takes it from 40 to
    // 60, the difference of -20 becomes 0.
    float clampedDamage() const { return std::max(prevEntityHealth - currEntityHealth, 0.f); }
    float clampedNormalizedDamage() const {
        return std::max(prevEntityHealthPercentage - currEntityHealthPercentage, 0.f);
    }
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        // The clamped values aren't sent, as each side can work them out from the previous and
        // current ones.
        w(s.damageType, s.damage, s.normalizedDamage, s.prevEntityHealth, s.currEntityHealth,
          s.prevEntityHealthPercentage, s.currEntityHealthPercentage);
    }
};
// Unlike EntityDamagedEventParams, this is no network record and has no Travel.
struct EntityStateUpdatedEventParams {
    float currEntityHealth = 0, currEntityHealthPercentage = 0;
};
struct PartDamagedEventParams {
    DamageType damageType = DamageType::Generic;
    float damage = 0, normalizedDamage = 0, prevPartHealth = 0, currPartHealth = 0, prevPartHealthPercentage = 0,
          currPartHealthPercentage = 0;
    // In world space, whereas a damage entry holds its impact in the frame of the part's root, so
    // one must be transformed to get the other.
    Vector3 worldSpaceImpactPoint, worldSpaceImpactNormal;
};
struct PartStateUpdatedEventParams {
    float currPartHealth = 0, currPartHealthPercentage = 0;
};

// More damage, or less, against one kind of target.
class EntityDamageModifier {
public:
    virtual ~EntityDamageModifier() = default;
    // Check doesn't apply this factor; the caller does. Blast multiplies the factors of all
    // modifiers that match, so 1.5 and 2 give 3, and 1 changes nothing.
    float damageMultiplier = 1;
    IEntity::Category category() const { return m_Category; }
    // Null never matches. The category is compared first, so OnCheck sees only targets that report
    // the modifier's own category.
    bool Check(const IEntity* i_Target) const {
        return i_Target && i_Target->entityCategory() == m_Category && OnCheck(*i_Target);
    }

protected:
    EntityDamageModifier(IEntity::Category i_Category, float i_Multiplier)
        : damageMultiplier(i_Multiplier), m_Category(i_Category) {}
    virtual bool OnCheck(const IEntity& i_Target) const = 0;

private:
    // Set by the constructor and without a setter, so a modifier keeps to the kind of target that
    // its subclass chose.
    IEntity::Category m_Category;
};
// Matches aircraft whose role equals this one exactly. No role stands for all of them.
class EntityAircraftDamageModifier final : public EntityDamageModifier {
public:
    explicit EntityAircraftDamageModifier(IEntityAircraft::Role i_Role = {}, float i_Multiplier = 1)
        : EntityDamageModifier(IEntity::Category::Aircraft, i_Multiplier), role(i_Role) {}
    IEntityAircraft::Role role;

protected:
    bool OnCheck(const IEntity& i_Target) const override;
};
// Matches units of any kind, as there is nothing further to compare.
class EntityUnitDamageModifier final : public EntityDamageModifier {
public:
    explicit EntityUnitDamageModifier(float i_Multiplier = 1)
        : EntityDamageModifier(IEntity::Category::Unit, i_Multiplier) {}

protected:
    bool OnCheck(const IEntity& i_Target) const override;
};

namespace EntityHealthUtils {
EntityHealth* GetEntityHealth(const Collider* i_Collider); // on the top object of its hierarchy
EntityHealth* GetEntityHealth(const Collider* i_Collider, std::string& o_PartId);
// Makes a damage with a single entry. An empty part id aims it at the entity as a whole.
EntityHealthDamage BuildDamage(std::string i_PartId, float i_Damage, DamageType i_Type,
                               const Vector3& i_LocalPoint = {}, const Vector3& i_LocalNormal = {});
} // namespace EntityHealthUtils

} // namespace game
