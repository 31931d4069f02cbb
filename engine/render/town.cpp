/*
 * Works out a town as a list of boxes with roofs, and where its streets run. BuildTown hands over
 * to a Builder, which lays a fort, a row of masts or a bent grid of lots; a lot gets a house if
 * hashes, density, height and slope allow it, and some styles then clear a place for a church.
 * Chance comes from the lot's numbers and a seed made of the town's centre, not from a running
 * generator. StreetAt undoes the same turn and bend, so it and AddHouse must change together.
 */
#include "engine/render/town.h"

#include "engine/math/noise.h"
#include "engine/objects/fields.h"
#include "engine/render/land_shape.h"

#include <algorithm>

namespace engine {

void Town::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("turn", turn);
    v("density", density);
    v("style", style);
}

// Comes on top of size.y: a spire 8 wide adds 28.8, a gable of 12 by 30 adds 5.04. The other kinds
// add nothing.
float House::RoofHeight() const {
    if (kind == Gable) return std::min(size.x, size.z) * 0.42f;
    if (kind == Spire) return size.x * 3.6f;
    if (kind == Vault) return size.x * 0.28f;
    return 0;
}

namespace {

// The tables in MannerOf fill this by position, so the order of the fields counts.
struct Manner { // how people build
    float lot = 13;
    float lowest = 2.5f; // of the ground, above the water
    Vector2 floors;      // how many there are at least, and how many more in the middle
    Vector2 side;        // of a house, as a part of its lot
    House::Kind kind = House::Plain;
    Color wall, wallToo, roof;
};
const Manner& MannerOf(TownStyle i_Style) {
    static const Manner s_Limestone{
        13, 2.5f, {1, 2.4f}, {0.72f, 0.30f}, House::Plain, {0.90f, 0.80f, 0.62f}, {0.90f, 0.84f, 0.72f}, {}};
    static const Manner s_Brick{16,
                                2.5f,
                                {1, 1.6f},
                                {0.55f, 0.25f},
                                House::Gable,
                                {0.62f, 0.40f, 0.32f},
                                {0.80f, 0.74f, 0.64f},
                                {0.44f, 0.27f, 0.22f}};
    static const Manner s_Mud{
        14, 2.5f, {1, 0.9f}, {0.60f, 0.38f}, House::Plain, {0.76f, 0.58f, 0.40f}, {0.84f, 0.68f, 0.50f}, {}};
    // Ground down to 7 below the water still takes a hut, as Raise puts it on legs.
    static const Manner s_Stilts{19,
                                 -7,
                                 {1, 0},
                                 {0.42f, 0.18f},
                                 House::Gable,
                                 {0.46f, 0.36f, 0.25f},
                                 {0.54f, 0.44f, 0.30f},
                                 {0.60f, 0.52f, 0.34f}};
    static const Manner s_Sheds{46,
                                2.5f,
                                {2, 1},
                                {0.50f, 0.30f},
                                House::Vault,
                                {0.55f, 0.57f, 0.56f},
                                {0.66f, 0.62f, 0.55f},
                                {0.42f, 0.46f, 0.48f}};
    static const Manner s_City{
        24, 2.5f, {3, 6.5f}, {0.62f, 0.26f}, House::Plain, {0.66f, 0.64f, 0.60f}, {0.72f, 0.60f, 0.50f}, {}};
    switch (i_Style) {
        case TownStyle::Brick:
            return s_Brick;
        case TownStyle::Mud:
            return s_Mud;
        case TownStyle::Stilts:
            return s_Stilts;
        case TownStyle::Sheds:
            return s_Sheds;
        case TownStyle::City:
            return s_City;
        default:
            return s_Limestone;
    }
}

// The fractions of the centre are cut off, so a shift within the same whole numbers keeps the
// draws, while a larger one can change the whole town.
int SeedOf(const Town& i_Town) {
    return int(i_Town.center.x) * 31 + int(i_Town.center.y);
}
// Streets take every fourth column and every sixth row, the rows shifted by 2: z = -4, 2, 8.
// Between them lie blocks of 3 by 5 lots.
constexpr int c_BlockX = 4, c_BlockZ = 6, c_FirstZ = 2; // lots from one street to the next

class Builder {
public:
    // The negative turn leads from the town's own axes to the world; StreetAt uses the positive
    // one for the way back.
    Builder(const LandShape& i_Land, const Town& i_Town) : m_Land(i_Land), m_Town(i_Town) { m_Turn.Set(-i_Town.turn); }
    // Lots along streets, denser in the middle, with a church on the highest of the inner places.
    std::vector<House> Build() {
        if (m_Town.style == TownStyle::Fort) return Fort();
        if (m_Town.style == TownStyle::Masts) return Masts();
        const Manner& manner = MannerOf(m_Town.style);
        // A radius of 200 with lots of 13 gives 16, so x and z run from -16 to 16. AddHouse drops
        // what lies outside the round edge.
        const int side = int(m_Town.radius / manner.lot) + 1;
        for (int z = -side; z <= side; ++z)
            for (int x = -side; x <= side; ++x) {
                const bool bStreet = x % c_BlockX == 0 || (z - c_FirstZ) % c_BlockZ == 0;
                // Lots wider than 30, those of the sheds, fill the street places too.
                if (!bStreet || manner.lot > 30) AddHouse(manner, x, z);
            }
        if (m_Church.y >= 0) Church();
        return std::move(m_Houses);
    }

private:
    Vector2 Place(float i_X, float i_Z) const { return m_Town.center + m_Turn.Turn({i_X, i_Z}); }
    float Ground(Vector2 p) const { return m_Land.Height(p.x, p.y); }
    float Lowest(Vector2 p, float i_Reach) const {
        return std::min({Ground(p), Ground(p + Vector2(i_Reach, 0)), Ground(p - Vector2(i_Reach, 0)),
                         Ground(p + Vector2(0, i_Reach)), Ground(p - Vector2(0, i_Reach))});
    }

