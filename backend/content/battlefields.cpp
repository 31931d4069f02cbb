// This table says where each mode is played: a row for each land and mode, with the tier from which on it is met. The
// game takes the lands of the highest tier that has any, so each row is there for all tiers above its own, too.
#include "backend/content/table_document.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

namespace backend {
namespace {

constexpr int c_Tiers = 5;

// Later tiers bring heavier bombs, and find more to destroy: else their matches would be over in two minutes. The last tier
// has no bombers, so where each team has targets of its own, most of these would stand when the time is over.
const char* SizeOfGroups(int i_Tier, bool i_bOwn) {
    if (i_bOwn && i_Tier == c_Tiers - 1) return "_last";
    return i_Tier < 2 ? "" : i_Tier == 2 ? "_large" : "_huge";
}
// Whoever has come so far brings a third aircraft. Of so many lives half could not be taken in the time.
double PartOfLivesToTake(int i_Tier) {
    return i_Tier == 0 ? 0.5 : 0.27;
}
// "cp_land:-900|-1050;cp_sea:0|-700": each under a letter of its own.
void PlaceGroups(Json& io_Row, const std::string& i_Groups, const std::string& i_Team, const char* i_Size) {
    char letter = 'A';
    for (const std::string& group : Split(i_Groups, ';')) {
        const size_t colon = group.find(':');
        if (colon == std::string::npos) throw FormatError("battlefields: '" + group + "' lacks its place");
        io_Row.Set("ug_" + i_Team + letter, group.substr(0, colon) + i_Size);
        io_Row.Set("cp_" + i_Team + letter++, group.substr(colon + 1));
    }
}
Json MakeRow(const Table::Row& i_Row, int i_Tier) {
    const std::string mode = i_Row.Text("mode");
    Json row = Json::Object({{"mapId", i_Row.Text("map")},
                             {"mapTier", i_Tier},
                             {"mapVariant", 0},
                             {"maxInHangarTime", 10},
                             {"gameDuration", i_Row.Number("seconds")},
                             {"t_0", i_Row.Text("first")},
                             {"t_0_layout", "line5"}});
    if (i_Row.Has("second")) {
        row.Set("t_1", i_Row.Text("second"));
        row.Set("t_1_layout", "line5");
    }
    if (mode == "dogfight") row.Set("killsToWin", PartOfLivesToTake(i_Tier));
    if (mode == "koth") row.Set("winForObjectivesTime", 45);
    const bool bOwn = mode == "annihilation"; // each team has targets of its own
    const char* size = SizeOfGroups(i_Tier, bOwn);
    if (i_Row.Has("targets")) PlaceGroups(row, i_Row.Text("targets"), bOwn ? "0_" : "", size);
    if (i_Row.Has("others")) PlaceGroups(row, i_Row.Text("others"), "1_", size);
    if (!i_Row.Has("waves")) return row;
    row.Set("waveDirector", "td_1");
    row.Set("toNextWaveDestroyPercentage", 0.35);
    int wave = 0;
    for (const std::string& place : Split(i_Row.Text("waves"), ';')) row.Set("w_" + std::to_string(wave++), place);
    return row;
}
template <const char* Mode>
Json Compute(const Table& i_Table) {
    Json rows = Json::Array();
    for (const Table::Row& row : i_Table.rows()) {
        if (row.Text("mode") != Mode) continue;
        for (int tier = int(row.Number("tier")); tier < c_Tiers; ++tier) rows.Append(MakeRow(row, tier));
    }
    return rows;
}

constexpr char c_Dogfight[] = "dogfight", c_Koth[] = "koth", c_Annihilation[] = "annihilation", c_Defence[] = "defence";
const TableDocument s_Documents[] = {{"DogfightGameModeMaps", "battlefields", Compute<c_Dogfight>},
                                     {"KothGameModeMaps", "battlefields", Compute<c_Koth>},
                                     {"KothAceGameModeMaps", "battlefields", Compute<c_Koth>},
                                     {"AnnihilationGameModeMaps", "battlefields", Compute<c_Annihilation>},
                                     {"TotalDefenseGameModeMaps", "battlefields", Compute<c_Defence>}};

} // namespace
} // namespace backend
