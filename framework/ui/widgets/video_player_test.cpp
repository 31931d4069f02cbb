/*
 * Plays a small film of flat greys through the component and reads the middle of the widget to
 * tell which frame is up. One run checks the timing over several loops, then that disabling stops
 * without an end event, and finally how a finished and a damaged film report their end. The same
 * player and listener serve all the parts, so the order of the steps matters.
 */
#include "framework/ui/widgets/video_player.h"

#include "engine/media/film_writer.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/time/clock.h"

#include <gtest/gtest.h>

using namespace framework;

TEST(VideoPlayer, ShowsEachFrameAtItsTimeAndGoesRoundWithoutAPause) {
    FilmWriter writer({.width = 16, .height = 16, .framesPerSecond = 10, .quality = 63});
    for (int frame = 0; frame < 8; ++frame) writer.Add(std::vector<uint8_t>(16 * 16 * 4, uint8_t(20 + frame * 25)));
    std::vector<uint8_t> file = writer.Finish();
    std::string error;
    const auto film = Film::Open(file, error);
    ASSERT_TRUE(film) << error;
    // Cut short by ten bytes, the film still opens; the damage only shows while its frames are
    // read.
    file.resize(file.size() - 10);
    const auto broken = Film::Open(file, error);
    ASSERT_TRUE(broken) << error;

    TestWorld world;
    const auto page = ReadTemplate(R"(<object name="Page"><ZoVideoPlayerControllerComponent image="Film"/>
        <object name="Film"><TextureImage enabled="false"/></object></object>)",
                                   "test.xml");
    auto* player = Instantiate(page->root())->GetComponent<ZoVideoPlayerControllerComponent>();
    auto* image = player->GetComponentInChildren<TextureImage>(true);
    struct : Tracked {
        std::vector<std::string> ends;
        void OnEnd(const std::string& i_Error) { ends.push_back(i_Error); }
    } heard;
    player->onEndReachedEvent().Subscribe(&heard, &decltype(heard)::OnEnd);
    auto shown = [&] { // the number of the frame; -1: none
        // Frame n is painted 20 + 25n, so a grey of 95 gives (95 - 20) / 25 = 3. Rounding absorbs
        // small losses from compression.
        return image->enabled() ? int(std::lround((image->texture()->Sample(0.5f, 0.5f).r * 255 - 20) / 25)) : -1;
    };

    player->PlayVideoClip(film.get(), true);
    EXPECT_EQ(shown(), -1) << "nothing black before the first frame";
    constexpr float c_Step = 0.0437f; // never at the very moment of a frame
    for (int i = 1; i <= 60; ++i) {   // three times round
        world.Run(1, double(c_Step));
        // At i = 19 the clock is 0.8303 s, which is frame 8 and so frame 0 of the second round.
        ASSERT_EQ(shown(), int(float(i) * c_Step * 10) % 8) << i;
    }
    player->object().SetActive(false);
    EXPECT_FALSE(player->isPlaying());
    EXPECT_EQ(shown(), -1);
    EXPECT_TRUE(heard.ends.empty());
    player->object().SetActive(true);

    player->PlayVideoClip(film.get());
    // 30 steps are 1.31 s, well past the 0.8 s of the film.
    world.Run(30, double(c_Step));
    player->PlayVideoClip(broken.get(), true);
    world.Run(30, double(c_Step));
    EXPECT_EQ(shown(), -1) << "what lies below is seen again";
    ASSERT_EQ(heard.ends.size(), 2u);
    EXPECT_EQ(heard.ends[0], "");
    EXPECT_NE(heard.ends[1], "");
}
