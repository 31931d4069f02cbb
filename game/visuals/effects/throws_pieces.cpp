/*
 * Throws a random number of pieces from the place of the effect, once, at an update and not at
 * creation, so that the effect can be placed first.
 */
#include "game/visuals/effects/throws_pieces.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/random/random.h"

namespace game {

void ThrowsPieces::Visit(Fields& v) {
    v("piece", m_Piece);
    v("count", m_Count);
    v("rise", m_Rise);
}
void ThrowsPieces::OnUpdate() {
    if (std::exchange(m_bThrown, true) || !m_Piece) return;
    Random& random = Random::Shared();
    // At least half of the count, rounded up: 5 gives 3 to 5 pieces.
    const int count = random.Range((m_Count + 1) / 2, m_Count + 1);
    for (int i = 0; i < count; ++i) {
        // A rise of 1 puts the upward part between 1 and 3, so every piece points upwards; with 0
        // they go to all sides.
        const Vector3 side(random.Range(-1.f, 1.f), random.Range(-1.f, 1.f) + m_Rise * 2, random.Range(-1.f, 1.f));
        Instantiate(*m_Piece, transform().position(), Quaternion::LookRotation(side));
    }
}

} // namespace game

template struct engine::Class<game::ThrowsPieces>;
