// The wake is what a ship draws behind her: foam at her hull, and two arms that run apart. It is as strong as she is
// fast, and tells from the air which ship moves, and where to.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace engine {
class ZoDecal;
}

namespace game {

class Wake : public Component {
public:
    void Visit(Fields&) override {}

protected:
    void OnLateUpdate() override;

private:
    void Make();
    Ref<ZoDecal> m_Foam;
    Vector3 m_Last;
    float m_Speed = 0, m_Waited = 0;
    bool m_bStarted = false;
};

} // namespace game
