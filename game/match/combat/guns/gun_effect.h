// GunEffect shows one gun and makes it heard: flashes and tracers while it really fires, its rattle and the tail after
// it, a spray where its bullets strike, and their crack for whom they miss. It stands beside the Gun, listens to it,
// and changes nothing about it.
#pragma once

#include "engine/objects/asset.h"
#include "engine/render/particles.h"
#include "game/match/combat/guns/gun.h"
#include "game/visuals/effects/audio_source_config.h"
#include "game/visuals/effects/effect.h"

#include <deque>
#include <limits>

namespace game {

struct PTD_GunMatch;

// The effects that all guns share.
class GunEffectData : public SettingsAsset {
public:
    struct Clips {
        Ref<AudioClip> loop, end;
        float referenceFireRate = 10, minAllowedPitch = 0.5f,
              maxAllowedPitch = 2; // recorded at that rate; others sound higher or lower
        float PitchOf(float i_FireRate) const;
        void Visit(Fields& v);
    };
    struct Entry : Clips {
        float maxFireRate = std::numeric_limits<float>::max(); // for guns slower than this
        void Visit(Fields& v);
    };
    struct ClipConfig {
        std::string caliber;
        std::vector<Entry> entries;
        const Entry* GetEntryByFireRate(float i_Rate) const; // the last one for those that are faster than all
        void Visit(Fields& v);
    };
    const Clips& GetClips(std::string_view i_Caliber, float i_FireRate) const;
    ZoEffect* HitOf(const SceneObject& i_Object) const; // by what was hit
    void Visit(Fields& v) override;

    Ref<ParticleSystem> m_BulletsPrefab, m_MuzzlePrefab;
    Ref<ZoEffect> m_GroundHit, m_WaterHit, m_PropsHit, m_UnitHit;
    Ref<ZoEffect> m_NearMiss; // where bullets pass the ears
    float m_NearMissDistance = 25;
    uint32_t m_GroundLayerMask = 0, m_WaterLayerMask = 0, m_PropsLayerMask = 0, m_UnitLayerMask = 0;
    AudioSourceConfig m_LoopAudioConfig, m_EndAudioConfig;
    Clips m_DefaultClips;
    std::vector<ClipConfig> m_ClipsByCaliber;
};

class GunEffect : public Component {
public:
    int shownBarrels() const { return int(m_AnchorsMuzzle.size()); }
    void SetBarrels(const std::vector<Ref<Transform>>& i_Muzzles) { m_AnchorsBullets = m_AnchorsMuzzle = i_Muzzles; }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void OnStartFire();
    void OnStopFire(bool i_bImmediate);
    void OnGunIdChanged(const std::string&);
    void ShapeParticles(const PTD_GunMatch& i_Gun);
    void TuneSounds(const PTD_GunMatch* i_Gun);
    void OnObjectHit(Collider& i_Collider, const Vector3& i_Point, const Vector3&);
    void OnBulletsFlown(const Gun::BulletGroup& i_Bullets, int);
    void SetPlaying(bool i_bPlaying);
    void HearWhatHasArrived();
    void StopAll();

    Ref<GunEffectData> m_Data;
    std::vector<Ref<Transform>> m_AnchorsBullets, m_AnchorsMuzzle;
    float m_MaxInterval = 1 / 3.f; // s between two sprays
    std::vector<Ref<ParticleSystem>> m_Bullets, m_Muzzles;
    Ref<AudioSource> m_LoopAudioSource, m_EndAudioSource;
    Ref<AudioSource> m_ManyAudioSource; // the roar of many barrels
    struct Sound {                      // on its way to the ears
        double arrival;
        bool bPlaying;
    };
    std::deque<Sound> m_OnTheWay;
    Ref<Gun> m_GunComponent;
    bool m_bFiring = false, m_bEffectsPlaying = false;
    double m_LastHitTimestamp = 0, m_LastMissTimestamp = 0;
};

} // namespace game
