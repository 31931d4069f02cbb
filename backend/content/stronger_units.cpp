/*
 * Appends a copy of every given unit and group for each tier from 1 to 4, with the tier in its id.
 * Groups are renamed by the same rule as units, so a group of tier 3 points to units of tier 3.
 */
#include "backend/content/stronger_units.h"

#include "engine/text/text.h"

#include <cmath>

namespace backend {

static constexpr double c_Health[] = {1, 1.5, 2.5, 4, 5}; // of each tier's units, compared with those of the first

std::string OfTier(const std::string& i_Id, int i_Tier) {
    return i_Tier > 0 ? i_Id + "_" + std::to_string(i_Tier) : i_Id;
}

static void AddVariants(Json& io_Rows, void (*i_Change)(Json& io_Row, int i_Tier)) {
    // Taken before anything is appended; otherwise copies would be copied again.
    const size_t count = io_Rows.size();
    for (int tier = 1; tier < int(std::size(c_Health)); ++tier)
        for (size_t i = 0; i < count; ++i) {
            Json row = io_Rows[i].Clone();
            row.Set("id", OfTier(row["id"].AsText(), tier));
            i_Change(row, tier);
            io_Rows.Append(row);
        }
}
void AddUnitsOfLaterTiers(Json& io_Units, Json& io_Groups) {
    AddVariants(io_Units, [](Json& io_Row, int i_Tier) {
        // 250 becomes 625 in tier 2.
        io_Row.Set("hp", int64_t(std::lround(io_Row["hp"].AsDouble() * c_Health[i_Tier])));
    });
    AddVariants(io_Groups, [](Json& io_Row, int i_Tier) {
        std::vector<std::string> units;
        for (const std::string& unit : Split(io_Row["unitIds"].AsText(), '|')) units.push_back(OfTier(unit, i_Tier));
        io_Row.Set("unitIds", Join(units, "|"));
    });
}

} // namespace backend
