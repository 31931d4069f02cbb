/*
 * Merges people and pilots, each already sorted, into one list of places and writes the asked part
 * as JSON. PlaceRange first bounds what a caller may ask for. Rows::Write then counts from place
 * 1, and WriteEntry forms a person's entry, without his last visit.
 */
#include "backend/standings/rows.h"

#include <algorithm>

namespace backend {

Json WriteEntry(int i_Place, const PersonRow& i_Person) {
    game::LeaderboardEntry entry = i_Person.entry;
    entry.place = i_Place;
    entry.score = i_Person.score;
    entry.player = People::ForStrangers(entry.player);
    return entry.ToJson();
}
PlaceRange::PlaceRange(const Json& i_Asked) {
    constexpr int c_Page = 100, c_Last = 10000;
    // Asking for 250 to 1000 gives 250 to 349; an end before the start gives one place.
    from = std::clamp(i_Asked["from"].AsInt(1), 1, c_Last);
    to = std::clamp(i_Asked["to"].AsInt(from + c_Page - 1), from, from + c_Page - 1);
}

Json Rows::Write(PlaceRange i_Range, std::map<std::string, Json>& o_People, PilotTables& io_Tables,
                 DateTime i_Now) const {
    Json entries = Json::Array();
    auto person = people.begin();
    auto pilot = pilots.begin();
    // Places before the range are counted but not written, since the merge alone tells who stands
    // where.
    for (int place = 1; place <= i_Range.to; ++place) {
        while (pilot != pilots.end() && std::find(absent.begin(), absent.end(), pilot->number) != absent.end()) ++pilot;
        if (person == people.end() && pilot == pilots.end()) break;
        // An equal score goes to whoever reached it first, and to the person if the times are
        // equal too.
        const bool bPerson =
            person != people.end() && (pilot == pilots.end() || person->score > pilot->score ||
                                       (person->score == pilot->score && person->reached <= pilot->reached));
        const bool bAsked = place >= i_Range.from;
        if (bPerson && bAsked) {
            const Json entry = WriteEntry(place, *person);
            o_People[person->entry.player.playFabPlayerId] = entry;
            entries.Append(entry);
        } else if (bAsked) {
            entries.Append(Json::Object(
                {{"place", place}, {"score", pilot->score}, {"playerInfo", io_Tables.InfoOf(pilot->number, i_Now)}}));
        }
        bPerson ? void(++person) : void(++pilot);
    }
    return entries;
}

} // namespace backend
