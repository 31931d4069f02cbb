/*
 * Ties the fields of item records, level by level, to their stored keys, and answers the few
 * questions that need more than a stored value. A record built on another calls the Visit of its
 * base first, so id and level come before its own fields. Rates and on/off answers are worked out
 * on demand from stored times and factors, with one shared test for what counts as above 0.
 * GetArmamentMatch turns an id and a level into the match record of whichever armament kind has
 * it.
 */
#include "game/titledata/hangar/equipment.h"

#include "game/records/stored_forms.h"

#include <limits>

namespace game {

// The limit is the smallest float above 0, so 0, negative values and NaN fail, and so does that
// smallest value itself. The methods below rely on this to avoid dividing by 0.
static bool IsAbove0(float i_Value) {
    return i_Value > std::numeric_limits<float>::denorm_min();
}

void ItemLevel::Visit(Fields& v) {
    v("id", id);
    v("lv", level);
}
void ItemPurchase::Visit(Fields& v) {
    // Visit is not virtual and this one hides the base's, so without this call id and level would
    // be left out.
    ItemLevel::Visit(v);
    v("mkG", markGroup);
    v("mkI", markIndex);
    v("mAV", minAppVersion);
    v("c", cards);
    v("cs", vcs);
    v("cp", vcp);
    v("t", tokens);
}

// A key has its meaning within one record: mS is the top speed here and the magazine size in
// PTD_GunMatch.
void PTD_EngineMatch::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("mS", maxSpeed);
    v("rOC", rateOfClimb);
    v("mA", maxAltitude);
    v("wB", wepBoost);
    v("wD", wepDuration);
    v("wC", wepCooldown);
}
bool PTD_EngineMatch::IsWepEnabled() const {
    return IsAbove0(wepBoost);
}
void PTD_FuselageMatch::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("tT", turnTime);
    v("rT", rollTime);
    v("yS", yawScale);
    v("tR", turnResistance);
    v("rR", rollResistance);
    v("eMC", evasiveManeuverCooldown);
    v("eMTTM", evasiveManeuverTurnTimeMultiplier);
    v("eMRTM", evasiveManeuverRollTimeMultiplier);
    v("eMDR", evasiveManeuverDamageReduction);
}
// Both multipliers must be above 0; one alone leaves the maneuver off.
bool PTD_FuselageMatch::IsEvasiveManeuverEnabled() const {
    return IsAbove0(evasiveManeuverTurnTimeMultiplier) && IsAbove0(evasiveManeuverRollTimeMultiplier);
}
void PTD_ArmorMatch::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("srv", survivability);
}

void PTD_GunMatch::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("nB", numBarrels);
    v("mS", magazineSize);
    v("mRT", magazineRechargeTime);
    v("fR", fireRate);
    v("oRT", overheatRaiseTime);
    v("oLT", overheatLowerTime);
    v("cld", cooldown);
    v("bR", bulletRange);
    v("bS", bulletSpeed);
    v("bRd", bulletRadius);
    v("bRA", bulletRadiusAccurate);
    v("bD", bulletDamage);
    v("bTR", bulletTracerRate);
    v("pR", precisionRadius);
    v("pF", precisionFactor);
    v("nS", noiseStrength);
    v("nF", noiseFrequency);
}
// Seconds from one shot to the next: a fire rate of 10 gives 0.1. Without a fire rate the answer
// is 1.
float PTD_GunMatch::oneBulletTime() const {
    return IsAbove0(fireRate) ? 1 / fireRate : 1;
}
// The inverse of the raise time: 4 s give 0.25 per second. A time of 0 gives a rate of 0, so it
// stands for no heating rather than for heating at once.
float PTD_GunMatch::overheatRaiseRate() const {
    return IsAbove0(overheatRaiseTime) ? 1 / overheatRaiseTime : 0;
}
// Here too a time of 0 gives a rate of 0, which is no cooling rather than instant cooling.
float PTD_GunMatch::overheatLowerRate() const {
    return IsAbove0(overheatLowerTime) ? 1 / overheatLowerTime : 0;
}

