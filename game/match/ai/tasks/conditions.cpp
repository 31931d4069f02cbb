// The questions that a bot's tree asks about the world around its aircraft.
#include "engine/random/random.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/ground_attack_utils.h"
#include "game/match/ai/tasks/task_bases.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/unit.h"

namespace game {

using namespace AircraftAIUtils;

// Calls for each aircraft that lives and flies against this one, in the order in which they came.
template <class F>
static void ForEnemies(const Aircraft* i_Own, F i_Call) {
    // The count is read once and the loop cannot be left early, so the callback must not change
    // the list and has to skip the rest by itself once it has its answer.
    for (int i = 0, count = AircraftManager::aircraftCountMain(); i < count; ++i) {
        Aircraft* other = AircraftManager::GetAircraftMain(i);
        if (AreOpponents(other, i_Own) && IsAlive(other)) i_Call(*other);
    }
}

class CheckForBoundsData final : public SettingsAsset {
public:
    // Below 1 the condition holds a little before the bounds are reached, which leaves room to
    // turn.
    float tolerance = 0.95f; // of the way to the bounds
    void Visit(Fields& v) override { v("tolerance", tolerance); }
};
class CheckForBounds final : public ConditionalBase<CheckForBoundsData> { // holds outside
    // Works without its data too, with the bounds themselves as the limit; the other conditions
    // that have data fail without it.
    bool OnConditionalUpdate() override { return IsOutOfBounds(&ownTransform(), data ? data->tolerance : 1); }
};

class CheckForEnemyData final : public SettingsAsset {
public:
    float angle = 5; // degrees: the cone of his guns, and of the own ones
    void Visit(Fields& v) override { v("angle", angle); }
};
// Somebody shoots at it, and it cannot shoot back.
class CheckForEnemy final : public ConditionalBase<CheckForEnemyData> {
public:
    SharedVariable<Ref<Transform>> enemy{this};
    void Visit(Fields& v) override {
        ConditionalBase::Visit(v);
        v("enemy", enemy);
    }

private:
    // Writes the shooter into the shared variable for the tasks that follow, and clears it when
    // there is none, so that no old enemy stays behind.
    bool OnConditionalUpdate() override {
        Transform* found = nullptr;
        if (data)
            ForEnemies(own().aircraft, [&](Aircraft& i_Other) {
                // The first match in the order of the aircraft list wins, not the nearest one;
                // after it the other calls return here.
                if (found || !IsFiring(i_Other.gunsComponent())) return;
                const Vector3& position = i_Other.transform().position();
                // His reach is taken with 0.9 and the own one with 1.2. At the edge this leans
                // towards being able to shoot back, so the condition holds only in a clear case.
                if (IsInFiringRange(i_Other.gunsComponent(), ownTransform().position(), data->angle, 0.9f) &&
                    !IsInFiringRange(own().guns, position, data->angle, 1.2f))
                    found = &i_Other.transform();
            });
        enemy.Set(found);
        return found != nullptr;
    }
};

class CheckForTargetData final : public SettingsAsset {
public:
    // One step of the search: everything out to this distance, within a cone of this angle both
    // sideways and up and down.
    struct Ring {
        float distance = 0, coneAngleDeg = 0;
        void Visit(Fields& v) {
            v("distance", distance);
            v("coneAngle", coneAngleDeg);
        }
    };
    float minDistance = 200, maxDistance = 1200, angleY = 120, angleX = 60; // of the cone ahead
    bool bUseNewBehavior = false;                                           // rings, and one of those found by chance
    // Rings leave out whoever is nearer than the first value, and the search after them whoever is
    // not farther than the second. With 300 and 750, an enemy at 500 m is found only if he is in
    // the cone of a ring.
    float safeDistance = 300, fallbackMinDistance = 750;
    // Searched in the order of the asset. They should run from near to far, because each one
    // begins where the one before it ended.
    std::vector<Ring> rings;
    void Visit(Fields& v) override {
        v("minDistance", minDistance);
        v("maxDistance", maxDistance);
        v("angleY", angleY);
        v("angleX", angleX);
        v("useNewBehavior", bUseNewBehavior);
        v("safeDistance", safeDistance);
        v("fallbackMinDistance", fallbackMinDistance);
        v("rings", rings);
    }
    void OnLoaded() override {
        // Brings values from the asset into range: a distance of -50 becomes 0, an angle of 270
        // becomes 180.
        for (Ring& ring : rings) ring = {std::max(ring.distance, 0.f), Clamp(ring.coneAngleDeg, -180, 180)};
    }
};
// An enemy aircraft to attack: the nearest in sight, or any within the first ring that has one. With rings it draws anew
// whenever it is asked, so it should not interrupt anything then.
class CheckForTarget final : public ConditionalBase<CheckForTargetData> {
public:
    SharedVariable<Ref<Transform>> target{this};
    void Visit(Fields& v) override {
        ConditionalBase::Visit(v);
        v("target", target);
    }

private:
    bool OnConditionalUpdate() override {
        // Both searches read the data without a check of their own, so this test for null has to
        // come before them.
        Aircraft* found = !data ? nullptr : data->bUseNewBehavior ? ComputeTargetNew() : ComputeTarget();
        target.Set(found ? &found->transform() : nullptr);
        return found != nullptr;
    }
    // Goes through all enemies and keeps the nearest one that is within the distances and the cone
    // ahead.
    Aircraft* ComputeTarget() const {
        Aircraft* nearest = nullptr;
        float best = std::numeric_limits<float>::max();
        ForEnemies(own().aircraft, [&](Aircraft& i_Other) {
            const Vector3& position = i_Other.transform().position();
            float distance = ComputeDistance(position, ownTransform().position());
            // The cheap comparison comes first and spares the test of sight for those farther
            // away. At equal distance the later one replaces the earlier.
            if (distance > best ||
                !IsInSight(&ownTransform(), position, data->minDistance, data->maxDistance, data->angleY, data->angleX))
                return;
            best = distance;
            nearest = &i_Other;
        });
        return nearest;
    }
    // Goes outwards ring by ring and draws by chance among all enemies of the first ring that
    // holds one. If no ring does, it takes the nearest beyond the fallback distance.
    Aircraft* ComputeTargetNew() {
        m_PossibleTargets.clear();
        float inner = data->safeDistance;
        for (const auto& ring : data->rings) {
            ForEnemies(own().aircraft, [&](Aircraft& i_Other) {
                const Vector3& position = i_Other.transform().position();
                // With a safe distance of 300 and rings of 800 and 1500, the first pass looks from
                // 300 to 800 and the second from 800 to 1500.
                if (IsBetween(position, ownTransform().position(), data->safeDistance, ring.distance) &&
                    IsInSight(&ownTransform(), position, inner, ring.distance, ring.coneAngleDeg, ring.coneAngleDeg))
                    m_PossibleTargets.push_back(&i_Other);
            });
            // The drawn number is used as an index as it is, which relies on the upper bound being
            // left out.
            if (!m_PossibleTargets.empty())
                return m_PossibleTargets[size_t(Random::Shared().Range(0, int32_t(m_PossibleTargets.size())))];
            // A ring shorter than the safe distance must not pull the inner edge below it.
            inner = std::max(data->safeDistance, ring.distance);
        }
        Aircraft* nearest = nullptr; // in any direction
        float best = std::numeric_limits<float>::max();
        ForEnemies(own().aircraft, [&](Aircraft& i_Other) {
            float distance = ComputeDistance(i_Other.transform().position(), ownTransform().position());
            // Here the earlier one stays at equal distance, unlike in ComputeTarget.
            if (distance <= data->fallbackMinDistance || distance >= best) return;
            best = distance;
            nearest = &i_Other;
        });
        return nearest;
    }
    // Holds plain pointers that are good only during one search; it is cleared before it is filled
    // again, and nothing else reads it.
    std::vector<Aircraft*> m_PossibleTargets; // kept for the next search
};

class CheckOnRadarData final : public SettingsAsset {
public:
    float minDistance = 300, range = 3000;
    void Visit(Fields& v) override {
        v("minDistance", minDistance);
        v("range", range);
    }
};
// Gives only a yes or no and stores no target, so a task that needs the aircraft itself has to
// search for it.
class CheckOnRadar final : public ConditionalBase<CheckOnRadarData> { // an enemy aircraft, in any direction
    bool OnConditionalUpdate() override {
        bool bFound = false;
        if (data)
            ForEnemies(own().aircraft, [&](Aircraft& i_Other) {
                // Once one is found, the others are no longer measured.
                bFound = bFound || IsBetween(i_Other.transform().position(), ownTransform().position(),
                                             data->minDistance, data->range);
            });
        return bFound;
    }
};

struct UnitSearchData : SettingsAsset {
    float altitudeThreshold = 400; // m above the sea: lower, it looks for none
    // By default there is no upper limit; the derived data classes set their own distances.
    float minDistance = 0, maxDistance = std::numeric_limits<float>::max();
    void Visit(Fields& v) override {
        v("altitudeThreshold", altitudeThreshold);
        v("minDistance", minDistance);
        v("maxDistance", maxDistance);
    }
};
// The common part of the searches for units: it checks data and altitude, asks the derived class
// for a unit and publishes the result. The base depends on Data, so its members have to be reached
// through this.
template <class Data>
class UnitSearch : public ConditionalBase<Data> {
public:
    SharedVariable<Ref<Transform>> target{this};
    void Visit(Fields& v) override {
        ConditionalBase<Data>::Visit(v);
        v("target", target);
    }

protected:
    // Called only when data is there, so overrides may read it unchecked. What they leave in
    // o_Unit counts only if they return true.
    virtual bool SelectTargetUnit(Unit*& o_Unit) const = 0;

private:
    bool OnConditionalUpdate() override {
        Unit* found = nullptr;
        bool bLooks = this->data && ComputeAltitude(this->own().aircraft) >= this->data->altitudeThreshold;
        // A search that fails may still have written to found, hence the reset.
        if (!bLooks || !SelectTargetUnit(found)) found = nullptr;
        target.Set(found ? &found->transform() : nullptr);
        return found != nullptr;
    }
};

class CheckForObjectiveData final : public UnitSearchData {
public:
    float nosediveAltitude = 0.5f, nosediveAngle = 30; // share of the greatest altitude, degrees
    // These fields belong to the base, so their defaults can only be changed in the constructor.
    CheckForObjectiveData() {
        minDistance = 300;
        maxDistance = 2400;
    }
    void Visit(Fields& v) override {
        UnitSearchData::Visit(v);
        v("nosediveAltitude", nosediveAltitude);
        v("nosediveAngle", nosediveAngle);
    }
};
class CheckForObjective final : public UnitSearch<CheckForObjectiveData> { // a unit that it can dive on
    bool SelectTargetUnit(Unit*& o_Unit) const override {
        return FindNearestUnit(own().aircraft, data->minDistance, data->maxDistance, data->nosediveAltitude,
                               data->nosediveAngle, o_Unit);
    }
};
class CheckForUnitData final : public UnitSearchData {
public:
    // Nearer units are left out, since there must be room to turn towards them. The upper limit
    // stays open.
    CheckForUnitData() { minDistance = 2000; }
};
class CheckForUnit final : public UnitSearch<CheckForUnitData> { // one that it can turn towards, with something to drop
    bool SelectTargetUnit(Unit*& o_Unit) const override {
        // Looks for armaments first, so that no search is made with nothing to drop.
        return own().armaments && own().armaments->armamentCount() > 0 &&
               FindNearestUnit(own().aircraft, data->minDistance, data->maxDistance, o_Unit);
    }
};
class HasArmaments final : public ConditionalTask {
    bool OnConditionalUpdate() override { return own().armaments && own().armaments->armamentCount() > 0; }
};

class HasValidActionSelected final : public ConditionalTask { // the team wants something
public:
    SharedVariable<int32_t> selectedAction{this};
    void Visit(Fields& v) override {
        ConditionalTask::Visit(v);
        v("selectedAction", selectedAction);
    }

private:
    // Compared as numbers: None and whatever lies below it count as no wish.
    bool OnConditionalUpdate() override { return selectedAction.Get() > int32_t(AircraftAction::None); }
};

class HasValidTarget : public ConditionalTask { // it is there and lives
public:
    SharedVariable<Ref<Transform>> target{this};
    void Visit(Fields& v) override {
        ConditionalTask::Visit(v);
        v("target", target);
    }

private:
    // The variable may be empty, as the searches above set it to null when they find nothing, so
    // that is tested before the object is asked for.
    bool OnConditionalUpdate() override { return target.Get() && IsAlive(&target.Get()->object()); }
};
// The same test under a second name; this is why the base is not final.
class HasValidGroundTarget final : public HasValidTarget {};

class IsBomber final : public ConditionalTask {
    // The namespace is needed: inside this class the bare name would mean the class itself and not
    // the function.
    bool OnConditionalUpdate() override { return AircraftAIUtils::IsBomber(own().aircraft); }
};
class IsFighter final : public ConditionalTask {
    bool OnConditionalUpdate() override { return AircraftAIUtils::IsFighter(own().aircraft); }
};

} // namespace game

// Nothing else here names these instances, so they are requested explicitly. A new condition and
// its data need a line each; the shared bases UnitSearch and UnitSearchData have none.
template struct engine::Class<game::CheckForBoundsData>;
template struct engine::Class<game::CheckForBounds>;
template struct engine::Class<game::CheckForEnemyData>;
template struct engine::Class<game::CheckForEnemy>;
template struct engine::Class<game::CheckForTargetData>;
template struct engine::Class<game::CheckForTarget>;
template struct engine::Class<game::CheckOnRadarData>;
template struct engine::Class<game::CheckOnRadar>;
template struct engine::Class<game::CheckForObjectiveData>;
template struct engine::Class<game::CheckForObjective>;
template struct engine::Class<game::CheckForUnitData>;
template struct engine::Class<game::CheckForUnit>;
template struct engine::Class<game::HasArmaments>;
template struct engine::Class<game::HasValidActionSelected>;
template struct engine::Class<game::HasValidTarget>;
template struct engine::Class<game::HasValidGroundTarget>;
template struct engine::Class<game::IsBomber>;
template struct engine::Class<game::IsFighter>;
