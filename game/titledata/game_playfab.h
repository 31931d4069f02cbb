// Every document of the backend that the game reads, by name: a row names its constants, its key, its getter and its class.
// The stores make one entry for each row; the getters answer the same entry every time, or none before there is a store.
//
//   if (auto aircraft = GamePlayFab::GetAircraftPurchase("fumk2")) Show(aircraft->tier);
#pragma once

#include "framework/core/name.h"
#include "game/common/namespace.h"

#include <memory>
#include <string>

namespace game {

// Columns: the constant's suffix, the key in the store, the getter's suffix, the class. The first
// row gives TD_KEY_STR_AIRCRAFTS_MATCH, GetAircraftsMatch(), a forward declaration of
// PTD_AircraftsMatch and an entry under "Aircrafts_Match". The key is data shared with the
// backend, so changing it makes the game ask for another document, while the other columns are
// names in code only. No class may stand in two rows, because the lookup keeps one key for each
// class. Every row but the last ends in a backslash, or the table stops there.
#define TITLE_DOCUMENTS(X)                                                                             \
    X(AIRCRAFTS_MATCH, "Aircrafts_Match", AircraftsMatch, PTD_AircraftsMatch)                          \
    X(AIRCRAFTS_PURCHASE, "Aircrafts_Purchase", AircraftsPurchase, PTD_AircraftsPurchase)              \
    X(ENGINES_MATCH, "EngineItems_Match", EnginesMatch, PTD_EnginesMatch)                              \
    X(ENGINES_PURCHASE, "EngineItems_Purchase", EnginesPurchase, PTD_EnginesPurchase)                  \
    X(FUSELAGES_MATCH, "FuselageItems_Match", FuselagesMatch, PTD_FuselagesMatch)                      \
    X(FUSELAGES_PURCHASE, "FuselageItems_Purchase", FuselagesPurchase, PTD_FuselagesPurchase)          \
    X(ARMORS_MATCH, "ArmorItems_Match", ArmorsMatch, PTD_ArmorsMatch)                                  \
    X(ARMORS_PURCHASE, "ArmorItems_Purchase", ArmorsPurchase, PTD_ArmorsPurchase)                      \
    X(BOMBS_MATCH, "BombItems_Match", BombsMatch, PTD_BombsMatch)                                      \
    X(BOMBS_PURCHASE, "BombItems_Purchase", BombsPurchase, PTD_BombsPurchase)                          \
    X(ROCKETS_MATCH, "RocketItems_Match", RocketsMatch, PTD_RocketsMatch)                              \
    X(ROCKETS_PURCHASE, "RocketItems_Purchase", RocketsPurchase, PTD_RocketsPurchase)                  \
    X(TORPEDOS_MATCH, "TorpedoItems_Match", TorpedosMatch, PTD_TorpedosMatch)                          \
    X(TORPEDOS_PURCHASE, "TorpedoItems_Purchase", TorpedosPurchase, PTD_TorpedosPurchase)              \
    X(FLAKS_MATCH, "FlakItems_Match", FlaksMatch, PTD_FlaksMatch)                                      \
    X(FLAKS_PURCHASE, "FlakItems_Purchase", FlaksPurchase, PTD_FlaksPurchase)                          \
    X(MASTER_SETTINGS, "MasterSettings", MasterSettings, PTD_MasterSettings)                           \
    X(MODIFIERS, "Modifiers", Modifiers, PTD_Modifiers)                                                \
    X(GUNS_MATCH, "GunItems_Match", GunsMatch, PTD_GunsMatch)                                          \
    X(GUNS_PURCHASE, "GunItems_Purchase", GunsPurchase, PTD_GunsPurchase)                              \
    X(GUN_SOCKETS, "GunSockets", GunSockets, PTD_GunSockets)                                           \
    X(ARMAMENT_SOCKETS, "ArmamentSockets", ArmamentSockets, PTD_ArmamentSockets)                       \
    X(MAPS, "Maps", Maps, PTD_Maps)                                                                    \
    X(SPAWN_POINTS_LAYOUTS, "SpawnPointsLayouts", SpawnPointsLayouts, PTD_SpawnPointsLayouts)          \
    X(UNITS, "Units", Units, PTD_Units)                                                                \
    X(UNIT_GROUPS, "UnitGroups", UnitGroups, PTD_UnitGroups)                                           \
    X(UNIT_LAYOUTS, "UnitLayouts", UnitLayouts, PTD_UnitLayouts)                                       \
    X(GAMEPLAY_SETTINGS, "GameplaySettings", GameplaySettings, PTD_GameplaySettings)                   \
    X(GUNS_HIGHLIGHTS, "GunsHighlights", GunsHighlights, PTD_GunsHighlights)                           \
    X(GUNS_CONFIG, "GunsConfig", GunsConfig, PTD_GunsConfig)                                           \
    X(DEXTERITY_CONFIG, "DexterityConfig", DexterityConfig, PTD_DexterityConfig)                       \
    X(AMMO_CONFIG, "AmmoConfig", AmmoConfig, PTD_AmmoConfig)                                           \
    X(GAME_MODES, "GameModes", GameModes, PTD_GameModes)                                               \
    X(DOGFIGHT_GAME_MODE_MAPS, "DogfightGameModeMaps", DogfightGameModeMaps, PTD_DogfightGameModeMaps) \
    X(EXT_AIRCRAFTS, "Aircrafts_Info", ExtAircrafts, EXT_Aircrafts)                                    \
    X(EXT_BOMBS, "BombItems_Info", ExtBombs, EXT_Bombs)                                                \
    X(EXT_ROCKETS, "RocketItems_Info", ExtRockets, EXT_Rockets)                                        \
    X(EXT_TORPEDOS, "TorpedoItems_Info", ExtTorpedos, EXT_Torpedos)                                    \
    X(EXT_FLAKS, "FlakItems_Info", ExtFlaks, EXT_Flaks)                                                \
    X(EXT_GUNS, "GunItems_Info", ExtGuns, EXT_Guns)                                                    \
    X(EXT_ENGINES, "EngineItems_Info", ExtEngines, EXT_Engines)                                        \
    X(EXT_FUSELAGES, "FuselageItems_Info", ExtFuselages, EXT_Fuselages)                                \
    X(EXT_ARMORS, "ArmorItems_Info", ExtArmors, EXT_Armors)

// The same columns for the player's own documents, which live in another store. Their constants
// begin with PD_KEY_STR_ and their getters with GetUser, so a name may stand in both tables
// without a clash. The columns need not be spelled alike: GetUserAircraftsTraits() reads the key
// "AircraftTraits".
#define USER_DOCUMENTS(X)                                                                        \
    X(OWNED_AIRCRAFTS_INFO, "OwnedAircraftsInfo", OwnedAircraftsInfo, PUD_OwnedAircraftsInfo)    \
    X(OWNED_AIRCRAFTS, "OwnedAircrafts", OwnedAircrafts, PUD_OwnedAircrafts)                     \
    X(AIRCRAFT_SKINS, "AircraftsSkins", AircraftsSkins, PUD_AircraftsSkins)                      \
    X(AIRCRAFTS_TRAITS, "AircraftTraits", AircraftsTraits, PUD_AircraftsTraits)                  \
    X(AIRCRAFT_MASTERIES, "AircraftMasteries", AircraftMasteries, PUD_AircraftMasteries)         \
    X(AIRCRAFTS_STATISTICS, "AircraftsStatistics", AircraftsStatistics, PUD_AircraftsStatistics) \
    X(AVATARS, "Avatars", Avatars, PUD_Avatars)                                                  \
    X(PROFILE, "Profile", Profile, PUD_Profile)                                                  \
    X(HANGAR, "Hangar", Hangar, PUD_Hangar)

// Only declares the classes, so that this header need not include theirs. Whoever uses what a
// getter returns has to include the header of that class.
#define X(NAME, key, Getter, Class) class Class;
TITLE_DOCUMENTS(X)
USER_DOCUMENTS(X)
#undef X
class PTD_ServerConfigs;
// The records that the getters below return. A declaration is enough for a shared_ptr in a
// signature; reading a member needs the full type. This one is also the base through which
// PTD_ServerConfigs is handed out.
struct PTD_ServerConfig;
struct PTD_AircraftPurchase;
struct PTD_AircraftMatch;
struct EXT_Aircraft;
struct PTD_GunSocket;
struct PTD_ArmamentSocket;
struct PTD_Map;
struct PTD_Modifier;
struct PTD_SpawnPointsLayout;
struct PTD_Unit;
struct PTD_UnitGroup;
struct PTD_UnitLayout;

// Items by id and level: the document's getter, the record's class.
#define ITEM_LEVEL_GETTERS(X)                                                                                          \
    X(EngineMatch, EnginesMatch, PTD_EngineMatch)                                                                      \
    X(EnginePurchase, EnginesPurchase, PTD_EnginePurchase)                                                             \
    X(FuselageMatch, FuselagesMatch, PTD_FuselageMatch)                                                                \
    X(FuselagePurchase, FuselagesPurchase, PTD_FuselagePurchase)                                                       \
    X(ArmorMatch, ArmorsMatch, PTD_ArmorMatch)                                                                         \
    X(ArmorPurchase, ArmorsPurchase, PTD_ArmorPurchase) X(ExtGun, ExtGuns, EXT_Gun)                                    \
        X(GunMatch, GunsMatch, PTD_GunMatch) X(GunPurchase, GunsPurchase, PTD_GunPurchase)                             \
            X(ExtBomb, ExtBombs, EXT_Bomb) X(BombMatch, BombsMatch, PTD_BombMatch)                                     \
                X(BombPurchase, BombsPurchase, PTD_BombPurchase) X(ExtRocket, ExtRockets, EXT_Rocket) X(               \
                    RocketMatch, RocketsMatch, PTD_RocketMatch) X(RocketPurchase, RocketsPurchase, PTD_RocketPurchase) \
                    X(ExtTorpedo, ExtTorpedos, EXT_Torpedo) X(TorpedoMatch, TorpedosMatch, PTD_TorpedoMatch)           \
                        X(TorpedoPurchase, TorpedosPurchase, PTD_TorpedoPurchase) X(ExtFlak, ExtFlaks, EXT_Flak)       \
                            X(FlakMatch, FlaksMatch, PTD_FlakMatch) X(FlakPurchase, FlaksPurchase, PTD_FlakPurchase)
// Of each row only the record is used here. The other columns come together in the getter:
// X(EngineMatch, EnginesMatch, PTD_EngineMatch) gives GetEngineMatch(id, level), which searches
// the document of GetEnginesMatch(). The second column must therefore be a getter's suffix from
// TITLE_DOCUMENTS.
#define X(Getter, Document, Record) struct Record;
ITEM_LEVEL_GETTERS(X)
#undef X

enum class ArmamentType : int32_t { None, Bomb, Rocket, Torpedo, Flak };
// As GetArmamentMatch fills it, at most one pointer is set, and type tells which. Nothing in the
// struct itself enforces this, so code that fills one by hand has to set both together.
struct FoundArmament { // what hangs in an armament socket, whichever kind it is
    ArmamentType type = ArmamentType::None;
    // Look at type before following one of these four: those of the other kinds are null.
    std::shared_ptr<const PTD_BombMatch> bomb;
    std::shared_ptr<const PTD_RocketMatch> rocket;
    std::shared_ptr<const PTD_TorpedoMatch> torpedo;
    std::shared_ptr<const PTD_FlakMatch> flak;
    // Explicit, so that it works in a condition but does not turn into a number by accident. It
    // asks type, not the pointers.
    explicit operator bool() const { return type != ArmamentType::None; }
};

// Static functions only, with no object to make. Getters of documents return plain pointers to the
// stores' entries, which the caller must not delete and has to test for null. Getters of single
// records return shared pointers to const, so a caller can keep a record but not change it through
// them.
class GamePlayFab {
public:
    static void RegisterTitleData(); // both after the stores were made; again is harmless
    static void RegisterUserData();

// X is defined anew before each use of a table and removed after it, since a macro may not be
// redefined with another body. Here a row becomes a key constant and the declaration of its
// getter, and the source file must define that getter with the same signature.
#define X(NAME, key, Getter, Class)                       \
    static constexpr const char* TD_KEY_STR_##NAME = key; \
    static Class* Get##Getter();
    TITLE_DOCUMENTS(X)
#undef X
    static constexpr const char* TD_KEY_STR_SERVER_CONFIGS = "ServerConfigs";
    // Written by hand because a row of the table can only return the very class that is
    // registered, and this returns its base.
    static PTD_ServerConfig* GetServerConfigs();
// The twin of the block above for the player's documents, with PD_ and GetUser in the names.
#define X(NAME, key, Getter, Class)                       \
    static constexpr const char* PD_KEY_STR_##NAME = key; \
    static Class* GetUser##Getter();
    USER_DOCUMENTS(X)
#undef X