    void AddHouse(const Manner& i_Manner, int x, int z) {
        const int seed = SeedOf(m_Town);
        // Each property has its own k, so a change to one leaves the others as they were.
        auto draw = [&](int k) { return HashPart(x, z, seed + k); };
        const float lot = i_Manner.lot;
        // The shift in x depends on z alone and the other way round, so a whole row or column
        // moves together and the streets stay open.
        float lx = (float(x) + SmoothNoise(float(z) * 0.08f, 3, seed) * 2) * lot,
              lz = (float(z) + SmoothNoise(float(x) * 0.08f, 7, seed) * 2) * lot;
        float out = Vector2(lx, lz).magnitude() /
                    (m_Town.radius * (0.85f + 0.3f * SmoothNoise(float(x) * 0.2f, float(z) * 0.2f, seed + 9)));
        // With a density of 0.7 the limit for the draw falls from 0.805 in the middle to 0.28 at
        // the edge.
        if (out > 1 || draw(1) > m_Town.density * (1.15f - out * out * 0.75f)) return;
        const Vector2 place = Place(lx, lz);
        const float ground = Ground(place);
        // For a normal of length 1 this means slopes steeper than about 21.6 degrees.
        if (ground < i_Manner.lowest || m_Land.Normal(place.x, place.y).y < 0.93f) return;
        const float lowest = Lowest(place, lot * 0.46f);
        House house;
        house.kind = i_Manner.kind;
        const float more = out < 0.55f ? i_Manner.floors.y : i_Manner.floors.y * 0.79f;
        // Limestone with a draw of 0.9 gets 1 + 1 + floor(2.16) = 4 floors in the middle, but 1 +
        // floor(1.71) = 2 further out.
        const float floors =
            i_Manner.floors.x + (out < 0.55f && i_Manner.floors.y > 1 ? 1 : 0) + std::floor(draw(2) * more);
        // The foot goes half a unit below the lowest ground so that no corner hangs in the air,
        // and the height makes up for it. With ground 10, lowest 8 and two floors, the foot is at
        // 7.5 and the height 9.1, so the top is at 16.6, 6.6 above the ground.
        house.place = {place.x, lowest - 0.5f, place.y};
        house.size = {lot * (i_Manner.side.x + i_Manner.side.y * draw(3)), floors * 3.3f + 0.5f + ground - lowest,
                      lot * (i_Manner.side.x + i_Manner.side.y * draw(4))};
        house.turn = m_Town.turn;
        house.color = Lerp(i_Manner.wall, i_Manner.wallToo, draw(5)) * (0.86f + 0.14f * draw(6));
        house.roof = i_Manner.roof * (0.8f + 0.35f * draw(7));
        // Over ground at -5 the floor is at 2.8: the water counts as 0. Raise still needs the old
        // place.y as the foot of the legs.
        if (m_Town.style == TownStyle::Stilts) Raise(house, std::max(ground, 0.f) + 2.8f);
        m_Houses.push_back(house);
        // Only lots that got a house are looked at, and of equal heights the first one stays.
        if (out < 0.35f && ground > m_Church.y) m_Church = {place.x, ground, place.y};
    }

