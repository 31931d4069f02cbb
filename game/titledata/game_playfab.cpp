/*
 * Makes an entry in the title store or the player store for each row of the two document tables,
 * and answers the getters from those entries. Registering and looking up take their keys from the
 * same rows, so they cannot drift apart. Getters of single records go one step further: they fetch
 * the document through its own getter, then search it by id, or by id and level. Nothing is loaded
 * here; the class holds no documents itself, and only the key names stay in static locals.
 */
#include "game/titledata/game_playfab.h"

#include "framework/backend/game_playfab_manager.h"
#include "game/player/aircraft_documents.h"
#include "game/player/player_documents.h"
#include "game/titledata/aircraft.h"
#include "game/titledata/equipment.h"
#include "game/titledata/maps.h"
#include "game/titledata/match/game_mode_maps.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/match_rules.h"
#include "game/titledata/modifiers.h"
#include "game/titledata/server_settings.h"
#include "game/titledata/units.h"

namespace game {

template <class T>
static T* TitleEntry(const char* i_Key) {
    // Made at the first call for T, after which i_Key is no longer looked at. Two rows with the
    // same class would therefore both get the document of whichever was asked for first, so each
    // row needs a class of its own.
    static const ZoName s_Key(i_Key); // one for each class, and so for each key
    return ZoGamePlayFabTitleDataHandle::GetEntry<T>(s_Key);
}
template <class T>
static T* UserEntry(const char* i_Key) {
    static const ZoName s_Key(i_Key);
    return ZoGamePlayFabPlayerDataHandle::GetEntry<T>(s_Key);
}

void GamePlayFab::RegisterTitleData() {
    // These two stand outside the table: the first has no getter here, and the getter of the
    // second returns another type than the class registered.
    ZoGamePlayFabTitleDataHandle::AddEntry<ZoGameTDCloudScriptConfig>("CloudScriptConfig");
    ZoGamePlayFabTitleDataHandle::AddEntry<PTD_ServerConfigs>(TD_KEY_STR_SERVER_CONFIGS);
#define X(NAME, key, Getter, Class) ZoGamePlayFabTitleDataHandle::AddEntry<Class>(key);
    TITLE_DOCUMENTS(X)
#undef X
}
void GamePlayFab::RegisterUserData() {
#define X(NAME, key, Getter, Class) ZoGamePlayFabPlayerDataHandle::AddEntry<Class>(key);
    USER_DOCUMENTS(X)
#undef X
}

// Defines the getters that the header declares from the same rows, so a new row needs no code
// here, only the include of its class.
#define X(NAME, key, Getter, Class)     \
    Class* GamePlayFab::Get##Getter() { \
        return TitleEntry<Class>(key);  \
    }
TITLE_DOCUMENTS(X)
#undef X
PTD_ServerConfig* GamePlayFab::GetServerConfigs() {
    // The pointer converts to PTD_ServerConfig because PTD_ServerConfigs derives from it, which
    // the compiler can only know with the full class included.
    return TitleEntry<PTD_ServerConfigs>(TD_KEY_STR_SERVER_CONFIGS);
}
#define X(NAME, key, Getter, Class)         \
    Class* GamePlayFab::GetUser##Getter() { \
        return UserEntry<Class>(key);       \
    }
USER_DOCUMENTS(X)
#undef X

// Looks inside a document; none when the document itself is missing.
#define LOOK(Document, Call) (Get##Document() ? Get##Document()->Call : nullptr)
std::shared_ptr<const PTD_AircraftPurchase> GamePlayFab::GetAircraftPurchase(const std::string& i_Id) {
    return LOOK(AircraftsPurchase, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_AircraftMatch> GamePlayFab::GetAircraftMatch(const std::string& i_Id) {
    return LOOK(AircraftsMatch, GetEntryById(i_Id));
}
std::shared_ptr<const EXT_Aircraft> GamePlayFab::GetExtAircraft(const std::string& i_Id) {
    return LOOK(ExtAircrafts, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_GunSocket> GamePlayFab::GetGunSocket(const std::string& i_Aircraft,
                                                               const std::string& i_Socket) {
    return LOOK(GunSockets, GetSocketById(i_Aircraft, i_Socket));
}
std::shared_ptr<const PTD_ArmamentSocket> GamePlayFab::GetArmamentSocket(const std::string& i_Aircraft,
                                                                         const std::string& i_Socket) {
    return LOOK(ArmamentSockets, GetSocketById(i_Aircraft, i_Socket));
}
std::shared_ptr<const PTD_Map> GamePlayFab::GetMap(const std::string& i_Id) {
    return LOOK(Maps, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_Map> GamePlayFab::GetMapByName(const std::string& i_Name) {
    return LOOK(Maps, GetMapByName(i_Name));
}
std::shared_ptr<const PTD_Modifier> GamePlayFab::GetModifierById(const std::string& i_Id) {
    // An empty id means that nothing is named, and ends here without a search. The four getters
    // below do the same.
    return i_Id.empty() ? nullptr : LOOK(Modifiers, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_SpawnPointsLayout> GamePlayFab::GetSpawnPointsLayout(const std::string& i_Id) {
    return i_Id.empty() ? nullptr : LOOK(SpawnPointsLayouts, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_Unit> GamePlayFab::GetUnit(const std::string& i_Id) {
    return i_Id.empty() ? nullptr : LOOK(Units, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_UnitGroup> GamePlayFab::GetUnitGroup(const std::string& i_Id) {
    return i_Id.empty() ? nullptr : LOOK(UnitGroups, GetEntryById(i_Id));
}
std::shared_ptr<const PTD_UnitLayout> GamePlayFab::GetUnitLayout(const std::string& i_Id) {
    return i_Id.empty() ? nullptr : LOOK(UnitLayouts, GetEntryById(i_Id));
}
// One getter for each row, searching by id and level together.
#define X(Getter, Document, Record)                                                                \
    std::shared_ptr<const Record> GamePlayFab::Get##Getter(const std::string& i_Id, int i_Level) { \
        return LOOK(Document, GetByIdAndLevel(i_Id, i_Level));                                     \
    }
ITEM_LEVEL_GETTERS(X)
#undef X
#undef LOOK

FoundArmament GamePlayFab::GetArmamentMatch(const std::string& i_Id, int i_Level) {
    FoundArmament armament;
    // The assignments inside the conditions are meant: each stores what it found and tests it. For
    // the id of a rocket, bomb becomes null, rocket is set, and torpedo and flak are not looked
    // up. When all four miss, type stays None.
    if ((armament.bomb = GetBombMatch(i_Id, i_Level)))
        armament.type = ArmamentType::Bomb;
    else if ((armament.rocket = GetRocketMatch(i_Id, i_Level)))
        armament.type = ArmamentType::Rocket;
    else if ((armament.torpedo = GetTorpedoMatch(i_Id, i_Level)))
        armament.type = ArmamentType::Torpedo;
    else if ((armament.flak = GetFlakMatch(i_Id, i_Level)))
        armament.type = ArmamentType::Flak;
    return armament;
}

} // namespace game
