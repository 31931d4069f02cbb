/*
 * Hands the side effects of an answer to the code that registered for them, and merges those of
 * several answers into one block. An ExtraResultPart enters its function in a map under a key;
 * Apply then walks c_Shapes and calls the function found for each part that is present. CombineTo
 * judges presence by the same table, so a change to a shape affects both.
 */
#include "game/results/extra_result.h"

#include "engine/text/log.h"
#include "framework/backend/function_queue.h"

#include <algorithm>
#include <map>

namespace game {

// What an answer may carry, in the order in which it is applied.
struct ExtraResultShape {
    const char* key;
    bool (*isPresent)(const Json& i_Part);
};
// An empty array counts as nothing here but as an answer in IsList: when merging, a later empty
// "currencies" replaces the earlier list, while an empty "GrantedRewards" leaves it alone.
static bool IsSomething(const Json& i_Part) {
    return i_Part.size() > 0 && i_Part.IsArray();
}
static bool IsList(const Json& i_Part) {
    return i_Part.IsArray();
}
static bool IsRecord(const Json& i_Part) {
    return i_Part.IsObject();
}
// A key needs a row here to be applied; a function registered under another key is not called.
static constexpr ExtraResultShape c_Shapes[] = {
    {"ExpectedCloudScriptRevision", [](const Json& i_Part) { return i_Part.AsInt() > 0; }},
    {"currencies", IsList}, // what the player owns comes first: who hears of the rest finds it right
    {"statistics", IsList},
    {"documents", IsRecord},
    {"changes", [](const Json& i_Part) { return i_Part.IsNumber(); }},
    {"GrantedRewards", IsSomething},
    {"MilestoneEvents", IsList},
    {"CurrentSquadron", IsRecord},
    {"featureFlags", IsList},
    {"achievements", IsList},
    {"BattlePass", IsRecord},
    {"ForcedOfflineBattles", IsRecord},
    {"extraStartedActivities", IsRecord},
    {"PowerScore", IsRecord},
    {"FERROW_ACTIONS", IsSomething},
};

// A static inside the function is built on first use, so parts defined as statics in other source
// files can register whatever the order of initialization. A second part with the same key
// replaces the first.
static std::map<std::string, ExtraResultPart::Take>& Takers() {
    static std::map<std::string, ExtraResultPart::Take> s_Takers;
    return s_Takers;
}
ExtraResultPart::ExtraResultPart(const char* i_Key, Take i_Take) {
    Takers()[i_Key] = i_Take;
}

void ExtraResult::Apply(const Json& i_Block, const std::string& i_Context) {
    if (!i_Block.IsObject()) return;
    Log::Info("[GamePlayFab] Processing extra result{}...", i_Context.empty() ? "" : " (" + i_Context + ")");
    for (const auto& [key, isPresent] : c_Shapes) {
        auto taker = Takers().find(key);
        if (taker != Takers().end() && isPresent(i_Block[key])) taker->second(i_Block[key]);
    }
}

bool ExtraResult::AreOnlineServicesAvailable(const CloudScriptResult& i_Result) {
    const Json& services = i_Result.extraResult["servicesStatuses"];
    // A service that is not listed counts as available; only a listed one that is not live gives
    // false.
    for (const char* service : {"leaderboards", "squadrons"})
        if (services[service].IsObject() && !services[service]["isLive"].AsBool()) return false;
    return true;
}

void ExtraResult::CombineTo(Json& io_Block, const Json& i_Other) {
    if (!i_Other.IsObject()) return;
    // Works on clones and assigns at the end, so that appending rewards does not reach into the
    // JSON of either answer.
    Json combined = io_Block.IsObject() ? io_Block.Clone() : Json::Object();
    const Json other = i_Other.Clone();
    for (const auto& [key, value] : other.members()) {
        auto known = std::find_if(std::begin(c_Shapes), std::end(c_Shapes),
                                  [&key = key](const ExtraResultShape& i_Shape) { return key == i_Shape.key; });
        // What the later answer does not tell, as nothing or in a wrong shape, stays as the earlier one told it.
        if (known != std::end(c_Shapes) ? !known->isPresent(value) : value.IsNull()) continue;
        // Rewards add up, the rest is replaced: [A] followed by [B, C] gives [A, B, C]. Without an
        // earlier array the later one is simply set.
        if (key != "GrantedRewards" || !combined[key].IsArray()) {
            combined.Set(key, value);
            continue;
        }
        Json rewards = combined[key];
        for (const Json& reward : value.elements()) rewards.Append(reward);
    }
    io_Block = combined;
}
void CloudScriptResult::CombineTo(const CloudScriptResult& i_Other) {
    ExtraResult::CombineTo(extraResult, i_Other.extraResult);
}

// --- what needs no feature of its own

static const ExtraResultPart s_Revision("ExpectedCloudScriptRevision", [](const Json& i_Part) {
    // The shape lets only numbers above 0 through. Being first in c_Shapes, this switches the
    // revision before the functions of the other parts run.
    int32_t expected = i_Part.AsInt(), current = ZoGamePlayFabManager::cloudScriptSpecificRevisionMain();
    if (current == expected) return;
    Log::Info("[ExtraResult] Adjusting CS revision from {} to {}", current, expected);
    ZoGamePlayFabManager::SetCloudScriptRevisionMain(ZoCloudScriptRevision::Specific, expected);
});

} // namespace game
