/*
 * Reads and writes the player's aircraft records: owned parts, equipment, skins, statistics,
 * traits and mastery. Most bind their fields in Visit, which serves both directions and asks
 * IsReading() where these must differ; mastery has its own Parse and ToJson. Around the stored
 * fields stand small rules that keep records consistent, such as one item for a socket, no skin
 * owned twice and a best streak that is never below the current one.
 */
#include "game/userdata/hangar/aircraft.h"

#include "game/records/stored_forms.h"

namespace game {

void OwnedItem::Visit(Fields& v) {
    v("id", id);
    v("lv", level);
}
void OwnedSocketItem::Visit(Fields& v) {
    v("id", id);
    v("sk", socket);
    v("lv", level);
}

void AircraftDepot::Visit(Fields& v) {
    v("id", id);
    v("es", engines);
    v("fs", fuselages);
    v("as", armors);
    v("gs", guns);
    v("rs", armaments);
}

namespace {
struct AnyElement { // what is no object stands for an empty socket
    static constexpr bool c_bTakesAnyJson = true;
    OwnedSocketItem item;
    void Parse(const Json& i_Json) { item = FromJson<OwnedSocketItem>(i_Json); }
    Json ToJson() const { return engine::ToJson(item); }
};
// Turns stored elements into items and back one for one and in order, so an empty socket keeps its
// place in the list.
struct AnyElements {
    std::vector<OwnedSocketItem> In(const std::vector<AnyElement>& i_Stored) const {
        std::vector<OwnedSocketItem> items;
        for (const AnyElement& element : i_Stored) items.push_back(element.item);
        return items;
    }
    std::vector<AnyElement> Out(const std::vector<OwnedSocketItem>& i_Held) const {
        std::vector<AnyElement> elements;
        for (const OwnedSocketItem& item : i_Held) elements.push_back({item});
        return elements;
    }
};
} // namespace

void AircraftEquip::Visit(Fields& v) {
    v("id", id);
    auto slot = [&v](const char* i_IdKey, const char* i_LevelKey, OwnedItem& io_Item) {
        v(i_IdKey, io_Item.id);
        v(i_LevelKey, io_Item.level);
        // Without an id nothing is equipped, so a level stored beside it is dropped: an empty "e"
        // with "eL" 5 reads as a default item.
        if (v.IsReading() && io_Item.id.empty()) io_Item = {};
    };
    slot("e", "eL", engine);
    slot("f", "fL", fuselage);
    slot("a", "aL", armor);
    v("gs", guns, AnyElements{});
    v("rs", armaments, AnyElements{});
}
// Replaces the whole item on the same socket, level included, or appends when the socket is not in
// the list yet. The loop does not stop at the first match, so each entry of that socket becomes
// the new item.
void AircraftEquip::Set(std::vector<OwnedSocketItem>& io_Items, const OwnedSocketItem& i_Item) {
    bool bFound = false;
    for (OwnedSocketItem& item : io_Items)
        if (item.socket == i_Item.socket) {
            item = i_Item;
            bFound = true;
        }
    if (!bFound) io_Items.push_back(i_Item);
}

void PUD_AircraftsSkin::Skin::Visit(Fields& v) {
    v("id", id);
}
void PUD_AircraftsSkin::Visit(Fields& v) {
    v("id", id);
    v("equipped", equipped);
    v("ownedSkins", ownedSkins);
}
bool PUD_AircraftsSkin::Owns(std::string_view i_SkinId) const {
    return std::any_of(ownedSkins.begin(), ownedSkins.end(), [&](const Skin& skin) { return skin.id == i_SkinId; });
}
void PUD_AircraftsSkin::AddOwned(const std::string& i_SkinId) {
    if (!i_SkinId.empty() && !Owns(i_SkinId)) ownedSkins.push_back({i_SkinId});
}
// Removing the equipped skin puts the default one in its place, but does not add that to
// ownedSkins.
void PUD_AircraftsSkin::Remove(const std::string& i_SkinId) {
    std::erase_if(ownedSkins, [&](const Skin& skin) { return skin.id == i_SkinId; });
    if (equipped == i_SkinId) equipped = PUD_AircraftsSkins::c_DefaultSkin;
}
// A newer copy without an equipped skin is ignored whole, its owned skins too. Otherwise the owned
// skins are united: {a, b} and a newer {b, c} give {a, b, c}, so a skin missing from the newer
// copy is not taken away.
void PUD_AircraftsSkin::Merge(const PUD_AircraftsSkin& i_Newer) {
    if (i_Newer.equipped.empty()) return;
    id = i_Newer.id;
    equipped = i_Newer.equipped;
    for (const Skin& skin : i_Newer.ownedSkins) AddOwned(skin.id);
}
// Only an aircraft without a record gets the skin equipped; one that has a record keeps what it
// wears and just owns one skin more. An empty skin id stands for the default skin.
void PUD_AircraftsSkins::AddAircraftSkin(const std::string& i_AircraftId, std::string i_SkinId) {
    if (i_AircraftId.empty()) return;
    if (i_SkinId.empty()) i_SkinId = c_DefaultSkin;
    if (!GetById(i_AircraftId))
        Change(i_AircraftId, [&](auto& skins) {
            skins.id = i_AircraftId;
            skins.equipped = i_SkinId;
        });
    Change(i_AircraftId, [&](auto& skins) { skins.AddOwned(i_SkinId); });
}

void PUD_AircraftStatistics::Visit(Fields& v) {
    v("id", id);
    v("totalKills", kills);
    v("totalMatches", matches);
    v("totalWonMatches", wonMatches);
    v("currentWinStreak", currentWinStreak);
    v("bestWinStreak", bestWinStreak);
    v("totalPlayedSeconds", playedSeconds);
}
// A negative streak counts as 0, and the best one only rises: with a best of 5, a streak of 3
// leaves 5, and one of 7 makes both 7.
void PUD_AircraftStatistics::SetCurrentWinStreak(int32_t i_Streak) {
    currentWinStreak = std::max(i_Streak, 0);
    bestWinStreak = std::max(bestWinStreak, currentWinStreak);
}

void PUD_AircraftTraits::UnlockedTrait::Visit(Fields& v) {
    v("id", id);
    v("relativeValue", relativeValue, Percent{});
    v("absValue", absoluteValue, Percent{});
    v("freeRerollAmount", freeRerollAmount);
}
void PUD_AircraftTraits::Visit(Fields& v) {
    v("id", aircraftId);
    // An empty list is left out when writing. When reading, the list may still be empty, so
    // without the first test stored traits would be passed over.
    if (v.IsReading() || !traits.empty()) v("traits", traits);
}
// The empty id is refused because a trait stored without one would match it. The pointer leads
// into traits and is good only until that vector changes.
const PUD_AircraftTraits::UnlockedTrait* PUD_AircraftTraits::GetUnlockedTraitById(std::string_view i_TraitId) const {
    for (const UnlockedTrait& trait : traits)
        if (!i_TraitId.empty() && trait.id == i_TraitId) return &trait;
    return nullptr;
}

void PUD_AircraftMastery::Parse(const Json& i_Json) {
    *this = {i_Json["aircraftId"].AsText(), {}, i_Json["lastClaimed"].AsBool()};
    // Steps become texts whatever they were stored as: a number 3 becomes "3", and null an empty
    // text that keeps its place.
    for (const Json& step : i_Json["claimed"].elements())
        claimedSteps.push_back(step.IsText() ? step.AsText() : step.IsNull() ? "" : step.Write());
}
Json PUD_AircraftMastery::ToJson() const {
    return Json::Object(
        {{"aircraftId", aircraftId}, {"claimed", engine::ToJson(claimedSteps)}, {"lastClaimed", lastClaimed}});
}
// An empty id is never claimed, even though claimedSteps may hold empty texts from null steps.
bool PUD_AircraftMastery::IsStepClaimed(std::string_view i_StepId) const {
    return !i_StepId.empty() && std::find(claimedSteps.begin(), claimedSteps.end(), i_StepId) != claimedSteps.end();
}

void PUD_OwnedAircraftInfo::Visit(Fields& v) {
    v("id", id);
}

} // namespace game

template struct framework::Document<game::PUD_AircraftMasteries>;
