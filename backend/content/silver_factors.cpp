// This table says how much silver packs and chests hold: prices rise from tier to tier, and this rises with them.
#include "backend/content/table_document.h"

namespace backend {

static const TableDocument s_SilverFactors("SilverShopConfig", "tiers", [](const Table& i_Tiers) {
    Json factors = Json::Array();
    for (const Table::Row& tier : i_Tiers.rows()) factors.Append(tier.Number("factor"));
    return Json::Object({{"factors", factors}});
});

} // namespace backend
