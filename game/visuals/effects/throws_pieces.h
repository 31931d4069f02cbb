// A burst that throws burning pieces around: on the root of an effect. Each piece is a copy of a template that has a body, flies off
// along its own forward axis (InitialForce) and ends by itself (AutoDestroy).
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/ref.h"
#include "game/common/namespace.h"

namespace game {

class ThrowsPieces : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { m_bThrown = false; } // taken from the pool once more
    void OnUpdate() override;                        // by then it has its place

private:
    Ref<SceneObject> m_Piece;
    int32_t m_Count = 3; // at most; some bursts throw fewer
    float m_Rise = 0;    // 0: to all sides alike; 1: mostly upwards
    bool m_bThrown = false;
};

} // namespace game
