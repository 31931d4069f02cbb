/*
 * Keeps lists of ids as text in the account preferences, joined with '|', and reads them back for
 * each question about what is new. FindSinceLastTime compares the owned aircraft with the known
 * ones and passes those it misses to Mark. Aircraft are listed while they are new, paints once
 * they have been seen, so the two tests run opposite ways.
 */
#include "game/player/novelties.h"

#include "engine/text/text.h"
#include "game/economy/hangar/paints.h"
#include "game/player/account_preferences.h"
#include "game/userdata/hangar/aircraft.h"

#include <algorithm>

namespace game {

static constexpr const char *c_NewAircrafts = "new_aircrafts", *c_ToCelebrate = "new_unlocked_aircrafts",
                            *c_KnownAircrafts = "known_aircrafts", *c_SeenPaints = "seen_paints";

static std::vector<std::string> Listed(const char* i_Key) {
    return Split(AccountPreferences::Get(i_Key), '|', true);
}
static bool IsListed(const char* i_Key, const std::string& i_Id) {
    return std::ranges::count(Listed(i_Key), i_Id) > 0;
}
static void SetListed(const char* i_Key, const std::string& i_Id, bool i_bListed) {
    std::vector<std::string> all = Listed(i_Key);
    // The erase on the copy is also the test. Asking to list "a" in "a|b" removes one, true equals
    // true, and the stored text keeps its order. Asking to unlist "c" removes none, and nothing is
    // written either.
    if (i_bListed == (std::erase(all, i_Id) > 0)) return;
    if (i_bListed) all.push_back(i_Id);
    AccountPreferences::Set(i_Key, Join(all, "|"));
}

void Novelties::FindSinceLastTime() {
    // Read before the loop, since the first SetListed in it creates the key.
    const bool bFirstTime = !AccountPreferences::Has(c_KnownAircrafts);
    for (const auto& owned : *GamePlayFab::Get<PUD_OwnedAircraftsInfo>())
        if (bFirstTime)
            SetListed(c_KnownAircrafts, owned->id, true);
        else if (!IsListed(c_KnownAircrafts, owned->id))
            NewAircrafts::Mark(owned->id);
    if (!bFirstTime) return;
    for (const auto& painted : *GamePlayFab::Get<PUD_AircraftsSkins>())
        for (const auto& paint : painted->ownedSkins) NewPaints::MarkAsSeen(painted->id, paint.id);
}

// --- aircraft

void NewAircrafts::Mark(const std::string& i_AircraftId) {
    // Being known as well keeps the next login from marking it again after Forget.
    for (const char* list : {c_NewAircrafts, c_ToCelebrate, c_KnownAircrafts}) SetListed(list, i_AircraftId, true);
}
std::vector<std::string> NewAircrafts::All() {
    return Listed(c_NewAircrafts);
}
bool NewAircrafts::IsNew(const std::string& i_AircraftId) {
    return IsListed(c_NewAircrafts, i_AircraftId);
}
void NewAircrafts::Forget(const std::string& i_AircraftId) {
    SetListed(c_NewAircrafts, i_AircraftId, false);
}
std::string NewAircrafts::NextToCelebrate() {
    const std::vector<std::string> all = Listed(c_ToCelebrate);
    // SetListed appends, so the latest one stands at the back.
    return all.empty() ? "" : all.back();
}
void NewAircrafts::Celebrated(const std::string& i_AircraftId) {
    SetListed(c_ToCelebrate, i_AircraftId, false);
}

// --- paints

void NewPaints::MarkAsSeen(const std::string& i_AircraftId, const std::string& i_SkinId) {
    // A paint that is not owned yet is not written down, so it will still be new once it is won.
    if (IsNew(i_AircraftId, i_SkinId)) SetListed(c_SeenPaints, i_AircraftId + "." + i_SkinId, true);
}
bool NewPaints::IsNew(const std::string& i_AircraftId, const std::string& i_SkinId) {
    return i_SkinId != PUD_AircraftsSkins::c_DefaultSkin && SkinsUtility::IsSkinOwned(i_AircraftId, i_SkinId) &&
           !IsListed(c_SeenPaints, i_AircraftId + "." + i_SkinId);
}
bool NewPaints::HasNew(const std::string& i_AircraftId) {
    const auto held = GamePlayFab::Get<PUD_AircraftsSkins>()->GetById(i_AircraftId);
    return held &&
           std::ranges::any_of(held->ownedSkins, [&](const auto& i_Skin) { return IsNew(i_AircraftId, i_Skin.id); });
}

} // namespace game
