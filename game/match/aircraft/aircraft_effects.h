// What is seen of an aircraft's fate and of its engine: the fire where it crashes, the fountain where it sinks, and the flames
// of emergency power.
#pragma once

#include "game/match/aircraft/aircraft_physics.h"
#include "game/visuals/effects/effect.h"

namespace game {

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

class AircraftWEPEffects : public Component { // on the object that the flames come from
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

} // namespace game
