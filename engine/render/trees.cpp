/*
 * Plants and draws the trees near the eye in square patches. For each picture Draw lets FindNear
 * list the patches in reach, nearest first, lets Plant build some or all of those not yet in
 * m_Patches, and draws what the view sees. A Planter turns trees into corners and two lists of
 * triangles, a coarse one and one for close by, which share a buffer. The trees are dealt into
 * three parts of falling reach, so that a farther patch draws a shorter run of the coarse list.
 * Patches are known by their place alone, so another land needs Clear first.
 */
#include "engine/render/trees.h"

#include "engine/render/land.h"
#include "engine/render/renderer.h"
#include "engine/time/jobs.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

namespace engine {
namespace {

constexpr float c_Patch = 256; // m along a side
// m from the eye, where a third of the trees sink away: what remains is enough for the shape of a wood.
constexpr float c_Reaches[] = {880, 540, 330};
constexpr float c_Reach = c_Reaches[0];
constexpr float c_Close = 60; // up to which one sees how round a crown is
constexpr size_t c_Parts = std::size(c_Reaches);

// Three floats and two times four bytes, 20 in all, which has to match the layout given to Fill in
// Plant.
struct Corner {
    Vector3 place;
    uint8_t normal[3], height; // a tree sinks by its height, in tenths of a metre
    uint8_t color[3], reach;   // a part of the farthest
};

class Planter {
public:
    explicit Planter(const LandShape& i_Land) : m_Land(i_Land) {}
    std::vector<Corner> corners;
    std::vector<uint32_t> far, close; // triangles, for whoever is near and for all others

    void Add(const Tree& i_Tree, float i_Reach) {
        m_Reach = uint8_t(i_Reach / c_Reach * 255);
        m_Tree = &i_Tree;
        m_Kind = m_Land.woods.kind;
        if (m_Kind == TreeKind::Tropical) // palms along the water, and here and there above the others
            m_Kind = i_Tree.foot.y < 11 || i_Tree.shade > 0.93f ? TreeKind::Palm : TreeKind::Leaves;
        const GroundLook& look = m_Land.ground;
        m_Color = Lerp(look.tree * (0.8f + 0.5f * i_Tree.shade), look.snow * 0.85f,
                       0.5f * SmoothStep(look.snowFrom - 60, look.snowFrom + 90, i_Tree.foot.y));
        // A second number drawn from the same shade: 0.5 gives 18.5, so 0.5, which makes red 1.05
        // times as strong and leaves blue.
        const float yellow = std::fmod(i_Tree.shade * 37, 1.f); // no two kinds are of the same green
        m_Color.r *= 0.88f + 0.34f * yellow;
        m_Color.b *= 1.2f - 0.4f * yellow;
        m_Turn = i_Tree.shade * 40;
        if (m_Kind == TreeKind::Palm)
            Palm();
        else if (m_Kind == TreeKind::Needles)
            Cone();
        else
            Crown();
    }

private:
    // Appends one corner, relative to the foot, and returns its index for the triangles. Normals
    // go from -1..1 to 0..1 to fit in a byte; a height of 10 m becomes 100, and anything over 25.5
    // m stays at 255.
    uint32_t Put(Vector3 i_Off, Vector3 i_Normal, float i_Bright) {
        auto part = [](float f) { return uint8_t(Clamp01(f) * 255 + 0.5f); };
        const Vector3 n = i_Normal.normalized() * 0.5f + Vector3(0.5f, 0.5f, 0.5f);
        const Color c = m_Color * i_Bright;
        corners.push_back({m_Tree->foot + i_Off,
                           {part(n.x), part(n.y), part(n.z)},
                           part(m_Tree->height / 25.5f),
                           {part(c.r), part(c.g), part(c.b)},
                           m_Reach});
        return uint32_t(corners.size() - 1);
    }
    // The corners lie between 0.88 and 1.12 of the radius, so no crown is a smooth circle. The
    // last is not repeated; Fan and Join close the ring with a modulo.
    uint32_t Ring(int i_Count, float i_Radius, float i_Height, float i_Up, float i_Bright) {
        const uint32_t first = uint32_t(corners.size());
        for (int i = 0; i < i_Count; ++i) {
            const float angle = m_Turn + 2 * c_Pi * float(i) / float(i_Count);
            const float uneven = i_Radius * (0.88f + 0.24f * std::fabs(std::sin(m_Turn * 3 + float(i) * 2.4f)));
            const Vector3 out(std::sin(angle), 0, std::cos(angle));
            Put(out * uneven + Vector3(0, i_Height, 0), out + Vector3(0, i_Up, 0), i_Bright);
        }
        return first;
    }
    void Triangle(uint32_t a, uint32_t b, uint32_t c) {
        for (uint32_t i : {a, b, c}) {
            // Seen::Always puts a triangle into both lists, since the close one replaces the far
            // one and isn't added to it.
            if (m_Seen != Seen::Close) far.push_back(i);
            if (m_Seen != Seen::Far) close.push_back(i);
        }
    }
    void Fan(uint32_t i_Top, uint32_t i_Ring, uint32_t i_Count) {
        for (uint32_t i = 0; i < i_Count; ++i) Triangle(i_Top, i_Ring + i, i_Ring + (i + 1) % i_Count);
    }
    void Join(uint32_t i_Upper, uint32_t i_Lower, uint32_t i_Count) {
        for (uint32_t i = 0; i < i_Count; ++i) {
            const uint32_t next = (i + 1) % i_Count;
            Triangle(i_Upper + i, i_Lower + i, i_Upper + next);
            Triangle(i_Upper + next, i_Lower + i, i_Lower + next);
        }
    }

