// Scars are the traces of fights: craters, burnt places and the holes of bullets, on land, roofs and ships. They stay
// as long as what they are on; of very many the oldest go. Foam on the sea is gone after a while, and the light of a
// flash at once.
//
//   Scars::Add(ScarKind::Crater, place, 7);
#pragma once

#include "engine/math/vector.h"
#include "engine/text/enum.h"

namespace engine {

class ZoDecal;
class SceneObject;

enum class ScarKind { Crater, Burn, Hole, Foam, Light };
ENUM_NAMES(ScarKind, {ScarKind::Crater, "crater"}, {ScarKind::Burn, "burn"}, {ScarKind::Hole, "hole"},
           {ScarKind::Foam, "foam"}, {ScarKind::Light, "light"})

class Scars {
public:
    // On the land and what stands on it, or on something that moves. The sea keeps nothing but foam.
    static void Add(ScarKind i_Kind, const Vector3& i_Place, float i_Radius, SceneObject* i_On = nullptr,
                    const Vector3& i_Up = Vector3::Up());
    static int count();
    // Foam behind a ship, and along her hull. look.z of it: how strong, from 0 to 1.
    static ZoDecal* AddWake(SceneObject& i_Ship, float i_HalfWidth, float i_HalfLength);
};

} // namespace engine
