// These effects show an aircraft's fate, its engine and how it flies: the fire where it crashes, the fountain where it
// sinks, the flames of emergency power, and vapour at the wing tips.
#pragma once

#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/combat/damage/damageable_parts.h"
#include "game/visuals/effects/effect.h"

namespace game {

class AircraftWepNetwork;

class AircraftSimulationEffects : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnCrashed() { PlayAt(m_CrashEffect, true); }
    void OnSunk() { PlayAt(m_SunkEffect, false); }
    void PlayAt(const Ref<ZoEffect>& i_Template, bool i_bOnGround);
    Ref<ZoEffect> m_CrashEffect, m_SunkEffect; // they give themselves back
    Ref<AircraftPhysics> m_Physics;
};

// Shows the flames of emergency power. It stands on the object that they come from.
class AircraftWEPEffects : public Component {
public:
    void PlayEffect();
    void StopEffect();
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    AircraftWepNetwork* wepNetwork() const;
    Ref<ZoEffect> m_WepEffect, m_WepEffectInstance;
};

class DamageablePartLevelEffectTrail : public DamageablePartLevelEffect {
public:
    void OnInit() override;
    void OnActivated(bool i_bPlayEffects) override;
    void OnDeactivated() override;
    void OnStep(float) override;
    void Visit(Fields& v) override;

private:
    Ref<Trail> m_TrailPrefab, m_Trail;
    Ref<Transform> m_TrailAnchor;
    Color m_StartColor{1, 1, 1, 64 / 255.f}, m_EndColor{1, 1, 1, 0};
    float m_ForceFactor = 0.7f, m_ReferenceSpeed = 60, m_SpeedBias = 0.6f, m_AnchorMaxRotation = 0, m_AnchorSpeed = 0;
    Ref<AircraftPhysics> m_AircraftPhysics;
};

} // namespace game