    void Crown() {
        const float h = m_Tree->height, r = m_Tree->radius;
        constexpr int c_Around = 6;
        const uint32_t top = Put({0, h, 0}, Vector3::Up(), 1.15f);
        const uint32_t lower = Ring(c_Around, r, h * 0.42f, 0.2f, 0.5f);
        const uint32_t upper = Ring(c_Around, r * 0.76f, h * 0.84f, 0.9f, 0.98f);
        // In a wood the two rings are for close by only; farther away one fan from the top to the
        // lower ring stands for them, 6 triangles in place of 18.
        m_Seen = m_Tree->stands == Tree::Wood ? Seen::Close : Seen::Always;
        Fan(top, upper, c_Around);
        Join(upper, lower, c_Around);
        if (m_Tree->stands == Tree::Hedge) return;
        if (m_Tree->stands == Tree::Wood) { // the others hide the rest
            m_Seen = Seen::Far;
            Fan(top, lower, c_Around);
            // A palm may follow in the same patch and would be missing close by if this stayed
            // Far.
            m_Seen = Seen::Always;
            return;
        }
        const uint32_t below = Put({0, h * 0.26f, 0}, {0, -1, 0}, 0.4f);
        for (uint32_t i = 0; i < c_Around; ++i) Triangle(below, lower + (i + 1) % c_Around, lower + i);
        Trunk({0, h * 0.4f, 0}, 0.06f * r + 0.12f);
    }
    void Trunk(Vector3 i_Top, float i_Thick) {
        // The leaves' colour is kept and put back at the end, as Palm goes on to draw its leaves
        // with it.
        const Color leaves = std::exchange(m_Color, Color(0.36f, 0.30f, 0.23f));
        for (const Vector3& side : {Vector3(i_Thick, 0, 0), Vector3(0, 0, i_Thick)}) { // seen from everywhere
            const Vector3 up(0, i_Thick, 0);
            const uint32_t a = Put(side * -1, up - side, 0.6f);
            Put(side, up + side, 0.9f);
            Put(i_Top, up + side, 0.7f);
            Triangle(a, a + 1, a + 2);
        }
        m_Color = leaves;
    }
    void Cone() {
        const float h = m_Tree->height * 1.25f, r = m_Tree->radius * 0.72f;
        constexpr int c_Around = 5;
        const uint32_t top = Put({0, h, 0}, Vector3::Up(), 1.2f);
        Fan(top, Ring(c_Around, r, h * 0.12f, 0.5f, 0.6f), c_Around);
    }
    void Palm() {
        const float h = m_Tree->height * 1.15f, r = m_Tree->radius * 1.05f;
        const Vector3 lean(std::sin(m_Turn) * h * 0.12f, h, std::cos(m_Turn) * h * 0.12f);
        Trunk(lean, 0.3f);
        constexpr int c_Leaves = 7;
        for (int i = 0; i < c_Leaves; ++i) {
            const float angle = m_Turn + 2 * c_Pi * float(i) / c_Leaves;
            const Vector3 out(std::sin(angle), 0, std::cos(angle)), across = Vector3(out.z, 0, -out.x) * (r * 0.24f);
            // A leaf rises to its middle by 0.16 of r, then hangs to 0.35 of it below the top of
            // the trunk.
            const Vector3 middle = lean + out * (r * 0.55f) + Vector3(0, r * 0.16f, 0);
            const uint32_t root = Put(lean, Vector3::Up(), 0.75f);
            Put(middle - across, out + Vector3(0, 2, 0), 1.1f);
            Put(middle + across, out + Vector3(0, 2, 0), 1.1f);
            Put(lean + out * r - Vector3(0, r * 0.35f, 0), out + Vector3(0, 1, 0), 0.9f);
            Triangle(root, root + 1, root + 2);
            Triangle(root + 1, root + 3, root + 2);
        }
    }

