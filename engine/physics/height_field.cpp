// Rays and spheres walk the cells of the ground that lie under their way. The solver would test every triangle in the
// box around the way instead, which takes half a second across a land.

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics_world.h"

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

constexpr float c_Level = 1e-6f;

struct Way { // of a sphere, whose centre moves from start along a direction of length 1
    Vector3 start, direction;
    float radius;
};

struct Nearest {
    float distance;
    Vector3 normal, point;
    bool bFound = false;
    void Take(float i_Distance, const Vector3& i_Normal, const Vector3& i_Point) {
        if (i_Distance >= distance) return;
        distance = i_Distance;
        normal = i_Normal;
        point = i_Point;
        bFound = true;
    }
};

Vector3 ClosestOnEdge(const Vector3& i_Point, const Vector3& a, const Vector3& b) {
    Vector3 edge = b - a;
    return a + edge * Clamp01(Dot(i_Point - a, edge) / std::max(Dot(edge, edge), c_Level));
}

// Where a sphere on its way first touches an edge; the corners are the ends of the edges.
void MeetEdge(const Way& i_Way, const Vector3& a, const Vector3& b, Nearest& io_Nearest) {
    Vector3 edge = b - a;
    Vector3 from = i_Way.start - a;
    float edgeSquared = Dot(edge, edge);
    float along = Dot(edge, i_Way.direction);
    float start = Dot(edge, from);
    float radiusSquared = i_Way.radius * i_Way.radius;
    float p = edgeSquared - along * along;
    float q = edgeSquared * Dot(from, i_Way.direction) - start * along;
    float r = edgeSquared * (Dot(from, from) - radiusSquared) - start * start;
    if (float root = q * q - p * r; p > c_Level * edgeSquared && root >= 0) {
        float distance = (-q - std::sqrt(root)) / p;
        float part = (start + distance * along) / edgeSquared;
        if (distance >= 0 && part >= 0 && part <= 1) {
            Vector3 point = a + edge * part;
            io_Nearest.Take(distance, (i_Way.start + i_Way.direction * distance - point) / i_Way.radius, point);
            return;
        }
    }
    for (const Vector3& corner : {a, b}) {
        Vector3 away = i_Way.start - corner;
        float half = Dot(away, i_Way.direction);
        float root = half * half - Dot(away, away) + radiusSquared;
        if (root < 0) continue;
        float distance = -half - std::sqrt(root);
        if (distance >= 0)
            io_Nearest.Take(distance, (i_Way.start + i_Way.direction * distance - corner) / i_Way.radius, corner);
    }
}

// Both sides of a triangle stop what comes.
void MeetTriangle(const Way& i_Way, const Vector3 (&i_Corners)[3], Nearest& io_Nearest) {
    const auto& [a, b, c] = i_Corners;
    Vector3 normal = Cross(b - a, c - a).normalized();
    float height = Dot(normal, i_Way.start - a);
    if (height < 0) {
        normal = -normal;
        height = -height;
    }
    auto isInside = [&](const Vector3& i_Point) { // as seen along the normal; edges belong to both neighbours
        float sides[3] = {Dot(Cross(b - a, i_Point - a), normal), Dot(Cross(c - b, i_Point - b), normal),
                          Dot(Cross(a - c, i_Point - c), normal)};
        float slack = 1e-5f * Dot(b - a, b - a);
        return (sides[0] >= -slack && sides[1] >= -slack && sides[2] >= -slack) ||
               (sides[0] <= slack && sides[1] <= slack && sides[2] <= slack);
    };
    if (height <= i_Way.radius) {
        Vector3 closest = i_Way.start - normal * height;
        if (!isInside(closest)) {
            float best = std::numeric_limits<float>::max();
            Vector3 below = i_Way.start;
            for (int i = 0; i < 3; ++i) {
                Vector3 point = ClosestOnEdge(below, i_Corners[i], i_Corners[(i + 1) % 3]);
                if (float distance = (point - below).sqrMagnitude(); distance < best) {
                    best = distance;
                    closest = point;
                }
            }
        }
        Vector3 away = i_Way.start - closest;
        if (away.sqrMagnitude() <= i_Way.radius * i_Way.radius) {
            if (Dot(away, i_Way.direction) < 0) io_Nearest.Take(0, away.normalized(), closest);
            return;
        }
    } else {
        float towards = -Dot(normal, i_Way.direction);
        if (towards <= 0) return;
        float distance = (height - i_Way.radius) / towards;
        if (distance >= io_Nearest.distance) return;
        Vector3 point = i_Way.start + i_Way.direction * distance - normal * i_Way.radius;
        if (isInside(point)) {
            io_Nearest.Take(distance, normal, point);
            return;
        }
    }
    if (i_Way.radius <= 0) return;
    for (int i = 0; i < 3; ++i) MeetEdge(i_Way, i_Corners[i], i_Corners[(i + 1) % 3], io_Nearest);
}

