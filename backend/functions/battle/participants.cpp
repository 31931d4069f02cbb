// These functions describe who takes part in a match: the player as the others see him, and bots that suit him.
#include "backend/functions/battle/participants.h"

#include "backend/player/function.h"
#include "backend/population/bot_pilots.h"
#include "backend/standings/people.h"
#include "backend/standings/standings.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/upgrades.h"
#include "game/meta/store/consumables.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/training_battles.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/server_settings.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/player.h"

#include <algorithm>
#include <cmath>

namespace backend {

using namespace game;

// Turns a player's stored documents into the description that matchmaking and match servers read,
// and derives from it the bots that fly with or against him. DescribePlayer gathers aircraft,
// progress and the wanted bot skills; OrderLike reduces that to averages and tiers, and
// BotPilots::Find answers the finished order. The functions at the end differ in who asks: a
// player wanting mates or opponents, or a match server filling its teams or looking up its guests.
// The player's state is only read here.
static constexpr float c_StreakWeight = 0.2f;  // of each match won or lost in a row
static constexpr float c_BalanceWeight = 0.1f; // a team whose bots are weaker by as much loses three of four matches

// A match wants percent. It asks nobody for whom a skill is, so only those come along that do something for this aircraft.
static MmTraits TraitsOf(const std::string& i_AircraftId, PlayerState& p) {
    MmTraits traits{AircraftTraitsUtility::GetProgress(i_AircraftId, p), {}};
    // The stored value is a fraction, so 0.05 goes out as 5. An aircraft without a record of
    // traits sends its progress and an empty list.
    if (const auto held = p.Get<PUD_AircraftsTraits>().GetById(i_AircraftId))
        for (const auto& trait : held->traits) traits.data.push_back({trait.id, trait.absoluteValue * 100});
    return traits;
}
// Goes through the skills that apply to this aircraft and keeps those unlocked in the tree of its
// tier. Their values go out as they are stored, without the factor that traits need.
static MmTraits SkillsOf(const PTD_AircraftPurchase& i_Aircraft, PlayerState& p) {
    MmTraits skills{SkillTreeUtility::GetProgress(i_Aircraft.tier, p), {}};
    for (const PTD_SkillTree::Node* skill : SkillTreeUtility::GetSkillsFor(i_Aircraft.id, p))
        if (const auto* unlocked = SkillTreeUtility::GetUnlockedSkill(i_Aircraft.tier, skill->id, p))
            skills.data.push_back({skill->id, unlocked->absoluteValue});
    return skills;
}

// Wishes count only if he owns the aircraft, has not named it before and has a slot left. With
// three slots, the wishes A, A, an aircraft he lacks, and B give A and B; the rest is not filled
// up from the hangar. If no wish holds, he flies what is in his slots.
static std::vector<std::string> WhatHeFlies(Player& io_Player, const std::vector<std::string>& i_Instead) {
    const auto hangar = io_Player.Read<PUD_Hangar>();
    const auto owned = io_Player.Read<PUD_OwnedAircraftsInfo>();
    std::vector<std::string> aircrafts;
    for (const std::string& id : i_Instead)
        if (owned->GetById(id) && std::find(aircrafts.begin(), aircrafts.end(), id) == aircrafts.end() &&
            int(aircrafts.size()) < int(hangar->count()))
            aircrafts.push_back(id);
    if (aircrafts.empty())
        for (const auto& slot : *hangar) aircrafts.push_back(slot->aircraft);
    return aircrafts;
}
// Describes the player as he is stored now, with i_Instead in place of his hangar where he asked
// for other aircraft. The result always carries humanAiParams, which the callers below read
// without checking. Consumables, game mode and team size are left for the caller to fill in.
MmHuman DescribePlayer(Player& io_Player, const Content& i_Content, const std::vector<std::string>& i_Instead) {
    MmHuman human;
    human.playerId = io_Player.id();
    human.segments.titleDataVersion = i_Content.Get<PTD_ServerConfigs>().Version;
    MmPlayerData& data = human.playerData;
    const auto& aircrafts = i_Content.Get<PTD_AircraftsPurchase>();
    const auto skins = io_Player.Read<PUD_AircraftsSkins>();
    Ledger state(io_Player, i_Content); // it only reads
    for (const std::string& id : WhatHeFlies(io_Player, i_Instead)) {
        auto known = aircrafts.GetEntryById(id);
        // An aircraft that the content does not know is left out, so the list can be shorter than
        // the hangar or even empty. AwsStartMatchmaking refuses an empty one.
        if (!known) continue;
        MmAircraft& aircraft = data.aircrafts.emplace_back();
        aircraft.equip.equip = io_Player.Read<PUD_AircraftEquip>(id + PUD_AircraftEquip::DATA_SUFFIX_EQUIP)->record();
        aircraft.equip.progress = UpgradesUtility::GetUpgradePercentage(id, state);
        aircraft.traits = TraitsOf(id, state);
        aircraft.skills = SkillsOf(*known, state);
        aircraft.powerScore = PowerScoreUtility::GetPowerScore(id, state);
        const auto skin = skins->GetById(id);
        aircraft.skinId = skin && !skin->equipped.empty() ? skin->equipped : PUD_AircraftsSkins::c_DefaultSkin;
        // The tier is the highest among the aircraft he brings, while unlockedTier below is what
        // he has reached, whether he flies it or not.
        human.tier = std::max(human.tier, known->tier);
    }
    human.unlockedTier = io_Player.Read<PUD_UnlockedTiers>()->highestUnlockedTier;
    // Starts as his own tier alone. AwsStartMatchmaking widens it by one on both sides.
    human.matchingUnlockedTierMin = human.matchingUnlockedTierMax = human.unlockedTier;

    MmPlayerAdditionalData& more = data.additionalData;
    more.name = io_Player.database().Text("SELECT name FROM account WHERE id = ?", io_Player.id()).value_or("");
    // Covers both an account without a name and an id that is not in the table.
    if (more.name.empty()) more.name = "Guest-" + io_Player.id().substr(0, 8);
    more.countryCode = People::CountryOf(io_Player.database(), io_Player.id());
    more.level = std::max(i_Content.Get<PTD_Levels>().NumberFor(io_Player.Statistic("Exp")), 1);
    more.avatarId = io_Player.Read<PUD_Avatars>()->current;
    const Json streaks = io_Player.Document("MatchesSummary");
    MmHumanAiParams ai;
    // Three wins in a row give 0.6, and from five on the value stays at 1. Defeats count the same
    // way below zero.
    ai.winBalance =
        std::clamp(float(streaks["winStreak"].AsInt() - streaks["loseStreak"].AsInt()) * c_StreakWeight, -1.f, 1.f);
    ai.aiAggressivity = BotPilots::c_InterestInPeople;
    ai.allyAiSkill = ai.allyAiPerformance = BotPilots::SkillOfLevel(more.level);
    // Only the opponents follow the streak. With mates at 0.5, a balance of 0.6 puts them at 0.56,
    // and five defeats in a row at 0.4.
    ai.enemyAiSkill = ai.enemyAiPerformance = std::clamp(ai.allyAiSkill + c_BalanceWeight * ai.winBalance, 0.f, 1.f);
    // While the training table has an entry for his number of wins, its skills replace both sides
    // computed above. What is passed on is the number of matches he did not win, so a beginner's
    // defeats count too. The winBalance set before stays as it is.
    if (const int32_t won = io_Player.Statistic("TotalWonMatches");
        i_Content.Get<PTD_TrainingBattles>().GetEntryByBattles(won)) {
        const BotPilots::Sides skills = BotPilots::SkillsForBeginner(io_Player.Statistic("TotPlayedBattles") - won);
        ai.allyAiSkill = ai.allyAiPerformance = skills.mates;
        ai.enemyAiSkill = ai.enemyAiPerformance = skills.opponents;
    }
    more.humanAiParams = ai;
    return human;
}

// A consumable must be both switched on and in stock. The flags are read under kind.active, but
// the answer names kind.stored, so the two must not be mixed up. Nothing is used up here; that
// happens when the battle begins.
std::vector<std::string> ConsumablesSwitchedOn(Player& io_Player, const Json& i_Flags) {
    std::vector<std::string> active;
    const auto owned = io_Player.Read<PUD_Consumables>();
    for (const ConsumableKind& kind : ConsumableKind::All())
        if (i_Flags[kind.active].AsBool() && (*owned)[kind.type].count > 0) active.push_back(kind.stored);
    return active;
}

// Builds bots from the player's averages, so that they resemble his hangar as a whole and not one
// aircraft of it. Count, skill, exclusions and rivals are left to the caller.
static BotOrder OrderLike(const MmHuman& i_Player, const Content& i_Content) {
    BotOrder order;
    order.level = i_Player.playerData.additionalData.level;
    order.tiers.clear();
    int levels = 0, items = 0;
    for (const MmAircraft& aircraft : i_Player.playerData.aircrafts) {
        const AircraftEquip& equip = aircraft.equip.equip;
        const auto known = i_Content.Get<PTD_AircraftsPurchase>().GetEntryById(equip.id);
        // An unknown aircraft still takes a place, as tier 0, so the bots bring as many aircraft
        // as he does.
        order.tiers.push_back(known ? known->tier : 0);
        levels += equip.engine.level + equip.fuselage.level + equip.armor.level;
        items += 3;
        order.skills += aircraft.skills.progress / float(i_Player.playerData.aircrafts.size());
        order.traits += aircraft.traits.progress / float(i_Player.playerData.aircrafts.size());
    }
    // The list must not stay empty: GetAiPlayers takes its largest element.
    if (order.tiers.empty()) order.tiers.push_back(0);
    // Item levels 3, 4, 4 and 5, 5, 6 add up to 27 over six items, and 4.5 rounds up to 5. Without
    // aircraft the default level stays, which also avoids dividing by zero.
    if (items) order.itemLevel = int(std::lround(float(levels) / float(items)));
    return order;
}
static std::vector<std::string> Excluded(const Call& i_Call) {
    std::vector<std::string> ids;
    for (const Json& id : i_Call.parameters["PlayerIdToExclude"].elements()) ids.push_back(id.AsText());
    return ids;
}
// A developer may say who flies with him and against him, and how well.
static void TakeOrder(BotOrder& io_Order, const MmHumanAiParams& i_Player, bool i_bOpponents, const Call& i_Call) {
    if (!i_Call.bForDevelopers) return;
    const Json& bots = i_Call.parameters["DebugAi"];
    // A stated balance replaces the streak, starting again from the skill of his mates. It comes
    // first, so that an explicit skill or performance below overrides it.
    if (i_bOpponents && bots["winBalance"].IsNumber())
        io_Order.skill = io_Order.performance =
            std::clamp(i_Player.allyAiSkill + c_BalanceWeight * bots["winBalance"].AsFloat(), 0.f, 1.f);
    if (bots["skill"].IsNumber()) io_Order.skill = std::clamp(bots["skill"].AsFloat(), 0.f, 1.f);
    if (bots["performance"].IsNumber()) io_Order.performance = std::clamp(bots["performance"].AsFloat(), 0.f, 1.f);
    for (const Json& hangar : i_Call.parameters["DebugAircraft"].elements()) {
        auto& slots = io_Order.hangars.emplace_back();
        for (const Json& slot : hangar.elements()) {
            const std::string& id = slot["id"].AsText();
            const bool bKnown = i_Call.content.Get<PTD_AircraftsPurchase>().GetEntryById(id) != nullptr;
            // "Mix" keeps a slot without naming an aircraft, hence the empty id. Other unknown ids
            // are dropped, so a hangar may end up with fewer slots than were sent.
            if (bKnown || id == "Mix") slots.push_back({bKnown ? id : "", slot["lv"].AsText() == "Max"});
        }
    }
}
static Json ToList(const std::vector<MmBot>& i_Bots) {
    Json list = Json::Array();
    for (const MmBot& bot : i_Bots) list.Append(bot.ToJson());
    return list;
}
// The number comes from the caller, so it is held between 0 and 32 before any bots are ordered.
static int AskedFor(const Call& i_Call) {
    constexpr int c_Most = 32; // a match has no more
    return std::clamp(i_Call.parameters["NumberOfUser"].AsInt(), 0, c_Most);
}

static const Function s_GetTeammates("GetTeammates", [](Call& call) {
    call.bRepeatable = true;
    MmHuman human = DescribePlayer(call.player, call.content);
    human.gameModeTeamSize = AskedFor(call);
    human.segments.gameModeId = call.parameters["GameModeId"].AsText();
    human.playerData.consumables = ConsumablesSwitchedOn(call.player, call.parameters);
    BotOrder order = OrderLike(human, call.content);
    // The player takes one seat himself: a team of five needs four bots.
    order.count = AskedFor(call) - 1;
    order.excluded = Excluded(call);
    order.rivals = Standings::RivalsOf(call);
    order.skill = order.performance = human.playerData.additionalData.humanAiParams->allyAiSkill;
    // With false, a stated winBalance is ignored here, since it concerns only the opponents.
    TakeOrder(order, *human.playerData.additionalData.humanAiParams, false, call);
    call.result = Json::Object(
        {{"human", human.ToJson()}, {"bots", ToList(BotPilots::Find(call.population, call.content, call.now, order))}});
});

static const Function s_GetOpponents("GetOpponents", [](Call& call) {
    call.bRepeatable = true;
    const MmHuman human = DescribePlayer(call.player, call.content);
    BotOrder order = OrderLike(human, call.content);
    // No seat is taken off here, because the player sits in the other team.
    order.count = AskedFor(call);
    order.excluded = Excluded(call);
    order.rivals = Standings::RivalsOf(call);
    order.skill = order.performance = human.playerData.additionalData.humanAiParams->enemyAiSkill;
    TakeOrder(order, *human.playerData.additionalData.humanAiParams, true, call);
    call.result = Json::Object({{"bots", ToList(BotPilots::Find(call.population, call.content, call.now, order))}});
});

// For a server that fills up its teams.
static const Function s_GetAiPlayers(
    "GetAiPlayers",
    [](Call& call) {
        call.bRepeatable = true;
        // With as many aircraft as the first of the people has, as well equipped, in the tier that suits all of them.
        Player first(call.player.database(), call.parameters["Segments_PlayerId"].AsText());
        // Stands when the first player has no hangar: two aircraft, which the shift below then
        // lifts to the wanted tier.
        BotOrder order{.tiers = {0, 0}};
        if (first.HasDocument("Hangar")) order = OrderLike(DescribePlayer(first, call.content), call.content);
        constexpr int c_Highest = 1000; // of tiers and levels: far above all that exist
        // Clamped before rounding, so that even an absurd number fits into an int.
        const int tier = int(std::lround(std::clamp(call.parameters["PivotTier"].AsFloat(), 0.f, float(c_Highest))));
        // All tiers move by the same amount, until the highest meets the pivot. Tiers 3 and 5 with
        // a pivot of 6.4 become 4 and 6; with a pivot of 1 they become 0 and 1, since none may
        // fall below 0.
        const int higher = tier - *std::max_element(order.tiers.begin(), order.tiers.end());
        for (int32_t& of : order.tiers) of = std::max(of + higher, 0);
        order.count = AskedFor(call);
        order.excluded = Excluded(call);
        order.level = std::clamp(call.parameters["PivotLevel"].AsInt(), 0, c_Highest);
        // The server sends percent, while the order wants a fraction: 85 becomes 0.85. This
        // replaces the skill that DescribePlayer worked out for the first player.
        order.skill = float(call.parameters["AiSkill"].AsInt()) * 0.01f;
        order.performance = float(call.parameters["AiPerformance"].AsInt()) * 0.01f;
        call.result = Json::Object({{"bots", ToList(BotPilots::Find(call.population, call.content, call.now, order))}});
    },
    Function::Caller::MatchServer);

// For a server that was started by hand: who its guests are. It asks again until all is well, so one that nobody knows is left
// out and no error.
static const Function s_GetHumanPlayers(
    "GetHumanPlayers",
    [](Call& call) {
        call.bRepeatable = true;
        Json list = Json::Array();
        for (const Json& id : call.parameters["PlayerIdToInclude"].elements()) {
            Player player(call.player.database(), id.AsText());
            // Without a hangar there is nothing to describe, so the answer may hold fewer people
            // than were asked for.
            if (player.HasDocument("Hangar")) list.Append(DescribePlayer(player, call.content).ToJson());
        }
        call.result = Json::Object({{"bots", list}}); // so it is called
    },
    Function::Caller::MatchServer);

} // namespace backend
