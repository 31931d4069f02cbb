/*
 * Maps the documents of the wave mode: directors, groups, waves, bosses by tier, and the mode's
 * own settings. Directors name groups and groups name waves by id, so the links are resolved
 * elsewhere by lookup. A wave also answers how many bosses it has at a tier and whether an
 * aircraft is banned.
 */
#include "game/titledata/match/waves.h"

#include <algorithm>

namespace game {

void PTD_WaveDirector::WaveGroupData::Visit(Fields& v) {
    v("id", waveGroup);
    v("time", time);
}
void PTD_WaveDirector::Visit(Fields& v) {
    v("id", id);
    v("waveGroups", waveGroups);
}
void PTD_WaveGroup::Visit(Fields& v) {
    v("id", id);
    v("translationKey", translationKey);
    v("spawns", waves);
    std::erase(waves, "");
}
void PTD_Wave::Ids::Visit(Fields& v) {
    v("ids", ids);
    std::erase(ids, "");
}
void PTD_Wave::Visit(Fields& v) {
    v("id", id);
    v("tierOffset", tierOffset);
    v("numFighters", numFighters);
    v("numBombers", numBombers);
    v("numBosses", numBosses);
    v("bossOverrides", bossOverrides);
    v("teamLayout", teamLayout);
    v("consumables", consumables);
    v("fighterModifiers", fighterModifiers);
    v("bomberModifiers", bomberModifiers);
    v("bannedAircrafts", bannedAircrafts);
    std::erase(bannedAircrafts, "");
}
// An override for the tier replaces numBosses rather than adding to it: with numBosses 2 and three
// ids for the tier the result is 3, and with an empty list of ids it is 0. No match, or a negative
// tier, leaves numBosses.
int PTD_Wave::CalculateNumBosses(int i_Tier) const {
    const auto* bosses = GetByTier(bossOverrides, i_Tier);
    return bosses ? int(bosses->ids.size()) : numBosses;
}
bool PTD_Wave::IsAircraftBanned(std::string_view i_AircraftId) const {
    return std::find(bannedAircrafts.begin(), bannedAircrafts.end(), i_AircraftId) != bannedAircrafts.end();
}

void PTD_WaveBoss::Visit(Fields& v) {
    v("bossId", bossId);
    v("aircraftId", aircraftId);
    v("engine", engine);
    v("fuselage", fuselage);
    v("armor", armor);
    v("guns", guns);
    v("armaments", armaments);
    v("modifiers", modifiers);
    std::erase(modifiers, "");
    v("consumables", consumables);
}
void PTD_WaveBossTier::Visit(Fields& v) {
    v("tier", tier);
    v("bosses", bosses);
}

void TotalDefenseGameModeSettings::Step::Visit(Fields& v) {
    v("level", level);
    v("skill", skill);
    v("performance", performance);
}
// Holds a reference, so what is read lands directly in the settings and nothing has to be copied
// back.
struct HealthbarSettings { // the document has the same settings in nested objects
    TotalDefenseGameModeSettings& settings;
    void Visit(Fields& v) {
        v("healthbarOnFighters", settings.bHealthbarOnFighters);
        v("healthbarOnBombers", settings.bHealthbarOnBombers);
        v("healthbarOnBosses", settings.bHealthbarOnBosses);
    }
};
struct DifficultySettings {
    std::vector<TotalDefenseGameModeSettings::Step>& steps;
    void Visit(Fields& v) { v("steps", steps); }
};
struct WavesAiSettings {
    DifficultySettings difficulty;
    void Visit(Fields& v) { v("difficulty", difficulty); }
};
void TotalDefenseGameModeSettings::Visit(Fields& v) {
    HealthbarSettings ui{*this};
    v("ui", ui);
    // The two helpers only rebuild the nesting ai, difficulty, steps; the innermost refers to this
    // object's own list.
    WavesAiSettings ai{{steps}};
    v("ai", ai);
    // Keeps steps in rising order of level whatever the document's order; steps of equal level
    // stay in the order they were written.
    if (v.IsReading())
        std::stable_sort(steps.begin(), steps.end(), [](const Step& a, const Step& b) { return a.level < b.level; });
}

} // namespace game
