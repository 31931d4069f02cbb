// This table says how much silver packs, chests, goals and battles bring: prices rise from tier to tier, and this rises with them.
#include "backend/content/table_document.h"

namespace backend {

static const TableDocument s_SilverFactors("SilverShopConfig", "tiers", [](const Table& i_Tiers) {
    Json factors = Json::Array(), ofBattles = Json::Array();
    for (const Table::Row& tier : i_Tiers.rows()) {
        factors.Append(tier.Number("factor"));
        if (i_Tiers.HasColumn("battle")) ofBattles.Append(tier.Number("battle")); // else as all the others
    }
    return Json::Object({{"factors", factors}, {"battleFactors", ofBattles}});
});

} // namespace backend
