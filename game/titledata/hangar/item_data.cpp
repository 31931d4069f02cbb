/*
 * Flattens the purchase, match and info records of one item level into a single object for
 * display, and puts bombs and rockets together in one catalogue. The base constructor takes price,
 * marks and version from the purchase record; the constructors of the kinds add their match values
 * and work out a few, such as the damage of a gun. The shared catalogue keeps hold of the two it
 * was built from, because questions about marks are passed back to them.
 */
#include "game/titledata/hangar/item_data.h"

namespace game {

// i_Info may be null, which leaves the thumb empty; the purchase record is required.
ItemData::ItemData(ItemType i_Type, const ItemPurchase& p, const ItemInfo* i_Info)
    : itemId(p.id),
      markGroup(p.markGroup),
      markIndex(p.markIndex),
      thumbId(i_Info ? i_Info->thumb : ""),
      itemType(i_Type),
      Level(p.level),
      Cards(p.cards),
      VCS(p.vcs),
      VCP(p.vcp),
      Tokens(p.tokens),
      MinAppVersion(p.minAppVersion) {}

std::string ItemTypeMethods::GetValue(ItemData::ItemType i_Type) {
    // The number of the type is the index, so the order here must follow the enum: 1 gives
    // "engines", 4 "guns". Numbers outside 0 to 7 give "undefined" instead of reading past the
    // table.
    constexpr const char* names[] = {"undefined", "engines", "fuselages", "armors",
                                     "guns",      "bombs",   "rockets",   "armaments"};
    return int(i_Type) < 0 || int(i_Type) > 7 ? names[0] : names[int(i_Type)];
}

// The info record may be absent and then the horse power is 0; the match record is required.
EngineItemData::EngineItemData(const ItemPurchase& p, const PTD_EngineMatch& m, const EXT_Engine* i)
    : ItemData(ItemType::ENGINE, p, i),
      MaxSpeed(m.maxSpeed),
      RateOfClimb(m.rateOfClimb),
      MaxAltitude(m.maxAltitude),
      wepBoost(m.wepBoost),
      wepDuration(m.wepDuration),
      wepCooldown(m.wepCooldown),
      HorsePower(i ? i->hp : 0),
      bHasWEP(m.IsWepEnabled()) {}
FuselageItemData::FuselageItemData(const ItemPurchase& p, const PTD_FuselageMatch& m, const EXT_Fuselage* i)
    : ItemData(ItemType::FUSELAGE, p, i),
      TurnTime(m.turnTime),
      RollTime(m.rollTime),
      evasiveManeuverCooldown(m.evasiveManeuverCooldown),
      evasiveManeuverTurnTimeMultiplier(m.evasiveManeuverTurnTimeMultiplier),
      evasiveManeuverRollTimeMultiplier(m.evasiveManeuverRollTimeMultiplier),
      minG(i ? i->minG : 0),
      maxG(i ? i->maxG : 0),
      bHasEvasiveManeuver(m.IsEvasiveManeuverEnabled()) {}
ArmorItemData::ArmorItemData(const ItemPurchase& p, const PTD_ArmorMatch& m, const EXT_Armor* i)
    : ItemData(ItemType::ARMOR, p, i), Survivability(m.survivability) {}
// Damage is per second of steady fire, not per bullet: 20 damage at 10 shots per second from 2
// barrels give 400. Reloading and overheating are not counted in.
GunItemData::GunItemData(const ItemPurchase& p, const PTD_GunMatch& m, const EXT_Gun* i)
    : ItemData(ItemType::GUN, p, i),
      Damage(m.bulletDamage * m.fireRate * float(m.numBarrels)),
      Range(m.bulletRange),
      ReloadTime(m.magazineRechargeTime),
      Calibre(i ? i->caliber : 0),
      HeatTime(m.overheatRaiseTime),
      Cooldown(m.cooldown),
      LoaderCapacity(m.magazineSize) {}

// Match can be a record that has these fields, as those of bombs and rockets do. The base gets no
// info record, so its thumb is empty until the body sets it.
template <class Match>
ArmamentItemData::ArmamentItemData(ItemType i_Type, const ItemPurchase& p, const Match& m)
    : ItemData(i_Type, p, nullptr),
      Damage(m.baseDamage),
      Cooldown(m.cooldown),
      ReloadTime(m.rechargeTime),
      Weight(m.weight),
      MaxDamageRadius(m.maxDamageRadius),
      MinDamageRadius(m.minDamageRadius),
      ArmamentCount(m.count) {
    thumbId = m.dataId + "_" + std::to_string(m.dataVariant); // the picture shows the model
}
BombItemData::BombItemData(const ItemPurchase& p, const PTD_BombMatch& m, const EXT_Bomb*)
    : ArmamentItemData(ItemType::BOMB, p, m) {}
RocketItemData::RocketItemData(const ItemPurchase& p, const PTD_RocketMatch& m, const EXT_Rocket*)
    : ArmamentItemData(ItemType::ROCKET, p, m),
      Radius(m.radius),
      SpeedKmH(m.speedKmH),
      AccelerationTime(m.accelerationTime) {}

ArmamentsItemData::ArmamentsItemData(const BombsItemData& i_Bombs, const RocketsItemData& i_Rockets)
    : m_Bombs(i_Bombs), m_Rockets(i_Rockets) {
    auto add = [this](const auto& i_Catalogue) {
        for (const std::string& id : i_Catalogue.GetIdList()) {
            const auto& items = i_Catalogue.GetItemsByID(id);
            // Building a new List from the range brings bombs and rockets to the same list type.
            Add(id, List(items.begin(), items.end()));
        }
    };
    add(i_Bombs);
    add(i_Rockets);
}
// The level 1 item tells the kind, and the catalogue of that kind gives the answer. An id without
// a level 1 item leaves both results at 0. What is not a bomb must be a rocket, as the constructor
// adds nothing else.
void ArmamentsItemData::GetItemMarksInfo(const std::string& i_Id, int& o_MarkIndex, int& o_MaxMarkIndex) const {
    o_MarkIndex = o_MaxMarkIndex = 0;
    Item first = GetItemByIdAndLevel(i_Id, 1);
    if (first && first->itemType == ItemData::ItemType::BOMB)
        m_Bombs.GetItemMarksInfo(i_Id, o_MarkIndex, o_MaxMarkIndex);
    else if (first)
        m_Rockets.GetItemMarksInfo(i_Id, o_MarkIndex, o_MaxMarkIndex);
}

} // namespace game
