// What aircraft carry, level by level: what it does in a match, what the step to the level costs, how it is shown.
#pragma once

#include "engine/math/shapes.h"
#include "game/titledata/entry.h"

namespace game {

// What LevelLists needs of a record: it gathers by id and writes the new number into level, so
// that level agrees with the one asked for in GetByIdAndLevel. Records with LevelsAsWritten are
// the exception.
struct ItemLevel {
    std::string id;
    int32_t level = 0; // from 1
    // Not virtual: a struct below with its own Visit hides this one, and one without inherits it.
    // Which fields are read is therefore decided by the type that the document is declared with.
    void Visit(Fields& v);
};
struct ItemPurchase : ItemLevel {
    // Levels count on from mark to mark within a group: after a first mark with two levels, level
    // 1 of the next one counts as 3.
    int32_t markGroup = 0, markIndex = 0; // the marks of one line of items
    std::string minAppVersion;
    int32_t cards = 0, vcs = 0, vcp = 0, tokens = 0;
    // There is a lower bound alone, unlike in AppVersionWindow, and an empty one admits every
    // version.
    bool CheckAppVersion(std::string_view i_AppVersion) const {
        return IsAppVersionAtLeast(minAppVersion, i_AppVersion);
    }
    void Visit(Fields& v);
};
// These add nothing but are types of their own, so a price row of an engine cannot be passed where
// one of a gun is expected.
struct PTD_EnginePurchase : ItemPurchase {};
struct PTD_FuselagePurchase : ItemPurchase {};
struct PTD_ArmorPurchase : ItemPurchase {};
struct PTD_GunPurchase : ItemPurchase {};
struct PTD_BombPurchase : ItemPurchase {};
struct PTD_RocketPurchase : ItemPurchase {};
struct PTD_TorpedoPurchase : ItemPurchase {};
// Has neither price, marks nor a minimum version, so code written for ItemPurchase does not accept
// it.
struct PTD_FlakPurchase : ItemLevel {};

struct PTD_EngineMatch : ItemLevel {
    float maxSpeed = 0, rateOfClimb = 0, maxAltitude = 0; // km/h, m/s, m
    float wepBoost = 0, wepDuration = 0, wepCooldown = 0;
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
struct PTD_GunMatch : ItemLevel {
    int32_t numBarrels = 0, magazineSize = 0;
    float magazineRechargeTime = 0, fireRate = 0;                     // s, shots per second
    float overheatRaiseTime = 0, overheatLowerTime = 0, cooldown = 0; // s
    // The tracer rate starts at 1, while the other values of a gun start at 0.
    float bulletRange = 0, bulletSpeed = 0, bulletRadius = 0, bulletRadiusAccurate = 0, bulletDamage = 0,
          bulletTracerRate = 1;
    float precisionRadius = 0, precisionFactor = 0, noiseStrength = 0, noiseFrequency = 0;
    float oneBulletTime() const;
    float overheatRaiseRate() const;
    float overheatLowerRate() const;
    void Visit(Fields& v);
};
// The common base of bombs, rockets and torpedoes. Flak is not among them: it has a count,
// cooldown and recharge time too, but as fields of its own, so code for ArmamentMatch does not
// reach it.
struct ArmamentMatch : ItemLevel { // what hangs below and goes off
    std::string dataId;            // of the model
    int32_t dataVariant = 0, count = 0;
    float cooldown = 0, rechargeTime = 0;
    void Visit(Fields& v);
};
struct PTD_BombMatch : ArmamentMatch {
    float weight = 0, maxDamageRadius = 0, minDamageRadius = 0, baseDamage = 0, waterFactor = 0;
    void Visit(Fields& v);
};
struct PTD_RocketMatch : ArmamentMatch {
    // The water factor starts at 1 here and at 0 for a bomb.
    float weight = 0, radius = 0, speedKmH = 0, accelerationTime = 0, maxDamageRadius = 0, minDamageRadius = 0,
          baseDamage = 0, waterFactor = 1;
    // Divides by 3.6: 360 km/h are about 100 m/s. For flak, speedMS is a stored field and not a
    // function, so the two are not interchangeable in a template.
    float speedMS() const { return speedKmH * 0.277778f; }
    void Visit(Fields& v);
};
struct PTD_TorpedoMatch : ArmamentMatch {};
struct PTD_FlakMatch : ItemLevel { // the cannon of units on the ground
    int32_t count = 0;
    float cooldown = 0, rechargeTime = 0, minAltitude = 0, range = 0, speedMS = 0, radius = 0;
    int32_t minExplosions = 0, maxExplosions = 0;
    float minExplosionInterval = 0, maxExplosionInterval = 0, baseDamage = 0, maxDamageRadius = 0, minDamageRadius = 0;
    void Visit(Fields& v);
};

struct ItemInfo : ItemLevel {
    std::string thumb, name, description;
    void Visit(Fields& v);
};
struct EXT_Gun : ItemInfo {
    float caliber = 0;
    std::string caliberStr() const;
    void Visit(Fields& v);
};
// Unlike the other display records it has no thumb, name or description, just id and level.
struct EXT_Bomb : ItemLevel {};
struct EXT_Rocket : ItemInfo {};
struct EXT_Torpedo : ItemInfo {};
struct EXT_Flak : ItemInfo {};
// A mark for LevelLists, which asks whether the name exists and never looks at the value: setting
// it to false would change nothing, and to get sorted levels a record must not inherit this. Rows
// written with levels 5 and 3 are then found as 1 and 2 and still say 5 and 3.
struct LevelsAsWritten {
    static constexpr bool c_bLevelsAsWritten = true;
};
// Since engines, armors and fuselages are not sorted here, level n is simply the n-th row of the
// item in the document. The rows have to be written in rising order if they are to match the
// sorted purchase and match rows.
struct EXT_Engine : ItemInfo, LevelsAsWritten {
    int32_t hp = 0;
    void Visit(Fields& v);
};
struct EXT_Armor : ItemInfo, LevelsAsWritten {};
struct EXT_Fuselage : ItemInfo, LevelsAsWritten {
    float minG = 0, maxG = 0;
    void Visit(Fields& v);
};

// Each kind of item has three documents, for purchase, match and display, whose rows belong
// together by id and level. They may differ in length: in the catalogue of guns, an item with two
// purchase rows and one match row has one level.
class PTD_EnginesPurchase final : public LevelLists<PTD_EnginePurchase> {};
class PTD_FuselagesPurchase final : public LevelLists<PTD_FuselagePurchase> {};
class PTD_ArmorsPurchase final : public LevelLists<PTD_ArmorPurchase> {};
class PTD_GunsPurchase final : public LevelLists<PTD_GunPurchase> {};
class PTD_BombsPurchase final : public LevelLists<PTD_BombPurchase> {};
class PTD_RocketsPurchase final : public LevelLists<PTD_RocketPurchase> {};
class PTD_TorpedosPurchase final : public LevelLists<PTD_TorpedoPurchase> {};
class PTD_FlaksPurchase final : public LevelLists<PTD_FlakPurchase> {};
class PTD_EnginesMatch final : public LevelLists<PTD_EngineMatch> {};
class PTD_FuselagesMatch final : public LevelLists<PTD_FuselageMatch> {};
class PTD_ArmorsMatch final : public LevelLists<PTD_ArmorMatch> {};
class PTD_GunsMatch final : public LevelLists<PTD_GunMatch> {};
class PTD_BombsMatch final : public LevelLists<PTD_BombMatch> {};
class PTD_RocketsMatch final : public LevelLists<PTD_RocketMatch> {};
class PTD_TorpedosMatch final : public LevelLists<PTD_TorpedoMatch> {};
class PTD_FlaksMatch final : public LevelLists<PTD_FlakMatch> {};
class EXT_Engines final : public LevelLists<EXT_Engine> {};
class EXT_Fuselages final : public LevelLists<EXT_Fuselage> {};
class EXT_Armors final : public LevelLists<EXT_Armor> {};
class EXT_Guns final : public LevelLists<EXT_Gun> {};
class EXT_Bombs final : public LevelLists<EXT_Bomb> {};
class EXT_Rockets final : public LevelLists<EXT_Rocket> {};
class EXT_Torpedos final : public LevelLists<EXT_Torpedo> {};
class EXT_Flaks final : public LevelLists<EXT_Flak> {};

struct GunsConfig {
    // The document has to be an array whose first element holds the settings; a bare object is
    // refused and the defaults remain. As with LevelsAsWritten, the presence of the name decides
    // and not its value.
    static constexpr bool c_bFirstOfArray = true;
    bool bUnifiedPrecisionLogic = false, bShowPrecisionWidget = false; // one rule of distance for all guns
    float maxPrecisionDistance = 0, minPrecisionDistance = 0, minPrecision = 0;
    float GetPrecision(float i_Distance) const; // by that rule
    void Visit(Fields& v);
};
struct GunsHighlights { // for beginners: where the trigger is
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
// Inherits the modifier ids and, with them, the rule that the settings are the first of an array.
struct AmmoConfig : DexterityConfig {
    float muzzleParticle_StartSize = 0, bulletsParticle_StartSize = 0;
    // Until a document is read, and again after Clear, all four parts of each colour are 0.
    Color muzzleParticle_ColorOverLifetimeStart{0, 0, 0, 0}, muzzleParticle_ColorOverLifetimeEnd{0, 0, 0, 0};
    Color bulletsParticle_ColorOverLifetimeStart{0, 0, 0, 0}, bulletsParticle_ColorOverLifetimeEnd{0, 0, 0, 0};
    void Visit(Fields& v);
};
// The document is itself the record, and reading it again resets and fills the same object. Unlike
// a record from a list, settings that somebody points to therefore change under him, so values
// that must stay the same have to be copied.
class PTD_GunsConfig final : public TitleSettings<GunsConfig> {};
class PTD_GunsHighlights final : public TitleSettings<GunsHighlights> {};
class PTD_DexterityConfig final : public TitleSettings<DexterityConfig> {};
class PTD_AmmoConfig final : public TitleSettings<AmmoConfig> {};

} // namespace game
