// Small behaviours that a template gives its objects without code of their own.
//
//   <object name="Gain"><AutoDestroy destroyTime="1.5"/><ParticlesPlayer particles="Stars"/> ...
#pragma once

#include "engine/objects/component.h"
#include "engine/ui/sparks.h"
#include "framework/core/namespace.h"

namespace framework {

// Destroys its object after a time.
class AutoDestroy : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    float m_DestroyTime = 5, m_Timer = 0; // s of the game's time
};

// Gives its body a push along its own forward axis when it starts.
class InitialForce : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    float m_Force = 100; // an impulse: a body of 50 kg flies off at 2 m/s
};

// Plays the particles of its object, and those below it, whenever it is enabled.
class ParticlesPlayer : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Sparks> m_Particles;
};

} // namespace framework
