// What the ears get of a gun, through the game's own mixer.
#include "game/match/combat/guns/gun_effect.h"
#include "engine/audio/audio.h"
#include "game/match/ai/pilot_world.h"
#include "game/match/aircraft/aircraft_audio.h"

#include <cmath>

namespace game {
namespace {

struct Heard {
    double loudness = 0; // dB, of whatever
    double low = 0;      // the share of what is below some 50 Hz
};
// Fires a gun with this many barrels for 2.5 s, at 50 steps a second, and measures the last 2 s.
Heard Fire(int i_Barrels) {
    PilotWorld world(nullptr);
    GamePlayFab::Get<PTD_GunsMatch>()->Parse(Format(
        R"([{{"id":"gun","lv":1,"nB":{0},"mS":300,"mRT":1,"fR":12,"oRT":50,"oLT":50,"cld":2,"bR":800,"bS":750,"bRd":2.5,"bRA":0.5,"bD":2.5,"pF":1}}])",
        i_Barrels));
    Aircraft& aircraft = world.Launch("fumk2", "west", {0, 900, 0}, {}, 100, AiMode::Disabled);
    Destroy(aircraft.GetComponent<AircraftAudio>()); // its engine
    SceneObject* ears = SceneObject::Make("Ears", &aircraft.object());
    ears->transform().SetLocalPosition({0, 0, -100}); // nearer the device holds back what is too loud
    ears->AddComponent<AudioListener>();
    auto fire = [&](float i_Seconds) {
        for (int i = 0; i < int(i_Seconds * 50); ++i) {
            aircraft.gunsComponent()->rawActions().SetMachineGunsFire(true);
            world.Run(1);
        }
    };
    Audio::StartRecording();
    fire(0.5f);
    // The first half second is thrown away, so that the onset does not count.
    Audio::TakeRecording();
    fire(2);
    const auto recording = Audio::TakeRecording();
    Audio::Close();
    double all = 0, low = 0, below = 0;
    const auto& samples = recording->samples();
    for (size_t i = 0; i + 1 < samples.size(); i += 2) {
        const double sample = samples[i];
        // A simple low-pass filter: at 44.1 kHz this factor puts its limit near 50 Hz.
        below += (sample - below) * 0.0071;
        all += sample * sample;
        low += below * below;
    }
    // Half of the samples are read but all are counted, which lowers each result by the same 3 dB
    // and cancels out in comparisons. The floor keeps silence from taking the logarithm of 0.
    return {10 * std::log10(std::max(all / double(samples.size()), 1e-9)), low / std::max(all, 1.0)};
}

// The rattle's volume alone gives some 4.2 dB from one barrel to four and 2.1 from four to eight;
// the roar adds to that.
TEST(GunEffect, MoreBarrelsAreLouderAndDeeper) {
    const Heard one = Fire(1), four = Fire(4), eight = Fire(8);
    EXPECT_GT(four.loudness, one.loudness + 4);
    EXPECT_GT(eight.loudness, four.loudness + 1.5);
    EXPECT_LT(eight.loudness, one.loudness + 12);
    EXPECT_GT(eight.low, 1.3 * one.low);
}

} // namespace
} // namespace game
