// This function gives a new player what he starts with, and an older account whatever it lacks because the game has
// grown since, or because its host has taken something out.
#include "backend/player/ledger.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/titledata/events/achievements.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/store/chests.h"
#include "game/userdata/events/achievements.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/profile/aces.h"
#include "game/userdata/profile/player.h"
#include "game/userdata/store/chests.h"

namespace backend {

using namespace game;

// What the player has done so far, as far as his figures tell.
static int32_t KnownProgress(const PlayerTask& i_Task, PlayerState& p) {
    if (!i_Task.conditions.empty()) return 0;
    if (i_Task.type == "PlayBattle") return p.Statistic("TotPlayedBattles");
    if (i_Task.type == "WinBattle") return p.Statistic("TotalWonMatches");
    if (i_Task.type == "BuildAircraft") return p.Get<PUD_OwnedAircraftsInfo>().count();
    int32_t kills = 0;
    if (i_Task.type == "DestroyAircraft")
        for (const auto& aircraft : p.Get<PUD_AircraftsStatistics>()) kills += aircraft->kills;
    return kills;
}
// The achievements count from the first match on, whether they are open yet or not: then there is something to take when they are.
static void StartAchievements(PlayerState& io_Player) {
    PUD_Achievements& own = io_Player.Get<PUD_Achievements>();
    for (const auto& achievement : io_Player.Title<PTD_Achievements>())
        if (!own.GetById(achievement->id))
            own.Add({.id = achievement->id, .progress = KnownProgress(achievement->task, io_Player)});
}

// A host may have mistyped one: whoever comes still gets the others, or the first there is.
static std::vector<std::string> FirstAircraft(const Json& i_Start, PlayerState& p) {
    const auto& all = p.Title<PTD_AircraftsPurchase>();
    std::vector<std::string> known;
    for (const Json& aircraft : i_Start["aircraft"].elements())
        if (all.GetEntryById(aircraft.AsText()))
            known.push_back(aircraft.AsText());
        else
            Log::Error("new_account.json: nobody knows the aircraft '{}'", aircraft.AsText());
    if (known.empty() && all.entriesCount() > 0) known.push_back(all.GetEntryByIndex(0)->id);
    return known;
}

// An aircraft that the host has taken out would keep its place and could not fly. It stays the player's, should it come back.
static void FillPlacesOfGoneAircraft(const Json& i_Start, PlayerState& p) {
    const auto& all = p.Title<PTD_AircraftsPurchase>();
    if (all.entriesCount() == 0) return;
    auto owned = [&] {
        std::vector<std::string> ids;
        for (const auto& aircraft : p.Get<PUD_OwnedAircraftsInfo>())
            if (all.GetEntryById(aircraft->id)) ids.push_back(aircraft->id);
        return ids;
    };
    if (owned().empty())
        for (const std::string& aircraft : FirstAircraft(i_Start, p)) AircraftCurrencyUtility::AddAircraft(aircraft, p);
    std::vector<std::string> atHand = owned();
    std::vector<int32_t> places;
    for (const auto& slot : p.Get<PUD_Hangar>()) {
        std::erase(atHand, slot->aircraft);
        if (!slot->aircraft.empty() && !all.GetEntryById(slot->aircraft)) places.push_back(slot->id);
    }
    for (size_t i = 0; i < places.size(); ++i)
        p.Get<PUD_Hangar>().Change(std::to_string(places[i]),
                                   [&](PUD_Slot& o_Slot) { o_Slot.aircraft = i < atHand.size() ? atHand[i] : ""; });
}
// Nobody could open such a chest, and it would take up its place for good.
static void ReplaceGoneChests(PlayerState& p) {
    const auto& all = p.Title<PTD_Chests>();
    if (all.entriesCount() == 0) return;
    auto isGone = [&](const PUD_ChestsSlot& i_Slot) {
        return !i_Slot.chestId.empty() && !all.GetChestById(i_Slot.chestId);
    };
    if (std::ranges::none_of(p.Get<PUD_Chests>().slots, isGone)) return;
    p.Get<PUD_Chests>().Change([&](Chests& o_Chests) {
        for (PUD_ChestsSlot& slot : o_Chests.slots)
            if (isGone(slot)) slot.chestId = all.GetEntryByIndex(0)->id;
    });
}

void Player::CreateMissingDocuments(const Content& i_Content) {
    const Json& start = i_Content.newAccount();
    const bool bNew = !HasDocument("Hangar");
    for (const auto& [key, document] : start["documents"].members())
        if (!HasDocument(key)) Write(key, document);
    for (const Currency::Kind each : Currency::c_Balances)
        ChangeBalance(each, bNew ? start["balances"][Currency::BalanceCode(each)].AsInt() : 0);
    for (const char* name : c_Statistics) // one that is missing swallows what is won
        m_Database.Run("INSERT OR IGNORE INTO statistic (account, name, value) VALUES (?, ?, 0)", m_Id, name);

    Ledger state(*this, i_Content);
    if (bNew) {
        const std::vector<std::string> first = FirstAircraft(start, state);
        for (const std::string& aircraft : first) {
            AircraftCurrencyUtility::AddAircraft(aircraft, state);
            AircraftCurrencyUtility::AddCards(aircraft, start["cards"].AsInt(), state);
        }
        const int known = std::max(state.Title<PTD_HangarSlots>().entriesCount(), int(first.size()));
        for (int slot = 0; slot < std::min(start["slots"].AsInt(1), known); ++slot)
            state.Get<PUD_Hangar>().Add({slot, size_t(slot) < first.size() ? first[size_t(slot)] : ""});
    }
    FillPlacesOfGoneAircraft(start, state);
    ReplaceGoneChests(state);
    StartAchievements(state);
    state.Get<PUD_Aces>().Change([](Aces& o_Aces) { // older accounts have fewer places
        if (o_Aces.aces.size() < PUD_Aces::c_Places) o_Aces.aces.resize(PUD_Aces::c_Places);
    });
    state.Get<PUD_Avatars>().Change([&](OwnedAvatars& o_Avatars) { // and fewer pictures that everybody has
        for (const Json& avatar : start["documents"]["Avatars"]["unlocked"].elements())
            o_Avatars.Unlock(avatar.AsText());
    });
    state.Save();
}

} // namespace backend
