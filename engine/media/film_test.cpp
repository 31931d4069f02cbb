/*
 * Writes small films with FilmWriter and reads them back with FilmReader, comparing times and a
 * few pixels with what was drawn. The same bytes are then cut short or altered to see that the
 * error names the right trouble. The second test interleaves a film with a sound and expects each
 * decoder to find its own stream.
 */
#include "engine/media/film.h"

#include "engine/audio/audio_clip.h"
#include "engine/files/files.h"
#include "engine/media/film_writer.h"

#include <gtest/gtest.h>

using namespace engine;

// A film of so many frames, each brighter than the one before, with a red lower left corner.
static std::vector<uint8_t> MakeFilm(int i_Frames) {
    // Neither side is a multiple of 16, so the coded frame is larger than the picture and the
    // cropping is tested too.
    FilmWriter writer({.width = 50, .height = 30, .framesPerSecond = 10, .quality = 60});
    for (int frame = 0; frame < i_Frames; ++frame) {
        // Brightness fits a byte up to 32 frames: the last is then 31 * 8 = 248, and one more
        // would wrap to 0.
        std::vector<uint8_t> pixels(50 * 30 * 4, uint8_t(frame * 8));
        for (size_t y = 0; y < 16; ++y)
            for (size_t x = 0; x < 16; ++x) {
                pixels[(y * 50 + x) * 4] = 200;
                pixels[(y * 50 + x) * 4 + 1] = pixels[(y * 50 + x) * 4 + 2] = 20;
            }
        writer.Add(pixels);
    }
    return writer.Finish();
}
static FilmReader Read(std::vector<uint8_t> i_Bytes) {
    return FilmReader(std::make_shared<const std::vector<uint8_t>>(std::move(i_Bytes)));
}

TEST(Film, ShowsItsFramesInOrderAndSaysWhereItBreaksOff) {
    constexpr int c_Frames = 30;
    const std::vector<uint8_t> file = MakeFilm(c_Frames);
    FilmReader reader = Read(file);
    ASSERT_EQ(reader.error(), "");
    EXPECT_EQ(reader.width(), 50);
    EXPECT_EQ(reader.height(), 30);
    // The second round checks that Rewind brings back the same frames and times.
    for (int round = 0; round < 2; ++round, reader.Rewind()) {
        for (int frame = 0; frame < c_Frames; ++frame) {
            const auto seen = reader.Next();
            ASSERT_TRUE(seen) << reader.error();
            EXPECT_NEAR(seen->time, frame * 0.1, 1e-6);
            ASSERT_EQ(seen->pixels.size(), 50u * 30 * 4);
            // Column 40 in row 25 lies outside the red corner. The compression loses detail, hence
            // the tolerance.
            EXPECT_NEAR(seen->pixels[(25 * 50 + 40) * 4], frame * 8, 6);
            EXPECT_NEAR(seen->pixels[(4 * 50 + 4) * 4], 200, 12) << "the lowest row comes first";
            EXPECT_NEAR(seen->pixels[(4 * 50 + 4) * 4 + 1], 20, 12);
        }
        EXPECT_FALSE(reader.Next());
        EXPECT_EQ(reader.error(), "") << "it was whole";
    }

    // Without its last 60 bytes the final page is not whole, so the mark of the end never arrives.
    FilmReader broken = Read({file.begin(), file.end() - 60});
    int frames = 0;
    while (broken.Next()) ++frames;
    EXPECT_LT(frames, c_Frames);
    EXPECT_NE(broken.error().find("breaks off"), std::string::npos) << broken.error();

    std::vector<uint8_t> scratched = file;
    // Flipping one byte in the last page breaks its checksum, which counts as damage, not as a
    // break.
    scratched[scratched.size() - 20] ^= 0xff;
    FilmReader damaged = Read(scratched);
    while (damaged.Next()) {
    }
    EXPECT_NE(damaged.error().find("damaged"), std::string::npos) << damaged.error();

    std::string error;
    EXPECT_FALSE(Film::Open(std::vector<uint8_t>(5000, 7), error));
    EXPECT_NE(error, "");
}

TEST(Film, MayHaveASound) {
    const std::vector<uint8_t> silent = MakeFilm(20);
    std::string text;
    ASSERT_TRUE(Files::Read("content/sounds/bomb_release.ogg", text));
    const std::vector<uint8_t> sound(text.begin(), text.end());
    auto firstPage = [](const std::vector<uint8_t>& i_File) { // how long it is
        // An Ogg page has 27 bytes of head, the last of which counts the segments; then come their
        // lengths and the data. One segment of 42 bytes makes 27 + 1 + 42 = 70.
        size_t size = 27u + i_File[26];
        for (size_t i = 0; i < i_File[26]; ++i) size += i_File[27 + i];
        return long(size);
    };
    std::vector<uint8_t> both; // the first pages together, then all others
    // Ogg wants the first pages of its streams before the other pages.
    for (const auto* file : {&silent, &sound}) both.insert(both.end(), file->begin(), file->begin() + firstPage(*file));
    for (const auto* file : {&silent, &sound}) both.insert(both.end(), file->begin() + firstPage(*file), file->end());

    FilmReader reader = Read(both);
    int frames = 0;
    while (reader.Next()) ++frames;
    EXPECT_EQ(frames, 20);
    EXPECT_EQ(reader.error(), "");
    const auto alone = AudioClip::Decode(sound), heard = AudioClip::Decode(both);
    ASSERT_TRUE(heard);
    // The film's pages must neither add to the sound nor cut it.
    EXPECT_EQ(heard->frames(), alone->frames());
    EXPECT_FALSE(AudioClip::Decode(silent));
}
