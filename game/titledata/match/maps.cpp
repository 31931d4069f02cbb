/*
 * Reads battlefields and formations; the places of a formation are stored as one text, which
 * PointsAsText takes apart and puts together again.
 */
#include "game/titledata/match/maps.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_Map::Visit(Fields& v) {
    v("id", id);
    v("displayName", displayName);
    v("assetName", assetName);
    v("conditions", conditions, PipedOnce{});
}
PTD_Maps::Record PTD_Maps::GetMapByName(std::string_view i_DisplayName) const {
    for (const auto& map : *this)
        if (map->displayName == i_DisplayName) return map;
    return nullptr;
}

struct PointsAsText { // "0;0;0|60;0;-40"; an unreadable number is 0
    std::vector<PTD_SpawnPoint> In(const std::string& i_Text) const {
        std::vector<PTD_SpawnPoint> points;
        for (const std::string& item : Split(i_Text, '|', true)) {
            std::vector<std::string> parts = Split(item, ';');
            // Exactly three parts from here on: "60;0" gets an empty third one and thereby z 0, a
            // fourth is dropped. Without this the reads below could run past the end.
            parts.resize(3);
            PTD_SpawnPoint& point = points.emplace_back();
            ReadNumber(parts[0], point.position.x);
            ReadNumber(parts[1], point.position.y);
            ReadNumber(parts[2], point.position.z);
        }
        return points;
    }
    std::string Out(const std::vector<PTD_SpawnPoint>& i_Points) const {
        std::vector<std::string> items;
        // The rotation has no place in the text, so a point read back has the default one.
        for (const auto& p : i_Points) items.push_back(Format("{0};{1};{2}", p.position.x, p.position.y, p.position.z));
        return Join(items, "|");
    }
};
void PTD_SpawnPointsLayout::Visit(Fields& v) {
    v("id", id);
    v("positions", spawnPoints, PointsAsText{});
}

} // namespace game
