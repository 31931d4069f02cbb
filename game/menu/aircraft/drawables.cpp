/*
 * Turns a node of a skill tree or a keypoint of a traits line, together with what the player has,
 * into the data of the drawable widget. Both ways look up the title data, then what is unlocked,
 * derive a state, and let it choose the note and whether there are offers. What can't be found
 * gives default data with an empty id. Nothing is remembered, so after a purchase the data must be
 * built again. Skills hold their values in percent, traits as fractions that are multiplied by 100
 * here.
 */
#include "game/menu/aircraft/drawables.h"

#include "framework/runtime/localization.h"
#include "game/common/sentences.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/ladder.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/player/application_context.h"

namespace game {

using Data = UIElement_Drawable::Data;
using Node = PTD_SkillTree::Node;

static Price Times(Price i_Price, int i_Count) {
    // Multiplied in 64 bits and capped: 3 times 1,000,000,000 doesn't fit into 32 bits and becomes
    // 2,147,483,647 instead of a negative price.
    i_Price.amount = int32_t(std::min<int64_t>(int64_t(i_Price.amount) * i_Count, INT32_MAX));
    return i_Price;
}
static std::string Number(float i_Value) {
    // At most two decimals and no idle zeros: 2.50 gives 2.5 and 4 gives 4, with the decimal sign
    // of the player's culture.
    return PlayerCulture::Current().Number(i_Value, "0.##");
}
static std::string NoteFor(UIElement_Drawable::State i_State) {
    return i_State == UIElement_Drawable::State::Best ? QLocalization::Get("draw_best") : UIElement_Drawable::Odds();
}

std::string Drawables::SkillName(const Node& i_Skill) {
    return QLocalization::Get("skill_tree_skill_name_" + i_Skill.GetTranslationKey());
}
static std::string ForWhom(const Node& i_Skill, int i_Tier) {
    const std::string tier = AircraftTierUtility::GetTierRomanNumber(i_Tier);
    // The narrowest answer wins: one aircraft before classes, and classes before the whole tier. A
    // skill with both an aircraft and tags names only the aircraft.
    if (!i_Skill.aircraftId.empty()) return AircraftTexts::ShortName(i_Skill.aircraftId);
    if (i_Skill.aircraftTags.empty()) return QLocalization::Format("skill_for_all", tier);
    std::vector<std::string> classes;
    for (const std::string& tag : i_Skill.aircraftTags) classes.push_back(QLocalization::Get("tag_short_" + tag));
    return QLocalization::Format("skill_for_classes", tier, ListOf(classes));
}
static std::string WhatComesFirst(const PTD_SkillTree& i_Tree, const Node& i_Skill, int i_Tier) {
    std::vector<std::string> missing;
    // Parents are positions in the tree's nodes, while unlocked skills are found by id. Only those
    // still missing are named: of parents 0 and 2 with 0 unlocked, the text names 2.
    for (int parent : i_Skill.parents) {
        const Node& before = i_Tree.nodes[size_t(parent)];
        if (!SkillTreeUtility::GetUnlockedSkill(i_Tier, before.id)) missing.push_back(Drawables::SkillName(before));
    }
    return QLocalization::Format("skill_locked", ListOf(missing));
}
static UIElement_Drawable::State StateOf(SkillStatus i_Status, const Price& i_UnlockPrice) {
    using State = UIElement_Drawable::State;
    if (i_Status == SkillStatus::Maxed) return State::Best;
    if (i_Status == SkillStatus::Unlocked) return State::Unlocked;
    if (i_Status == SkillStatus::Locked) return State::Locked;
    // What is left can be unlocked as far as the tree goes, so only the player's means decide
    // between Open and Dear.
    return PriceUtility::CanPay(i_UnlockPrice) ? State::Open : State::Dear;
}
Data Drawables::OfSkill(int i_Tier, const std::string& i_SkillId) {
    Data data;
    const auto tree = SkillTreeUtility::GetTree(i_Tier);
    const Node* skill = tree ? tree->GetNodeById(i_SkillId) : nullptr;
    if (!skill) return data;
    const auto* unlocked = SkillTreeUtility::GetUnlockedSkill(i_Tier, i_SkillId);
    const SkillStatus status = SkillTreeUtility::GetSkillStatus(i_Tier, *tree, *skill);
    data.unlockPrice = {Currency::SkillTokensOf(i_Tier), skill->priceAmount};
    data.state = StateOf(status, data.unlockPrice);
    data.owner = std::to_string(i_Tier);
    data.id = i_SkillId;
    data.icon = skill->GetAssetKey();
    if (!skill->aircraftId.empty()) data.picture = AircraftSkins::Thumbnail(skill->aircraftId);
    data.name = SkillName(*skill);
    data.ladder = skill->ladder;
    // Zero means that none is held; the widget then leaves its bar empty.
    data.held = unlocked ? unlocked->absoluteValue : 0;
    // Before it is unlocked the text tells the smallest value it can have, as a held value of 0
    // would read as if it did nothing.
    data.about = QLocalization::Format("skill_tree_skill_description_" + skill->GetTranslationKey(),
                                       Number(unlocked ? data.held : skill->minValue));
    data.whom = ForWhom(*skill, i_Tier);
    if (unlocked)
        data.note = NoteFor(data.state);
    else if (status == SkillStatus::Locked)
        data.note = WhatComesFirst(*tree, *skill, i_Tier);
    else
        data.note = QLocalization::Format("skill_can_grow", Number(skill->maxValue));
    // Without offers the widget hides both draw buttons, so neither a locked nor a finished skill
    // can be drawn.
    if (data.state != UIElement_Drawable::State::Unlocked) return data;
    // The place in the list decides the button: the first entry fills the left place of offers,
    // the second the other. More than two would not fit.
    for (size_t i = 0; i < std::min<size_t>(tree->rerollPrices.size(), 2); ++i) {
        const auto& entry = tree->rerollPrices[i];
        // The other currency is taken when it covers all draws of the entry. With 1 voucher a draw
        // and 5 draws, 5 vouchers pay; with 4 the whole offer costs the ordinary price, and the
        // two are never mixed.
        const Price other = Times(entry.alternativePrice, entry.quantity);
        const bool bOther = PriceUtility::CanPay(other);
        data.offers[i] = {int(i), entry.quantity, bOther ? other : Times(entry.price, entry.quantity), bOther};
    }
    return data;
}

static void AddVoucher(const Price& i_Price, std::vector<Currency>& io_Vouchers) {
    const Currency& voucher = i_Price.currency;
    // Only custom currencies count, only if some are held, and each once, so several entries with
    // the same voucher add it a single time. The order is that of the prices.
    if (voucher.kind() == Currency::Custom && PriceUtility::Held(voucher) > 0 &&
        std::find(io_Vouchers.begin(), io_Vouchers.end(), voucher) == io_Vouchers.end())
        io_Vouchers.push_back(voucher);
}
std::vector<Currency> Drawables::Vouchers(const std::vector<PTD_SkillTree::RerollPriceEntry>& i_Prices) {
    std::vector<Currency> vouchers;
    for (const auto& entry : i_Prices) AddVoucher(entry.alternativePrice, vouchers);
    return vouchers;
}
std::vector<Currency> Drawables::Vouchers(const std::vector<PTD_AircraftTraitsLine::RerollPrice>& i_Prices) {
    std::vector<Currency> vouchers;
    // A trait's entry has no alternative price here, so a voucher is looked for in the price
    // itself.
    for (const auto& entry : i_Prices) AddVoucher(entry.price, vouchers);
    return vouchers;
}

static UIElement_Drawable::State StateOf(AircraftTraitState i_State) {
    using State = UIElement_Drawable::State;
    if (i_State == AircraftTraitState::Maximized) return State::Best;
    if (i_State == AircraftTraitState::Unlocked) return State::Unlocked;
    // Traits are never Dear: OfTrait sets no unlock price, so a trait that is ready is shown as
    // free.
    return i_State == AircraftTraitState::ReadyToUnlock ? State::Open : State::Locked;
}
Data Drawables::OfTrait(const std::string& i_AircraftId, int i_Index) {
    Data data;
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(i_AircraftId);
    // The negative index is sorted out before the cast to size_t, which would make a huge number
    // of it.
    if (!line || i_Index < 0 || i_Index >= int(line->keypoints.size())) return data;
    const auto& keypoint = line->keypoints[size_t(i_Index)];
    const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(keypoint.traitId);
    if (!trait) return data;
    const auto* unlocked = AircraftTraitsUtility::GetUnlockedTrait(i_AircraftId, trait->id);
    data.state = StateOf(AircraftTraitsUtility::GetTraitState(i_AircraftId, trait->id));
    data.owner = i_AircraftId;
    data.id = trait->id;
    data.icon = trait->assetKey;
    data.name = QLocalization::Get(trait->nameKey);
    // Ladder and held value must be scaled alike, or the wheel would look for the held value on
    // the wrong scale: a step of 0.01 becomes 1 and a held 0.04 becomes 4.
    data.ladder = ValueLadder(trait->minValue * 100, trait->maxValue * 100, trait->step * 100);
    data.held = unlocked ? unlocked->absoluteValue * 100 : 0;
    data.about = QLocalization::Format(trait->descriptionKey, Number(unlocked ? data.held : trait->minValue * 100));
    if (unlocked) {
        data.note = NoteFor(data.state);
    } else if (data.state == UIElement_Drawable::State::Open) {
        // Asked before the ownership, so a trait that is ready tells what it can grow to. The two
        // notes below are for locked ones: first that the aircraft is missing, then how far its
        // upgrades are.
        data.note = QLocalization::Format("skill_can_grow", Number(trait->maxValue * 100));
    } else if (!ApplicationContext::userMain()->IsOwnedAircraft(i_AircraftId)) {
        data.note = QLocalization::Format("trait_not_owned", AircraftTraitsUtility::DisplayValue(keypoint.percentage));
    } else {
        // Rounded down to whole percents: 0.7996 becomes 0.79. Rounded to the nearest, it would
        // say that 80% is needed and 80% is done while the trait is still locked.
        const float done = std::floor(UpgradesUtility::GetUpgradePercentage(i_AircraftId) * 100) / 100;
        data.note = QLocalization::Format("trait_locked", AircraftTraitsUtility::DisplayValue(keypoint.percentage),
                                          AircraftTraitsUtility::DisplayValue(done));
    }
    if (data.state != UIElement_Drawable::State::Unlocked) return data;
    for (int i : {0, 1}) {
        // The index points into the line's prices and is kept in the offer. A negative one means
        // no such offer, and its button stays hidden.
        const int index = AircraftTraitsUtility::GetRerollPriceIndex(*line, i == 1);
        if (index < 0) continue;
        const auto& entry = line->rerollPrices[size_t(index)];
        // The price is taken as it stands, for all draws of the entry together; for skills it is
        // multiplied by the quantity.
        data.offers[i] = {index, entry.quantity, entry.price};
        if (i == 1) data.offers[i]->discount = entry.discount;
        // A free draw takes the place of the paid single one, which returns when none is left. The
        // offer for several stays beside it.
        if (i == 0 && unlocked->freeRerollAmount > 0) data.offers[i] = {-1, 1, {}, false, unlocked->freeRerollAmount};
    }
    return data;
}

} // namespace game
