// These documents describe what aircraft carry, level by level: what it does in a match, what the step to the level
// costs, how it is shown.
#pragma once

#include "engine/math/shapes.h"
#include "game/titledata/entry.h"

namespace game {

// What finds a record: the id names a line of levels, and id and level together pick one of them.
// Visit is not virtual, so a record that adds stored fields declares its own and calls its base's,
// while one that adds none inherits it.
struct ItemLevel {
    std::string id;
    int32_t level = 0; // from 1
    void Visit(Fields& v);
};
// What the step to a level asks for. It is the base of the purchase records except that of flak,
// so ItemData can be built from the other kinds through this one type.
struct ItemPurchase : ItemLevel {
    int32_t markGroup = 0, markIndex = 0; // the marks of one line of items
    std::string minAppVersion;
    int32_t cards = 0, vcs = 0, vcp = 0, tokens = 0;
    // Nothing is filtered by the record itself; whoever lists items has to ask this with the
    // version in question.
    bool CheckAppVersion(std::string_view i_AppVersion) const {
        return IsAppVersionAtLeast(minAppVersion, i_AppVersion);
    }
    void Visit(Fields& v);
};
// Empty types, so that the lists of two kinds are different types and cannot be passed for one
// another.
struct PTD_EnginePurchase : ItemPurchase {};
struct PTD_FuselagePurchase : ItemPurchase {};
struct PTD_ArmorPurchase : ItemPurchase {};
struct PTD_GunPurchase : ItemPurchase {};
struct PTD_BombPurchase : ItemPurchase {};
struct PTD_RocketPurchase : ItemPurchase {};
struct PTD_TorpedoPurchase : ItemPurchase {};
// Built on ItemLevel, so it has no price, marks or version, and cannot be passed where an
// ItemPurchase is wanted.
struct PTD_FlakPurchase : ItemLevel {};

struct PTD_EngineMatch : ItemLevel {
    float maxSpeed = 0, rateOfClimb = 0, maxAltitude = 0; // km/h, m/s, m
    float wepBoost = 0, wepDuration = 0, wepCooldown = 0;
    // The boost alone decides; a duration or cooldown without a boost does not switch it on.
    bool IsWepEnabled() const;
    void Visit(Fields& v);
};
struct PTD_FuselageMatch : ItemLevel {
    float turnTime = 0, rollTime = 0, yawScale = 0, turnResistance = 0, rollResistance = 0;
    float evasiveManeuverCooldown = 0, evasiveManeuverTurnTimeMultiplier = 0, evasiveManeuverRollTimeMultiplier = 0,
          evasiveManeuverDamageReduction = 0;
    bool IsEvasiveManeuverEnabled() const;
    void Visit(Fields& v);
};
struct PTD_ArmorMatch : ItemLevel {
    int32_t survivability = 0; // hit points
    void Visit(Fields& v);
};
// The fire rate and the overheat times may be 0. Code that needs their inverse should use the
// three methods, which cover that case, instead of dividing itself.
struct PTD_GunMatch : ItemLevel {
    int32_t numBarrels = 0, magazineSize = 0;
    float magazineRechargeTime = 0, fireRate = 0;                     // s, shots per second
    float overheatRaiseTime = 0, overheatLowerTime = 0, cooldown = 0; // s
    float bulletRange = 0, bulletSpeed = 0, bulletRadius = 0, bulletRadiusAccurate = 0, bulletDamage = 0,
          bulletTracerRate = 1;
    float precisionRadius = 0, precisionFactor = 0, noiseStrength = 0, noiseFrequency = 0;
    float oneBulletTime() const;
    float overheatRaiseRate() const;
    float overheatLowerRate() const;
    void Visit(Fields& v);
};
// What a level of a bomb or rocket does in a match.
struct ArmamentMatch : ItemLevel {
    // Together with dataVariant it also names the picture of a bomb or rocket: "x" with variant 2
    // gives "x_2".
    std::string dataId; // of the model
    int32_t dataVariant = 0, count = 0;
    float cooldown = 0, rechargeTime = 0;
    void Visit(Fields& v);
};
struct PTD_BombMatch : ArmamentMatch {
    float weight = 0, maxDamageRadius = 0, minDamageRadius = 0, baseDamage = 0, waterFactor = 0;
    void Visit(Fields& v);
};
struct PTD_RocketMatch : ArmamentMatch {
    // The water factor starts at 1 here, but at 0 for a bomb.
    float weight = 0, radius = 0, speedKmH = 0, accelerationTime = 0, maxDamageRadius = 0, minDamageRadius = 0,
          baseDamage = 0, waterFactor = 1;
    // The factor is 1 / 3.6, so 900 km/h give about 250 m/s. Flak has its speed stored in m/s
    // already.
    float speedMS() const { return speedKmH * 0.277778f; }
    void Visit(Fields& v);
};
// Without weight, damage and radii of its own, a torpedo does not fit the constructor template
// that bombs and rockets share in the item data.
struct PTD_TorpedoMatch : ArmamentMatch {};
// What a level of the flak cannon of ground units does in a match.
struct PTD_FlakMatch : ItemLevel {
    // Repeated here rather than inherited, since ArmamentMatch would bring dataId and dataVariant
    // along.
    int32_t count = 0;
    float cooldown = 0, rechargeTime = 0, minAltitude = 0, range = 0, speedMS = 0, radius = 0;
    int32_t minExplosions = 0, maxExplosions = 0;
    float minExplosionInterval = 0, maxExplosionInterval = 0, baseDamage = 0, maxDamageRadius = 0, minDamageRadius = 0;
    void Visit(Fields& v);
};

// What a player gets to see of an item. ItemData takes the thumb from here and leaves its own
// empty when there is no such record.
struct ItemInfo : ItemLevel {
    std::string thumb, name, description;
    void Visit(Fields& v);
};
struct EXT_Gun : ItemInfo {
    float caliber = 0;
    std::string caliberStr() const;
    void Visit(Fields& v);
};
// Unlike the other kinds this is no ItemInfo, so there is no thumb, name or description; the item
// data of a bomb takes its picture from the match record.
struct EXT_Bomb : ItemLevel {};
struct EXT_Rocket : ItemInfo {};
struct EXT_Torpedo : ItemInfo {};
struct EXT_Flak : ItemInfo {};
// A mark on the type that adds no stored field. Engines, armors and fuselages carry it; guns,
// bombs, rockets, torpedos and flak do not.
struct LevelsAsWritten {
    static constexpr bool c_bLevelsAsWritten = true;
};
struct EXT_Engine : ItemInfo, LevelsAsWritten {
    // Becomes HorsePower in the item data, which shows 0 when the info record is absent.
    int32_t hp = 0;
    void Visit(Fields& v);
};
struct EXT_Armor : ItemInfo, LevelsAsWritten {};
struct EXT_Fuselage : ItemInfo, LevelsAsWritten {
    float minG = 0, maxG = 0;
    void Visit(Fields& v);
};

// A kind of item has three documents, told apart by the end of the key: _Purchase, _Match and
// _Info. The key is the link to the stored data, so renaming a struct is harmless while changing
// its key is not.
struct PTD_EnginesPurchase final : LevelLists<PTD_EnginePurchase> {
    static constexpr const char* c_Key = "EngineItems_Purchase";
};
struct PTD_FuselagesPurchase final : LevelLists<PTD_FuselagePurchase> {
    static constexpr const char* c_Key = "FuselageItems_Purchase";
};
struct PTD_ArmorsPurchase final : LevelLists<PTD_ArmorPurchase> {
    static constexpr const char* c_Key = "ArmorItems_Purchase";
};
struct PTD_GunsPurchase final : LevelLists<PTD_GunPurchase> {
    static constexpr const char* c_Key = "GunItems_Purchase";
};
struct PTD_BombsPurchase final : LevelLists<PTD_BombPurchase> {
    static constexpr const char* c_Key = "BombItems_Purchase";
};
struct PTD_RocketsPurchase final : LevelLists<PTD_RocketPurchase> {
    static constexpr const char* c_Key = "RocketItems_Purchase";
};
struct PTD_TorpedosPurchase final : LevelLists<PTD_TorpedoPurchase> {
    static constexpr const char* c_Key = "TorpedoItems_Purchase";
};
struct PTD_FlaksPurchase final : LevelLists<PTD_FlakPurchase> {
    static constexpr const char* c_Key = "FlakItems_Purchase";
};
struct PTD_EnginesMatch final : LevelLists<PTD_EngineMatch> {
    static constexpr const char* c_Key = "EngineItems_Match";
};
struct PTD_FuselagesMatch final : LevelLists<PTD_FuselageMatch> {
    static constexpr const char* c_Key = "FuselageItems_Match";
};
struct PTD_ArmorsMatch final : LevelLists<PTD_ArmorMatch> {
    static constexpr const char* c_Key = "ArmorItems_Match";
};
struct PTD_GunsMatch final : LevelLists<PTD_GunMatch> {
    static constexpr const char* c_Key = "GunItems_Match";
};
// This list and the next three are the ones GetArmamentMatch searches, in the same order.
struct PTD_BombsMatch final : LevelLists<PTD_BombMatch> {
    static constexpr const char* c_Key = "BombItems_Match";
};
struct PTD_RocketsMatch final : LevelLists<PTD_RocketMatch> {
    static constexpr const char* c_Key = "RocketItems_Match";
};
struct PTD_TorpedosMatch final : LevelLists<PTD_TorpedoMatch> {
    static constexpr const char* c_Key = "TorpedoItems_Match";
};
struct PTD_FlaksMatch final : LevelLists<PTD_FlakMatch> {
    static constexpr const char* c_Key = "FlakItems_Match";
};
struct EXT_Engines final : LevelLists<EXT_Engine> {
    static constexpr const char* c_Key = "EngineItems_Info";
};
struct EXT_Fuselages final : LevelLists<EXT_Fuselage> {
    static constexpr const char* c_Key = "FuselageItems_Info";
};
struct EXT_Armors final : LevelLists<EXT_Armor> {
    static constexpr const char* c_Key = "ArmorItems_Info";
};
struct EXT_Guns final : LevelLists<EXT_Gun> {
    static constexpr const char* c_Key = "GunItems_Info";
};
struct EXT_Bombs final : LevelLists<EXT_Bomb> {
    static constexpr const char* c_Key = "BombItems_Info";
};
struct EXT_Rockets final : LevelLists<EXT_Rocket> {
    static constexpr const char* c_Key = "RocketItems_Info";
};
struct EXT_Torpedos final : LevelLists<EXT_Torpedo> {
    static constexpr const char* c_Key = "TorpedoItems_Info";
};
struct EXT_Flaks final : LevelLists<EXT_Flak> {
    static constexpr const char* c_Key = "FlakItems_Info";
};

enum class ArmamentType : int32_t { None, Bomb, Rocket, Torpedo, Flak };
// What hangs in an armament socket, whichever kind it is.
struct FoundArmament {
    ArmamentType type = ArmamentType::None;
    // At most one of these four is set, the one that type names. They are separate because the
    // four records have no base in common beyond ItemLevel, which lacks the match values.
    std::shared_ptr<const PTD_BombMatch> bomb;
    std::shared_ptr<const PTD_RocketMatch> rocket;
    std::shared_ptr<const PTD_TorpedoMatch> torpedo;
    std::shared_ptr<const PTD_FlakMatch> flak;
    // Explicit, so it serves in a condition but does not turn into a number by accident.
    explicit operator bool() const { return type != ArmamentType::None; }
};
// Check the result before following one of its pointers: an id or level that no document has gives
// an empty one.
FoundArmament GetArmamentMatch(const std::string& i_Id, int i_Level); // a bomb before a rocket, a torpedo, flak

struct GunsConfig {
    // Belongs to the type and is no setting: Visit does not list it.
    static constexpr bool c_bFirstOfArray = true;
    bool bUnifiedPrecisionLogic = false, bShowPrecisionWidget = false; // one rule of distance for all guns
    float maxPrecisionDistance = 0, minPrecisionDistance = 0, minPrecision = 0;
    void Visit(Fields& v);
};
// Until which level the trigger is pointed out, and how long one has to hold it.
struct GunsHighlights {
    static constexpr bool c_bFirstOfArray = true;
    int32_t maxUserLevel = 0;
    float firingTimeThreshold = 0;
    void Visit(Fields& v);
};
struct DexterityConfig {
    static constexpr bool c_bFirstOfArray = true;
    std::vector<std::string> modifierIds;
    void Visit(Fields& v);
};
// Takes over the modifiers and the c_bFirstOfArray mark, and adds sizes and colours of the muzzle
// and bullet particles.
struct AmmoConfig : DexterityConfig {
    float muzzleParticle_StartSize = 0, bulletsParticle_StartSize = 0;
    // Written out so that the colours start with four zeros, whatever the default of Color is.
    Color muzzleParticle_ColorOverLifetimeStart{0, 0, 0, 0}, muzzleParticle_ColorOverLifetimeEnd{0, 0, 0, 0};
    Color bulletsParticle_ColorOverLifetimeStart{0, 0, 0, 0}, bulletsParticle_ColorOverLifetimeEnd{0, 0, 0, 0};
    void Visit(Fields& v);
};
struct PTD_GunsConfig final : TitleSettings<GunsConfig> {
    static constexpr const char* c_Key = "GunsConfig";
};
struct PTD_GunsHighlights final : TitleSettings<GunsHighlights> {
    static constexpr const char* c_Key = "GunsHighlights";
};
struct PTD_DexterityConfig final : TitleSettings<DexterityConfig> {
    static constexpr const char* c_Key = "DexterityConfig";
};
struct PTD_AmmoConfig final : TitleSettings<AmmoConfig> {
    static constexpr const char* c_Key = "AmmoConfig";
};

} // namespace game
