/*
 * Keeps count of tokens, cards and blueprints, and turns enough blueprints into an owned aircraft.
 * AddBlueprints first asks CanUseBlueprints, then books the amount, and once the cost is met calls
 * AddAircraft and has the tiers checked again. AddAircraft fills depot, equipment, skin and
 * currencies before it records the ownership. All changes go through the documents of the player
 * state that is handed in.
 */
#include "game/economy/hangar/aircraft_currencies.h"

#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/economy/hangar/item_lines.h"
#include "game/economy/hangar/tiers.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

static int32_t Added(int32_t i_Held, int32_t i_Amount) {
    // The sum is made in 64 bits and then held between 0 and INT32_MAX: 5 held and -8 added leaves
    // 0, and a huge gift stops at the top instead of wrapping to a negative number.
    return int32_t(std::clamp<int64_t>(int64_t(i_Held) + i_Amount, 0, INT32_MAX));
}

int32_t AircraftCurrencyUtility::GetAircraftCards(const std::string& i_AircraftId, PlayerState& p) {
    auto* aircraft = GetAircraftCurrencies(p).GetAircraftCurrencyById(i_AircraftId);
    return aircraft ? aircraft->cards : 0;
}
int32_t AircraftCurrencyUtility::GetAircraftRemainingCards(const std::string& i_AircraftId, PlayerState& p) {
    // Computed from the depot and not read from the stored remainingCards; CorrectRemainingCards
    // uses this to refresh that field. An aircraft the player doesn't own gives 0.
    return p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId) ? ItemLines::RemainingCards(p.Depot(i_AircraftId), p)
                                                                 : 0;
}
int32_t AircraftCurrencyUtility::GetAircraftBlueprints(const std::string& i_AircraftId, PlayerState& p) {
    auto* aircraft = GetAircraftCurrencies(p).GetAircraftCurrencyById(i_AircraftId);
    return aircraft ? aircraft->blueprints : 0;
}

void AircraftCurrencyUtility::AddTokens(int32_t i_Amount, PlayerState& p) {
    GetAircraftCurrencies(p).Change(
        [&](AircraftCurrencies& o_Currencies) { o_Currencies.tokens = Added(o_Currencies.tokens, i_Amount); });
}
void AircraftCurrencyUtility::AddCards(const std::string& i_AircraftId, int32_t i_Amount, PlayerState& p) {
    // An empty id would otherwise make GetOrAdd create an entry that belongs to no aircraft.
    if (i_AircraftId.empty()) return;
    GetAircraftCurrencies(p).Change([&](AircraftCurrencies& o_Currencies) {
        int32_t& cards = o_Currencies.GetOrAdd(i_AircraftId).cards;
        cards = Added(cards, i_Amount);
    });
}

bool AircraftCurrencyUtility::CanUseBlueprints(const std::string& i_AircraftId, PlayerState& p) {
    // Ownership ends the use of blueprints, so after the aircraft is built AddBlueprints ignores
    // further ones.
    auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    return aircraft && aircraft->CheckAppVersion(RunningAppVersion()) && AircraftTierUtility::IsThere(*aircraft) &&
           !p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId) &&
           AircraftTierUtility::IsTierUnlocked(aircraft->tier, p);
}
bool AircraftCurrencyUtility::CanEarnBlueprints(PlayerState& p) {
    auto canUse = [&](const auto& i_Aircraft) { return CanUseBlueprints(i_Aircraft->id, p); };
    // Locked tiers are passed over before their aircraft are listed, as CanUseBlueprints would
    // refuse each of those anyway.
    for (const auto& tier : p.Title<PTD_AircraftTiers>())
        if (AircraftTierUtility::IsTierUnlocked(tier->id, p) &&
            std::ranges::any_of(AircraftTierUtility::GetTdAircraftsByTier(tier->id, p), canUse))
            return true;
    return false;
}
void AircraftCurrencyUtility::AddBlueprints(const std::string& i_AircraftId, int32_t i_Amount, PlayerState& p) {
    // Blueprints that can't be used are dropped without an error, and nothing is booked.
    if (!CanUseBlueprints(i_AircraftId, p)) return;
    GetAircraftCurrencies(p).Change([&](AircraftCurrencies& o_Currencies) {
        int32_t& blueprints = o_Currencies.GetOrAdd(i_AircraftId).blueprints;
        blueprints = Added(blueprints, i_Amount);
    });
    // The total held decides, not the amount just added: with a cost of 30, 25 held and 10 added
    // make 35 and build the aircraft. The entry is there, because CanUseBlueprints has found it.
    // The blueprints are not taken away here.
    if (GetAircraftBlueprints(i_AircraftId, p) <
        p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId)->blueprintCost)
        return;
    AddAircraft(i_AircraftId, p);
    // Comes after AddAircraft, so the check sees the new aircraft among the owned ones.
    AircraftTierUtility::CheckUnlockedTiers(p);
}

void AircraftCurrencyUtility::AddAircraft(const std::string& i_AircraftId, PlayerState& p) {
    auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    Expect(aircraft != nullptr, "There is no aircraft '" + i_AircraftId + "'");
    // The depot is made once and serves three steps: it is stored, the equipment is mounted from
    // it, and the remaining cards are counted from it, so the three agree.
    const AircraftDepot depot =
        AircraftDataUtility::MakeBaseDepot(*aircraft, p.Title<PTD_GunSockets>(), p.Title<PTD_ArmamentSockets>());
    p.Depot(i_AircraftId).Update(depot);
    p.Equip(i_AircraftId).Update(AircraftDataUtility::MakeEquip(depot));
    // A skin entry that already exists is kept; otherwise one with an empty skin id is added.
    if (PUD_AircraftsSkins& skins = p.Get<PUD_AircraftsSkins>(); !skins.GetById(i_AircraftId))
        skins.AddAircraftSkin(i_AircraftId, "");
    GetAircraftCurrencies(p).Change([&](AircraftCurrencies& o_Currencies) {
        // GetOrAdd keeps an entry that earlier cards or blueprints have made, and only
        // remainingCards is overwritten.
        o_Currencies.GetOrAdd(i_AircraftId).remainingCards = ItemLines::RemainingCards(depot, p);
    });
    if (PUD_OwnedAircrafts& owned = p.Get<PUD_OwnedAircrafts>(); !owned.Contains(i_AircraftId)) owned.Add(i_AircraftId);
    PUD_OwnedAircraftsInfo info; // last: who hears of it finds all else
    info.Add({i_AircraftId});
    p.Get<PUD_OwnedAircraftsInfo>().Update(info);
}

void AircraftCurrencyUtility::CorrectRemainingCards(PlayerState& p) {
    // Works on a copy and hands it back in one Update, instead of one change for each aircraft.
    // The numbers come from the depots, so the half-corrected copy doesn't influence them.
    AircraftCurrencies corrected = GetAircraftCurrencies(p).record();
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>())
        corrected.GetOrAdd(owned->id).remainingCards = GetAircraftRemainingCards(owned->id, p);
    GetAircraftCurrencies(p).Update(corrected);
}

} // namespace game