// One of the two directions of the grid, and how the way goes along it.
struct GridAxis {
    float cell; // its length
    int cells;
    float start, speed; // of the way; speed is for each metre of it
    float PlaceAt(float i_Distance) const { return start + speed * i_Distance; }
    int CellAt(float i_Place) const { return int(Clamp(std::floor(i_Place / cell), 0.f, float(cells - 1))); }
};

struct Span { // of the way, by its length so far
    float first, last;
    // Keeps the part on which a coordinate lies between two values.
    void Cut(float i_Start, float i_Speed, float i_Low, float i_High) {
        if (std::abs(i_Speed) < c_Level) {
            if (i_Start < i_Low || i_Start > i_High) last = -1;
            return;
        }
        float in = (i_Low - i_Start) / i_Speed;
        float out = (i_High - i_Start) / i_Speed;
        first = std::max(first, std::min(in, out));
        last = std::min(last, std::max(in, out));
    }
    void Cut(const GridAxis& i_Axis, float i_Low, float i_High) { Cut(i_Axis.start, i_Axis.speed, i_Low, i_High); }
    bool IsEmpty() const { return first > last; }
};

// The two triangles of a cell. The way is followed from the cell's edge on, so that the numbers stay small however long it is.
void MeetCell(const Way& i_Way, const Vector3 (&i_Corners)[4], float i_CellBegins, Nearest& io_Nearest) {
    const Way way{i_Way.start + i_Way.direction * i_CellBegins, i_Way.direction, i_Way.radius};
    Nearest here{io_Nearest.distance - i_CellBegins, {}, {}};
    MeetTriangle(way, {i_Corners[0], i_Corners[1], i_Corners[2]}, here);
    MeetTriangle(way, {i_Corners[3], i_Corners[1], i_Corners[2]}, here);
    if (!here.bFound) return;
    io_Nearest = here;
    io_Nearest.distance += i_CellBegins;
}

} // namespace

void HeightFieldCollider::SetHeights(int i_CountX, int i_CountZ, float i_Cell, std::vector<float> i_Heights) {
    if (i_CountX < 2 || i_CountZ < 2 || i_Heights.size() != size_t(i_CountX) * size_t(i_CountZ)) return;
    m_CountX = i_CountX;
    m_CountZ = i_CountZ;
    m_Cell = i_Cell;
    m_Heights = std::move(i_Heights);
    auto [lo, hi] = std::minmax_element(m_Heights.begin(), m_Heights.end());
    m_Lowest = *lo;
    m_Highest = *hi;
    // The solver's grid is centred on its own middle.
    center = {float(m_CountX - 1) * m_Cell / 2, (m_Lowest + m_Highest) / 2, float(m_CountZ - 1) * m_Cell / 2};
    Rebuild();
}

