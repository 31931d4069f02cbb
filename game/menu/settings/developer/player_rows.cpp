// These rows change what the player has. What a feature counts besides belongs into a row of its own source.
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/player_state.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/settings/developer/change_value_popup.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/meta/store/reward_display.h"
#include "game/player/novelties.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/store/chests.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/fame.h"

namespace game::PlayerRows {

static constexpr const char* c_Tab = "developer_player";
using Popup = UIContent_Popup_DebugChangeValue;

// --- figures

static int GetLevel() {
    // The level is not read as such but worked out from the experience, so it follows whenever
    // that statistic changes.
    return GamePlayFab::Get<PTD_Levels>()->NumberFor(LivePlayer().Statistic("Exp"));
}
// Proposes the next level, but not beyond the last: at 7 of 50 the popup starts with 8, at 50 it
// stays at 50. The range starts at the present level because levels cannot be taken back.
static void AskForLevel(const std::string&) {
    const int now = GetLevel(), highest = GamePlayFab::Get<PTD_Levels>()->levelCount();
    Popup::AskForNumber(
        "Level", std::min(now + 1, highest),
        [](int i_Level) {
            DeveloperPages::Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", i_Level}}));
        },
        "Levels only rise. The highest is " + std::to_string(highest), {now, highest});
}
static const SettingsRow s_Level(c_Tab,
                                 DeveloperPages::AtHome({.name = "Level",
                                                         .selected = [] { return std::to_string(GetLevel()); },
                                                         .choose = &AskForLevel}),
                                 0);

// Name and currency of one balance row. The objects below are constants with static storage, so
// BalanceRow can take them as template arguments and its lambdas can use them without a capture.
struct DeveloperBalance {
    const char* name;
    Currency::Kind currency;
};
static constexpr DeveloperBalance c_Gold{"Gold", Currency::Gold}, c_Silver{"Silver", Currency::Silver},
    c_Salvage{"Salvage coins", Currency::SalvageCoins};
template <const DeveloperBalance& Of>
static Setting BalanceRow() {
    return DeveloperPages::AtHome(
        {.name = Of.name,
         .selected = [] { return AppUtils::PrintAmount(LivePlayer().Balance(Of.currency)); },
         .choose =
             [](const std::string&) {
                 // The developer types a total, but the backend is asked to add, so the difference
                 // is sent: 1,200 held and 1,000 typed gives -200. It is counted from the amount
                 // held when the popup opened, which is why that is captured by value.
                 const int now = LivePlayer().Balance(Of.currency);
                 Popup::AskForNumber(std::string(Of.name) + ", new amount (total)", now, [now](int i_Total) {
                     // The same total would mean adding 0, so nothing is asked.
                     if (i_Total != now)
                         DeveloperPages::Ask("Currencies.Debug.add",
                                             Json::Object({{"currencyId", Currency(Of.currency).rewardId()},
                                                           {"amount", i_Total - now}}));
                 });
             }});
}
static const SettingsRow s_Gold(c_Tab, BalanceRow<c_Gold>(), 1), s_Silver(c_Tab, BalanceRow<c_Silver>(), 2),
    s_Salvage(c_Tab, BalanceRow<c_Salvage>(), 3);

// Works like the balances, total in and difference out, but fame is a document of its own and has
// its own call.
static void AskForFame(const std::string&) {
    const int now = GamePlayFab::Get<PUD_Fame>()->value;
    Popup::AskForNumber("Fame, new amount (total)", now, [now](int i_Total) {
        if (i_Total != now) DeveloperPages::Ask("DebugChangeFame", Json::Object({{"amount", i_Total - now}}));
    });
}
static const SettingsRow s_Fame(
    c_Tab,
    DeveloperPages::AtHome({.name = "Fame",
                            .selected = [] { return AppUtils::PrintAmount(GamePlayFab::Get<PUD_Fame>()->value); },
                            .choose = &AskForFame}),
    4);

// --- rewards

static void Grant(const Json& i_Rewards, std::function<void(const Json& i_Result)> i_OnDone = {}) {
    if (i_Rewards.size())
        DeveloperPages::Ask("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", i_Rewards}}),
                            std::move(i_OnDone));
}
// The type goes out by its name, not its number. AskForReward reads the same names back with
// FromName.
static Json RewardOf(Reward::Type i_Type, const std::string& i_Id, int i_Amount) {
    return Json::Object({{"type", std::string(NameOf(i_Type))}, {"id", i_Id}, {"amount", i_Amount}});
}
// The amount in the text is fixed and has to match the 1000 that GrantCards and the tokens row
// give.
static std::string DescribeHeld(int i_Held) {
    return AppUtils::PrintAmount(i_Held) + " (+ 1,000)";
}
static std::string DescribeCards() { // of the aircraft with the fewest
    // Starts at the highest value, so that the first aircraft replaces it whatever its count.
    int least = INT32_MAX;
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        least = std::min(least, AircraftCurrencyUtility::GetAircraftCards(aircraft->id));
    return DescribeHeld(least);
}
// Gathers one reward for each aircraft in the purchase table, owned or not, and sends them all in
// a single request.
static void GrantCards(const std::string&) {
    Json rewards = Json::Array();
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        rewards.Append(RewardOf(Reward::Type::SpecificAircraftCard, aircraft->id, 1000));
    Grant(rewards);
}
static const SettingsRow s_Cards(
    c_Tab,
    DeveloperPages::AtHome({.name = "Cards for every aircraft", .selected = &DescribeCards, .choose = &GrantCards}),
    10);
