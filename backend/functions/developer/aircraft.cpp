// Gives a developer aircraft with all their items, tiers, paints, all that aircraft can learn, and their trophies; and takes back what they have learnt
// and what their masteries have brought.
#include "game/userdata/hangar/aircraft.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "backend/standings/standings.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/ladder.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/workshop.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/match/results.h"

namespace backend {

using namespace game;

// Each function here ties a name to a lambda that developers may call. The lambda reads the call's
// parameters, lets Expect refuse what does not exist or is not owned, and then changes the
// player's documents in call.state. The changes to traits, paints and masteries also put the
// changed document into call.result. An aircraft must be owned before a paint or trophies can be
// given for it, and a trait must be unlocked before its value can be set.
static const Function s_UnlockAircraft(
    "DebugUnlockAircraft",
    [](Call& call) { // one, or "all"
        const std::string& wanted = call.parameters["aircraftId"].AsText();
        const auto& all = call.content.Get<PTD_AircraftsPurchase>();
        // Without this check an unknown id would match nothing in the loop below, and the call
        // would pass for a success.
        Expect(wanted == "all" || all.GetEntryById(wanted), "There is no such aircraft");
        // Aircraft that he owns are passed over, so a call with "all" adds just the missing ones
        // and can be repeated.
        for (const auto& aircraft : all)
            if ((wanted == "all" || aircraft->id == wanted) &&
                !call.state.Get<PUD_OwnedAircraftsInfo>().GetById(aircraft->id))
                AircraftCurrencyUtility::AddAircraft(aircraft->id, call.state);
    },
    Function::Caller::Developer);

static const Function s_UpgradeAircraft(
    "DebugUpgradeAircraft", [](Call& call) { Workshop::GiveAll(call.parameters["aircraftId"].AsText(), call.state); },
    Function::Caller::Developer);

static const Function s_UnlockTier(
    "DebugUnlockTier",
    [](Call& call) {
        // A missing tier reads as -1, so it is looked up as such and not as tier 0.
        const int tier = call.parameters["tier"].AsInt(-1);
        Expect(call.content.Get<PTD_AircraftTiers>().GetAircraftTierById(tier) != nullptr, "There is no such tier");
        auto& unlocked = call.state.Get<PUD_UnlockedTiers>();
        // The highest tier never falls: asking for 3 when 5 is unlocked leaves 5.
        unlocked.SetHighestUnlockedTier(std::max(tier, unlocked.highestUnlockedTier));
    },
    Function::Caller::Developer);

static const Function s_UnlockPaint(
    "DebugUnlockSkin",
    [](Call& call) {
        const std::string &id = call.parameters["aircraftId"].AsText(), &paint = call.parameters["skinId"].AsText();
        Expect(call.state.Get<PUD_OwnedAircraftsInfo>().GetById(id) != nullptr, "The player has no such aircraft");
        Expect(SkinsUtility::Find(id, paint, call.state) != nullptr, "This aircraft has no such paint");
        // A paint that he owns is not granted twice, but the answer below is given either way. The
        // reward names aircraft and paint in one id, joined by a dot.
        if (!SkinsUtility::IsSkinOwned(id, paint, call.state))
            GrantAll({Reward(id + "." + paint, Reward::Type::AircraftSkin, 1)}, call);
        call.result.Set("AircraftsSkins", call.state.Get<PUD_AircraftsSkins>().ToJson());
    },
    Function::Caller::Developer);

// The calls that lock, unlock or set traits all end here, after their change, so that the answer
// shows the new state.
static void AnswerWithTraits(Call& call) {
    call.result.Set("aircraftsTraits", call.state.Get<PUD_AircraftsTraits>().ToJson());
}
static const Function s_LockTraits(
    "Traits.Debug.debugLockAllTraits",
    [](Call& call) {
        const std::string& id = call.parameters["aircraftId"].AsText();
        Expect(AircraftTraitsUtility::GetAircraftTraitsLine(id, call.state) != nullptr, "This aircraft has no traits");
        auto& all = call.state.Get<PUD_AircraftsTraits>();
        // A player without an entry for this aircraft has nothing to forget, and gets the same
        // answer.
        if (all.GetById(id)) all.Change(id, [](PUD_AircraftTraits& o_Learned) { o_Learned.traits.clear(); });
        AnswerWithTraits(call);
    },
    Function::Caller::Developer);

// All that the line of an aircraft has, at their best.
static const Function s_UnlockTraits(
    "Traits.Debug.debugUnlockAllTraits",
    [](Call& call) {
        const std::string& id = call.parameters["aircraftId"].AsText();
        const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(id, call.state);
        Expect(line != nullptr, "This aircraft has no traits");
        call.state.Get<PUD_AircraftsTraits>().Change(id, [&](PUD_AircraftTraits& o_Learned) {
            // The list is built anew, so a trait learnt before does not stand in it twice, once
            // with its old value and once with its best.
            o_Learned.traits.clear();
            // A keypoint whose trait the content does not know is left out. The others get the
            // trait's maxValue, and 1 as the relative value that belongs to it.
            for (const auto& keypoint : line->keypoints)
                if (const auto trait = call.content.Get<PTD_AircraftTraits>().GetEntryById(keypoint.traitId))
                    o_Learned.traits.push_back({.id = trait->id, .relativeValue = 1, .absoluteValue = trait->maxValue});
        });
        AnswerWithTraits(call);
    },
    Function::Caller::Developer);

// One that is unlocked gets the value of its ladder that is nearest to the wanted one.
static const Function s_SetTrait(
    "Traits.Debug.debugSetTrait",
    [](Call& call) {
        const std::string& id = call.parameters["aircraftId"].AsText();
        // The index counts the keypoints of the aircraft's line from 0. A missing one reads as -1
        // and is refused below, instead of meaning the first trait.
        const int index = call.parameters["traitIndex"].AsInt(-1);
        const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(id, call.state);
        // The line is tested first, and the index before it is cast to size_t, since a negative
        // one would become a huge position there.
        Expect(line && index >= 0 && index < int(line->keypoints.size()), "This aircraft has no such trait");
        const std::string& traitId = line->keypoints[size_t(index)].traitId;
        const auto trait = call.content.Get<PTD_AircraftTraits>().GetEntryById(traitId);
        Expect(trait && AircraftTraitsUtility::GetUnlockedTrait(id, traitId, call.state), "This trait is not unlocked");
        // The caller speaks in hundredths and the ladder does not: 12.5 becomes 0.125 here, and
        // the answer multiplies by 100 again.
        const float wanted = call.parameters["targetAbsValue"].AsFloat() / 100;
        // The value is taken from the ladder, not from the caller. If its steps were 0.10 and
        // 0.15, a wanted 0.11 would be stored as 0.10.
        const float value = trait->ladder.At(trait->ladder.NearestTo(wanted));
        // Both numbers come from the same step, so the absolute and the relative value of a trait
        // stay in keeping.
        const float part = Ladder::PartOf(trait->ladder, value);
        call.state.Get<PUD_AircraftsTraits>().Change(id, [&](PUD_AircraftTraits& o_Learned) {
            for (auto& held : o_Learned.traits) {
                if (held.id != traitId) continue;
                held.absoluteValue = value;
                held.relativeValue = part;
            }
        });
        call.result.Set("rerolls",
                        Json::Array({Json::Object({{"absValue", value * 100}, {"relativeValue", part * 100}})}));
        AnswerWithTraits(call);
    },
    Function::Caller::Developer);

// What a mastery has brought once can be claimed again.
static const Function s_UnclaimMastery(
    "AircraftMastery.Debug.unclaimAllRewards",
    [](Call& call) {
        const std::string& id = call.parameters["aircraftId"].AsText();
        auto& masteries = call.state.Get<PUD_AircraftMasteries>();
        // Claims are forgotten, but nothing that they brought is taken back, so claiming again
        // brings it once more.
        Expect(masteries.GetById(id) != nullptr, "Nothing was claimed for this aircraft");
        masteries.Change(id, [](PUD_AircraftMastery& o_Mastery) {
            o_Mastery.claimedSteps.clear();
            o_Mastery.lastClaimed = false;
        });
        call.result.Set("aircraftMasteries", masteries.ToJson());
    },
    Function::Caller::Developer);

// The player's own trophies stay: a rank is no matter of one aircraft.
static const Function s_ChangeTrophies(
    "DebugUpdateAircraftTrophies",
    [](Call& call) {
        const std::string& id = call.parameters["aircraftId"].AsText();
        Expect(call.state.Get<PUD_OwnedAircraftsInfo>().GetById(id) != nullptr, "The player has no such aircraft");
        constexpr int32_t c_Most = 999999;
        const auto* held = call.state.Get<PUD_Trophies>().GetAircraftTrophiesByAircraftId(id);
        // An aircraft without an entry counts as having 0 trophies. The sum is made in 64 bits, so
        // that a large delta cannot overflow before it is clamped.
        const int64_t before = held ? held->value : 0;
        const int64_t after = std::clamp<int64_t>(before + call.parameters["amountDelta"].AsInt(), 0, c_Most);
        PUD_TrophiesDelta delta;
        // What is applied is the difference that is left after clamping, not the one asked for.
        // With 999990 held and 50 asked, 9 are added; with 20 held and -50 asked, 20 are taken.
        delta.aircrafts.push_back({id, int32_t(after - before)});
        call.state.Get<PUD_Trophies>().Change([&](Trophies& o_Trophies) { o_Trophies.Apply(delta); });
        // This call is told no amount, so the trophies have to be changed before it.
        Standings::NoteTrophies(call);
    },
    Function::Caller::Developer);

} // namespace backend
