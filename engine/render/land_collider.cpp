/*
 * Gives physics the land as a height field and its houses as one mesh of boxes, both taken from a
 * LandShape when the collider is created. Without a shape nothing is set up.
 */
#include "engine/render/land_collider.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace engine {

void LandCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("shape", shape);
}
void LandCollider::OnCreated() {
    if (!shape) return;
    transform().SetPosition({-shape->size / 2, 0, -shape->size / 2});
    // The grid has one more point than cells along a side: 512 cells over 8192 m give 513 points,
    // 16 m apart, from -4096 on.
    SetHeights(shape->cells + 1, shape->cells + 1, shape->cell(), shape->heights());
}

void TownCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("shape", shape);
}
void TownCollider::OnCreated() {
    if (!shape) return;
    std::vector<Vector3> points;
    std::vector<int32_t> triangles;
    for (const Town& town : shape->towns)
        for (const House& house : BuildTown(*shape, town)) {
            Quaternion turn = Quaternion::AngleAxis(house.turn, Vector3::Up());
            float w = house.size.x / 2,
                  h = house.size.y + (house.kind == House::Dome ? w * 0.7f : house.RoofHeight() * 0.6f),
                  d = house.size.z / 2;
            int32_t first = int32_t(points.size());
            // Corners 0 to 3 lie at the foot and 4 to 7 above them in the same order, which the
            // indices below rely on.
            for (float y : {0.f, h})
                for (Vector2 p : {Vector2(-w, -d), Vector2(w, -d), Vector2(w, d), Vector2(-w, d)})
                    points.push_back(house.place + turn * Vector3(p.x, y, p.y));
            for (int32_t i = 0; i < 4; ++i)
                for (int32_t k : {i, i + 4, (i + 1) % 4, (i + 1) % 4, i + 4, (i + 1) % 4 + 4})
                    triangles.push_back(first + k);
            // The lid closes the box at the top; the underside gets no triangles.
            for (int32_t k : {4, 7, 5, 5, 7, 6}) triangles.push_back(first + k);
        }
    if (!triangles.empty()) SetMesh(std::move(points), std::move(triangles));
}

} // namespace engine

template struct engine::Class<engine::LandCollider>;
template struct engine::Class<engine::TownCollider>;
