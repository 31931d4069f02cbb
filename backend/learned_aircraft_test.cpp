// Each skill and each trait makes every aircraft better for which it is meant, and none worse: it flies and is compared. That finds a
// wrong unit, a misspelt property, and what is for nobody.
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/common/asset_refs.h"
#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_params.h"
#include "game/match/aircraft/maneuvers.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network.h"
#include "game/match/rules/aircraft_launch.h"
#include "game/menu/aircraft/skill_layout.h"
#include "game/results/match/matchmaking_players.h"
#include "game/titledata/hangar/hangar.h"

#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Launches each aircraft plain and then with a single skill or trait, and compares the two lists
// of figures place by place. Launch goes the way a match does, from the pilot's data through the
// competitor to the flying aircraft, and reads the figures there; ExpectBetter judges the
// difference. Both depend on the title data that the constructor loads. A second test checks the
// skill trees themselves.
class LearnedAircraft : public testing::Test {
protected:
    LearnedAircraft() {
        // The database below is created in this folder, so the folder has to exist first.
        std::filesystem::create_directories(folder);
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        // Serves only as the source of the title data. It is gone when the constructor ends, so
        // the database is closed long before the folder is removed.
        EmbeddedBackend documents(folder + "/player.db", "content/documents");
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
    }
    ~LearnedAircraft() override { std::filesystem::remove_all(folder); }

    // Where less is better the value is entered negated: a cooldown that falls from 10 to 8 goes
    // from -10 to -8, which is a rise.
    struct Figure {
        const char* name;
        float value; // more is better
    };
    // As it enters a match with one skill or trait, in percent.
    std::vector<Figure> Launch(const std::string& i_Aircraft, const MmTrait& i_Skill, const MmTrait& i_Trait) {
        MmBot pilot;
        // The same for each launch, so whatever they add is on both sides of the comparison.
        pilot.playerData.consumables = {"wep", "evasiveManeuver", "shield", "turbo", "dexterity", "ammo"};
        MmAircraft& brought = pilot.playerData.aircrafts.emplace_back();
        // Base equipment without upgrades, so that a difference can only come from the skill or
        // the trait.
        brought.equip.equip = AircraftDataUtility::MakeEquip(AircraftDataUtility::MakeBaseDepot(
            *GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_Aircraft), *GamePlayFab::Get<PTD_GunSockets>(),
            *GamePlayFab::Get<PTD_ArmamentSockets>()));
        // A plain launch passes an entry without an id here, and likewise for the trait below.
        brought.skills.data = {i_Skill};
        brought.traits.data = {i_Trait};
        const Competitor competitor(BuildCompetitor(pilot));
        const auto data = BuildAircraftSpawnData(competitor, 0);
        const auto prefab = AssetUtility::GetAsset<Template>(AssetRefUtility::GetBaseAircraftPrefabRef(i_Aircraft));
        auto* aircraft = Instantiate(prefab)->GetComponent<Aircraft>();
        aircraft->Launch(data.get());

