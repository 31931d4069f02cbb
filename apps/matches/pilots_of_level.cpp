/*
 * Refills every team of a match with bots found for a player's level. One order serves all the
 * teams in turn: its skill and count are set anew for each, while its list of excluded ids grows.
 */
#include "apps/matches/pilots_of_level.h"

#include "backend/population/bot_pilots.h"
#include "game/match/session/match_setup.h"

#include <algorithm>

using namespace game;

int TierOfPilots(int i_Level) {
    constexpr int c_Highest = 4;
    return std::min(backend::Population::TierOfLevel(i_Level), c_Highest);
}

void EnlistPilotsOfLevel(NC_MatchConfig& io_Config, const backend::Content& i_Content, int i_Level,
                         std::span<const float> i_Better) {
    const int tier = TierOfPilots(i_Level);
    // At tier 0 this asks for {0, 0} and item level 1, at tier 3 for {3, 3, 3} and 2.
    backend::BotOrder order{.level = i_Level, .tiers = {tier, tier}, .itemLevel = tier > 0 ? 2 : 1};
    if (tier > 0) order.tiers.push_back(tier); // the third place of a hangar is bought in the first tier
    const backend::Population population(i_Content);
    const DateTime day = DateTime(2027, 3, 1).As(DateTime::Kind::Utc); // always the same pilots
    for (size_t i = 0; i < io_Config.m_TeamDescriptors.size(); ++i) {
        TeamDescriptor& team = io_Config.m_TeamDescriptors[i];
        const float better = i < i_Better.size() ? i_Better[i] : 0;
        order.skill = order.performance = backend::BotPilots::SkillOfLevel(i_Level) + better;
        // Read before the clear, so that the team keeps its size.
        order.count = int(team.competitors.size());
        team.competitors.clear();
        for (const MmBot& bot : backend::BotPilots::Find(population, i_Content, day, order)) {
            order.excluded.push_back(bot.playerId);
            team.competitors.push_back(BuildCompetitor(bot));
        }
    }
}