    static std::shared_ptr<const PTD_AircraftPurchase> GetAircraftPurchase(const std::string& i_AircraftId);
    // Null when the document is missing, as with the other getters of records; a caller cannot
    // tell from the null alone whether the document or the record was absent.
    static std::shared_ptr<const PTD_AircraftMatch> GetAircraftMatch(const std::string& i_AircraftId);
    static std::shared_ptr<const EXT_Aircraft> GetExtAircraft(const std::string& i_AircraftId);
    // The aircraft comes first, then the socket. Both are strings, so the compiler will not notice
    // when they are swapped.
    static std::shared_ptr<const PTD_GunSocket> GetGunSocket(const std::string& i_AircraftId,
                                                             const std::string& i_SocketId);
    static std::shared_ptr<const PTD_ArmamentSocket> GetArmamentSocket(const std::string& i_AircraftId,
                                                                       const std::string& i_SocketId);
    static std::shared_ptr<const PTD_Map> GetMap(const std::string& i_Id);
    // Searches by the map's name, where GetMap takes its id. Both take a string, so mixing them up
    // compiles too.
    static std::shared_ptr<const PTD_Map> GetMapByName(const std::string& i_Name);
    // From here to GetUnitLayout an empty id gives null at once, so a field that may be left empty
    // can be passed as it is.
    static std::shared_ptr<const PTD_Modifier> GetModifierById(const std::string& i_Id);
    static std::shared_ptr<const PTD_SpawnPointsLayout> GetSpawnPointsLayout(const std::string& i_Id);
    static std::shared_ptr<const PTD_Unit> GetUnit(const std::string& i_Id);
    static std::shared_ptr<const PTD_UnitGroup> GetUnitGroup(const std::string& i_Id);
    static std::shared_ptr<const PTD_UnitLayout> GetUnitLayout(const std::string& i_Id);
#define X(Getter, Document, Record) \
    static std::shared_ptr<const Record> Get##Getter(const std::string& i_Id, int i_Level);
    // Guns, bombs, rockets, torpedos and flaks get three getters each: Ext, Match and Purchase.
    // Engines, fuselages and armors have only the last two; their Ext records are reached through
    // the document, as with GetExtEngines().
    ITEM_LEVEL_GETTERS(X)
#undef X
    static FoundArmament GetArmamentMatch(const std::string& i_Id,
                                          int i_Level); // a bomb before a rocket, a torpedo, flak
};

} // namespace game
