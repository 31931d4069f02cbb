/*
 * Ties squadron limits, countries, badges and chests to their stored names, and finds chests and
 * their levels. A chest is looked up by its id, then by its theme. LevelAt turns points into a
 * level number, and GetLevel turns such a number into the entry with the rewards.
 */
#include "game/titledata/squadrons/squadrons.h"

#include "game/common/theme.h"

namespace game {

void SquadronsConfig::Visit(Fields& v) {
    v("nameCharacterLimit", nameCharacterLimit);
    v("descriptionCharacterLimit", descriptionCharacterLimit);
    v("requiredTrophiesStep", requiredTrophiesStep);
    v("createVcpCost", createVcpCost);
    v("membersLimit", membersLimit);
    v("chatPollingIntervalMs", chatPollingIntervalMs);
    v("chatSquadronPollingIntervalMs", chatSquadronPollingIntervalMs);
    v("chatMenuPollingIntervalMs", chatMenuPollingIntervalMs);
    v("chatMessageMaxLength", chatMessageMaxLength);
}
void PTD_SquadronsCountry::Visit(Fields& v) {
    v("code", code);
    // Optional, so a country may have no coordinates; check before use.
    v("coords", coords);
}
void PTD_SquadronsBadge::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
}

void PTD_SquadronsChest::Level::Visit(Fields& v) {
    v("level", level);
    v("requiredPoints", requiredPoints);
    v("rewards", rewards);
}
void PTD_SquadronsChest::Visit(Fields& v) {
    v("id", id);
    v("image", image);
    v("translationKey", translationKey);
    v("minPointsThreshold", minPointsThreshold);
    v("activities", activities);
    v("levels", levels);
}
// The result points into levels, so it must not outlive the chest or a change to that vector. It
// is null for a number that no entry has.
const PTD_SquadronsChest::Level* PTD_SquadronsChest::GetLevel(int32_t i_Level) const {
    for (const Level& level : levels)
        if (level.level == i_Level) return &level;
    return nullptr;
}
int32_t PTD_SquadronsChest::LevelAt(int32_t i_Points) const {
    int32_t reached = 0;
    // Each level is checked without an early end, so the order does not matter here. If levels 1,
    // 2 and 3 need 100, 250 and 600 points, 300 points give level 2.
    for (const Level& level : levels)
        if (i_Points >= level.requiredPoints) reached = std::max(reached, level.level);
    return reached;
}
PTD_SquadronsChests::Record PTD_SquadronsChests::GetChestById(const std::string& i_Id) const {
    // An exact id wins; otherwise the theme taken from the id is tried, and that may find nothing
    // either.
    const Record chest = GetEntryById(i_Id);
    return chest ? chest : GetEntryById(std::string(ThemeOf(i_Id)));
}

} // namespace game

template struct framework::Document<game::PTD_SquadronsConfig>;
template struct framework::Document<game::PTD_SquadronsCountries>;
template struct framework::Document<game::PTD_SquadronsBadges>;
template struct framework::Document<game::PTD_SquadronsChests>;