    void Raise(House& io_House, float i_Floor) { // above the highest water, on four legs
        const float foot = io_House.place.y;
        for (float x : {-0.42f, 0.42f})
            for (float z : {-0.42f, 0.42f}) {
                const Vector2 off = m_Turn.Turn({x * io_House.size.x, z * io_House.size.z});
                m_Houses.push_back({{io_House.place.x + off.x, foot, io_House.place.z + off.y},
                                    {0.4f, i_Floor - foot, 0.4f},
                                    m_Town.turn,
                                    io_House.color * 0.7f,
                                    House::Tower});
            }
        // From here the box is the hut alone; the height that reached down to the ground has gone
        // to the legs.
        io_House.place.y = i_Floor;
        io_House.size.y = 2.9f;
    }

    // x and z are along the town's axes, from the middle of the church. The foot is 1 below the
    // ground there, so a height of 11 shows 10.
    void Add(float x, float z, Vector3 i_Size, House::Kind i_Kind, Color i_Color, Color i_Roof = {}) {
        const Vector2 off = m_Turn.Turn({x, z});
        m_Houses.push_back(
            {{m_Church.x + off.x, m_Church.y - 1, m_Church.z + off.y}, i_Size, m_Town.turn, i_Color, i_Kind, i_Roof});
    }
    void Church() {
        if (m_Town.style != TownStyle::Limestone && m_Town.style != TownStyle::Brick && m_Town.style != TownStyle::Mud)
            return;
        // Must come before the parts are added, as they lie within 27 too and would be erased.
        std::erase_if(m_Houses, [&](const House& h) {
            return Vector2(h.place.x - m_Church.x, h.place.z - m_Church.z).magnitude() < 27;
        });
        if (m_Town.style == TownStyle::Brick) {
            const Color stone(0.66f, 0.64f, 0.58f), slate(0.30f, 0.33f, 0.36f);
            Add(0, 0, {12, 11, 30}, House::Gable, stone, slate);
            // The nave ends at z = 15 and this begins at 14, so the two overlap and leave no gap.
            Add(0, 18, {8, 24, 8}, House::Spire, stone, slate);
        } else if (m_Town.style == TownStyle::Mud) {
            Add(0, 0, {16, 7, 16}, House::Plain, {0.88f, 0.80f, 0.68f});
            Add(0, 0, {9, 8, 9}, House::Dome, {0.90f, 0.86f, 0.76f});
            Add(11, 11, {3.5f, 24, 3.5f}, House::Tower, {0.90f, 0.84f, 0.72f});
        } else {
            const Color stone(0.93f, 0.84f, 0.66f);
            Add(0, 0, {17, 13, 30}, House::Plain, stone);
            Add(0, -3, {15, 22, 15}, House::Dome, {0.70f, 0.44f, 0.33f});
            for (float x : {-7.f, 7.f}) Add(x, 15, {5, 23, 5}, House::Tower, stone);
        }
    }
    std::vector<House> Fort() {
        const Color wall(0.94f, 0.88f, 0.78f); // whitewashed: it is seen from far away
        const float half = m_Town.radius;
        auto add = [&](Vector2 i_At, Vector3 i_Size, House::Kind i_Kind) {
            const Vector2 place = Place(i_At.x, i_At.y);
            const float lowest = Lowest(place, std::max(i_Size.x, i_Size.z) / 2);
            // Brings tops of the same given height level, whatever the ground does: each ends at
            // the centre's ground plus that height less 0.5, so the walls reach 8.5.
            i_Size.y += Ground(m_Town.center) - lowest;
            m_Houses.push_back({{place.x, lowest - 0.5f, place.y}, i_Size, m_Town.turn, wall, i_Kind});
        };
        for (float side : {-1.f, 1.f}) {
            add({side * half, 0}, {5, 9, half * 2}, House::Tower);
            add({0, side * half}, {half * 2, 9, 5}, House::Tower);
            for (float end : {-1.f, 1.f}) add({side * half, end * half}, {13, 15, 13}, House::Tower);
            // With half = 100 these two cover x from 69 to 91 on either side and z from -45 to 65.
            add({side * half * 0.8f, half * 0.1f}, {half * 0.22f, 6, half * 1.1f}, House::Plain); // the yard stays free
        }
        add({0, half * -0.8f}, {half * 0.5f, 11, half * 0.22f}, House::Plain);
        return std::move(m_Houses);
    }
    std::vector<House> Masts() {
        // At least two, or count - 1 below would divide by zero. A density of 0.7 gives 4 masts,
        // at -1, -1/3, 1/3 and 1 times the radius; one on low ground is left out and the others
        // keep their places.
        const int count = std::max(2, int(m_Town.density * 6));
        for (int i = 0; i < count; ++i) {
            const Vector2 place = Place((float(i) / float(count - 1) * 2 - 1) * m_Town.radius, 0);
            if (Ground(place) < 2) continue;
            auto add = [&](float i_Up, Vector3 i_Size) {
                m_Houses.push_back({{place.x, Ground(place) + i_Up, place.y},
                                    i_Size,
                                    m_Town.turn,
                                    {0.42f, 0.44f, 0.46f},
                                    House::Tower});
            };
            // The sections meet end to end: -1 + 41 = 40, 40 + 32 = 72, and the last ends at 98.
            add(-1, {4.4f, 41, 4.4f}); // thinner the higher, and with two yards for the aerials
            add(40, {3, 32, 3});
            add(72, {1.6f, 26, 1.6f});
            add(62, {24, 1.5f, 2});
            add(88, {17, 1.5f, 2});
        }
        return std::move(m_Houses);
    }

