// Small behaviours that a template gives its objects without code of their own.
//
//   <object name="Gain"><AutoDestroy destroyTime="1.5"/><ParticlesPlayer particles="Stars"/> ...
#pragma once

#include "engine/objects/component.h"
#include "engine/ui/sparks.h"
#include "framework/core/namespace.h"

namespace framework {

class AutoDestroy : public Component { // its object ends by itself
public:
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    float m_DestroyTime = 5, m_Timer = 0; // s of the game's time
};

class InitialForce : public Component { // its body starts with a push along its own forward axis
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    float m_Force = 100; // an impulse: a body of 50 kg flies off at 2 m/s
};

class ParticlesPlayer : public Component { // sparks, with those below them, whenever this is enabled
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Sparks> m_Particles;
};

} // namespace framework