        // Read after Launch, since the skill and the trait have to be worked into the parameters
        // first.
        const AircraftSimulationParams& flight = *aircraft->aircraftSimulationParams();
        std::vector<Figure> figures{{"height", ComputeLaunchHeight(1000, *data)},
                                    {"power", flight.aeroPower},
                                    {"speed", flight.aeroPower * flight.mass},
                                    {"turning", flight.aeroPitch},
                                    {"rolling", flight.aeroRoll},
                                    {"health", float(aircraft->entityHealthComponent()->totalHealth())},
                                    {"boost", aircraft->aircraftWepParams()->boost},
                                    {"evasion", -aircraft->aircraftRollParams()->cooldownTime}};
        // One aircraft carries the same guns in the same order at each launch, so the figures line
        // up; ExpectBetter compares by position alone.
        for (const auto* guns : {&aircraft->gunsComponent()->machineGuns(), &aircraft->gunsComponent()->turrets()})
            for (const auto& mounted : *guns) {
                figures.push_back({"range", mounted.gun->ComputeRange()});
                figures.push_back({"damage", mounted.gun->ComputeDamagePerSecond()});
                figures.push_back({"coolness", -mounted.gun->ComputeOverheatChange(0.1f, 10)});
            }
        Armaments& armaments = *aircraft->armamentsComponent();
        for (int i = 0; i < armaments.armamentCount(); ++i) {
            const Armament& armament = *armaments.GetArmament(i);
            figures.push_back({"reload", -armament.ComputeMagazineRechargeTime()});
            figures.push_back({"blast", armament.damageModifier() * armament.customDamageModifier()});
        }
        // These two are read as bare modifiers, as the figures above do not cover ground targets
        // or bomb range.
        for (TargetProperty property : {TargetProperty::AirplaneDamageAgainstUnits, TargetProperty::AirplaneBombRange})
            figures.push_back({"ground", aircraft->ComputeTotalModifierValue(property)});
        // The figures are plain numbers by now and do not need the aircraft, which leaves the
        // world before the next one is launched.
        Destroy(&aircraft->object());
        world.Run(2);
        return figures;
    }
    void ExpectBetter(const std::vector<Figure>& i_Before, const std::vector<Figure>& i_After) {
        int better = 0;
        // The loop reads both lists with one index, so a difference in length has to stop it here.
        ASSERT_EQ(i_Before.size(), i_After.size());
        for (size_t i = 0; i < i_Before.size(); ++i) {
            // From 100 a rise has to stay below 35.3, and from 0 below 0.3, where a share alone
            // would allow none. The absolute value keeps the limit positive for negated figures.
            // Changes up to 0.001 in 100 pass as rounding.
            const float before = i_Before[i].value, after = i_After[i].value, most = 0.35f * std::abs(before) + 0.3f,
                        rounding = 1e-5f * std::abs(before);
            better += after > before + rounding;
            EXPECT_GE(after, before - rounding) << i_Before[i].name;
            EXPECT_LT(after - before, most) << i_Before[i].name << ": so much can only be a wrong unit";
        }
        // A skill that changes nothing passes the checks above, so at least one figure has to
        // rise.
        EXPECT_GT(better, 0);
    }
    TestWorld world;
    // The process id keeps two runs at the same time out of each other's folder.
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("learned_test_" + std::to_string(getpid()))).string();
};

TEST_F(LearnedAircraft, IsBetterByEachSkillAndEachTrait) {
    int skills = 0, traits = 0;
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>()) {
        const auto plain = Launch(aircraft->id, {}, {});
        for (const auto* skill : SkillTreeUtility::GetSkillsFor(aircraft->id)) {
            SCOPED_TRACE(aircraft->id + " " + skill->id);
            // The lowest value is measured against the plain aircraft and the highest against the
            // lowest, so each stage must bring something and the limit on the rise applies to each
            // by itself.
            const auto young = Launch(aircraft->id, {skill->id, skill->minValue}, {});
            ExpectBetter(plain, young);
            ExpectBetter(young, Launch(aircraft->id, {skill->id, skill->maxValue}, {}));
            ++skills;
        }
        // There may be no line for an aircraft; the loop condition tests for that before it looks
        // at the keypoints.
        const auto line = GamePlayFab::Get<PTD_AircraftTraitsLines>()->GetEntryById(aircraft->traitsLine);
        for (size_t i = 0; line && i < line->keypoints.size(); ++i) {
            SCOPED_TRACE(aircraft->id + " " + line->keypoints[i].traitId);
            const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(line->keypoints[i].traitId);
            ASSERT_TRUE(trait);
            // Traits are stored as fractions while a match takes percent: 0.05 becomes 5. The
            // skills above go in as they are.
            ExpectBetter(plain, Launch(aircraft->id, {}, {trait->id, trait->maxValue * 100}));
            ++traits;
        }
    }
    // With empty title data the loops would compare nothing and pass, so a minimum of comparisons
    // is required.
    EXPECT_GT(skills, 50);
    EXPECT_GT(traits, 5);
}

TEST_F(LearnedAircraft, EveryTreeCanBeFinishedAndServesEachClass) {
    for (const auto& tier : *GamePlayFab::Get<PTD_AircraftTiers>()) {
        const auto tree = GamePlayFab::Get<PTD_SkillTrees>()->GetEntryById(tier->skillTreeId);
        ASSERT_TRUE(tree) << tier->id;
        // The fault comes back as text, empty if there is none, so a failure shows at once what is
        // wrong with the tree of which tier.
        EXPECT_EQ(FindFault(*tree), "") << tier->id;
    }
}

} // namespace
} // namespace backend
