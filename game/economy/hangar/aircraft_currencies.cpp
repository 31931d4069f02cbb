#include "game/economy/hangar/aircraft_currencies.h"

#include "engine/files/preferences.h"
#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/economy/hangar/item_lines.h"
#include "game/economy/hangar/tiers.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

static int32_t Added(int32_t i_Held, int32_t i_Amount) {
    return int32_t(std::clamp<int64_t>(int64_t(i_Held) + i_Amount, 0, INT32_MAX));
}

int32_t AircraftCurrencyUtility::GetAircraftCards(const std::string& i_AircraftId, PlayerState& p) {
    auto* aircraft = GetAircraftCurrencies(p).GetAircraftCurrencyById(i_AircraftId);
    return aircraft ? aircraft->cards : 0;
}
int32_t AircraftCurrencyUtility::GetAircraftRemainingCards(const std::string& i_AircraftId, PlayerState& p) {
    auto* aircraft = GetAircraftCurrencies(p).GetAircraftCurrencyById(i_AircraftId);
    return aircraft ? aircraft->remainingCards : 0;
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
    if (i_AircraftId.empty()) return;
    GetAircraftCurrencies(p).Change([&](AircraftCurrencies& o_Currencies) {
        int32_t& cards = o_Currencies.GetOrAdd(i_AircraftId).cards;
        cards = Added(cards, i_Amount);
    });
}

bool AircraftCurrencyUtility::CanUseBlueprints(const std::string& i_AircraftId, PlayerState& p) {
    auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    return aircraft && aircraft->CheckAppVersion(RunningAppVersion()) &&
           !p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId) &&
           AircraftTierUtility::IsTierUnlocked(aircraft->tier, p);
}
bool AircraftCurrencyUtility::CanEarnBlueprints(PlayerState& p) {
    for (const auto& tier : p.Title<PTD_AircraftTiers>())
        if (AircraftTierUtility::IsTierUnlocked(tier->id, p) &&
            AircraftTierUtility::GetNumAircraftsByTier(tier->id, p) >
                AircraftTierUtility::GetNumOwnedAircraftsByTier(tier->id, p))
            return true;
    return false;
}
void AircraftCurrencyUtility::AddBlueprints(const std::string& i_AircraftId, int32_t i_Amount, PlayerState& p) {
    if (!CanUseBlueprints(i_AircraftId, p)) return;
    GetAircraftCurrencies(p).Change([&](AircraftCurrencies& o_Currencies) {
        int32_t& blueprints = o_Currencies.GetOrAdd(i_AircraftId).blueprints;
        blueprints = Added(blueprints, i_Amount);
    });
    if (GetAircraftBlueprints(i_AircraftId, p) <
        p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId)->blueprintCost)
        return;
    AddAircraft(i_AircraftId, p);
    AircraftTierUtility::CheckUnlockedTiers(p);
}

void AircraftCurrencyUtility::AddAircraft(const std::string& i_AircraftId, PlayerState& p) {
    auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    Expect(aircraft != nullptr, "There is no aircraft '" + i_AircraftId + "'");
    const AircraftDepot depot =
        AircraftDataUtility::MakeBaseDepot(*aircraft, p.Title<PTD_GunSockets>(), p.Title<PTD_ArmamentSockets>());
    p.Depot(i_AircraftId).Update(depot);
    p.Equip(i_AircraftId).Update(AircraftDataUtility::MakeEquip(depot));
    if (PUD_AircraftsSkins& skins = p.Get<PUD_AircraftsSkins>(); !skins.GetById(i_AircraftId))
        skins.AddAircraftSkin(i_AircraftId, "");
    GetAircraftCurrencies(p).Change([&](AircraftCurrencies& o_Currencies) {
        o_Currencies.GetOrAdd(i_AircraftId).remainingCards = ItemLines::RemainingCards(depot, p);
    });
    if (PUD_OwnedAircrafts& owned = p.Get<PUD_OwnedAircrafts>(); !owned.Contains(i_AircraftId)) owned.Add(i_AircraftId);
    PUD_OwnedAircraftsInfo info; // last: who hears of it finds all else
    info.Add({i_AircraftId});
    p.Get<PUD_OwnedAircraftsInfo>().Update(info);
}

AircraftExtraCards AircraftCurrencyUtility::GetExtraCards(const std::string& i_AircraftId) {
    return {i_AircraftId, GetAircraftCards(i_AircraftId) - GetAircraftRemainingCards(i_AircraftId)};
}

static constexpr const char *c_NewAircrafts = "new_aircrafts", *c_ToCelebrate = "new_unlocked_aircrafts",
                            *c_KnownAircrafts = "known_aircrafts";
static std::vector<std::string> Listed(const char* i_Key) {
    return Split(Preferences::GetText(i_Key), '|', true);
}
static void SetListed(const char* i_Key, const std::string& i_AircraftId, bool i_bListed) {
    std::vector<std::string> all = Listed(i_Key);
    if (i_bListed == (std::erase(all, i_AircraftId) > 0)) return;
    if (i_bListed) all.push_back(i_AircraftId);
    Preferences::SetText(i_Key, Join(all, "|"));
    Preferences::Save();
}
void NewAircrafts::Mark(const std::string& i_AircraftId) {
    SetListed(c_NewAircrafts, i_AircraftId, true);
    SetListed(c_ToCelebrate, i_AircraftId, true);
    SetListed(c_KnownAircrafts, i_AircraftId, true);
}
void NewAircrafts::MarkSinceLastTime(const std::vector<std::string>& i_OwnedIds) {
    const bool bFirstTime = !Preferences::Has(c_KnownAircrafts);
    const std::vector<std::string> known = Listed(c_KnownAircrafts);
    for (const std::string& id : i_OwnedIds)
        if (bFirstTime)
            SetListed(c_KnownAircrafts, id, true);
        else if (std::find(known.begin(), known.end(), id) == known.end())
            Mark(id);
}
std::vector<std::string> NewAircrafts::All() {
    return Listed(c_NewAircrafts);
}
bool NewAircrafts::IsNew(const std::string& i_AircraftId) {
    const std::vector<std::string> all = All();
    return std::find(all.begin(), all.end(), i_AircraftId) != all.end();
}
void NewAircrafts::Forget(const std::string& i_AircraftId) {
    SetListed(c_NewAircrafts, i_AircraftId, false);
}
std::string NewAircrafts::NextToCelebrate() {
    const std::vector<std::string> all = Listed(c_ToCelebrate);
    return all.empty() ? "" : all.back();
}
void NewAircrafts::Celebrated(const std::string& i_AircraftId) {
    SetListed(c_ToCelebrate, i_AircraftId, false);
}

} // namespace game