static const SettingsRow s_Tokens(
    c_Tab,
    DeveloperPages::AtHome({.name = "Tokens",
                            .selected = [] { return DescribeHeld(AircraftCurrencyUtility::GetTokens()); },
                            .choose =
                                [](const std::string&) {
                                    Grant(Json::Array({RewardOf(Reward::Type::AircraftToken, "Token", 1000)}));
                                }}),
    11);

// Shows what the answer says was granted, which need not read like the request: a chest can turn
// into several rewards. The break goes before each line but the first, so the text does not end
// with an empty one.
static void TellGranted(const Json& i_Result) {
    std::string text;
    for (const Json& reward : i_Result["grantedRewards"].elements())
        text += (text.empty() ? "" : "\n") + RewardDisplay::GetNameAndAmount(UIReward(FromJson<Reward>(reward)));
    CommonPopups::ShowInformationPopupProceed("Given", text, {});
}
// Whatever can be a reward, without a button for each.
static void AskForReward(const std::string& i_Hint) {
    // Static, so the popup opens with the text typed last, and the lambda can use it without a
    // capture.
    static std::string s_Last = "Vip vip_1 1";
    constexpr int32_t c_Most = 1000; // chests are drawn one by one
    Popup::Ask(
        "Reward", s_Last,
        [](const std::string& i_Text) {
            // The text is stored before it is checked. A wrong one therefore comes back in the
            // next popup, to be corrected instead of typed again.
            const std::vector<std::string> words = Split(s_Last = i_Text, ' ', true);
            Reward::Type type = Reward::Type::None;
            int32_t amount = 1;
            // The order of the checks matters: FromName fills the type and ReadNumber the amount
            // before later parts use them. "Chest reward_small" has two words and keeps the amount
            // of 1, and "Chest reward_small 2" gives 2. "Chest reward_small 2000" fails on the
            // limit, which a currency does not have.
            const bool bGood = words.size() > 1 && words.size() < 4 && FromName(words[0], type) &&
                               (words.size() < 3 || ReadNumber(words[2], amount)) && amount > 0 &&
                               (amount <= c_Most || type == Reward::Type::Currency) &&
                               RewardUtility::CanBeGiven({words[1], type, amount});
            if (bGood) return Grant(Json::Array({RewardOf(type, words[1], amount)}), &TellGranted);
            // Opens the popup again with a hint, so the question comes back until the text is good
            // or the developer leaves it.
            AskForReward("This is none. Such are \"Chest reward_small 2\" or \"RandomAircraftCards any 50\"");
        },
        i_Hint.empty() ? "Kind, id and amount" : i_Hint);
}
static const SettingsRow s_Reward(c_Tab,
                                  DeveloperPages::AtHome({.name = "Any reward",
                                                          .selected = [] { return std::string("Give"); },
                                                          .choose = [](const std::string&) { AskForReward(""); }}),
                                  14);

static std::vector<ButtonDropdownEntry> KindsOfChests() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& chest : *GamePlayFab::Get<PTD_Chests>()) entries.push_back({chest->id, {}, {}});
    return entries;
}
static const SettingsRow s_Chest(
    c_Tab,
    DeveloperPages::Choice("Chest for a free slot", &KindsOfChests,
                           [](const std::string& i_Id) {
                               DeveloperPages::Ask("DebugReceiveChest", Json::Object({{"chestId", i_Id}}));
                           }),
    12);

