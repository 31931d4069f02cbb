// What a new player starts with; also whatever an older account lacks because the game has grown since.
#include "backend/content/content.h"
#include "backend/player/player.h"
#include "game/economy/aircraft_data_utility.h"
#include "game/player/player_documents.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"

namespace backend {

using namespace game;

// The cards that all upgrades still open would cost: what a player holds above that is of no use for this aircraft.
static int32_t CardsOfAllUpgrades(const Content& c, const PTD_AircraftPurchase& i_Aircraft,
                                  const AircraftDepot& i_Depot) {
    int32_t cards = 0;
    auto count = [&](const auto& i_Levels, const std::string& i_Id, int i_Owned) {
        for (int level = i_Owned + 1; level <= i_Levels.GetMaxLevelFor(i_Id); ++level)
            cards += i_Levels.GetByIdAndLevel(i_Id, level)->cards;
    };
    auto owned = [](const auto& i_Items, const std::string& i_Id) {
        for (const auto& item : i_Items)
            if (item.id == i_Id) return item.level;
        return 0;
    };
    for (const auto& id : i_Aircraft.supportedEngines)
        count(c.Get<PTD_EnginesPurchase>(), id, owned(i_Depot.engines, id));
    for (const auto& id : i_Aircraft.supportedFuselages)
        count(c.Get<PTD_FuselagesPurchase>(), id, owned(i_Depot.fuselages, id));
    for (const auto& id : i_Aircraft.supportedArmors) count(c.Get<PTD_ArmorsPurchase>(), id, owned(i_Depot.armors, id));
    for (const auto& socket : c.Get<PTD_GunSockets>().GetSocketsByAircraft(i_Aircraft.id))
        for (const auto& id : socket->supportedGuns) count(c.Get<PTD_GunsPurchase>(), id, owned(i_Depot.guns, id));
    for (const auto& socket : c.Get<PTD_ArmamentSockets>().GetSocketsByAircraft(i_Aircraft.id))
        for (const auto& id : socket->supportedArmaments) {
            count(c.Get<PTD_BombsPurchase>(), id, owned(i_Depot.armaments, id));
            count(c.Get<PTD_RocketsPurchase>(), id, owned(i_Depot.armaments, id));
        }
    return cards;
}

void Player::AddAircraft(const Content& i_Content, const std::string& i_AircraftId, int32_t i_Cards) {
    auto aircraft = i_Content.Get<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    if (!aircraft) throw RuleBroken("There is no aircraft '" + i_AircraftId + "'");
    AircraftDepot depot = AircraftDataUtility::MakeBaseDepot(*aircraft, i_Content.Get<PTD_GunSockets>(),
                                                             i_Content.Get<PTD_ArmamentSockets>());
    PUD_AircraftDepot depotEntry;
    PUD_AircraftEquip equipEntry;
    depotEntry.CopyFrom(depot);
    equipEntry.CopyFrom(AircraftDataUtility::MakeEquip(depot));
    Write(i_AircraftId + PUD_AircraftDepot::DATA_SUFFIX_DEPOT, depotEntry);
    Write(i_AircraftId + PUD_AircraftEquip::DATA_SUFFIX_EQUIP, equipEntry);

    auto info = Read<PUD_OwnedAircraftsInfo>();
    if (!info->GetById(i_AircraftId)) info->Add({i_AircraftId});
    Write(*info);
    auto owned = Read<PUD_OwnedAircrafts>();
    if (!owned->Contains(i_AircraftId)) owned->Add(i_AircraftId);
    Write(*owned);
    auto skins = Read<PUD_AircraftsSkins>();
    skins->AddAircraftSkin(i_AircraftId, "");
    Write(*skins);

    Json currencies = Document("AircraftCurrencies");
    if (!currencies.IsObject()) currencies = Json::Object({{"tokens", 0}, {"aircrafts", Json::Array()}});
    Json list = Json::Array();
    for (const Json& row : currencies["aircrafts"].elements())
        if (row["aircraftId"].AsText() != i_AircraftId)
            list.Append(row);
        else
            i_Cards += row["cards"].AsInt(); // those won before the aircraft itself
    list.Append(Json::Object({{"aircraftId", i_AircraftId},
                              {"cards", i_Cards},
                              {"remainingCards", CardsOfAllUpgrades(i_Content, *aircraft, depot)},
                              {"blueprints", 0}}));
    currencies.Set("aircrafts", list);
    Write("AircraftCurrencies", currencies);
}

void Player::CreateMissingDocuments(const Content& i_Content) {
    const Json& start = i_Content.newAccount();
    if (!HasDocument("Hangar")) {
        PUD_Hangar hangar;
        for (int slot = 0; slot < start["slots"].AsInt(1); ++slot) hangar.Add({slot, start["aircraft"][slot].AsText()});
        for (const Json& aircraft : start["aircraft"].elements())
            AddAircraft(i_Content, aircraft.AsText(), start["cards"].AsInt());
        Write("Hangar", hangar);
        for (const auto& [code, amount] : start["balances"].members())
            for (const char* known : c_Currencies)
                if (code == known) ChangeBalance(known, amount.AsInt());
    }
    for (const char* code : c_Currencies) ChangeBalance(code, 0);
    for (const char* name : c_Statistics) // one that is missing swallows what is won
        m_Database.Run("INSERT OR IGNORE INTO statistic (account, name, value) VALUES (?, ?, 0)", m_Id, name);
    for (const auto& [key, document] : start["documents"].members())
        if (!HasDocument(key)) Write(key, document);
}

} // namespace backend
