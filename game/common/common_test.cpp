/*
 * Checks the options, the game's clock and the units of measure through the static calls that the
 * game itself uses. The options test walks one path: defaults, changes, save, reload, and then a
 * reload from damaged files. The clock is compared with the real one before and after its settings
 * arrive. Options and preferences are shared state, so the order of the steps matters within a
 * test.
 */
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"
#include "game/common/game_time.h"
#include "game/common/measures.h"

#include <gtest/gtest.h>

using namespace game;

TEST(GameOptions, SurviveARestart) {
    TestWorld world;
    std::string folder = testing::TempDir() + "/options";
    Files::SetPersistentData(folder);
    Preferences::Reload();
    EXPECT_FLOAT_EQ(GameOptions::instance()->option_VolumeMusic(), 0.7f);
    GameOptions::InitializeMain();
    // Until InitializeMain the field holds its initial 0.7; loading without a stored key puts the
    // default for loading, 0.2, in its place.
    EXPECT_FLOAT_EQ(GameOptions::option_VolumeMusicMain(), 0.2f);
    EXPECT_EQ(GameOptions::option_FlightInputMethodMain(), FlightInputMethod::VirtualJoystick);
    GameOptions::Set_bUseAltInputLayoutMain(false);
    GameOptions::Set_PlayerTeamAiSkillMain(7);
    // Neither setter marks anything to save: the first brings no change to store, and the skill is
    // kept in memory only. That is why the skill is back at 0.5 after the restart below.
    EXPECT_FALSE(GameOptions::bDirtyMain());
    GameOptions::Set_VolumeMasterMain(1.5f);
    GameOptions::Set_bUseMetricSystemMain(false);
    GameOptions::SaveMain();
    Preferences::Reload();
    GameOptions::RestartMain();
    EXPECT_EQ(GameOptions::option_VolumeMasterMain(), 1);
    EXPECT_FALSE(GameOptions::option_bUseMetricSystemMain());
    EXPECT_EQ(GameOptions::option_PlayerTeamAiSkillMain(), 0.5f);
    EXPECT_EQ(InputUtility::SelectLayout(), "Default_A_Thr2");
    // Leaves text in each file that breaks off in the middle, as after an interrupted write.
    for (const std::string& file : Files::List(folder)) Files::Write(Files::Join(folder, file), "{\"half");
    Preferences::Reload();
    GameOptions::RestartMain();
    EXPECT_FLOAT_EQ(GameOptions::option_VolumeMasterMain(), 0.7f)
        << "damaged preferences cost the options, not the start";
    Files::DeleteTree(folder);
    // The folder setting outlives the test, so it is reset and the preferences are read anew.
    Files::SetPersistentData("");
    Preferences::Reload();
}

TEST(GameTime, MovesTheWholeGameToAnotherDay) {
    TestWorld world;
    GameTimeSettings settings;
    GameTime::EnableOverrideMain(1000);
    EXPECT_TRUE(GameTime::utcNowMain().IsMin());
    GameTime::InitializeMain(&settings);
    // The override of 1000 ms given before InitializeMain has no effect, or the difference would
    // reach a full second.
    EXPECT_LT(std::abs((GameTime::utcNowMain() - DateTime::UtcNow()).ticks), TimeSpan::c_PerSecond);
    GameTime::EnableOverrideMain(86400e3);
    // 86400e3 ms are one day, 86400 seconds; the check leaves ten seconds of slack.
    EXPECT_GT((GameTime::utcNowMain() - DateTime::UtcNow()).ticks, TimeSpan::c_PerSecond * 86390);
    DateTime noon(2026, 12, 22, 12, 0, 0, 500);
    // Exactly half a second still rounds down; one millisecond more rounds up.
    EXPECT_EQ(GameTimeUtility::Round(noon).parts().second, 0);
    EXPECT_EQ(GameTimeUtility::Round(noon.AddMilliseconds(1)).parts().second, 1);
    // The rest is cut off towards zero; rounding down would give -20000.
    EXPECT_EQ(GameTimeUtility::ZeroTicks(int64_t(-15000)), -10000);
}

TEST(Measures, AreWhatThePlayerReads) {
    TestWorld world;
    using namespace UnitConversionUtils;
    for (bool bMetric : {true, false}) {
        GameOptions::Set_bUseMetricSystemMain(bMetric);
        EXPECT_EQ(GetLengthString(1000, true, "F2"), bMetric ? "1000.00 m" : "3280.84 ft");
        EXPECT_EQ(GetNauticalLengthString(1852, true, "F3"), bMetric ? "1.852 km" : "1.000 nm");
        EXPECT_EQ(GetSpeedKmHString(100, true), bMetric ? "100 km/h" : "54 kn");
        EXPECT_EQ(GetWeightString(10, false), bMetric ? "10" : "22");
    }
    // The loop ends with metric off, so the shared option is put back.
    GameOptions::Set_bUseMetricSystemMain(true);
}