void ArmamentMatch::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("d", dataId);
    v("dV", dataVariant);
    v("ct", count);
    v("cld", cooldown);
    v("rT", rechargeTime);
}
void PTD_BombMatch::Visit(Fields& v) {
    ArmamentMatch::Visit(v);
    v("wg", weight);
    // In these keys x stands for the maximum and m for the minimum. Both fields are floats, so
    // swapping them would still compile.
    v("xDR", maxDamageRadius);
    v("mDR", minDamageRadius);
    v("bD", baseDamage);
    v("wF", waterFactor, NotNegative{});
}
void PTD_RocketMatch::Visit(Fields& v) {
    ArmamentMatch::Visit(v);
    v("wg", weight);
    v("rad", radius, NotNegative{});
    v("sKmH", speedKmH, NotNegative{});
    v("aT", accelerationTime, NotNegative{});
    v("xDR", maxDamageRadius);
    v("mDR", minDamageRadius);
    v("bD", baseDamage);
    v("wF", waterFactor, NotNegative{});
}
void PTD_FlakMatch::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("ct", count);
    v("cld", cooldown);
    v("rT", rechargeTime);
    v("mAlt", minAltitude);
    v("rng", range);
    v("sMS", speedMS);
    v("rd", radius);
    v("mE", minExplosions);
    v("xE", maxExplosions);
    v("mEI", minExplosionInterval);
    v("xEI", maxExplosionInterval);
    v("bD", baseDamage);
    v("xDR", maxDamageRadius);
    v("mDR", minDamageRadius);
}

void ItemInfo::Visit(Fields& v) {
    ItemLevel::Visit(v);
    v("th", thumb);
    v("nm", name);
    v("dsc", description);
}
void EXT_Gun::Visit(Fields& v) {
    ItemInfo::Visit(v);
    v("cl", caliber, Hundredths{});
}
std::string EXT_Gun::caliberStr() const {
    return NumberText(caliber, "0.####");
}
void EXT_Engine::Visit(Fields& v) {
    ItemInfo::Visit(v);
    v("hp", hp);
}
void EXT_Fuselage::Visit(Fields& v) {
    ItemInfo::Visit(v);
    v("minG", minG);
    v("maxG", maxG);
}

// Asks one document after the other and stops at the first hit. A miss assigns null to its pointer
// before the next kind is tried, and when none has the id at this level, type stays None.
FoundArmament GetArmamentMatch(const std::string& i_Id, int i_Level) {
    FoundArmament found;
    if ((found.bomb = GamePlayFab::Get<PTD_BombsMatch>()->GetByIdAndLevel(i_Id, i_Level)))
        found.type = ArmamentType::Bomb;
    else if ((found.rocket = GamePlayFab::Get<PTD_RocketsMatch>()->GetByIdAndLevel(i_Id, i_Level)))
        found.type = ArmamentType::Rocket;
    else if ((found.torpedo = GamePlayFab::Get<PTD_TorpedosMatch>()->GetByIdAndLevel(i_Id, i_Level)))
        found.type = ArmamentType::Torpedo;
    else if ((found.flak = GamePlayFab::Get<PTD_FlaksMatch>()->GetByIdAndLevel(i_Id, i_Level)))
        found.type = ArmamentType::Flak;
    return found;
}

void GunsConfig::Visit(Fields& v) {
    v("unifiedPrecisionLogic", bUnifiedPrecisionLogic);
    v("showPrecisionWidget", bShowPrecisionWidget);
    v("maxPrecisionDistance", maxPrecisionDistance);
    v("minPrecisionDistance", minPrecisionDistance);
    v("minPrecision", minPrecision);
}
void GunsHighlights::Visit(Fields& v) {
    v("maxUserLevel", maxUserLevel);
    v("firingTimeThreshold", firingTimeThreshold);
}
void DexterityConfig::Visit(Fields& v) {
    v("modifiers", modifierIds, Piped{});
}
void AmmoConfig::Visit(Fields& v) {
    DexterityConfig::Visit(v);
    v("muzzleParticle_StartSize", muzzleParticle_StartSize);
    v("bulletsParticle_StartSize", bulletsParticle_StartSize);
    v("muzzleParticle_ColorOverLifetimeStart", muzzleParticle_ColorOverLifetimeStart, ColorAsHex{});
    v("muzzleParticle_ColorOverLifetimeEnd", muzzleParticle_ColorOverLifetimeEnd, ColorAsHex{});
    v("bulletsParticle_ColorOverLifetimeStart", bulletsParticle_ColorOverLifetimeStart, ColorAsHex{});
    v("bulletsParticle_ColorOverLifetimeEnd", bulletsParticle_ColorOverLifetimeEnd, ColorAsHex{});
}

} // namespace game

// These lines compile the members of Document for the named types here, whether or not this file
// uses them. They stand outside namespace game because an explicit instantiation must be in a
// namespace that encloses the template's own.
template struct framework::Document<game::PTD_TorpedosPurchase>;
template struct framework::Document<game::PTD_FlaksPurchase>;
template struct framework::Document<game::EXT_Engines>;
template struct framework::Document<game::EXT_Fuselages>;
template struct framework::Document<game::EXT_Armors>;
template struct framework::Document<game::EXT_Bombs>;
template struct framework::Document<game::EXT_Rockets>;
template struct framework::Document<game::EXT_Torpedos>;
template struct framework::Document<game::EXT_Flaks>;
