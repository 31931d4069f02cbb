// The passes: one track for all themes, and the pools from which their tasks are dealt.
#include "backend/content/calendar.h"
#include "backend/content/table_document.h"
#include "engine/text/text.h"

namespace backend {

// The fixed names are compared first, then the beginning: "reward_small" is a Chest. Whatever
// matches nothing counts as Currency, as "vcs" does, so a new kind of reward needs its own line
// here.
static const char* TypeOf(const std::string& i_Id) {
    if (i_Id == "cards") return "RandomAircraftCards";
    if (i_Id == "blueprints") return "RandomAircraftBlueprints";
    if (i_Id == "pack_mixed") return "Consumable";
    return i_Id.starts_with("reward_") ? "Chest" : "Currency";
}
// "vcs:300"; a number alone would say nothing.
static Json RewardOf(const std::string& i_Text, const char* i_Theme = "") {
    // "avatar" and "paint" stand without an amount, and the theme says which one is meant: "paint"
    // in the pass "desert" becomes the id "*.desert". They have to be caught before the text is
    // split at its colon.
    if (i_Text == "avatar") return Json::Object({{"type", "Avatar"}, {"id", i_Theme}, {"amount", 1}});
    if (i_Text == "paint")
        return Json::Object({{"type", "AircraftSkin"}, {"id", std::string("*.") + i_Theme}, {"amount", 1}});
    // "vcs:300" gives the parts "vcs" and "300", and so a Currency with the id "vcs" and the
    // amount 300.
    const std::vector<std::string> parts = Split(i_Text, ':');
    int amount = 0;
    ReadNumber(parts.back(), amount);
    const std::string& id = parts.front();
    // Cards and blueprints name no aircraft, so their id becomes "any", while the type is still
    // taken from the word in the table.
    const bool bForAnyAircraft = id == "cards" || id == "blueprints";
    return Json::Object(
        {{"type", TypeOf(id)}, {"id", bForAnyAircraft ? "any" : id}, {"amount", amount}, {"grows", true}});
}
// The same rows are gone through once for each theme. The passes differ in their id and in the
// avatars and paints that RewardOf makes from the theme; steps and points are the same.
static const TableDocument s_Passes("BattlePasses", "battle_pass", [](const Table& i_Table) {
    constexpr int c_PointsPerStep = 100, c_PointsPerLoop = 150;
    constexpr int c_Saved = 16; // percent: the steps of the extended side cost more when bought one by one
    Json passes = Json::Array();
    for (const char* theme : {"channel", "desert", "arctic", "pacific"}) {
        Json rewards = Json::Array(), groups = Json::Array();
        for (const Table::Row& row : i_Table.rows()) {
            // The points count from the start of the pass, not from the step before: step 3
            // unlocks at 300.
            Json step = Json::Object(
                {{"id", "step_" + row.Text("step")}, {"pointsToUnlock", int(row.Number("step")) * c_PointsPerStep}});
            // An empty cell leaves the key out, so a step can have a reward on one side, on both
            // or on none.
            if (row.Has("free")) step.Set("reward", RewardOf(row.Text("free"), theme));
            if (row.Has("premium")) step.Set("premiumReward", RewardOf(row.Text("premium"), theme));
            rewards.Append(step);
        }
        // A poolId has to be an id that s_Pools writes, and those come from the column "pool" of
        // battle_pass_tasks. Who renames a group here has to rename it there too.
        for (const char* group : {"daily", "weekly", "battles"})
            groups.Append(Json::Object(
                {{"id", group}, {"poolId", group}, {"localizationKey", std::string("battle_pass_group_") + group}}));
        const Json everybody = Json::Object(
            {{"id", "all"},
             {"tierRange", Json::Object({{"from", 0}, {"to", 99}})},
             {"loopReward", Json::Object({{"pointsPerStep", c_PointsPerLoop}, {"reward", RewardOf("reward_small:1")}})},
             {"rewards", rewards},
             {"tasksGroups", groups}});
        passes.Append(
            Json::Object({{"id", theme}, {"extendedPremiumSticker", c_Saved}, {"segments", Json::Array({everybody})}}));
    }
    return passes;
});

// Rows are gathered by their pool, wherever they stand in the table. The map puts the pools in the
// order of their names, while the tasks in a pool keep the order of the table.
static const TableDocument s_Pools("BattlePassTasksPools", "battle_pass_tasks", [](const Table& i_Table) {
    std::map<std::string, Json> pools;
    for (const Table::Row& row : i_Table.rows()) {
        Json conditions = Json::Array();
        for (const std::string& condition : Split(row.Text("conditions"), ',', true)) {
            // "a:b" becomes the type "a" with the value "b". A condition without a colon has a
            // single part, which is then both.
            const std::vector<std::string> parts = Split(condition, ':');
            conditions.Append(Json::Object({{"type", parts.front()}, {"value", parts.back()}}));
        }
        // The pool also decides how a task behaves: those in "battles" are infinite, and further
        // down only those in "daily" can be completed with ads.
        const Json task = Json::Object({{"id", row.Text("id")},
                                        {"type", row.Text("word")},
                                        {"progressToComplete", int(row.Number("target"))},
                                        {"pointsPerCompletion", int(row.Number("points"))},
                                        {"isInfinite", row.Text("pool") == "battles"},
                                        {"conditions", conditions}});
        auto [pool, bNew] = pools.emplace(row.Text("pool"), Json());
        // emplace keeps a pool that is already there. Only a new one is made an array, or the
        // tasks gathered so far would be lost.
        if (bNew) pool->second = Json::Array();
        pool->second.Append(Json::Object({{"task", task},
                                          {"premium", row.Text("side") == "premium"},
                                          {"canUseAdsToComplete", row.Text("pool") == "daily"}}));
    }
    Json document = Json::Array();
    for (const auto& [id, tasks] : pools) document.Append(Json::Object({{"id", id}, {"tasks", tasks}}));
    return document;
});

// The one before stays for a while: who comes back has a right to what he had reached.
static const CalendarRows s_Rows(
    "BattlePasses", "pass",
    [](const Occasion& i_Pass, Json o_Row) {
        o_Row.Set("id", i_Pass.id);
        return o_Row;
    },
    13);
// Takes the same occasions as s_Rows, with the same id and the same last number, so an activity
// finds its pass by the id. A change to one of them belongs in the other too.
static const CalendarRows s_Activities(
    "Activities", "pass",
    [](const Occasion& i_Pass, Json o_Row) {
        o_Row.Set("id", i_Pass.id);
        o_Row.Set("type", "BattlePass");
        o_Row.Set("activeRange", i_Pass.Range());
        return o_Row;
    },
    13);

} // namespace backend
