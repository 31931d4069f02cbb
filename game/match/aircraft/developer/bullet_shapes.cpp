/*
 * Draws the bullets of each aircraft's machine guns and turrets in every late update. Each group's
 * last and current position become a capsule, which is shown as a sphere at either end and a line
 * between them. Aircraft without guns are passed over.
 */
#include "game/match/aircraft/developer/bullet_shapes.h"

#include "engine/objects/fields.h"
#include "engine/render/renderer.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/guns/guns.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

static constexpr Color c_Bullet{1, 0.85f, 0.2f, 1};

// With a radius of 0.5 and a path from 0 to 10 the ends stand at 0.5 and 9.5, so that the round
// caps reach just 0 and 10. A path shorter than the diameter leaves both ends in the middle, as
// one sphere.
BulletShapes::Capsule BulletShapes::CapsuleOf(const Gun::BulletGroup& i_Group, float i_BulletRadius) {
    Capsule capsule;
    // A radius near zero keeps the capsule's default, and the sign of any other is dropped.
    if (std::abs(i_BulletRadius) > c_Tiny) capsule.radius = std::abs(i_BulletRadius);
    const Vector3 middle = (i_Group.prevPosition + i_Group.currentPosition) * 0.5f;
    const Vector3 along = i_Group.currentPosition - i_Group.prevPosition;
    const float length = along.magnitude();
    const float half = std::max(length * 0.5f - capsule.radius, 0.f);
    // A group that has not moved has no direction. Any will do, since half is zero then, and this
    // one avoids dividing by zero.
    const Vector3 direction = length > c_Tiny ? along * (1 / length) : Vector3(0, 0, 1);
    capsule.start = middle - direction * half;
    capsule.end = middle + direction * half;
    return capsule;
}

static void Draw(const BulletShapes::Capsule& i_Capsule) {
    Picture::Sphere(i_Capsule.start, i_Capsule.radius, c_Bullet);
    Picture::Sphere(i_Capsule.end, i_Capsule.radius, c_Bullet);
    Picture::Line(i_Capsule.start, i_Capsule.end, c_Bullet);
}

// A gun without match data passes zero and so gets the default radius.
static void DrawGuns(const std::vector<Guns::Mounted>& i_Guns) {
    for (const Guns::Mounted& mounted : i_Guns)
        if (const Gun* gun = mounted.gun.get())
            for (const Gun::BulletGroup& group : gun->bulletGroups())
                Draw(BulletShapes::CapsuleOf(group, gun->tdGunMatch() ? gun->tdGunMatch()->bulletRadius : 0));
}

void BulletShapes::OnLateUpdate() {
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        const Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        const Guns* guns = aircraft ? aircraft->object().GetComponent<Guns>() : nullptr;
        if (!guns) continue;
        DrawGuns(guns->machineGuns());
        DrawGuns(guns->turrets());
    }
}

} // namespace game

template struct engine::Class<game::BulletShapes>;
