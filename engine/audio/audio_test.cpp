/*
 * Checks playing, mixer levels and clip decoding, with a TestWorld that is run in steps of 0.02 s.
 * Some tests only ask what is still playing, or how loud a group or a distance makes it. The one
 * on position records the output and measures it with Listen, using pure tones whose pitch is
 * known; StartRecording has to come before that.
 */
#include "engine/audio/audio.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace {

// A tone of so many seconds.
Ref<AudioClip> Tone(float i_Seconds, std::vector<std::unique_ptr<AudioClip>>& o_Owner) {
    std::vector<int16_t> samples(size_t(i_Seconds * 22050));
    for (size_t i = 0; i < samples.size(); ++i)
        samples[i] = int16_t(12000 * std::sin(double(i) * 440 * 2 * M_PI / 22050));
    // The owner keeps the clip alive; the pointer stays good when the vector grows, since only the
    // unique_ptrs move.
    return o_Owner.emplace_back(std::make_unique<AudioClip>(std::move(samples), 1, 22050)).get();
}

struct Sounds {
    // Members are made in this order, so the world is there before the ears are.
    TestWorld world;
    std::vector<std::unique_ptr<AudioClip>> clips;
    AudioListener* ears = SceneObject::Make("Ears")->AddComponent<AudioListener>();
    AudioSource* Source(float i_Seconds, Vector3 i_Position = {}) {
        auto* source = SceneObject::Make("Source")->AddComponent<AudioSource>();
        source->transform().SetPosition(i_Position);
        source->clip = Tone(i_Seconds, clips);
        return source;
    }
};

struct Heard {
    float left = 0, right = 0; // mean square roots
    int crossings = 0;         // of the left ear: twice the pitch
};
Heard Listen(TestWorld& world, float i_Seconds) {
    // Throws away what was recorded before, so that only the following steps are measured.
    Audio::TakeRecording();
    world.Run(int(i_Seconds / 0.02f));
    auto recording = Audio::TakeRecording();
    Heard heard;
    const auto& s = recording->samples();
    for (size_t i = 0; i + 1 < s.size(); i += 2) {
        heard.left += float(s[i]) * float(s[i]);
        heard.right += float(s[i + 1]) * float(s[i + 1]);
        // Samples alternate between left and right, so the previous one of the same ear is two
        // back.
        if (i >= 2 && (s[i] >= 0) != (s[i - 2] >= 0)) ++heard.crossings;
    }
    heard.left = std::sqrt(heard.left / float(recording->frames()));
    heard.right = std::sqrt(heard.right / float(recording->frames()));
    return heard;
}

} // namespace

TEST(Audio, SoundsTakeTheirTimeUnheard) {
    Sounds s;
    AudioSource* source = s.Source(0.5f);
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    s.world.Run(20); // 0.4 s
    EXPECT_TRUE(source->IsPlaying());
    source->PlayOneShot(Tone(0.5f, s.clips), 0.5f);
    s.world.Run(10);
    // At 0.6 s the first tone, over at 0.5 s, is gone, while the one-shot begun at 0.4 s lasts
    // until 0.9 s.
    EXPECT_EQ(Audio::soundCount(), 1) << "the second one goes on";
    s.world.Run(20);
    EXPECT_FALSE(source->IsPlaying());
    source->bLoop = true;
    source->Play(0.2f);
    // Two seconds are far more than the 0.2 s delay and the 0.5 s tone, so only looping can keep
    // it playing.
    s.world.Run(100);
    EXPECT_TRUE(source->IsPlaying());
    source->object().SetActive(false);
    EXPECT_EQ(Audio::soundCount(), 0);
}

TEST(Audio, IsHeardFromWhereItIs) {
    Sounds s;
    ASSERT_TRUE(Audio::StartRecording());
    AudioSource* source = s.Source(60, {10, 0, 0}); // to the right
    source->bLoop = true;
    source->spatialBlend = 1;
    // Equal to the distance, so the roll-off is 1 here and 10 / 40 once the source is moved to 40
    // m.
    source->minDistance = 10;
    source->Play();
    Heard near = Listen(s.world, 1);
    EXPECT_GT(near.right, 2 * near.left);
    s.ears->transform().SetRotation(Quaternion::Euler(0, 180, 0));
    Heard turned = Listen(s.world, 1);
    EXPECT_GT(turned.left, 2 * turned.right);
    EXPECT_NEAR(turned.crossings, 880, 20);
    source->transform().SetPosition({40, 0, 0});
    EXPECT_NEAR(Listen(s.world, 1).left / turned.left, 0.25f, 0.06f) << "four times as far";

    for (int i = 0; i < 50; ++i) { // it goes away at 100 m/s
        source->transform().SetPosition({40 + 2 * float(i), 0, 0});
        s.world.Run();
    }
    // The first second only lets the smoothed velocity settle, so its recording is dropped.
    Audio::TakeRecording();
    for (int i = 50; i < 100; ++i) {
        source->transform().SetPosition({40 + 2 * float(i), 0, 0});
        s.world.Run();
    }
    auto leaving = Audio::TakeRecording();
    int crossings = 0;
    for (size_t i = 2; i < leaving->samples().size(); i += 2)
        crossings += (leaving->samples()[i] >= 0) != (leaving->samples()[i - 2] >= 0);
    // Doppler shift of a source leaving at 100 m/s, with sound at 343 m/s: about 681 crossings
    // instead of 880.
    EXPECT_NEAR(crossings, 880 * 343 / 443, 20);

    AudioListener::SetVolume(0);
    s.world.Run(2);
    EXPECT_LT(Listen(s.world, 0.2f).left, 1);
    EXPECT_TRUE(source->IsPlaying());
    Audio::Close();
}

