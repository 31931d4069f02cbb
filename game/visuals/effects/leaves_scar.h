// An effect that leaves something behind on the ground: on the root of the effect, whose scale counts.
#pragma once

#include "engine/objects/component.h"
#include "engine/render/scars.h"
#include "game/common/namespace.h"

namespace game {

class LeavesScar : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { m_bLeft = false; } // taken from the pool once more
    void OnUpdate() override;                      // by then it has its place and its size

private:
    ScarKind m_Kind = ScarKind::Crater;
    float m_Radius = 5;
    bool m_bLeft = false;
};

} // namespace game
