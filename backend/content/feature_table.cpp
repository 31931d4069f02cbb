// This table says when which feature opens.
#include "backend/content/table_document.h"

namespace backend {

static const TableDocument s_FeatureFlags("FeatureFlags", "features", [](const Table& i_Table) {
    constexpr int c_Never = 999;
    Json rows = Json::Array();
    for (const Table::Row& row : i_Table.rows()) {
        // Any word but "yes" counts as not built. The level in the table is then ignored and 999
        // written: a row with level 5 and "no" gets minLevel 999.
        const bool bBuilt = row.Text("built") == "yes";
        const Json conditions = Json::Object({{"minTier", int(row.Number("tier"))},
                                              {"minLevel", bBuilt ? int(row.Number("level")) : c_Never},
                                              {"minBattlesPlayed", int(row.Number("battles"))}});
        // Copies of a Json share their content, so "access" gets a clone; otherwise a change to
        // one condition would show in both.
        rows.Append(
            Json::Object({{"name", row.Text("feature")}, {"visible", conditions}, {"access", conditions.Clone()}}));
    }
    return rows;
});

} // namespace backend
