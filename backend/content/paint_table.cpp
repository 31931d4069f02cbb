// Each paint of the table for each aircraft, after the factory's own.
#include "backend/content/table_document.h"
#include "game/userdata/hangar/aircraft.h"

namespace backend {

// One entry for each aircraft and in it a skin for each paint: 3 aircraft and 4 paints give 3
// entries with 5 skins, the factory's own being the first.
static const TableDocument s_Paints("AircraftsSkins", "paints", [](const Table& i_Paints, const Table& i_Aircraft) {
    Json all = Json::Array();
    for (const Table::Row& aircraft : i_Aircraft.rows()) {
        Json skins = Json::Array({Json::Object(
            {{"id", game::PUD_AircraftsSkins::c_DefaultSkin}, {"visible", true}, {"source", "factory"}})});
        for (const Table::Row& paint : i_Paints.rows()) {
            // With 3 in "free", an aircraft of tier 3 gets the paint for 0 and one of tier 4 pays
            // the gold. It only changes an amount: a paint without "gold" gets no price at all.
            const bool bFree = paint.Has("free") && aircraft.Number("tier") <= paint.Number("free");
            Json skin = Json::Object({{"id", paint.Text("id")}, {"visible", true}, {"source", paint.Text("source")}});
            if (paint.Has("gold"))
                skin.Set("price",
                         Json::Object(
                             {{"type", "Currency"}, {"id", "VCP"}, {"amount", bFree ? 0 : int(paint.Number("gold"))}}));
            skins.Append(skin);
        }
        all.Append(Json::Object({{"id", aircraft.Text("id")}, {"skins", skins}}));
    }
    return all;
});

} // namespace backend
