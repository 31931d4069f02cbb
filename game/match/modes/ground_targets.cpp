/*
 * Places the teams' unit groups on the map, spawns a GroundTarget for each group that is living,
 * and sums up what a team has left. The counting functions store nothing: they go through the
 * targets in GroundTargetManager by ForAll and pick out a team's by its pointer.
 */
#include "game/match/modes/ground_targets.h"

#include "game/match/modes/map_objects.h"

namespace game::GroundTargets {

// The lists are taken by value because the coroutine still reads them after its co_awaits, when a
// caller's temporary could be gone.
Routine Place(std::vector<std::vector<PlacedUnitGroup>> i_ByTeam) {
    std::vector<PlacedUnitGroup> groups;
    for (const auto& team : i_ByTeam) groups.insert(groups.end(), team.begin(), team.end());
    co_await MapObjects::PlaceUnitGroups(std::move(groups), 0);

    int32_t id = 0; // one row over all teams: everybody finds a target by it alone
    int groupId = 0;
    for (size_t t = 0; t < i_ByTeam.size(); ++t) {
        const Team* team = TeamManager::GetTeamByIndexMain(int(t));
        int named = 0;
        for (size_t i = 0; i < i_ByTeam[t].size(); ++i) {
            // Missing groups are counted too, to keep in step with the order of placing: if the
            // second of three is gone, groups 1 and 3 become targets 0 and 1.
            const UnitGroup* group = MapObjects::GetLiving(++groupId);
            if (!group) continue;
            auto data = std::make_shared<GroundTargetSpawnData>();
            data->groundTargetId = id++;
            data->groundTargetName = MapObjects::NameOf(named++);
            data->referenceUnitGroupId = groupId;
            data->referenceTeamName = team ? team->teamName() : "";
            MapObjects::SpawnObjective<GroundTarget>("ground_target", "|network|p_GroundTarget|", *group, data);
        }
        co_await NextFrame{};
    }
}

int CountAlive(const Team& i_Team) {
    int count = 0;
    ForAll([&](const GroundTarget& target) { count += target.referenceTeam() == &i_Team && target.bIsAlive(); });
    return count;
}
struct Health {
    float total = 0, current = 0;
};
static Health SumHealth(const Team& i_Team) {
    Health sum;
    ForAll([&](const GroundTarget& target) {
        if (target.referenceTeam() != &i_Team) return;
        Health one;
        target.ComputeTotalAndCurrentHealth(one.total, one.current);
        sum.total += one.total;
        sum.current += one.current;
    });
    return sum;
}
float SumCurrentHealth(const Team& i_Team) {
    return SumHealth(i_Team).current;
}
float PartLeft(const Team& i_Team) {
    // Health is summed before dividing, so big targets weigh more: 100 of 100 and 0 of 300 leave
    // 0.25, not 0.5.
    const Health health = SumHealth(i_Team);
    return health.total > 0 ? health.current / health.total : 1;
}

} // namespace game::GroundTargets
