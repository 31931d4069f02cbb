/*
 * Turns the events of an entity's health into what its damaged parts look like. DamageableParts
 * subscribes to the EntityHealth on its own object and hands a part's event to the part with that
 * id, while death and respawn go to all parts. A part works out from its health which level of its
 * chain to show and tells the effects of that level how much of it is left. Lasting effects hold
 * an instance from the effect library and give it back when their level is hidden. Init has to
 * come first, since it fills the effect lists that the later calls go through.
 */
#include "game/match/combat/damage/damageable_parts.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "engine/random/random.h"
#include "game/match/combat/damage/entity_health.h"

template struct engine::Class<game::DamageableParts>;
template struct engine::Class<game::DamageablePart>;
template struct engine::Class<game::DamageablePartLevel>;
template struct engine::Class<game::DamageablePartLevelEffectHandler>;
template struct engine::Class<game::DamageablePartLevelEffectSpawner>;
template struct engine::Class<game::DamageablePartLevelEffectSmoke>;
template struct engine::Class<game::DamageablePartLevelEffectSparks>;

namespace game {

// --- The parts of an entity

void DamageableParts::DamageablePartSetup::Visit(Fields& v) {
    v("id", id);
    v("part", part);
}
void DamageableParts::Visit(Fields& v) {
    v("parts", m_PartsSetup);
}
// Null stands both for an id that is not listed and for a setup whose part is missing, so callers
// have to check.
DamageablePart* DamageableParts::GetDamageablePartById(std::string_view i_Id) const {
    for (const auto& setup : m_PartsSetup)
        if (setup.id == i_Id) return setup.part.get();
    return nullptr;
}
template <class Setups, class F>
static void ForParts(Setups& i_Setups, F i_Call) {
    for (auto& setup : i_Setups)
        if (setup.part) i_Call(*setup.part);
}
// Without an EntityHealth the parts still get level 0 from Init, but Listen then subscribes to
// nothing and they stay there.
void DamageableParts::OnCreated() {
    m_EntityHealth = GetComponent<EntityHealth>();
    ForParts(m_PartsSetup, [](DamageablePart& part) { part.Init(); });
}
void DamageableParts::OnUpdate() {
    ForParts(m_PartsSetup, [](DamageablePart& part) { part.Step(Clock::deltaTime); });
}
void DamageableParts::OnDestroyed() {
    ForParts(m_PartsSetup, [](DamageablePart& part) { part.Uninit(); });
}
void DamageableParts::SetHighlighted(bool i_bHighlighted) {
    ForParts(m_PartsSetup, [=](DamageablePart& part) { part.SetHighlighted(i_bHighlighted); });
}
// One list serves both directions, so that OnDisabled takes off exactly what OnEnabled put on. A
// further event belongs in here.
void DamageableParts::Listen(bool i_bListen) {
    if (!m_EntityHealth) return;
    auto listen = [&](auto& i_Port, auto i_Method) {
        i_bListen ? i_Port.Subscribe(this, i_Method) : i_Port.Unsubscribe(this, i_Method);
    };
    listen(m_EntityHealth->onPartDamagedEvent(), &DamageableParts::OnPartDamaged);
    listen(m_EntityHealth->onPartDestroyedEvent(), &DamageableParts::OnPartDestroyed);
    listen(m_EntityHealth->onPartStateUpdatedEvent(), &DamageableParts::OnPartStateUpdated);
    // This comes before the destroyed event, but after EntityHealth has broken its weakest parts.
    // Each part therefore already knows whether it is destroyed itself.
    listen(m_EntityHealth->onEntityPreDestroyedEvent(), &DamageableParts::OnEntityDestroyed);
    listen(m_EntityHealth->onEntityRespawnedEvent(), &DamageableParts::OnEntityRespawned);
}
void DamageableParts::OnPartDamaged(EntityHealth&, const std::string& i_Id, int,
                                    const EntityHealthDamageSource& i_Source, const PartDamagedEventParams& i_Params) {
    if (auto* part = GetDamageablePartById(i_Id)) part->OnPartDamaged(i_Source, i_Params);
}
void DamageableParts::OnPartDestroyed(EntityHealth&, const std::string& i_Id, int,
                                      const EntityHealthDamageSource& i_Source) {
    if (auto* part = GetDamageablePartById(i_Id)) part->OnPartDestroyed(i_Source);
}
void DamageableParts::OnPartStateUpdated(EntityHealth&, const std::string& i_Id, int,
                                         const PartStateUpdatedEventParams& i_Params) {
    if (auto* part = GetDamageablePartById(i_Id)) part->OnPartStateUpdated(i_Params);
}
void DamageableParts::OnEntityDestroyed(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                        const EntityDamagedEventParams&) {
    ForParts(m_PartsSetup, [&](DamageablePart& part) { part.OnEntityDestroyed(i_Source); });
}
void DamageableParts::OnEntityRespawned(EntityHealth&) {
    ForParts(m_PartsSetup, [](DamageablePart& part) { part.OnEntityRespawned(); });
}

// --- One part

void DamageablePart::Visit(Fields& v) {
    v("levels", m_Levels);
    v("percentages", m_Percentages);
    v("destroyedLevel", m_DestroyedLevel);
}
// OnInit goes before SetShown, because SetShown reaches the effects through the list that OnInit
// fills. Every level is hidden once before level 0 comes up, so no more than one shows.
void DamageablePart::Init() {
    for (auto* effect : GetComponents<DamageablePartEffect>()) m_Effects.emplace_back(effect);
    for (auto& level : m_Levels)
        if (level) {
            level->OnInit();
            level->SetShown(false, false);
        }
    if (m_DestroyedLevel) {
        m_DestroyedLevel->OnInit();
        m_DestroyedLevel->SetShown(false, false);
    }
    Show(0, true);
}
// Hidden levels are included. Unless overridden, OnUninit does what OnDeactivated does, so
// instances still held are given back.
void DamageablePart::Uninit() {
    auto end = [](DamageablePartLevelEffect& effect) { effect.OnUninit(); };
    for (auto& level : m_Levels)
        if (level) level->ForAll(end);
    if (m_DestroyedLevel) m_DestroyedLevel->ForAll(end);
}
DamageablePartLevel* DamageablePart::level() const {
    if (m_ActiveLevel == DESTROYED) return m_DestroyedLevel.get();
    return m_ActiveLevel >= 0 && m_ActiveLevel < int(m_Levels.size()) ? m_Levels[size_t(m_ActiveLevel)].get() : nullptr;
}
// DESTROYED is negative and so passes the size check. An index past the chain leaves the old level
// standing. Asking for the level already shown does nothing, which keeps its effects from
// restarting at every hit.
void DamageablePart::Show(int i_Index, bool i_bPlayEffects) {
    if (i_Index == m_ActiveLevel || i_Index >= int(m_Levels.size())) return;
    if (auto* shown = level()) shown->SetShown(false, false);
    m_ActiveLevel = i_Index;
    if (auto* shown = level()) shown->SetShown(true, i_bPlayEffects);
}
// Damage is 1 minus health, and each percentage is the upper end of its level. With 0.35 and 1,
// health 0.8 is damage 0.2: level 0, with 1 - 0.2 / 0.35 or about 0.43 of it left. Health 0.4 is
// damage 0.6: level 1, with 1 - 0.25 / 0.65 or about 0.62 left. Without percentages the level
// stays and the part's own health is returned.
float DamageablePart::Choose(float i_HealthPercentage, bool i_bPlayEffects) {
    if (m_Percentages.empty()) return i_HealthPercentage;
    float damage = Clamp01(1 - i_HealthPercentage);
    size_t index = 0;
    for (size_t i = 0; i + 1 < m_Percentages.size() && index == 0; ++i)
        if (m_Percentages[i] < damage && damage <= m_Percentages[i + 1]) index = i + 1;
    Show(int(index), i_bPlayEffects);
    float from = index > 0 ? m_Percentages[index - 1] : 0, span = m_Percentages[index] - from;
    // A first percentage of 0 leaves level 0 without any width; it then counts as whole instead of
    // dividing by zero.
    return span > 0 ? Clamp01(1 - (damage - from) / span) : 1;
}
void DamageablePart::Step(float i_DeltaTime) {
    ForEffects([=](auto& effect) { effect.OnStep(i_DeltaTime); });
    ForLevel([=](auto& effect) { effect.OnStep(i_DeltaTime); });
}
// Levels that are hidden now are told as well, so that one shown later already knows.
void DamageablePart::SetHighlighted(bool i_bHighlighted) {
    for (auto& level : m_Levels)
        if (level) level->ForAll([=](auto& effect) { effect.OnSetHighlighted(i_bHighlighted); });
}
// Regeneration arrives here too, with negative damage, so a part can return to an earlier level. A
// part already destroyed keeps its level, and its effects get the health of the whole part
// instead.
void DamageablePart::OnPartDamaged(const EntityHealthDamageSource& i_Source, const PartDamagedEventParams& i_Params) {
    ForEffects([&](auto& effect) { effect.OnPartDamaged(i_Source, i_Params); });
    float left = m_Destroyed ? i_Params.currPartHealthPercentage : Choose(i_Params.currPartHealthPercentage, true);
    PartLevelDamagedEventParams params{i_Params.damageType,
                                       i_Params.damage,
                                       i_Params.currPartHealth,
                                       i_Params.currPartHealthPercentage,
                                       left,
                                       i_Params.worldSpaceImpactPoint,
                                       i_Params.worldSpaceImpactNormal};
    // Choose has run by now, so a level that has just come up gets this damage too. That is what
    // starts its smoke, or an effect with a threshold.
    ForLevel([&](auto& effect) { effect.OnPartDamaged(i_Source, params); });
}
// The damage event came first, so the level for zero health is already chosen. The destroyed level
// waits until the whole entity dies.
void DamageablePart::OnPartDestroyed(const EntityHealthDamageSource& i_Source) {
    m_Destroyed = true;
    ForEffects([&](auto& effect) { effect.OnPartDestroyed(i_Source); });
    ForLevel([&](auto& effect) { effect.OnPartDestroyed(i_Source); });
}
// A state comes without a hit. Levels change without play effects, which keeps a spawner from
// going off for damage done long ago. The flag follows the health both ways.
void DamageablePart::OnPartStateUpdated(const PartStateUpdatedEventParams& i_Params) {
    m_Destroyed = i_Params.currPartHealth <= 0;
    ForEffects([&](auto& effect) { effect.OnPartStateUpdated(i_Params); });
    PartLevelStateUpdatedEventParams params{i_Params.currPartHealth, i_Params.currPartHealthPercentage,
                                            Choose(i_Params.currPartHealthPercentage, false)};
    ForLevel([&](auto& effect) { effect.OnPartLevelStateUpdated(params); });
}
// The destroyed level is shown first and therefore gets this call too: a handler on it runs on
// only when stopOnEntityDestroyed is off.
void DamageablePart::OnEntityDestroyed(const EntityHealthDamageSource& i_Source) {
    if (m_Destroyed && m_DestroyedLevel) Show(DESTROYED, true);
    ForLevel([&](auto& effect) { effect.OnEntityDestroyed(i_Source); });
}
void DamageablePart::OnEntityRespawned() {
    m_Destroyed = false;
    Show(0, true);
    ForLevel([](auto& effect) { effect.OnEntityRespawned(); });
}

void DamageablePartLevel::OnInit() {
    for (auto* effect : GetComponentsInChildren<DamageablePartLevelEffect>(true)) {
        m_Effects.emplace_back(effect);
        effect->OnInit();
    }
}
void DamageablePartLevel::SetShown(bool i_bShown, bool i_bPlayEffects) {
    object().SetActive(i_bShown);
    ForAll([=](auto& effect) { i_bShown ? effect.OnActivated(i_bPlayEffects) : effect.OnDeactivated(); });
}

// --- Effects

template <class T>
static void SetRunning(Ref<T>& io_Instance, const Ref<T>& i_Template, const Ref<Transform>& i_Anchor, bool i_bRunning) {
    // Callers may ask again at every hit: a playing instance is left alone, a stopped one is kept
    // and played again, and a new one is fetched only when none is held.
    if (!i_bRunning) {
        if (io_Instance) io_Instance->Stop();
    } else if (!io_Instance)
        io_Instance = ZoEffectFunctionLibrary::PlayEffect(i_Template.get(), i_Anchor.get());
    else if (!io_Instance->isPlaying())
        io_Instance->Play();
}
template <class T>
static void GiveBack(Ref<T>& io_Instance) {
    // The reference must be cleared as well, so that the next SetRunning fetches an instance
    // instead of playing one already given back.
    if (T* instance = io_Instance.get()) {
        instance->Stop();
        ZoEffectFunctionLibrary::RecycleEffect(instance);
    }
    io_Instance = nullptr;
}

void DamageablePartLevelEffectHandler::Visit(Fields& v) {
    v("effect", m_EffectPrefab);
    v("anchor", m_Anchor);
    v("stopOnEntityDestroyed", m_StopOnEntityDestroyed);
    v("threshold", m_DamageThreshold);
}
void DamageablePartLevelEffectHandler::SetPlaying(bool i_bPlaying) {
    SetRunning(m_EffectInstance, m_EffectPrefab, m_Anchor, i_bPlaying);
}
// Threshold 0 means as long as the level shows. The flag is ignored, because a lasting effect must
// also run when the level came from a state without a hit.
void DamageablePartLevelEffectHandler::OnActivated(bool) {
    if (m_DamageThreshold == 0) SetPlaying(true);
}
// The threshold is damage within the level: at 0.25 the effect runs while 0.75 or less of the
// level is left, and stops when it heals above that.
void DamageablePartLevelEffectHandler::Follow(float i_LevelHealth) {
    if (m_DamageThreshold != 0) SetPlaying(i_LevelHealth <= 1 - m_DamageThreshold);
}
void DamageablePartLevelEffectHandler::OnDeactivated() {
    GiveBack(m_EffectInstance);
}
void DamageablePartLevelEffectHandler::OnEntityDestroyed(const EntityHealthDamageSource&) {
    if (m_StopOnEntityDestroyed) OnDeactivated();
}

void DamageablePartLevelEffectSpawner::Visit(Fields& v) {
    v("effect", m_EffectPrefab);
    v("anchor", m_Anchor);
    v("threshold", m_DamageThreshold);
}
void DamageablePartLevelEffectSpawner::Play() {
    SetRunning(m_EffectInstance, m_EffectPrefab, m_Anchor, true);
}
// Here the flag counts, unlike in the handler: a single burst belongs to a change that is
// happening, not to a state taken over.
void DamageablePartLevelEffectSpawner::OnActivated(bool i_bPlayEffects) {
    if (i_bPlayEffects && m_DamageThreshold == 0) Play();
}
void DamageablePartLevelEffectSpawner::OnPartDamaged(const EntityHealthDamageSource&,
                                                     const PartLevelDamagedEventParams& i_Params) {
    if (m_DamageThreshold > 0 && i_Params.partLevelHealthPercentage <= 1 - m_DamageThreshold) Play();
}
void DamageablePartLevelEffectSpawner::OnStep(float) {
    // Gives a finished instance back at once instead of holding it until the level is hidden.
    if (m_EffectInstance && !m_EffectInstance->isPlaying()) GiveBack(m_EffectInstance);
}
void DamageablePartLevelEffectSpawner::OnDeactivated() {
    GiveBack(m_EffectInstance);
}

void DamageablePartLevelEffectSmoke::Visit(Fields& v) {
    v("anchor", m_Anchor);
    v("stopOnEntityDestroyed", m_StopOnEntityDestroyed);
    v("smoke", m_SmokeEffectPrefab);
    v("smokeThreshold", m_SmokeThreshold);
    v("fire", m_FireEffectPrefab);
    v("fireThreshold", m_FireThreshold);
}
// Smoke starts above its threshold and thickens over the rest of the range: at 0.3, an intensity
// of 0.65 gives (0.65 - 0.3) / 0.7 or 0.5. The check for a threshold below 1 avoids dividing by
// zero. Fire is only on or off, and with its default of 0 the first damage to the level lights it.
void DamageablePartLevelEffectSmoke::SetDamage(float i_Intensity) {
    SetRunning(m_SmokeEffectInstance, m_SmokeEffectPrefab, m_Anchor, i_Intensity > m_SmokeThreshold);
    if (m_SmokeEffectInstance && m_SmokeEffectInstance->isPlaying())
        m_SmokeEffectInstance->SetIntensity(
            m_SmokeThreshold < 1 ? Clamp01((i_Intensity - m_SmokeThreshold) / (1 - m_SmokeThreshold)) : 1);
    SetRunning(m_FireEffectInstance, m_FireEffectPrefab, m_Anchor, i_Intensity > m_FireThreshold);
}
void DamageablePartLevelEffectSmoke::OnDeactivated() {
    GiveBack(m_SmokeEffectInstance);
    GiveBack(m_FireEffectInstance);
}
void DamageablePartLevelEffectSmoke::OnEntityDestroyed(const EntityHealthDamageSource&) {
    if (m_StopOnEntityDestroyed) OnDeactivated();
}

void DamageablePartLevelEffectSparks::Visit(Fields& v) {
    v("highlighted", m_EffectHighlighted);
    v("effect", m_Effect);
    v("damagePerEffect", m_DamagePerEffect);
    v("maximum", m_MaxParticles);
    v("radius", m_Radius);
    v("surfaces", m_SurfacesRoot);
}
void DamageablePartLevelEffectSparks::OnInit() {
    m_Surfaces.clear();
    for (auto* collider :
         (m_SurfacesRoot ? m_SurfacesRoot->object() : object()).GetComponentsInChildren<Collider>(true))
        m_Surfaces.emplace_back(collider);
}
void DamageablePartLevelEffectSparks::OnPartDamaged(const EntityHealthDamageSource&,
                                                    const PartLevelDamagedEventParams& i_Params) {
    // However fast the bullets come, sparks start at most once in 0.2 seconds. A negative
    // m_LastTime means there were none yet and lets the first hit through.
    if (!m_Effect || i_Params.damageType != DamageType::Bullet || i_Params.damage == 0 ||
        (m_LastTime >= 0 && Clock::time - m_LastTime < c_MaxInterval))
        return;
    const Collider* surface = nullptr;
    float nearest = std::numeric_limits<float>::max();
    // A collider that has gone gets the value of nearest as its distance, which is not less than
    // itself, so it is passed over.
    for (const auto& collider : m_Surfaces)
        if (float distance = collider ? Distance(collider->ClosestPoint(i_Params.worldSpaceImpactPoint),
                                                 i_Params.worldSpaceImpactPoint)
                                      : nearest;
            distance < nearest) {
            nearest = distance;
            surface = collider.get();
        }
    if (!surface) return;
    m_LastTime = Clock::time;
    // One effect for each m_DamagePerEffect begun: 45 damage at 20 gives ceil(2.25) or 3, cut to
    // m_MaxParticles. A setting below 1 gives one effect and avoids dividing by zero.
    int count = m_DamagePerEffect >= 1
                    ? int(Clamp(std::ceil(i_Params.damage / float(m_DamagePerEffect)), 0, float(m_MaxParticles)))
                    : 1;
    ZoEffect* effect = isHighlighted() && m_EffectHighlighted ? m_EffectHighlighted.get() : m_Effect.get();
    for (int i = 0; i < count; ++i) {
        // Taking away the share along the normal spreads the sparks across the surface rather than
        // into it or off it. ClosestPoint then brings each one back to the collider.
        Vector3 beside = Random::Shared().InsideUnitSphere() * m_Radius,
                normal = i_Params.worldSpaceImpactNormal.normalized();
        Vector3 point = surface->ClosestPoint(i_Params.worldSpaceImpactPoint + beside - normal * Dot(beside, normal));
        ZoEffectFunctionLibrary::PlayEffect(effect, point, Quaternion(), &transform());
    }
}

} // namespace game
