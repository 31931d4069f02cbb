// This table says what trophies with an aircraft bring: one line of steps for all of them. A paint is no step of the
// line, since each aircraft has its own; it stands at the end of its mastery.
#include "backend/content/table_document.h"

namespace backend {

static constexpr const char *c_Line = "all", *c_Paint = "AircraftSkin";

static const TableDocument s_Lines("AircraftMasteryLines", "masteries", [](const Table& i_Table) {
    Json steps = Json::Array();
    for (const Table::Row& row : i_Table.rows())
        if (row.Text("type") != c_Paint)
            steps.Append(Json::Object({{"id", "trophies_" + row.Text("trophies")},
                                       {"minTrophies", int(row.Number("trophies"))},
                                       {"reward", Json::Object({{"type", row.Text("type")},
                                                                {"id", row.Text("id")},
                                                                {"amount", int(row.Number("amount"))}})}}));
    return Json::Array({Json::Object({{"id", c_Line}, {"steps", steps}})});
});

static const TableDocument s_Masteries(
    "AircraftMasteries", "masteries", [](const Table& i_Table, const Table& i_Aircraft) {
        int last = 0;
        for (const Table::Row& row : i_Table.rows())
            if (row.Text("type") == c_Paint) last = int(row.Number("trophies"));
        Json masteries = Json::Array();
        for (const Table::Row& aircraft : i_Aircraft.rows())
            masteries.Append(
                Json::Object({{"aircraftId", aircraft.Text("id")}, {"masteryLineId", c_Line}, {"lastTrophies", last}}));
        return masteries;
    });

} // namespace backend