    const LandShape& m_Land;
    const Town& m_Town;
    Heading m_Turn;
    // A height of -1 means no place has been found.
    Vector3 m_Church{0, -1, 0};
    std::vector<House> m_Houses;
};

} // namespace

// The radius is not looked at, so the streets run on beyond the edge of the town.
float StreetAt(const Town& i_Town, Vector2 i_Place) {
    const bool bHasStreets = i_Town.style == TownStyle::Limestone || i_Town.style == TownStyle::Brick ||
                             i_Town.style == TownStyle::Mud || i_Town.style == TownStyle::City;
    if (!bHasStreets) return 0;
    const float lot = MannerOf(i_Town.style).lot;
    Heading turn;
    turn.Set(i_Town.turn);
    const Vector2 at = turn.Turn(i_Place - i_Town.center) / lot;
    const int seed = SeedOf(i_Town); // they bend as the rows of houses do
    // Takes away the shift that AddHouse adds. The noise is read at the bent place instead of the
    // lot's number, so this is an approximation.
    const float x = at.x - SmoothNoise(at.y * 0.08f, 3, seed) * 2, z = at.y - SmoothNoise(at.x * 0.08f, 7, seed) * 2;
    // Distance to the nearest street line: 5 lots of 13 in blocks of 4 give 1.25, a quarter block
    // off, so 13.
    auto beside = [&](float i_Lots, int i_Block) {
        const float part = i_Lots / float(i_Block);
        return std::fabs(part - std::round(part)) * float(i_Block) * lot;
    };
    // For lots of 13, half is 4.42: full street up to 2.92 from the line, none from 5.92 on. City
    // lots of 24 reach the cap of 5.5.
    const float half = std::min(lot * 0.34f, 5.5f);
    return SmoothStep(half + 1.5f, half - 1.5f, std::min(beside(x, c_BlockX), beside(z - float(c_FirstZ), c_BlockZ)));
}
std::vector<House> BuildTown(const LandShape& i_Land, const Town& i_Town) {
    return Builder(i_Land, i_Town).Build();
}

} // namespace engine
