/*
 * Decides for each cell of a grid whether a tree stands there, and how large and deep. TreesIn
 * makes one Forester for a rectangle, which gathers roads, towns and houses once, and asks it
 * about each cell whose tree falls inside. The numbers come from a hash of the cell, so it gives
 * the same tree whoever asks. Add tries wood, its edge, taken ground, town and field in this
 * order, and the first that fits decides.
 */
#include "engine/render/tree_places.h"

#include "engine/render/land_roads.h"
#include "engine/render/land_shape.h"
#include "engine/render/trees.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

class Forester {
public:
    Forester(const LandShape& i_Land, Vector2 i_From, Vector2 i_To) : m_Land(i_Land), m_Roads(RoadsOf(i_Land)) {
        const Vector2 middle = (i_From + i_To) * 0.5f;
        // Half the diagonal, a circle around the rectangle. The 1.2 is more than the 1.1 of
        // IsInTown, so no town is dropped for its distance that IsInTown would find.
        const float reach = (i_To - i_From).magnitude() / 2;
        for (const Town& town : i_Land.towns) {
            if (town.style == TownStyle::Masts || (town.center - middle).magnitude() > reach + town.radius * 1.2f)
                continue;
            m_Towns.push_back(&town);
            // Half the diagonal of a house covers it however it is turned: 6 by 8 gives 5.
            for (const House& house : BuildTown(i_Land, town))
                m_Houses.push_back(
                    {{house.place.x, house.place.z}, Vector2(house.size.x, house.size.z).magnitude() / 2});
        }
    }
    void Add(int x, int z) {
        const Vector2 p = TreePlace(x, z);
        const float wood = m_Land.Wood(p.x, p.y), ground = m_Land.Height(p.x, p.y);
        const float radius = TreeRadius(x, z), shade = HashPart(x, z, 35);
        auto add = [&](float i_Ground, float i_Radius, float i_Height, Tree::Place i_Stands) {
            trees.push_back({{p.x, i_Ground, p.y}, i_Radius, i_Height, shade, i_Stands});
        };
        const float high = radius * (1.6f + 0.7f * shade), drawn = TreeChance(x, z);
        if (wood > 0.9f) {
            if (drawn < c_InWood)
                add(ground - high * 0.5f, radius + 1.8f, high, Tree::Wood); // the wood below is seen, too
        } else if (wood > 0.2f) { // these hide that the ground is steep at its edge
            // The foot goes down by the wood's share of its full height: with wood 0.5 and a
            // height of 12 it is 6 m deep.
            add(ground - wood * m_Land.woods.height, radius + 1, m_Land.woods.height + high * 0.3f, Tree::Alone);
        } else if (ground < 5 || IsTaken(p)) {
        } else if (IsInTown(p)) {
            if (drawn < 0.4f * m_Land.ground.gardens && !IsBuilt(p, radius * 0.8f))
                add(ground - 0.3f, radius * 0.8f, high * 0.8f, Tree::Alone);
        } else if (m_Land.ground.border == FieldBorder::Hedge || drawn < m_Land.ground.trees) {
            const Growth growth = GrowthAt(m_Land, p);
            // The same draw serves both questions, so a grove goes before a hedge, and a hedge
            // takes whatever cells are left to it.
            if (drawn < growth.grove)
                add(ground - 0.3f, radius, high, Tree::Alone);
            else if (growth.bHedge)
                add(ground - 1.2f, radius + 0.8f, 3.6f + 1.6f * shade, Tree::Hedge);
        }
    }
    std::vector<Tree> trees;

private:
    static bool IsNear(Vector2 a, Vector2 b, float i_Radius) { return (a - b).sqrMagnitude() < i_Radius * i_Radius; }
    bool IsTaken(Vector2 p) const {
        for (const Clearing& clearing : m_Land.clearings)
            if (IsNear(p, clearing.center, clearing.radius)) return true;
        for (const Runway& runway : m_Land.runways) {
            const Vector2 local = runway.Local(p.x, p.y);
            if (std::fabs(local.x) < runway.width / 2 + 130 && std::fabs(local.y) < runway.length / 2 + 200)
                return true;
        }
        const std::vector<GroundWay>& ways = m_Land.ground.ways;
        return std::any_of(ways.begin(), ways.end(),
                           [&](const GroundWay& w) { return w.Distance(p) < w.width / 2 + 4; }) ||
               std::any_of(m_Roads.begin(), m_Roads.end(), [&](const Road& r) { return r.Distance(p) < 8; });
    }
    bool IsInTown(Vector2 p) const {
        return std::any_of(m_Towns.begin(), m_Towns.end(),
                           [&](const Town* t) { return IsNear(p, t->center, t->radius * 1.1f); });
    }
    bool IsBuilt(Vector2 p, float i_Radius) const {
        return std::any_of(m_Houses.begin(), m_Houses.end(),
                           [&](const auto& h) { return IsNear(p, h.first, h.second + i_Radius); });
    }
    const LandShape& m_Land;
    std::vector<Road> m_Roads;
    std::vector<const Town*> m_Towns;
    std::vector<std::pair<Vector2, float>> m_Houses; // and how far they reach
};

} // namespace

std::vector<Tree> TreesIn(const LandShape& i_Land, Vector2 i_From, Vector2 i_To) {
    Forester forester(i_Land, i_From, i_To);
    // The far edges are left out, so rectangles side by side share no tree and miss none.
    auto isInside = [&](Vector2 p) { return p.x >= i_From.x && p.y >= i_From.y && p.x < i_To.x && p.y < i_To.y; };
    // A tree stands somewhere in its own cell, so the cells begin before the edge: from 256 they
    // start at 27, and 28 covers 252 to 261.
    for (int z = int(std::floor(i_From.y / c_TreeGrid)) - 1; float(z) * c_TreeGrid < i_To.y; ++z)
        for (int x = int(std::floor(i_From.x / c_TreeGrid)) - 1; float(x) * c_TreeGrid < i_To.x; ++x)
            if (isInside(TreePlace(x, z))) forester.Add(x, z);
    // Without the move a member would be copied here.
    return std::move(forester.trees);
}

} // namespace engine