    const LandShape& m_Land;
    const Tree* m_Tree = nullptr;
    TreeKind m_Kind = TreeKind::Leaves;
    Color m_Color;
    enum class Seen { Always, Far, Close } m_Seen = Seen::Always;
    uint8_t m_Reach = 255;
    float m_Turn = 0;
};

} // namespace

std::vector<Trees::Near> Trees::FindNear(const LandShape& i_Land, const Vector3& i_Eye) {
    // Above the highest land the height counts as distance, so from more than 880 m over it no
    // patch is left.
    const float half = i_Land.size / 2, above = std::max(0.f, i_Eye.y - i_Land.highest());
    const int last = std::max(0, int(i_Land.size / c_Patch) - 1);
    auto index = [&](float i_At) { return std::clamp(int(std::floor((i_At + half) / c_Patch)), 0, last); };
    // Zero between the patch's edges, else the gap to the nearer one: for a patch from 256 to 512
    // an eye at 600 is 88 away.
    auto off = [&](int i_Index, float i_At) { // from the eye to the patch
        const float from = float(i_Index) * c_Patch - half;
        return std::max({0.f, from - i_At, i_At - from - c_Patch});
    };
    std::vector<Near> near;
    for (int z = index(i_Eye.z - c_Reach); z <= index(i_Eye.z + c_Reach); ++z)
        for (int x = index(i_Eye.x - c_Reach); x <= index(i_Eye.x + c_Reach); ++x)
            if (const float distance = Vector3(off(x, i_Eye.x), above, off(z, i_Eye.z)).magnitude(); distance < c_Reach)
                near.push_back({x, z, distance});
    // Plant takes the first that is missing, which is the nearest only in this order.
    std::sort(near.begin(), near.end(), [](const Near& a, const Near& b) { return a.distance < b.distance; });
    return near;
}

// One patch a frame is as fast as anybody flies. Who comes from elsewhere gets all at once, from all cores.
void Trees::Plant(const LandShape& i_Land, const std::vector<Near>& i_Near) {
    std::vector<Near> missing;
    for (const Near& near : i_Near)
        if (!m_Patches.contains(near.key())) missing.push_back(near);
    // With 40 patches near, 20 missing come one by one and 21 at once.
    const bool bFromElsewhere = missing.size() > i_Near.size() / 2;
    const size_t count = bFromElsewhere ? missing.size() : std::min<size_t>(missing.size(), 1);
    std::vector<Planter> planters(count, Planter(i_Land));
    std::vector<std::unique_ptr<Patch>> patches(count);
    // This may run on several threads: each call writes to its own planter and its own slot in
    // patches.
    auto plant = [&](int i) {
        const Vector2 from(float(missing[size_t(i)].x) * c_Patch - i_Land.size / 2,
                           float(missing[size_t(i)].z) * c_Patch - i_Land.size / 2);
        const std::vector<Tree> trees = TreesIn(i_Land, from, from + Vector2(c_Patch, c_Patch));
        auto patch = std::make_unique<Patch>();
        patch->lowest = i_Land.highest();
        for (size_t part = 0; part < c_Parts; ++part) {
            // Every third tree belongs to a part, so each part is spread over the whole patch and
            // a thinner wood keeps its outline.
            for (size_t k = part; k < trees.size(); k += c_Parts) {
                planters[size_t(i)].Add(trees[k], c_Reaches[part]);
                patch->lowest = std::min(patch->lowest, trees[k].foot.y);
                // A cone is 1.25 times as high as its tree says, so the bounds need more than the
                // height.
                patch->highest = std::max(patch->highest, trees[k].foot.y + trees[k].height * 1.4f);
            }
            patch->ends.push_back(planters[size_t(i)].far.size());
        }
        patches[size_t(i)] = std::move(patch);
    };
    if (bFromElsewhere)
        Jobs::InParallel(int(count), plant);
    else if (count)
        plant(0);
    // The buffers are filled here, one by one on the caller's thread, as a GL context is current
    // on one thread at a time.
    for (size_t i = 0; i < count; ++i) {
        Planter& p = planters[i];
        patches[i]->close = p.close.size();
        // The close triangles follow the far ones, so they start at ends.back(), where Draw looks
        // for them.
        p.far.insert(p.far.end(), p.close.begin(), p.close.end());
        patches[i]->buffer.Fill({{3}, {4, true}, {4, true}}, p.corners.data(), p.corners.size() * sizeof(Corner),
                                p.far.data(), p.far.size());
        // A patch without trees is kept as well, or it would be planted again and again.
        m_Patches[missing[i].key()] = std::move(patches[i]);
    }
}

void Trees::Forget(const std::vector<Near>& i_Near) { // all but these
    std::unordered_map<uint32_t, std::unique_ptr<Patch>> kept;
    for (const Near& near : i_Near)
        if (auto found = m_Patches.find(near.key()); found != m_Patches.end())
            kept[near.key()] = std::move(found->second);
    m_Patches = std::move(kept);
}

void Trees::Draw(const LandShape& i_Land, const View& i_View) {
    const std::vector<Near> all = FindNear(i_Land, i_View.eye);
    if (all.empty()) return;
    Plant(i_Land, all);
    if (m_Patches.size() > 400) Forget(all);
    gl::Program* program = gl::Program::Load("trees");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Land::Bind(*program);
    program->Set("u_Reach", c_Reach);
    // Leaves and trunks are single sheets, seen from both sides.
    gl::SetCull(false);
    for (const Near& near : all) {
        const auto found = m_Patches.find(near.key());
        if (found == m_Patches.end()) continue;
        const Patch& patch = *found->second;
        const Vector3 corner(float(near.x) * c_Patch - i_Land.size / 2, patch.lowest,
                             float(near.z) * c_Patch - i_Land.size / 2);
        Bounds bounds{corner, {}};
        bounds.Encapsulate(corner + Vector3(c_Patch, patch.highest - patch.lowest, c_Patch));
        const float distance = std::hypot(near.distance, std::max(0.f, i_View.eye.y - patch.highest));
        // From 600 m this ends at 1, the part that reaches 880 m; from 400 m at 2; from 900 m at
        // 0.
        size_t part = c_Parts; // how many of them reach so far
        while (part > 0 && distance > c_Reaches[part - 1]) --part;
        if (part == 0 || patch.ends.back() == 0 || !i_View.Sees(bounds)) continue;
        // The close list holds all three parts, which fits, as 60 m is within the shortest reach.
        if (distance < c_Close)
            patch.buffer.Draw(patch.ends.back(), patch.close);
        else
            patch.buffer.Draw(0, patch.ends[part - 1]);
        ++Picture::drawCalls;
    }
}

} // namespace engine
