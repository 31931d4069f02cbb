// These components show damage. Each health part can have a chain of levels, from whole to torn, of which one shows;
// effects hang on a part or on a level. All of it only listens to the health and runs on every peer.
//
//   <DamageableParts><parts><item id="engine" part="Engine"/></parts></DamageableParts>
//   <object name="Engine"><DamageablePart percentages="0.35, 1"><levels><item>Whole</item><item>Burning</item></levels></DamageablePart>
//     <object name="Burning"><DamageablePartLevel/><DamageablePartLevelEffectSmoke .../></object> ...
#pragma once

#include "engine/render/particles.h"
#include "game/match/combat/damage/damage.h"
#include "game/visuals/effects/effect_kinds.h"

namespace game {

struct PartLevelDamagedEventParams {
    DamageType damageType = DamageType::Generic;
    float damage = 0, partHealth = 0, partHealthPercentage = 0,
          partLevelHealthPercentage = 0; // 1 where the level begins, 0 where it ends
    Vector3 worldSpaceImpactPoint, worldSpaceImpactNormal;
};
struct PartLevelStateUpdatedEventParams {
    float partHealth = 0, partHealthPercentage = 0, partLevelHealthPercentage = 0;
};

// An effect of a whole part. It stands on the part's own object.
class DamageablePartEffect : public Component {
public:
    virtual void OnStep(float) {}
    virtual void OnPartDamaged(const EntityHealthDamageSource&, const PartDamagedEventParams&) {}
    virtual void OnPartDestroyed(const EntityHealthDamageSource&) {}
    virtual void OnPartStateUpdated(const PartStateUpdatedEventParams&) {}
};

// An effect of one level of damage. It stands on the level's object, or below it.
class DamageablePartLevelEffect : public Component {
public:
    bool isHighlighted() const { return m_Highlighted; }
    virtual void OnInit() {}
    virtual void OnUninit() { OnDeactivated(); }
    virtual void OnStep(float) {}
    virtual void OnSetHighlighted(bool i_bHighlighted) { m_Highlighted = i_bHighlighted; }
    virtual void OnActivated(bool /*i_bPlayEffects*/) {}
    virtual void OnDeactivated() {}
    virtual void OnPartDamaged(const EntityHealthDamageSource&, const PartLevelDamagedEventParams&) {}
    virtual void OnPartDestroyed(const EntityHealthDamageSource&) {}
    virtual void OnPartLevelStateUpdated(const PartLevelStateUpdatedEventParams&) {}
    virtual void OnEntityDestroyed(const EntityHealthDamageSource&) {}
    virtual void OnEntityRespawned() {}

private:
    bool m_Highlighted = false;
};

class DamageablePartLevel : public Component {
public:
    void OnInit();
    void SetShown(bool i_bShown, bool i_bPlayEffects);
    template <class F>
    void ForAll(F i_Call) {
        for (auto& effect : m_Effects)
            if (effect) i_Call(*effect);
    }

private:
    std::vector<Ref<DamageablePartLevelEffect>> m_Effects;
};

class DamageablePart : public Component {
public:
    void Init();
    void Uninit();
    void Step(float i_DeltaTime);
    void SetHighlighted(bool i_bHighlighted);
    void OnPartDamaged(const EntityHealthDamageSource& i_Source, const PartDamagedEventParams& i_Params);
    void OnPartDestroyed(const EntityHealthDamageSource& i_Source);
    void OnPartStateUpdated(const PartStateUpdatedEventParams& i_Params);
    void OnEntityDestroyed(const EntityHealthDamageSource& i_Source);
    void OnEntityRespawned();
    void Visit(Fields& v) override;

private:
    void Show(int i_Index, bool i_bPlayEffects);
    float Choose(float i_HealthPercentage, bool i_bPlayEffects); // the level for it; how much of the level is left
    DamageablePartLevel* level() const;
    template <class F>
    void ForEffects(F i_Call) {
        for (auto& effect : m_Effects)
            if (effect) i_Call(*effect);
    }
    template <class F>
    void ForLevel(F i_Call) {
        if (auto* shown = level()) shown->ForAll(i_Call);
    }
    static constexpr int DESTROYED = -1, NONE = -2;
    std::vector<Ref<DamageablePartLevel>> m_Levels;
    std::vector<float> m_Percentages; // rising; damage up to the first is level 0
    Ref<DamageablePartLevel> m_DestroyedLevel;
    std::vector<Ref<DamageablePartEffect>> m_Effects;
    int m_ActiveLevel = NONE;
    bool m_Destroyed = false;
};

class DamageableParts : public Component {
public:
    struct DamageablePartSetup {
        std::string id;
        Ref<DamageablePart> part;
        void Visit(Fields& v);
    };
    DamageablePart* GetDamageablePartById(std::string_view i_Id) const;
    void SetHighlighted(bool i_bHighlighted);
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override { Listen(true); }
    void OnUpdate() override;
    void OnDisabled() override { Listen(false); }
    void OnDestroyed() override;

private:
    void Listen(bool i_bListen);
    void OnPartDamaged(EntityHealth&, const std::string& i_Id, int, const EntityHealthDamageSource& i_Source,
                       const PartDamagedEventParams& i_Params);
    void OnPartDestroyed(EntityHealth&, const std::string& i_Id, int, const EntityHealthDamageSource& i_Source);
    void OnPartStateUpdated(EntityHealth&, const std::string& i_Id, int, const PartStateUpdatedEventParams& i_Params);
    void OnEntityDestroyed(EntityHealth&, const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams&);
    void OnEntityRespawned(EntityHealth&);
    std::vector<DamageablePartSetup> m_PartsSetup;
    Ref<EntityHealth> m_EntityHealth;
};

// --- Effects of levels

// Lets an effect run on while the damage lasts.
class DamageablePartLevelEffectHandler : public DamageablePartLevelEffect {
public:
    void OnActivated(bool i_bPlayEffects) override;
    void OnDeactivated() override;
    void OnPartDamaged(const EntityHealthDamageSource&, const PartLevelDamagedEventParams& i_Params) override {
        Follow(i_Params.partLevelHealthPercentage);
    }
    void OnPartLevelStateUpdated(const PartLevelStateUpdatedEventParams& i_Params) override {
        Follow(i_Params.partLevelHealthPercentage);
    }
    void OnEntityDestroyed(const EntityHealthDamageSource&) override;
    void Visit(Fields& v) override;

private:
    void Follow(float i_LevelHealth);
    void SetPlaying(bool i_bPlaying);
    Ref<ZoEffect> m_EffectPrefab, m_EffectInstance;
    Ref<Transform> m_Anchor;
    bool m_StopOnEntityDestroyed = true;
    float m_DamageThreshold = 0;
};

// Plays an effect once: what flies off, or an explosion.
class DamageablePartLevelEffectSpawner : public DamageablePartLevelEffect {
public:
    void OnActivated(bool i_bPlayEffects) override;
    void OnDeactivated() override;
    void OnStep(float) override;
    void OnPartDamaged(const EntityHealthDamageSource&, const PartLevelDamagedEventParams& i_Params) override;
    void Visit(Fields& v) override;

private:
    void Play();
    Ref<ZoEffect> m_EffectPrefab, m_EffectInstance;
    Ref<Transform> m_Anchor;
    float m_DamageThreshold = 0;
};

// Shows smoke that thickens, then fire.
class DamageablePartLevelEffectSmoke : public DamageablePartLevelEffect {
public:
    void OnDeactivated() override;
    void OnPartDamaged(const EntityHealthDamageSource&, const PartLevelDamagedEventParams& i_Params) override {
        SetDamage(1 - i_Params.partLevelHealthPercentage);
    }
    void OnPartLevelStateUpdated(const PartLevelStateUpdatedEventParams& i_Params) override {
        SetDamage(1 - i_Params.partLevelHealthPercentage);
    }
    void OnEntityDestroyed(const EntityHealthDamageSource&) override;
    void Visit(Fields& v) override;

private:
    void SetDamage(float i_Intensity);
    Ref<Transform> m_Anchor;
    bool m_StopOnEntityDestroyed = true;
    Ref<EffectSmoke> m_SmokeEffectPrefab, m_SmokeEffectInstance;
    Ref<ZoEffect> m_FireEffectPrefab, m_FireEffectInstance;
    float m_SmokeThreshold = 0.3f, m_FireThreshold = 0;
};

// Shows sparks where bullets strike.
class DamageablePartLevelEffectSparks : public DamageablePartLevelEffect {
public:
    void OnInit() override;
    void OnPartDamaged(const EntityHealthDamageSource&, const PartLevelDamagedEventParams& i_Params) override;
    void Visit(Fields& v) override;

private:
    static constexpr double c_MaxInterval = 0.2;
    Ref<ZoEffect> m_EffectHighlighted, m_Effect;
    int32_t m_DamagePerEffect = 0, m_MaxParticles = 1;
    float m_Radius = 0;
    Ref<Transform> m_SurfacesRoot; // none: its own object
    std::vector<Ref<Collider>> m_Surfaces;
    double m_LastTime = -1;
};

} // namespace game
