/*
 * Maps units, groups and layouts to their documents. A layout keeps its places in two texts, one
 * of positions and one of rotations, which two converters merge into a single list of transforms
 * and split again on writing.
 */
#include "game/titledata/match/units.h"

#include "game/records/stored_forms.h"

namespace game {

// gunLevel and armamentLevel are not visited, so a unit read here keeps their initial 1.
void PTD_Unit::Visit(Fields& v) {
    v("id", id);
    v("dataId", dataId);
    v("hp", hp);
    v("gunId", gunId);
    v("armamentId", armamentId);
}
void PTD_UnitGroup::Visit(Fields& v) {
    v("id", id);
    v("layoutId", layoutId);
    v("unitIds", unitIds, Piped{});
}

struct PlacesAsText { // "0;0|50;10": x and z; an unreadable number is 0
    using Transforms = std::vector<PTD_UnitLayout::UnitTransform>;
    Transforms In(const std::string& i_Text) const {
        Transforms transforms;
        for (const std::string& item : Split(i_Text, '|', true)) {
            std::vector<std::string> parts = Split(item, ';');
            // Guarantees that both parts exist: "50" gets an empty z, and whatever follows a
            // second semicolon is dropped.
            parts.resize(2);
            Vector3& position = transforms.emplace_back().position;
            ReadNumber(parts[0], position.x);
            ReadNumber(parts[1], position.z);
        }
        return transforms;
    }
    std::string Out(const Transforms& i_Transforms) const {
        std::vector<std::string> items;
        for (const auto& t : i_Transforms) items.push_back(Format("{0};{1}", t.position.x, t.position.z));
        return Join(items, "|");
    }
};
struct HeadingsAsText { // "90|180": of the places already read; those without one look ahead
    PlacesAsText::Transforms places;
    PlacesAsText::Transforms In(const std::string& i_Text) const {
        PlacesAsText::Transforms transforms = places;
        const std::vector<std::string> items = Split(i_Text, '|', true);
        // Stops at the shorter list. With two places and "90", the first turns to 90 and the
        // second keeps 0; surplus headings are ignored.
        for (size_t i = 0; i < std::min(items.size(), transforms.size()); ++i)
            ReadNumber(items[i], transforms[i].rotation);
        return transforms;
    }
    std::string Out(const PlacesAsText::Transforms& i_Transforms) const {
        std::vector<std::string> items;
        for (const auto& t : i_Transforms) items.push_back(Format("{0}", t.rotation));
        return Join(items, "|");
    }
};
void PTD_UnitLayout::Visit(Fields& v) {
    v("id", id);
    v("positions", transforms, PlacesAsText{});
    // Must come after the positions: the converter copies transforms as they stand now, and with
    // the two lines swapped a fresh layout would have no places to give headings to.
    v("rotations", transforms, HeadingsAsText{transforms});
}

} // namespace game
