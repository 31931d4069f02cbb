/*
 * Reads patches from JSON and writes their values over the title data that GamePlayFab::Get hands
 * out. Parse only fills the patch; the shared data changes when Apply runs, so that data has to be
 * loaded by then. Where two patches set the same retry limit, the one later in the list of ids
 * wins.
 */
#include "game/titledata/client_patches.h"

#include "game/titledata/client_settings.h"
#include "game/titledata/profile/progress.h"

#include <cmath>

namespace game {

void PTD_ClientPatch::Parse(const Json& i_Json) {
    id = i_Json["id"].AsText();
    features.clear();
    auto conditions = [](const Json& i_Conditions) {
        return i_Conditions.IsObject() ? std::optional(FromJson<FeatureConditions>(i_Conditions)) : std::nullopt;
    };
    for (const Json& feature : i_Json["data"]["FeatureFlags"].elements())
        features.push_back({feature["name"].AsText(), conditions(feature["visible"]), conditions(feature["access"])});
    adUnits.clear();
    for (const Json& unit : i_Json["data"]["AdUnits"].elements())
        if (unit.IsObject()) adUnits.push_back(FromJson<AdUnitPatch>(unit));
    const Json& limit = i_Json["data"]["ClientSettings"]["playFab"]["autoRetryLimit"];
    // A number is rounded, not cut: 2.7 gives 3. Anything else leaves the limit unset, which Apply
    // can tell from a limit of 0.
    autoRetryLimit = limit.IsNumber() ? std::optional(int32_t(std::lrint(limit.AsDouble()))) : std::nullopt;
}
void PTD_ClientPatch::Apply() const {
    for (const AdUnitPatch& unit : adUnits) GamePlayFab::Get<PTD_AdUnits>()->Patch(unit);
    if (autoRetryLimit) GamePlayFab::Get<PTD_ClientSettings>()->playFabSettings.autoRetryLimit = *autoRetryLimit;
    for (const FeaturePatch& feature : features)
        GamePlayFab::Get<PTD_FeaturesFlags>()->Patch(feature.name, feature.visible, feature.access);
}

void PTD_ClientPatches::Apply(const std::vector<std::string>& i_Ids) const {
    std::string told =
        i_Ids.empty() ? "No client patches to apply." : "Applying " + std::to_string(i_Ids.size()) + " client patches:";
    for (const std::string& id : i_Ids) {
        told += "\n\t" + id;
        // An unknown id still shows up in the log line, as it was added before the lookup.
        if (auto patch = GetEntryById(id)) patch->Apply();
    }
    Log::Info("[IbApplyClientPatches] {}", told);
}

} // namespace game