TEST(Audio, NothingIsHeardAcrossTheWholeMap) {
    Sounds s;
    AudioSource* explosion = s.Source(1);
    explosion->minDistance = 80;
    explosion->maxDistance = 4000;
    EXPECT_FLOAT_EQ(explosion->GainAt(4000), 0.02f);
    // 80 / 4000 is 0.02, halved by the fade between one and two maximum distances.
    EXPECT_FLOAT_EQ(explosion->GainAt(6000), 0.01f);
    EXPECT_EQ(explosion->GainAt(8000), 0);
}

TEST(Audio, MixerLevelsAddUp) {
    Sounds s;
    Ref<AudioMixer> mixer = Assets::Load<AudioMixer>("audio/main");
    ASSERT_TRUE(mixer);
    auto aircrafts = mixer->FindGroups("Aircrafts");
    ASSERT_EQ(aircrafts.size(), 3u);
    EXPECT_EQ(aircrafts[0]->name(), "Aircrafts");
    EXPECT_EQ(mixer->FindGroups("Aircrafts-Highlighted").size(), 1u);
    EXPECT_TRUE(mixer->FindGroups("Nothing").empty());

    EXPECT_FLOAT_EQ(aircrafts[0]->gain(), 1);
    EXPECT_TRUE(mixer->SetFloat("Volume_Aircrafts", -6.0206f));
    EXPECT_TRUE(mixer->SetFloat("Volume_Master", -6.0206f));
    EXPECT_FALSE(mixer->SetFloat("Volume_Nothing", 0));
    EXPECT_NEAR(aircrafts[0]->gain(), 0.25f, 1e-4f);
    mixer->FindSnapshot("Silence")->TransitionTo(0);
    // Exactly 0, not merely small, because gain() cuts off at -80 dB.
    EXPECT_EQ(aircrafts[0]->gain(), 0);
    mixer->FindSnapshot("Match")->TransitionTo(0.2f);
    // Half of the 0.2 s transition; the seven steps below go past its end.
    s.world.Run(5);
    EXPECT_LT(aircrafts[0]->gain(), 0.2f);
    s.world.Run(7);
    EXPECT_NEAR(aircrafts[0]->gain(), 0.25f, 1e-4f) << "what the player has set is still there";
}

TEST(Audio, GunsMakeRoomForABang) {
    Sounds s;
    const auto guns = Assets::Load<AudioMixerGroup>("audio/main/Weapons"),
               hits = Assets::Load<AudioMixerGroup>("audio/main/Hits");
    const float usual = guns->gain();
    hits->Push(1); // a part of what they yield to
    EXPECT_LT(guns->gain(), 0.5f * usual);
    EXPECT_GT(hits->gain(), 1);
    // 0.6 s at 25 dB a second give back up to 15 dB.
    s.world.Run(30);
    EXPECT_FLOAT_EQ(guns->gain(), usual);
}

TEST(Audio, ReadsWhatItWritesAndRefusesTheRest) {
    AudioClip clip({1, -2, 3, -4}, 2, 22050);
    std::vector<uint8_t> bytes = clip.ToWav();
    auto read = AudioClip::Decode(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->samples(), clip.samples());
    EXPECT_EQ(read->frequency(), 22050);
    // Any shorter piece may be refused or read in part, but must not yield more than the two
    // frames there are.
    for (size_t size = 0; size < bytes.size(); ++size)
        if (auto part = AudioClip::Decode(std::vector(bytes.begin(), bytes.begin() + ptrdiff_t(size)))) {
            EXPECT_LE(part->frames(), 2);
        }
    // Puts the mark of an Ogg file in front of WAV data, which must not be accepted for its first
    // bytes alone.
    bytes[0] = 'O';
    bytes[1] = 'g';
    bytes[2] = 'g';
    bytes[3] = 'S';
    EXPECT_FALSE(AudioClip::Decode(bytes));
}