// Offers the aircraft that the player does not own yet. "all" is sent in the place of an aircraft
// id, and GiveAircraft tests for the same word.
static std::vector<ButtonDropdownEntry> MissingAircraft() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}, {"all", "All of them", {}}};
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        if (!GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->GetById(aircraft->id))
            entries.push_back({aircraft->id, AircraftTexts::Name(aircraft->id), {}});
    return entries;
}
// The id is captured by value, because the answer arrives after this function has returned. A
// single aircraft keeps its page; for "all" each new one is marked as celebrated at once.
static void GiveAircraft(const std::string& i_Id) {
    DeveloperPages::Ask("DebugUnlockAircraft", Json::Object({{"aircraftId", i_Id}}), [i_Id](const Json&) {
        if (i_Id != "all") return;
        // Twenty pages with a new aircraft each would follow.
        for (std::string id = NewAircrafts::NextToCelebrate(); !id.empty(); id = NewAircrafts::NextToCelebrate())
            NewAircrafts::Celebrated(id);
    });
}
static const SettingsRow s_Aircraft(c_Tab, DeveloperPages::Choice("New aircraft", &MissingAircraft, &GiveAircraft), 13);

// Read from the player's document each time it is called, so an aircraft given a moment ago is in
// the next list. AircraftWithTraits starts from this list too.
static std::vector<ButtonDropdownEntry> OwnedAircraft() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& aircraft : *GamePlayFab::Get<PUD_OwnedAircraftsInfo>())
        entries.push_back({aircraft->id, AircraftTexts::Name(aircraft->id), {}});
    return entries;
}
static const SettingsRow s_Items(
    c_Tab,
    DeveloperPages::Choice("All items at their best", &OwnedAircraft,
                           [](const std::string& i_Id) {
                               DeveloperPages::Ask("DebugUpgradeAircraft", Json::Object({{"aircraftId", i_Id}}));
                           }),
    13);

// Lists the locked tiers. The id is the tier's number as text, while the player reads the Roman
// one.
static std::vector<ButtonDropdownEntry> ClosedTiers() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& tier : *GamePlayFab::Get<PTD_AircraftTiers>())
        if (AircraftTierUtility::IsTierLocked(tier->id))
            entries.push_back({std::to_string(tier->id), AircraftTierUtility::GetTierRomanNumber(tier->id), {}});
    return entries;
}
static const SettingsRow s_Tier(
    c_Tab,
    DeveloperPages::Choice("Open tiers up to", &ClosedTiers,
                           [](const std::string& i_Tier) {
                               int32_t tier = 0;
                               // The call takes a number, so the id is turned back into one. The
                               // empty id of "Choose" does not parse and sends nothing.
                               if (ReadNumber(i_Tier, tier))
                                   DeveloperPages::Ask("DebugUnlockTier", Json::Object({{"tier", tier}}));
                           }),
    13);

// Narrows the owned aircraft to those with a line of traits. The entry with the empty id is kept
// on purpose, since "Choose" has no line and would be removed as well.
static std::vector<ButtonDropdownEntry> AircraftWithTraits() {
    std::vector<ButtonDropdownEntry> entries = OwnedAircraft();
    std::erase_if(entries, [](const ButtonDropdownEntry& i_Entry) {
        return !i_Entry.id().empty() && !AircraftTraitsUtility::GetAircraftTraitsLine(i_Entry.id());
    });
    return entries;
}
static const SettingsRow s_Traits(
    c_Tab,
    DeveloperPages::Choice(
        "All traits at their best", &AircraftWithTraits,
        [](const std::string& i_Id) {
            DeveloperPages::Ask("Traits.Debug.debugUnlockAllTraits", Json::Object({{"aircraftId", i_Id}}));
        }),
    15);

static const SettingsRow s_NoTraits(
    c_Tab,
    DeveloperPages::Choice(
        "Forget all traits", &AircraftWithTraits,
        [](const std::string& i_Id) {
            DeveloperPages::Ask("Traits.Debug.debugLockAllTraits", Json::Object({{"aircraftId", i_Id}}));
        }),
    15);

