// Skill trees and traits: each is a row of a table.
#include "backend/content/table_document.h"
#include "engine/text/text.h"

#include <algorithm>

namespace backend {

// A piped cell such as "f|m" becomes an array of two texts. Parents and classes of a node both go
// through here.
static Json Texts(const std::string& i_Piped) {
    Json texts = Json::Array();
    for (const std::string& text : Split(i_Piped, '|', true)) texts.Append(text);
    return texts;
}
// The amount is for a single roll. Callers put the quantity beside it and do not multiply.
static Json Price(const char* i_Id, int i_Amount) {
    return Json::Object({{"type", "Currency"}, {"id", i_Id}, {"amount", i_Amount}});
}
// The larger of the two quantities offered, for skills and for traits alike.
static constexpr int c_AtOnce = 5;
static constexpr const char* c_Voucher = "rerollvoucher"; // pays for any draw

// Makes one tree for each tier from the same rows. A node keeps its id, range and price in every
// tree that holds it; what differs between trees is which nodes are in and what a draw costs.
static const TableDocument s_SkillTrees("SkillTrees", "skills", [](const Table& i_Table) {
    // The length of this list also decides how many trees there are: five prices give "tree_0" to
    // "tree_4", so a sixth price would add a tree.
    constexpr int c_SilverForDraw[] = {100, 350, 800, 1800, 4000}; // by tier, as upgrades grow dearer
    constexpr double c_Steps = 4;                                  // from the first value to the best
    Json trees = Json::Array();
    for (int tier = 0; tier < int(std::size(c_SilverForDraw)); ++tier) {
        Json nodes = Json::Array(), prices = Json::Array();
        for (const Table::Row& row : i_Table.rows()) {
            // A skill stays in once it has appeared: with "from" 2 it is missing in trees 0 and 1
            // and stands in 2, 3 and 4. A "-" reads as 0 and puts it into every tree.
            if (row.Number("from") > tier) continue;
            // The worst value is half of the best, and the step divides the other half: a best of
            // 8 gives a range from 4 to 8 in steps of 1.
            const double best = row.Number("best");
            Json effects = Json::Array();
            for (const std::string& property : Split(row.Text("changes"), '|'))
                effects.Append(Json::Object({{"modifier", Json::Object({{"property", property}})}}));
            nodes.Append(Json::Object({{"id", row.Text("id")},
                                       {"parentNodes", Texts(row.Text("after"))},
                                       {"effects", effects},
                                       {"range", Json::Object({{"min", best / 2}, {"max", best}})},
                                       {"steps", best / 2 / c_Steps},
                                       {"filter", Json::Object({{"aircraftTags", Texts(row.Text("classes"))}})},
                                       {"priceAmount", int(row.Number("price"))},
                                       {"assetKey", row.Text("sign")},
                                       {"coordinates", Json::Object({{"rowIndex", int(row.Number("row"))},
                                                                     {"columnIndex", int(row.Number("column"))}})}}));
        }
        // Both ways to pay stand in one entry here, the voucher as the alternative. The lines of
        // traits below list them as separate entries instead.
        for (int quantity : {1, c_AtOnce})
            prices.Append(Json::Object({{"quantity", quantity},
                                        {"pricePerRoll", Price("VCS", c_SilverForDraw[tier])},
                                        {"alternativePricePerRoll", Price(c_Voucher, 1)}}));
        trees.Append(
            Json::Object({{"id", "tree_" + std::to_string(tier)}, {"nodes", nodes}, {"rerollPrices", prices}}));
    }
    return trees;
});

// Works like the nodes above but with finer steps: a best of 8 gives 4 to 8 in steps of 0.5. The
// keys for name and description are built from the id, so renaming a trait changes them too.
static const TableDocument s_Traits("AircraftTraits", "traits", [](const Table& i_Table) {
    constexpr double c_Steps = 8;
    Json traits = Json::Array();
    for (const Table::Row& row : i_Table.rows()) {
        const std::string id = row.Text("id");
        const double best = row.Number("best");
        Json effects = Json::Array();
        for (const std::string& property : Split(row.Text("changes"), '|')) {
            Json effect = Json::Object({{"modifier", Json::Object({{"property", property}})}});
            // Only whether the cell is filled counts; its value is not read. The bonus names the
            // same property as the effect it hangs on.
            if (row.Has("together")) { // once more the same
                const Json more = Json::Object(
                    {{"conditions", Json::Array({Json::Object({{"type", "HangarSynergy"}, {"value", ""}})})},
                     {"properties", Json::Array({Json::Object({{"target", property}})})}});
                effect.Set("bonuses", Json::Array({Json::Object({{"type", "Aircraft"}, {"data", more}})}));
            }
            effects.Append(effect);
        }
        traits.Append(Json::Object({{"id", id},
                                    {"nameKey", "trait_" + id + "_name"},
                                    {"descriptionKey", "trait_" + id + "_about"},
                                    {"assetKey", row.Text("sign")},
                                    {"effects", effects},
                                    {"values", Json::Object({{"min", best / 2}, {"max", best}})},
                                    {"step", best / 2 / c_Steps}}));
    }
    return traits;
});

// Reads the same table as the traits above, so each "traitId" here is an id there.
static const TableDocument s_TraitsLines("AircraftTraitsLines", "traits", [](const Table& i_Table) {
    constexpr int c_GoldForDraw = 3;
    Json lines = Json::Array(), prices = Json::Array();
    // Gives four entries: one draw for gold, one for a voucher, then five for gold and five for a
    // voucher. Every line gets this same list.
    for (int quantity : {1, c_AtOnce})
        for (const Json& price : {Price("VCP", c_GoldForDraw), Price(c_Voucher, 1)})
            prices.Append(Json::Object({{"quantity", quantity}, {"pricePerRoll", price}}));
    // These are column names as well as ids of the lines. The table needs all five columns, since
    // Has throws for an unknown one.
    for (const char* classOf : {"f", "lf", "m", "a", "b"}) {
        std::vector<std::pair<int, std::string>> traits;
        for (const Table::Row& row : i_Table.rows())
            if (row.Has(classOf)) traits.emplace_back(int(row.Number(classOf)), row.Text("id"));
        // Pairs sort by percentage first and by id where percentages are equal, so the order of
        // rows in the table does not matter.
        std::sort(traits.begin(), traits.end());
        Json keypoints = Json::Array();
        for (const auto& [percentage, id] : traits)
            keypoints.Append(Json::Object({{"percentage", percentage}, {"traitId", id}}));
        lines.Append(Json::Object({{"id", classOf}, {"keyPoints", keypoints}, {"rerollPrices", prices}}));
    }
    return lines;
});

} // namespace backend
