#include "game/visuals/effects/leaves_scar.h"

#include "engine/objects/fields.h"
#include "engine/objects/transform.h"

namespace game {

void LeavesScar::Visit(Fields& v) {
    v("kind", m_Kind);
    v("radius", m_Radius);
}
void LeavesScar::OnUpdate() {
    if (std::exchange(m_bLeft, true)) return;
    Scars::Add(m_Kind, transform().position(), m_Radius * transform().localScale().x);
}

} // namespace game

template struct engine::Class<game::LeavesScar>;