static constexpr char c_Between = '/'; // an aircraft and the place of its trait, or its paint
// The id joins the aircraft and the place of the trait in its line, counted from 0: the third
// trait of an aircraft "a1" is "a1/2". The place is used because the call that sets a trait wants
// an index; the trait's own id is just for reading.
static std::vector<ButtonDropdownEntry> UnlockedTraits() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& aircraft : *GamePlayFab::Get<PUD_OwnedAircraftsInfo>()) {
        const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(aircraft->id);
        // The line is tested in the loop's condition, so an aircraft without traits makes no pass
        // at all.
        for (size_t i = 0; line && i < line->keypoints.size(); ++i) {
            const std::string& id = line->keypoints[i].traitId;
            if (AircraftTraitsUtility::GetUnlockedTrait(aircraft->id, id))
                entries.push_back({aircraft->id + c_Between + std::to_string(i),
                                   AircraftTexts::ShortName(aircraft->id) + ", " + id,
                                   {}});
        }
    }
    return entries;
}
// Takes the id from UnlockedTraits apart and looks everything up again. Between the making of the
// list and the choice the data may have changed, and a trait that is no longer held must not open
// the popup.
static void AskForTrait(const std::string& i_Id) {
    const size_t at = i_Id.find(c_Between);
    const std::string aircraft = i_Id.substr(0, at);
    int32_t index = 0;
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(aircraft);
    // A negative index becomes a huge one in the cast, so one comparison covers both ends.
    if (!line || !ReadNumber(i_Id.substr(at + 1), index) || size_t(index) >= line->keypoints.size()) return;
    const std::string& id = line->keypoints[size_t(index)].traitId;
    const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(id);
    const auto* held = AircraftTraitsUtility::GetUnlockedTrait(aircraft, id);
    if (!trait || !held) return;
    // Trait values are stored as fractions and shown times 100: 0.05 reads as 5. The bounds and
    // the step in the hint are turned the same way, so they can be compared with the figure.
    Popup::AskForFigure(
        id + ", in percent", held->absoluteValue * 100,
        [aircraft, index](float i_Value) {
            DeveloperPages::Ask(
                "Traits.Debug.debugSetTrait",
                Json::Object({{"aircraftId", aircraft}, {"traitIndex", index}, {"targetAbsValue", i_Value}}));
        },
        Format("From {0} to {1}, in steps of {2}", trait->minValue * 100, trait->maxValue * 100, trait->step * 100));
}
static const SettingsRow s_Trait(c_Tab, DeveloperPages::Choice("One trait", &UnlockedTraits, &AskForTrait), 16);

// An aircraft that has no record of trophies counts as 0. The total typed is again sent as a
// difference: 300 held and 450 typed gives 150.
static void AskForTrophies(const std::string& i_Id) {
    const auto* held = GamePlayFab::Get<PUD_Trophies>()->GetAircraftTrophiesByAircraftId(i_Id);
    const int now = held ? held->value : 0;
    Popup::AskForNumber("Trophies of " + AircraftTexts::ShortName(i_Id) + " (total)", now, [i_Id, now](int i_Total) {
        if (i_Total != now)
            DeveloperPages::Ask("DebugUpdateAircraftTrophies",
                                Json::Object({{"aircraftId", i_Id}, {"amountDelta", i_Total - now}}));
    });
}
static const SettingsRow s_Trophies(c_Tab,
                                    DeveloperPages::Choice("Trophies of an aircraft", &OwnedAircraft, &AskForTrophies),
                                    17);

// Offers an aircraft when it has claimed steps or a last claim. Either is enough, so one with an
// empty list of steps can still be here.
static std::vector<ButtonDropdownEntry> ClaimedMasteries() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& mastery : *GamePlayFab::Get<PUD_AircraftMasteries>())
        if (!mastery->claimedSteps.empty() || mastery->lastClaimed)
            entries.push_back({mastery->aircraftId, AircraftTexts::Name(mastery->aircraftId), {}});
    return entries;
}
static const SettingsRow s_Masteries(
    c_Tab,
    DeveloperPages::Choice(
        "Claim a mastery again", &ClaimedMasteries,
        [](const std::string& i_Id) {
            DeveloperPages::Ask("AircraftMastery.Debug.unclaimAllRewards", Json::Object({{"aircraftId", i_Id}}));
        }),
    18);

// Goes through the owned aircraft alone and skips those without paints in the title data. The id
// joins aircraft and paint with c_Between, as with the traits, but the second part is the paint's
// id and not a place.
static std::vector<ButtonDropdownEntry> MissingPaints() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& aircraft : *GamePlayFab::Get<PUD_OwnedAircraftsInfo>())
        if (const auto paints = GamePlayFab::Get<PTD_AircraftsSkins>()->GetEntryById(aircraft->id))
            for (const PTD_AircraftsSkin::Skin& paint : paints->skins)
                if (!SkinsUtility::IsSkinOwned(aircraft->id, paint.id))
                    entries.push_back({aircraft->id + c_Between + paint.id,
                                       AircraftTexts::ShortName(aircraft->id) + ", " + paint.id,
                                       {}});
    return entries;
}
static const SettingsRow s_Paint(c_Tab,
                                 DeveloperPages::Choice("New paint", &MissingPaints,
                                                        [](const std::string& i_Id) {
                                                            // Splits at the first separator: "a1/blue" gives
                                                            // "a1" and "blue". An aircraft id must therefore not
                                                            // contain it, while a paint id could.
                                                            const size_t at = i_Id.find(c_Between);
                                                            DeveloperPages::Ask(
                                                                "DebugUnlockSkin",
                                                                Json::Object({{"aircraftId", i_Id.substr(0, at)},
                                                                              {"skinId", i_Id.substr(at + 1)}}));
                                                        }),
                                 13);

} // namespace game::PlayerRows
