#include "engine/render/scars.h"

#include "engine/math/noise.h"
#include "engine/render/gl.h"
#include "engine/render/land.h"

#include <algorithm>
#include <array>
#include <vector>

namespace engine {
namespace {

constexpr int c_Rows = 5; // corners along a cloth
constexpr int c_ClothCorners = c_Rows * c_Rows;
struct Share { // of the places, so that a long burst does not fill in the craters
    int first, count, next;
};
Share s_Shares[] = {{0, 150, 0}, {150, 70, 0}, {220, 180, 0}}; // by kind
constexpr int c_All = 400;

struct ScarCorner {
    Vector3 place, normal;
    Vector2 inside; // -1 to 1 across the cloth
    float kind, seed;
};
std::vector<ScarCorner> s_ClothCorners;
int s_Count = 0;
bool s_bChanged = false;

gl::Buffer& Cloths() {
    static gl::Buffer* s_Cloths = new gl::Buffer;
    if (!std::exchange(s_bChanged, false)) return *s_Cloths;
    static const std::vector<uint32_t> s_Indices = [] {
        std::vector<uint32_t> indices;
        for (uint32_t cloth = 0; cloth < c_All; ++cloth)
            for (uint32_t z = 0; z + 1 < c_Rows; ++z)
                for (uint32_t x = 0; x + 1 < c_Rows; ++x) {
                    const uint32_t a = cloth * c_ClothCorners + z * c_Rows + x;
                    for (uint32_t i : {a, a + 1, a + c_Rows, a + c_Rows, a + 1, a + c_Rows + 1}) indices.push_back(i);
                }
        return indices;
    }();
    s_Cloths->Fill({{3}, {3}, {4}}, s_ClothCorners.data(), s_ClothCorners.size() * sizeof(ScarCorner), s_Indices.data(),
                   s_Indices.size(), true);
    return *s_Cloths;
}

} // namespace

void Scars::Add(ScarKind i_Kind, const Vector3& i_Place, float i_Radius) {
    const LandShape* land = Land::Current() ? Land::Current()->shape.get() : nullptr;
    if (!land) return;
    const float ground = land->Height(i_Place.x, i_Place.z);
    if (ground < 0.5f || std::fabs(i_Place.y - ground) > std::max(3.f, i_Radius * 0.6f)) return;
    Share& share = s_Shares[size_t(i_Kind)];
    const int cloth = share.first + share.next;
    share.next = (share.next + 1) % share.count;
    if (s_ClothCorners.empty())
        s_ClothCorners.resize(size_t(c_All) * c_ClothCorners); // an empty one has no size, and is not seen
    const float seed = HashNoise(int(i_Place.x * 10), int(i_Place.z * 10), cloth) * 0.5f + 0.5f;
    ScarCorner* corner = &s_ClothCorners[size_t(cloth) * c_ClothCorners];
    if (corner->normal == Vector3()) ++s_Count;
    for (int z = 0; z < c_Rows; ++z)
        for (int x = 0; x < c_Rows; ++x) {
            const Vector2 inside(float(x) * 2 / (c_Rows - 1) - 1, float(z) * 2 / (c_Rows - 1) - 1);
            const Vector2 place(i_Place.x + inside.x * i_Radius, i_Place.z + inside.y * i_Radius);
            *corner++ = {{place.x, land->Height(place.x, place.y) + 0.06f, place.y},
                         land->Normal(place.x, place.y),
                         inside,
                         float(i_Kind),
                         seed};
        }
    s_bChanged = true;
}
void Scars::Clear() {
    s_ClothCorners.clear();
    s_Count = 0;
    for (Share& share : s_Shares) share.next = 0;
}
int Scars::count() {
    return s_Count;
}

void Scars::Draw(const View& i_View) {
    if (s_Count == 0) return;
    gl::Program* program = gl::Program::Load("scar");
    if (!Picture::PrepareProgram(program, i_View)) return;
    gl::SetCull(false);
    Cloths().Draw();
    ++Picture::drawCalls;
}

} // namespace engine
