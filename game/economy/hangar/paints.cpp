/*
 * Reads paint ids of the form aircraft.skin, tells which paints the player owns, wears or lacks,
 * and sells them. Buy takes the price and hands the paint back as a Reward in that same form; it
 * does not itself write to the player's skins.
 */
#include "game/economy/hangar/paints.h"

#include "engine/text/text.h"
#include "game/economy/features.h"
#include "game/economy/store/price_utility.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

#include <algorithm>

namespace game {

static constexpr const char* c_Default = PUD_AircraftsSkins::c_DefaultSkin;

SkinsUtility::SkinnedAircraft SkinsUtility::Parse(const std::string& i_Text) {
    const std::vector<std::string> parts = Split(i_Text, '.');
    if (parts.empty() || parts[0].empty()) return {};
    // "a.red" gives aircraft "a" with skin "red", while "a" alone gets the default skin. Further
    // parts are ignored.
    return {parts[0], parts.size() > 1 && !parts[1].empty() ? parts[1] : c_Default};
}

SkinsUtility::SkinnedAircraft SkinsUtility::ShownOn(const std::string& i_RewardId, PlayerState& p) {
    SkinnedAircraft shown = Parse(i_RewardId);
    if (shown.aircraftId != c_AnyAircraft) return shown;
    const std::vector<std::string> lacking = GetLacking(shown.skinId, p);
    const auto first = p.Get<PUD_OwnedAircraftsInfo>().GetByIndex(0);
    // An aircraft that still lacks the paint comes first, then the first one owned; with no
    // aircraft the id stays empty.
    shown.aircraftId = !lacking.empty() ? lacking.front() : first ? first->id : "";
    return shown;
}

bool SkinsUtility::AreSkinsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Paints, p);
}
const PTD_AircraftsSkin::Skin* SkinsUtility::Find(const std::string& i_AircraftId, const std::string& i_SkinId,
                                                  PlayerState& p) {
    const auto skins = p.Title<PTD_AircraftsSkins>().GetEntryById(i_AircraftId);
    return skins ? skins->GetSkinById(i_SkinId) : nullptr;
}
bool SkinsUtility::IsSkinOwned(const std::string& i_AircraftId, const std::string& i_SkinId, PlayerState& p) {
    if (i_AircraftId.empty() || i_SkinId.empty()) return false;
    const auto held = p.Get<PUD_AircraftsSkins>().GetById(i_AircraftId);
    // The default skin counts as owned on every named aircraft, even without a skins record.
    return i_SkinId == c_Default || (held && held->Owns(i_SkinId));
}
std::string SkinsUtility::GetEquipped(const std::string& i_AircraftId, PlayerState& p) {
    const auto held = p.Get<PUD_AircraftsSkins>().GetById(i_AircraftId);
    return held && !held->equipped.empty() ? held->equipped : c_Default;
}
Reward SkinsUtility::Buy(const std::string& i_AircraftId, const std::string& i_SkinId, PlayerState& p) {
    Expect(AreSkinsAccessible(p), "Paints are not open yet");
    Expect(p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId) != nullptr, "This aircraft is not the player's");
    const PTD_AircraftsSkin::Skin* skin = Find(i_AircraftId, i_SkinId, p);
    // A paint without a price cannot be bought, but one with a price of 0 can. All checks come
    // before Pay, so a refusal costs nothing.
    Expect(skin && skin->bVisible && skin->price, "This paint is not for sale");
    Expect(!IsSkinOwned(i_AircraftId, i_SkinId, p), "The player has this paint already");
    if (skin->price->amount > 0) PriceUtility::Pay(*skin->price, p);
    return Reward(i_AircraftId + "." + i_SkinId, Reward::Type::AircraftSkin, 1);
}

std::vector<std::string> SkinsUtility::GetLacking(const std::string& i_SkinId, PlayerState& p) {
    std::vector<std::string> parked, others;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) {
        // Skips aircraft that this paint is not made for, and those that have it.
        if (!Find(owned->id, i_SkinId, p) || IsSkinOwned(owned->id, i_SkinId, p)) continue;
        bool bParked = false;
        for (const auto& slot : p.Get<PUD_Hangar>()) bParked = bParked || slot->aircraft == owned->id;
        (bParked ? parked : others).push_back(owned->id);
    }
    // The two groups are never mixed: if two of five lacking aircraft stand in hangar slots, only
    // those two are returned.
    return parked.empty() ? others : parked;
}

} // namespace game
