// What the match's messages look like as bytes, and what readers do with bytes that are none of them.
#include "engine/json/json_fields.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/udp/wire_fields.h"
#include "game/match/combat/damage/damage.h"
#include "game/match/network/damaged_message.h"
#include "game/match/network/match_commands.h"
#include "game/match/network/session_commands.h"
#include "game/records/spawn_data.h"
#include "game/titledata/match/modifiers.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdlib>

namespace game {

namespace {

// Two lower-case digits a byte in the order of the wire, so the 5 of an int32 reads "05000000".
template <class T>
std::string Hex(const T& i_Record) {
    NetDataWriter w;
    w(i_Record);
    std::string text;
    for (uint8_t byte : w.bytes()) text += fmt::format("{:02x}", byte);
    return text;
}

InGameAircraft Fulmar() {
    InGameAircraft a;
    a.aircraftId = "fumk2";
    a.availability = 2;
    a.engine = {"e1", 3};
    a.armor = {"a1", 2};
    a.guns = {{"browning", "wing_l", 4}, {"browning", "wing_r", 4}};
    a.armaments = {{"bomb", "belly", 1}};
    a.traits = {{"tough", 12.5f}};
    a.tierSkills = {{"aim", 3}};
    a.progressEquip = 0.5f;
    a.powerScore = 321;
    return a;
}
// The same player twice and a team without players, so that repeated and empty entries travel too.
// The name has five letters but six bytes in UTF-8, which tells a length in bytes from one in
// letters.
NC_MatchConfig Config() {
    NC_MatchConfig c;
    c.m_BattleId = "battle";
    c.m_GameModeId = "dogfight";
    c.m_MapId = "malta-small";
    c.m_GameSeed = 77;
    c.SetParameter("gm-dogfight_killsToWin", 20.f);
    c.SetParameter("points", std::vector<Vector3>{{1, 2, 3}});
    CompetitorDescriptor person;
    person.playerId = "p1";
    person.playerName = "Ännie";
    person.networkClientId = 0;
    person.segments = {"new"};
    person.data.hangar.aircrafts = {Fulmar()};
    person.data.activeModifiers = {
        {"xp", DateTime::Epoch(), DateTime::Epoch(), InGameActiveModifier::Source::VIP, "gold"}};
    c.m_TeamDescriptors = {{"red", {person, person}}, {"blue", {}}};
    return c;
}
std::shared_ptr<AircraftSpawnData> Spawn() {
    auto s = std::make_shared<AircraftSpawnData>();
    s->teamName = "red";
    s->aircraftId = "fumk2";
    s->guns = {{"wing_l", "browning", 4}};
    s->hangarIndex = 1;
    s->modifiers = {{TargetProperty(3), 0.5f}};
    s->traits = {{"tough", 0.1f}};
    s->tierSkills = {{2, "aim", 0.2f}};
    s->consumables[ConsumableType::Ammo] = true;
    return s;
}
NC_FullSync FullSync() {
    NC_FullSync sync;
    sync.m_Timestamp = 12;
    sync.m_MatchConfigCmd = Config();
    // An id above 0 makes GetSnapshots list the game mode first, so the plane below is found at
    // index 1.
    sync.m_GameModeSnapshot.m_NetworkObjectId = 1;
    auto plane = std::make_shared<NetworkObjectSnapshot>();
    plane->m_GameObjectName = "plane";
    plane->m_NetworkObjectId = 1850;
    plane->m_NetworkInstantiateParams = {Spawn()};
    // The second list stays empty, so a list without parameters travels as well.
    plane->m_ResyncableDataList.resize(2);
    plane->m_ResyncableDataList[0].AddParam(int32_t(3));
    plane->m_ResyncableDataList[0].AddParam(0.5f);
    sync.m_CustomGameSnapshots = {plane};
    sync.m_CustomGameData.AddParam(BoxedMap{"Int", "String", {{int32_t(1), "one"}}});
    return sync;
}

} // namespace

// Fixed bytes, because a writer and a reader changed in the same wrong way would still agree with
// each other but no longer with peers.
TEST(MatchMessages, LookAsPeersExpectThem) {
    NC_ClientAccept in, full;
    in.m_bAccepted = in.m_bWasAlreadyAccepted = true;
    full.m_RejectionReason = NC_ClientAccept::RejectionReason::GameFull;
    NC_Auth auth;
    auth.m_PlayerId = "ab";
    auth.m_AbVersion = 5;
    EXPECT_EQ(Hex(in), "01000100");
    EXPECT_EQ(Hex(full), "000300000000");
    EXPECT_EQ(Hex(auth), "000300616201000000000000000005000000");
    EXPECT_EQ(Hex(NC_CanStartMatch()), "");
    EXPECT_EQ(Hex(NC_AircraftRequestReject()), "ffffffff000000000000");
    // Follows Visit, two digits a byte: six texts of 2 bytes, tier and variant of 4 each, the
    // condition of 2, the flag of 1, team count and seed of 4 each. That is 31 zero bytes. Then
    // come the speed, 1.0 as a little-endian float, and the 4 bytes of the parameter count.
    EXPECT_EQ(Hex(NC_MatchConfig()), std::string(2 * 6 * 2 + 2 * 8 + 2 * 2 + 2 + 2 * 8, '0') + "0000803f" + "00000000");
    EXPECT_EQ(auth.Stringify().find("session"), std::string::npos);
    // The spaces are part of what is checked, as they show how deep a record lies. The modifier is
    // told by its first field alone.
    std::string config = Config().Stringify();
    for (const char* line : {"   GameModeId: dogfight\n", "   ShouldUploadResults: False\n", "      red [2]\n",
                             "         p1 (Ännie)\n", "               ActiveModifiers: |xp|\n"}) {
        EXPECT_NE(config.find(line), std::string::npos) << line << config;
    }
}

TEST(MatchMessages, RecordsComeBackAsTheyWent) {
    NetDataWriter w;
    w(FullSync());
    NetDataReader r(w.bytes());
    auto sync = r.Get<NC_FullSync>();
    // Nothing left over means that the reader took just as many bytes as the writer put; a field
    // known to one of them alone would show here.
    EXPECT_EQ(r.remaining(), 0u);
    EXPECT_EQ(sync.m_MatchConfigCmd.m_TeamDescriptors, Config().m_TeamDescriptors);
    EXPECT_EQ(sync.m_MatchConfigCmd.GetParameter<float>("gm-dogfight_killsToWin"), 20);
    auto spawned = sync.GetSnapshots()[1]->m_NetworkInstantiateParams[0].Get<std::shared_ptr<AircraftSpawnData>>();
    EXPECT_EQ(ToJson(*spawned), ToJson(*Spawn()));
    EXPECT_EQ(spawned->modifiers, Spawn()->modifiers);
    EXPECT_EQ(sync.GetSnapshots()[1]->GetResyncableData(0).GetParam<float>(1), 0.5f);
    EXPECT_EQ(FromJson<TeamDescriptor>(ToJson(Config().m_TeamDescriptors[0])), Config().m_TeamDescriptors[0]);

    // Who joins late is told the same by the same list.
    EntityStateSnapshot health;
    health.damageReductions = {0.5f, 0.25f};
    health.parts = {{"wing", 12}, {"tail", 3}};
    ResyncableData late;
    ResyncableDataWriter writer(&late);
    writer(health, true);
    ResyncableDataReader reader(&late);
    EntityStateSnapshot told;
    bool bBurning = false;
    reader(told, bBurning);
    EXPECT_EQ(told.damageReductions, health.damageReductions);
    // Stops the test here, since the next line would read past a shorter list.
    ASSERT_EQ(told.parts.size(), 2u);
    EXPECT_EQ(told.parts[1].partId, "tail");
    EXPECT_TRUE(bBurning);

    // What cannot travel costs itself, not what follows it.
    LogCapture log;
    ResyncableData data;
    data.AddParam(DateTime::Epoch());
    data.AddParam(int32_t(5));
    NC_MatchStart start;
    start.SetParameter("date", DateTime::Epoch());
    start.SetParameter("five", int32_t(5));
    // The full sync is still in the writer and would otherwise be read first.
    w.Reset();
    w(data, start);
    NetDataReader again(w.bytes());
    // The date is lost but its place is kept, so the 5 is still found at index 1.
    EXPECT_EQ(again.Get<ResyncableData>().GetParam<int32_t>(1), 5);
    EXPECT_EQ(again.Get<NC_MatchStart>().GetParameter<int32_t>("five"), 5);
    EXPECT_EQ(again.remaining(), 0u);
}

// Longer, for who has changed a reader:  FUZZ_SECONDS=300 ./build-sanitize/game_tests --gtest_filter=*Nonsense*
TEST(MatchMessages, NonsenseIsRefusedAndNothingElse) {
    LogCapture silent;
    std::vector<std::vector<uint8_t>> messages; // the number of its command, then a valid one
    // The id goes first, on its own, because Build gets it separately from the reader that holds
    // the rest.
    auto add = [&](const NetworkCommand& i_Command) {
        NetDataWriter w;
        w(i_Command.commandId(), i_Command);
        messages.emplace_back(w.bytes().begin(), w.bytes().end());
    };
    NC_Auth auth;
    auth.m_PlayerId = auth.m_Authorization = "someone";
    add(FullSync());
    add(Config());
    add(auth);
    add(NC_ClientAccept());
    add(NC_MatchEnd());
    add(NC_AircraftRequestReject(1, "x"));

    const char* seconds = std::getenv("FUZZ_SECONDS");
    const double until = Clock::realtime() + (seconds ? std::atof(seconds) : 0);
    // Without the variable the seed is fixed, so a failure comes back on the next run. With it,
    // each run takes its seed from the clock.
    Random random(seconds ? int32_t(Clock::UtcTicks()) : 1);
    int refused = 0, read = 0;
    while (seconds ? Clock::realtime() < until : refused + read < 5000) {
        auto bytes = messages[size_t(random.Range(0, int32_t(messages.size())))];
        // Damage may begin at byte 0, so the id can change and the body can reach the reader of
        // another command.
        Damage(bytes, 0, random);
        try {
            NetDataReader reader(bytes);
            // Folds the id into 0 to 9, so 255 becomes 5 and more of the damaged messages get as
            // far as a reader.
            uint8_t id = reader.Get<uint8_t>() % 10;
            // Stringify is called as well, so that odd values which were read without complaint
            // are also used.
            if (auto command = NetworkCommand::Build(id, reader)) command->Stringify();
            ++read;
        } catch (const WireError&) {
            // Only WireError is a refusal. Another exception leaves the loop and fails the test.
            ++refused;
        }
    }
    // Both counts must be well above 0, or the damage would be too heavy or too light to test
    // much.
    EXPECT_GT(refused, 100);
    EXPECT_GT(read, 100);
}

} // namespace game
