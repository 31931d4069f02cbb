/*
 * Reads text tables into rows and computes from them the documents of aircraft, parts, guns and
 * armaments. ComputeLevelRows walks the aircraft first, then guns, then armaments, and collects
 * everything in one Documents object. Each item goes through AddItem, which spreads it over a
 * match, a purchase and an info document, one row per level. AddBars has to come last, because it
 * measures the finished rows to find the ends of the bars. Mistakes in a table surface as
 * FormatError with the place where they stand.
 */
#include "backend/content/tables.h"

#include "engine/text/byte_order_mark.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <sstream>

namespace backend {

// The first line that holds anything gives the column names, and each later one must have exactly
// as many values. A text without such lines gives a table without rows.
Table Table::Parse(const std::string& i_Text, const std::string& i_Name) {
    Table table;
    table.m_Name = i_Name;
    std::vector<std::string> columns;
    int number = 0, head = 0;
    for (const std::string& line : Split(WithoutMark(i_Text), '\n')) {
        ++number;
        // Without a "#" find returns npos and substr takes the whole line. The cut comes before
        // the values are read, so no value can contain a "#".
        std::istringstream in(line.substr(0, line.find('#')));
        std::vector<std::string> values;
        // A "-" counts as a value when columns are matched, but is kept as an empty text. Reading
        // with >> also drops the carriage return of Windows line ends.
        for (std::string value; in >> value;) values.push_back(value == "-" ? "" : value);
        // Blank lines and comments are skipped after they were counted, so numbers in messages
        // agree with the text.
        if (values.empty()) continue;
        if (columns.empty()) {
            columns = values;
            head = number;
            continue;
        }
        Row row;
        row.m_Place = i_Name + ", line " + std::to_string(number);
        row.m_Columns = i_Name + ": the columns in line " + std::to_string(head);
        if (values.size() != columns.size())
            throw FormatError(Format("{0}: {1} values for {2} columns", row.m_Place, values.size(), columns.size()));
        // Should a column name occur twice, the later value replaces the earlier.
        for (size_t i = 0; i < columns.size(); ++i) row.m_Values[columns[i]] = values[i];
        table.m_Rows.push_back(std::move(row));
    }
    return table;
}
// An unknown column is an error, while an empty cell is a normal result.
std::string Table::Row::Text(const char* i_Column) const {
    auto found = m_Values.find(i_Column);
    if (found == m_Values.end()) throw FormatError(m_Columns + " lack " + i_Column);
    return found->second;
}
// "-" and "0" both give 0 here. Where the difference matters, ask Has first.
double Table::Row::Number(const char* i_Column) const {
    std::string text = Text(i_Column);
    double value = 0;
    if (!text.empty() && !ReadNumber(text, value)) throw FormatError(m_Place + ": '" + text + "' is no number");
    return value;
}
// One row is enough to look at, since Parse gives all rows the same columns. A table without rows
// has no column by this test.
bool Table::HasColumn(const char* i_Column) const {
    return !m_Rows.empty() && m_Rows.front().m_Values.contains(i_Column);
}
// Compares texts and not numbers, so "1" does not find "1.0". The first match wins, and the
// reference is good only as long as the table lives.
const Table::Row& Table::Find(const char* i_Column, const std::string& i_Value) const {
    for (const Row& row : m_Rows)
        if (row.Text(i_Column) == i_Value) return row;
    throw FormatError(m_Name + ": no row has '" + i_Value + "' as " + i_Column);
}

namespace {

constexpr int c_Levels = 5;
// The first mark runs from 1 at level 1 to 1.08 at level 5. The second starts at 1.08 * 1.02 =
// 1.1016 and ends at 1.08 * 1.04 = 1.1232.
double Power(int i_Level, int i_Mark = 1) {
    // A later mark goes on where the one before it ended: nobody pays for something worse.
    return i_Mark == 1 ? 1 + 0.02 * (i_Level - 1) : Power(c_Levels) * (1.02 + 0.005 * (i_Level - 1));
}
double Better(double i_Value, int i_Level, int i_Mark = 1) {
    return i_Value * Power(i_Level, i_Mark); // speed, health, damage
}
// Divides by the same power that Better multiplies with: a turn of 20 is 18.519 at level 5 of the
// first mark.
double Shorter(double i_Value, int i_Level, int i_Mark = 1) {
    return i_Value / Power(i_Level, i_Mark); // times
}
// Keeps three decimals.
Json Rounded(double i_Value) {
    return Json(std::round(i_Value * 1000) / 1000);
}

// Collects rows under the key of their document. A document comes into being with its first row,
// and rows stay in the order in which they were added.
class Documents {
public:
    std::map<std::string, Json> all;
    void Add(const std::string& i_Key, std::vector<Json::Member> i_Members) {
        Json& document = all[i_Key];
        document.Append(Json::Object(std::move(i_Members)));
    }
    // The three documents of an item: what a level costs is the same rule for all.
    struct Item {
        // The kind is the beginning of the three document names, as in "Engine" + "Items_Match".
        // An empty thumb leaves "th" out of the info rows.
        std::string kind, id, thumb;
        // Both marks of an aircraft's part share the group and differ in the index, 0 or 1.
        int markGroup, markIndex;
        double factor;
        // What level 1 costs, before the factor; the later levels take their prices from the
        // table.
        int silverToBuy = 0, cardsToBuy = 0;
    };
    using Values = std::function<std::vector<Json::Member>(int i_Level)>;
    // Adds five rows to each of the three documents. Rows that belong together have the same "id"
    // and "lv".
    void AddItem(const Item& i, const Table::Row& i_Prices, const Values& i_Match, std::vector<Json::Member> i_Info) {
        for (int level = 1; level <= c_Levels; ++level) {
            // The copies for match and info are taken here, while head holds nothing but id and
            // level; the prices are added to head later.
            std::vector<Json::Member> head{{"id", i.id}, {"lv", level}}, match = head, info = head;
            for (auto& value : i_Match(level)) match.push_back(std::move(value));
            Add(i.kind + "Items_Match", std::move(match));
            std::string n = std::to_string(level);
            // Levels 2 to 5 read the columns "silver2" to "silver5", and the cards likewise. Level
            // 1 has no column.
            double silver = level == 1 ? i.silverToBuy : i_Prices.Number(("silver" + n).c_str());
            int cards = level == 1 ? i.cardsToBuy : int(i_Prices.Number(("cards" + n).c_str()));
            // The factor applies to silver but not to cards. The product is cut, not rounded: 500
            // * 0.333 gives 166.
            head.insert(head.end(), {{"mkG", i.markGroup},
                                     {"mkI", i.markIndex},
                                     {"c", cards},
                                     {"cs", int64_t(silver * i.factor)},
                                     {"cp", 0},
                                     {"t", 0}});
            Add(i.kind + "Items_Purchase", std::move(head));
            if (!i.thumb.empty()) info.emplace_back("th", i.thumb);
            // Copied and not moved, because the next level needs the same values again.
            info.insert(info.end(), i_Info.begin(), i_Info.end());
            Add(i.kind + "Items_Info", std::move(info));
        }
    }
};

// Any tag other than the three named gets 8. The lower limit is derived from this as minus one
// half, so "b" goes from -2 to 4.
double MaxGOf(const std::string& i_Tag) {
    if (i_Tag == "b") return 4;
    if (i_Tag == "a") return 6;
    return i_Tag == "m" ? 7 : 8;
}

// Engine, fuselage and armour, in two marks each.
void AddItems(Documents& o, const Table::Row& a, const Table::Row& prices, int i_Number) {
    // The ids made here, "<aircraft>_engine_1" and so on, have to agree with those that
    // AddAircraft writes into "sE", "sF" and "sA".
    const std::string id = a.Text("id");
    const double factor = prices.Number("factor");
    const double maxG = MaxGOf(a.Text("tag"));
    for (int mark = 1; mark <= 2; ++mark) {
        // The name without the aircraft serves as thumb, so all aircraft share "engine_1".
        auto item = [&](const char* i_Kind, const char* i_Name) {
            const std::string name = std::string(i_Name) + "_" + std::to_string(mark);
            Documents::Item one{i_Kind, id + "_" + name, name, i_Number, mark - 1, factor};
            // The first mark keeps the zeros and costs nothing at level 1. The second costs 1000
            // silver times the factor, and 10 cards.
            if (mark == 2) {
                one.silverToBuy = 1000;
                one.cardsToBuy = 10;
            }
            return one;
        };
        // The values capture by reference, which works because AddItem calls them before it
        // returns. "hp" belongs to the info rows: it grows by 4 percent with the second mark and
        // not with the level.
        o.AddItem(item("Engine", "engine"), prices,
                  [&](int lv) -> std::vector<Json::Member> {
                      return {{"mS", Rounded(Better(a.Number("kmh"), lv, mark))},
                              {"rOC", Rounded(Better(a.Number("climb"), lv, mark))},
                              {"mA", Rounded(Better(a.Number("ceiling"), lv, mark))},
                              {"wB", 1.15},
                              {"wD", 8},
                              {"wC", Rounded(Shorter(30, lv, mark))}};
                  },
                  {{"hp", int(a.Number("hp") * (mark == 2 ? 1.04 : 1))}});
        o.AddItem(item("Fuselage", "fuselage"), prices,
                  [&](int lv) -> std::vector<Json::Member> {
                      return {{"tT", Rounded(Shorter(a.Number("turn"), lv, mark))},
                              {"rT", Rounded(Shorter(a.Number("roll"), lv, mark))},
                              {"yS", 1},
                              {"tR", 1},
                              {"rR", 1},
                              {"eMC", Rounded(Shorter(20, lv, mark))},
                              {"eMTTM", 0.5},
                              {"eMRTM", 0.4},
                              {"eMDR", 0.5}};
                  },
                  {{"minG", -maxG / 2}, {"maxG", maxG}});
        // Health is a whole number, rounded to the nearest: 333 is 359.64 at level 5 of the first
        // mark and becomes 360.
        o.AddItem(item("Armor", "armor"), prices,
                  [&](int lv) -> std::vector<Json::Member> {
                      return {{"srv", int(std::round(Better(a.Number("health"), lv, mark)))}};
                  },
                  {});
    }
}

// Adds a row for each filled socket; an empty cell means that the aircraft lacks it.
void AddSockets(Documents& o, const Table::Row& a, const Tables& t) {
    const std::string id = a.Text("id");
    for (const char* socket : {"g1", "g2"})
        if (std::string gun = a.Text(socket); !gun.empty()) {
            // The prefix is 7 characters long and must go before the guns are looked up:
            // "turret:x|y" becomes a turret that takes x or y.
            bool bTurret = gun.starts_with("turret:");
            if (bTurret) gun = gun.substr(7);
            // The row found is not used. The call is here for its exception, which stops a socket
            // from naming a gun without a table row.
            for (const std::string& one : Split(gun, '|')) t.guns.Find("id", one);
            o.Add("GunSockets", {{"id", socket}, {"arf", id}, {"t", bTurret}, {"sG", gun}});
        }
    for (const char* socket : {"a1", "a2"})
        if (std::string armament = a.Text(socket); !armament.empty()) {
            for (const std::string& one : Split(armament, '|')) t.armaments.Find("id", one);
            o.Add("ArmamentSockets", {{"id", socket}, {"arf", id}, {"sA", armament}});
        }
}

// The number becomes the mark group of the aircraft's parts, and the row index is its place within
// the tier.
void AddAircraft(Documents& o, const Table::Row& a, const Tables& t, int i_Number, int i_RowIndex) {
    const std::string id = a.Text("id"), tag = a.Text("tag");
    const int tier = int(a.Number("tier"));
    // The tier is looked up as text, so both tables have to spell it alike.
    const Table::Row& prices = t.tiers.Find("tier", a.Text("tier"));
    constexpr int c_FirstWithTraits = 2;
    // Tier 0 is common, tier 1 rare, and everything from tier 2 on is epic. The same tier 2 is the
    // first whose "tL" names a line of traits.
    constexpr const char* rarities[] = {"common", "rare", "epic"};
    o.Add("Aircrafts_Purchase", {{"id", id},
                                 {"t", tier},
                                 {"tRI", i_RowIndex},
                                 {"r", rarities[std::min(tier, 2)]},
                                 {"tL", tier >= c_FirstWithTraits ? tag : ""},
                                 {"bC", int(a.Number("blueprints"))},
                                 {"sE", id + "_engine_1|" + id + "_engine_2"},
                                 {"sF", id + "_fuselage_1|" + id + "_fuselage_2"},
                                 {"sA", id + "_armor_1|" + id + "_armor_2"}});
    o.Add("Aircrafts_Match", {{"id", id}, {"tag", tag}, {"bTmH", 300}, {"bTMH", 2500}, {"bTA", 8}});
    o.Add("Aircrafts_Info", {{"id", id}});
    AddItems(o, a, prices, i_Number);
    AddSockets(o, a, t);
}

// The bar of a statistic is full for the best item there is and nearly empty for the worst. Where all are much alike it stays
// long, or a tiny gain would look like a large one; where they are far apart, half of the items share each half of the bar.
Json KeyValuesOf(std::vector<double> i_Values, bool i_bLessIsMore) {
    // Needs at least one value, since front and back are read; AddBars leaves out empty lists.
    constexpr double c_LeastRange = 0.35, c_BelowTheWorst = 1.15;
    std::sort(i_Values.begin(), i_Values.end());
    const double best = i_bLessIsMore ? i_Values.front() : i_Values.back();
    const double range = i_Values.back() - i_Values.front();
    // For 100 to 120 the range of 20 is less than 0.35 * 120 = 42, so the length is 1.15 * 42 =
    // 48.3 and the bar goes from 71.7 to 120.
    const double length = c_BelowTheWorst * std::max(range, c_LeastRange * best);
    // Where less is more the bar extends upwards from the smallest value: 10 and 12 give the keys
    // 10 and 14.025.
    std::vector<double> keys{best, i_bLessIsMore ? best + length : best - length};
    const double middle = i_Values[i_Values.size() / 2];
    // The middle must differ from both extremes, or it could repeat the key of the best. For 10,
    // 30 and 100 the range of 90 exceeds 50, so 30 becomes a third key.
    const bool bFarApart = range > best / 2 && middle > i_Values.front() && middle < i_Values.back();
    if (bFarApart) keys.push_back(middle);
    std::sort(keys.begin(), keys.end());
    Json values = Json::Array();
    for (double key : keys) values.Append(Rounded(key));
    return values;
}
void AddBars(Documents& o) {
    struct Bar {
        // All four can hold names; parts, documents and columns may hold several, parted by "|".
        // Rows of several documents are pooled into one bar, which each part then receives.
        const char *parts, *statistic, *documents, *columns; // the product of several
        bool bLessIsMore = false;
    };
    // A rack takes bombs or rockets, so they are held against each other.
    constexpr const char* c_Armaments = "BombItems_Match|RocketItems_Match";
    constexpr Bar c_Bars[] = {
        {"engine", "maxSpeed", "EngineItems_Match", "mS"},
        {"engine", "rateOfClimb", "EngineItems_Match", "rOC"},
        {"engine", "maxAltitude", "EngineItems_Match", "mA"},
        {"engine", "horsePower", "EngineItems_Info", "hp"},
        {"engine", "wepBoost", "EngineItems_Match", "wB"},
        {"fuselage", "turnTime", "FuselageItems_Match", "tT", true},
        {"fuselage", "rollTime", "FuselageItems_Match", "rT", true},
        {"fuselage", "evasiveManeuverCooldown", "FuselageItems_Match", "eMC", true},
        {"armor", "survivability", "ArmorItems_Match", "srv"},
        {"gun", "dps", "GunItems_Match", "bD|fR|nB"},
        {"gun", "range", "GunItems_Match", "bR"},
        {"gun", "ammo", "GunItems_Match", "mS"},
        {"gun", "reloadTime", "GunItems_Match", "mRT", true},
        {"gun", "overheatTime", "GunItems_Match", "oRT"},
        {"gun", "cooldown", "GunItems_Match", "cld", true},
        {"bomb|rocket", "damage", c_Armaments, "bD"},
        {"bomb|rocket", "count", c_Armaments, "ct"},
        {"bomb|rocket", "fullRadius", c_Armaments, "xDR"},
        {"bomb|rocket", "radius", c_Armaments, "mDR"},
        {"bomb|rocket", "reloadTime", c_Armaments, "rT", true},
        {"bomb|rocket", "weight", c_Armaments, "wg"},
    };
    std::map<std::string, Json> parts;
    for (const Bar& bar : c_Bars) {
        std::vector<double> values;
        for (const std::string& document : Split(bar.documents, '|'))
            for (const Json& row : o.all[document].elements()) {
                // Starts at 1 so that the columns can be multiplied: damage 10, rate 8 and 2
                // barrels count as 160.
                double& value = values.emplace_back(1);
                for (const std::string& column : Split(bar.columns, '|')) value *= row[column].AsDouble();
            }
        if (values.empty()) continue; // tables without such items
        const Json keyValues = Json::Object({{"values", KeyValuesOf(values, bar.bLessIsMore)}});
        for (const std::string& part : Split(bar.parts, '|'))
            parts.try_emplace(part, Json::Object()).first->second.Set(bar.statistic, keyValues);
    }
    Json statistics = Json::Object();
    for (const auto& [part, bars] : parts) statistics.Set(part, bars);
    o.all["UISettings"] = Json::Object({{"aircraftStatistics", statistics}});
}

} // namespace

// Aircraft rows only have to name guns and armaments that exist; the items themselves are added
// afterwards from their own tables.
std::map<std::string, Json> ComputeLevelRows(const Tables& t) {
    Documents o;
    constexpr int c_InRow = 5; // of the tech tree
    std::map<std::string, int> inTier;
    int number = 0;
    for (const Table::Row& row : t.aircraft.rows()) {
        // Counts the aircraft of this tier that came before, so the order in the table decides the
        // place: the first five get row 0, the sixth gets row 1.
        const int before = inTier[row.Text("tier")]++;
        try {
            AddAircraft(o, row, t, ++number, before / c_InRow);
        } catch (const FormatError& error) { // a gun that another table does not have
            // Messages that begin with the name of the aircraft table pass unchanged. Others, as
            // from the table of guns, get the place of the aircraft row in front, which tells who
            // asked.
            const std::string what = error.what();
            throw FormatError(what.starts_with(t.aircraft.name()) ? what : row.place() + ": " + what);
        }
    }

    // The table of tiers needs a row "0" even if no aircraft is in that tier, or Find throws.
    const Table::Row& prices = t.tiers.Find("tier", "0"); // guns and armaments bring a factor of their own
    constexpr int c_SilverToBuy = 500, c_CardsToBuy = 5;  // where an aircraft does not come with them
    number = 0;
    for (const Table::Row& g : t.guns.rows())
        o.AddItem({"Gun", g.Text("id"), g.Text("id"), ++number, 0, g.Number("factor"), c_SilverToBuy, c_CardsToBuy},
                  prices,
                  [&](int lv) -> std::vector<Json::Member> {
                      return {{"nB", int(g.Number("barrels"))},
                              {"mS", int(g.Number("shots"))},
                              {"mRT", Rounded(Shorter(6, lv))},
                              {"fR", g.Number("rate")},
                              {"oRT", g.Number("heat")},
                              {"oLT", Rounded(Shorter(g.Number("cool"), lv))},
                              {"cld", Rounded(Shorter(g.Number("cool"), lv))},
                              {"bR", g.Number("range")},
                              {"bS", 750},
                              {"bRd", 2.5},
                              {"bRA", 0.5},
                              {"bD", Rounded(Better(g.Number("damage"), lv))},
                              {"bTR", 0.5},
                              {"pR", 5},
                              {"pF", 1},
                              {"nS", 0.15},
                              {"nF", 1}};
                  },
                  {{"cl", int(g.Number("caliber"))}});
    // Starts again at 1, so groups are unique only within a kind. Bombs and rockets share one
    // count.
    number = 0;
    for (const Table::Row& a : t.armaments.rows()) {
        // A speed is what makes an armament a rocket. It decides which documents the item goes to
        // and which values it has.
        bool bRocket = a.Has("kmh");
        o.AddItem({bRocket ? "Rocket" : "Bomb", a.Text("id"), "", ++number, 0, a.Number("factor"), c_SilverToBuy,
                   c_CardsToBuy},
                  prices,
                  [&](int lv) {
                      std::vector<Json::Member> values{{"d", a.Text("model")},
                                                       {"dV", 0},
                                                       {"ct", int(a.Number("count"))},
                                                       {"cld", bRocket ? 0.3 : 0.5},
                                                       {"rT", Rounded(Shorter(a.Number("reload"), lv))},
                                                       {"wg", a.Number("kg")},
                                                       {"xDR", a.Number("full")},
                                                       {"mDR", a.Number("none")},
                                                       {"bD", Rounded(Better(a.Number("damage"), lv))},
                                                       {"wF", bRocket ? 0.5 : 0.75}};
                      // These three columns exist in the rows of rockets only.
                      if (bRocket) values.insert(values.end(), {{"rad", 0.3}, {"sKmH", a.Number("kmh")}, {"aT", 0.8}});
                      return values;
                  },
                  {});
    }
    AddBars(o);
    // A member is not moved by a plain return, so without std::move all documents would be copied.
    return std::move(o.all);
}

} // namespace backend
