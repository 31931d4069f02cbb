/*
 * Ties levels, feature flags and avatars to their stored names, and answers questions about them.
 * Both level lookups stop at the first exp above the player's, so they depend on levels that rise
 * in exp. The lookups only read; Patch is the one method here that writes to its list.
 */
#include "game/titledata/profile/progress.h"

#include "game/records/stored_forms.h"

namespace game {

// No id is bound here, so it stays "player", the id that the lookups ask for.
void PTD_Level::Visit(Fields& v) {
    v("lv", level);
    v("exp", exp);
}
PTD_Levels::Record PTD_Levels::GetCurrentLevel(int32_t i_Exp) const {
    Record current = GetByIdAndLevel("player", 1);
    for (const Record level : GetItemsByID("player")) {
        // An exp equal to the threshold counts as reached. With thresholds 0, 100 and 300, an exp
        // of 250 stops at 300 and gives level 2.
        if (level->exp > i_Exp) break;
        current = level;
    }
    return current;
}
PTD_Levels::Record PTD_Levels::GetNextLevel(int32_t i_Exp) const {
    for (const Record level : GetItemsByID("player"))
        if (level->exp > i_Exp) return level;
    return nullptr;
}

void PTD_LevelInfo::Visit(Fields& v) {
    v("uL", level);
    v("aOM", bAllowOnlineMatches, FlagAsText{});
}
void PTD_FeatureFlags::Visit(Fields& v) {
    v("name", id);
    v("visible", visibilityConfig);
    v("access", accessibilityConfig);
}
void PTD_FeaturesFlags::Patch(const std::string& i_Feature, const Conditions& i_Visibility,
                              const Conditions& i_Accessibility) {
    if (i_Feature.empty()) return;
    const int index = FindEntryIndexById(i_Feature);
    // The change goes into a copy, so the record in the list is not altered in place; an unknown
    // feature starts from defaults.
    auto feature =
        std::make_shared<PTD_FeatureFlags>(index < 0 ? PTD_FeatureFlags{i_Feature} : *GetEntryByIndex(index));
    if (i_Visibility) feature->visibilityConfig = *i_Visibility;
    if (i_Accessibility) feature->accessibilityConfig = *i_Accessibility;
    index < 0 ? m_List.Add(i_Feature, feature) : m_List.Replace(index, feature);
}
void PTD_Avatar::Visit(Fields& v) {
    v("id", id);
    v("category", category);
    v("visible", bVisible);
}
std::vector<PTD_Avatars::Record> PTD_Avatars::GetAvatars(std::string_view i_Category) const {
    std::vector<Record> avatars;
    for (const Record avatar : *this)
        if (i_Category.empty() || avatar->category == i_Category) avatars.push_back(avatar);
    return avatars;
}
std::vector<std::string> PTD_Avatars::GetCategories() const {
    std::vector<std::string> categories;
    // Categories come in the order of their first avatar.
    for (const Record avatar : *this)
        if (!avatar->category.empty() &&
            std::find(categories.begin(), categories.end(), avatar->category) == categories.end())
            categories.push_back(avatar->category);
    return categories;
}

} // namespace game
