// What a new player starts with; also whatever an older account lacks because the game has grown since.
#include "backend/player/ledger.h"
#include "backend/tasks/achievements.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/profile/aces.h"
#include "game/userdata/profile/player.h"

namespace backend {

using namespace game;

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
        for (const Json& aircraft : start["aircraft"].elements()) {
            AircraftCurrencyUtility::AddAircraft(aircraft.AsText(), state);
            AircraftCurrencyUtility::AddCards(aircraft.AsText(), start["cards"].AsInt(), state);
        }
        for (int slot = 0; slot < start["slots"].AsInt(1); ++slot)
            state.Get<PUD_Hangar>().Add({slot, start["aircraft"][slot].AsText()});
    }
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