btCollisionShape* HeightFieldCollider::MakeShape(const Vector3& i_Scale) {
    if (m_Heights.empty()) return new btEmptyShape;
    auto* field = new btHeightfieldTerrainShape(m_CountX, m_CountZ, m_Heights.data(), m_Lowest, m_Highest, 1, false);
    field->setLocalScaling(ToBt(Vector3(m_Cell, 1, m_Cell) * i_Scale));
    return field;
}

bool HeightFieldCollider::Sweep(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, float i_Radius,
                                RayHit& o_Hit) const {
    if (m_Heights.empty()) return false;
    const Transform& place = transform();
    Quaternion turn = place.rotation().inverse();
    Vector3 scale = place.scale();
    Vector3 start = turn * (i_Origin - place.position());
    Vector3 direction = turn * i_Direction;

    const GridAxis x{m_Cell * scale.x, m_CountX - 1, start.x, direction.x};
    const GridAxis z{m_Cell * scale.z, m_CountZ - 1, start.z, direction.z};
    // Along the axis on which the way covers more cells ("main") they are walked one by one, across it a few at a time.
    const bool bMainIsX = std::abs(direction.x) >= std::abs(direction.z);
    const GridAxis& mainAxis = bMainIsX ? x : z;
    const GridAxis& sideAxis = bMainIsX ? z : x;

    Span whole{0, i_Distance};
    whole.Cut(mainAxis, -i_Radius, float(mainAxis.cells) * mainAxis.cell + i_Radius);
    whole.Cut(sideAxis, -i_Radius, float(sideAxis.cells) * sideAxis.cell + i_Radius);
    whole.Cut(start.y, direction.y, m_Lowest * scale.y - i_Radius, m_Highest * scale.y + i_Radius);
    if (whole.IsEmpty()) return false;

    auto corner = [&](int i_Main, int i_Side) {
        const int cornerX = bMainIsX ? i_Main : i_Side;
        const int cornerZ = bMainIsX ? i_Side : i_Main;
        const float height = m_Heights[size_t(cornerZ) * size_t(m_CountX) + size_t(cornerX)];
        return Vector3(float(cornerX) * x.cell, height * scale.y, float(cornerZ) * z.cell);
    };
    const int step = mainAxis.speed < 0 ? -1 : 1;
    const float reach = i_Radius * float(step);
    const int first = mainAxis.CellAt(mainAxis.PlaceAt(whole.first) - reach);
    const int last = mainAxis.CellAt(mainAxis.PlaceAt(whole.last) + reach);
    Nearest nearest{i_Distance, {}, {}};
    for (int main = first; (last - main) * step >= 0; main += step) {
        Span span = whole; // of the way above this row of cells
        span.Cut(mainAxis, float(main) * mainAxis.cell - i_Radius, float(main + 1) * mainAxis.cell + i_Radius);
        if (span.IsEmpty()) continue;
        if (span.first > nearest.distance) break;
        const auto [sideLow, sideHigh] = std::minmax({sideAxis.PlaceAt(span.first), sideAxis.PlaceAt(span.last)});
        const auto [low, high] = std::minmax({start.y + direction.y * span.first, start.y + direction.y * span.last});
        const int lastSide = sideAxis.CellAt(sideHigh + i_Radius);
        for (int side = sideAxis.CellAt(sideLow - i_Radius); side <= lastSide; ++side) {
            const Vector3 corners[4] = {corner(main, side), corner(main, side + 1), corner(main + 1, side),
                                        corner(main + 1, side + 1)};
            const auto [lowest, highest] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
            const bool bPassesAbove = low - i_Radius > highest;
            const bool bPassesBelow = high + i_Radius < lowest;
            if (bPassesAbove || bPassesBelow) continue;
            MeetCell({start, direction, i_Radius}, corners, span.first, nearest);
        }
    }
    if (!nearest.bFound) return false;
    o_Hit = {nullptr, place.position() + place.rotation() * nearest.point, place.rotation() * nearest.normal,
             nearest.distance};
    return true;
}

} // namespace engine

template struct engine::Class<engine::HeightFieldCollider>;
