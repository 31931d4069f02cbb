// Makes every sound of the game from nothing: build/sounds writes content/sounds/*.ogg. The files are in the
// repository, so this runs only after a recipe was changed.
//
//   build/sounds [--only engine] [--pictures out/sounds] [content/sounds]
//   build/sounds --look out/scene.wav          draws out/scene.wav.png, of what the game recorded
//
// Pictures show what cannot be heard over a remote shell: time to the right, pitch upwards from 30 Hz to 15 kHz.
#include "apps/sounds/synth.h"
#include "engine/audio/audio_clip.h"

#include <stb_image_write.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <complex>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <string>

using namespace sounds;

namespace {

// Feeds the samples to the Vorbis encoder in pieces, packs the packets it returns into Ogg pages
// and writes each page as soon as it is full. A right channel, if there is one, must be as long as
// the left, whose size drives the loop.
void WriteOgg(const Sound& i_Sound, const std::string& i_Path) {
    int channels = i_Sound.right.empty() ? 1 : 2;
    std::ofstream file(i_Path, std::ios::binary);
    vorbis_info info;
    vorbis_info_init(&info);
    // The quality is variable, so quiet or simple sounds take fewer bytes; a result other than 0
    // means that the encoder refuses these settings.
    if (vorbis_encode_init_vbr(&info, channels, long(c_Rate), 0.4f) != 0) throw std::runtime_error("no OGG encoder");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1); // the same file every time
    ogg_packet head, comments, codes;
    // A decoder needs these three headers before any sound, and in this order.
    vorbis_analysis_headerout(&state, &comment, &head, &comments, &codes);
    for (ogg_packet* packet : {&head, &comments, &codes}) ogg_stream_packetin(&stream, packet);
    ogg_page page;
    // Writes whatever page was filled last, so it may run only after a flush or pageout that
    // returned a page. The flush that follows pushes the headers out, so that the sound begins on
    // a new page.
    auto write = [&] {
        file.write(reinterpret_cast<const char*>(page.header), page.header_len);
        file.write(reinterpret_cast<const char*>(page.body), page.body_len);
    };
    while (ogg_stream_flush(&stream, &page)) write();
    // Runs once more after the last samples, with a count of 0: 2500 samples go in as 1024, 1024,
    // 452 and then 0.
    for (size_t at = 0;;) {
        size_t count = std::min<size_t>(1024, i_Sound.left.size() - at);
        float** buffer = count ? vorbis_analysis_buffer(&state, int(count)) : nullptr;
        for (int c = 0; c < channels && count; ++c)
            std::copy_n((c ? i_Sound.right : i_Sound.left).begin() + ptrdiff_t(at), count, buffer[c]);
        vorbis_analysis_wrote(&state, int(count)); // 0: the end
        at += count;
        // One piece may complete no block or several, so the encoder is emptied before more goes
        // in.
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            // No packet is taken here, because the bitrate management hands them out below.
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) write();
            }
        }
        if (!count) break;
    }
    while (ogg_stream_flush(&stream, &page)) write();
    // Block before state, and info last, since the state still refers to it.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    // A stream that failed to open or to write stays failed, so one question at the end covers the
    // earlier steps too.
    if (!file) throw std::runtime_error("cannot write " + i_Path);
}

// The size must be a power of two. The result is not divided by the size, so its values grow with
// it.
void Transform(std::vector<std::complex<float>>& x) { // Fourier, in place
    size_t n = x.size();
    // Puts the values in the order of their mirrored bits, with j counting along as the mirror of
    // i. For eight values, 1 (001) changes places with 4 (100), and 2 (010) stays.
    for (size_t i = 1, j = 0; i < n; ++i) {
        size_t bit = n >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        // The condition also finishes the step of j. Swapping only when i is smaller keeps a pair
        // from being swapped back.
        if (i < (j ^= bit)) std::swap(x[i], x[j]);
    }
    // Joins neighbouring transforms of length half into ones of twice the length, until one is
    // left.
    for (size_t half = 1; half < n; half *= 2)
        for (size_t k = 0; k < half; ++k) {
            auto turn = std::polar(1.f, -float(M_PI) * float(k) / float(half));
            for (size_t i = k; i < n; i += 2 * half) {
                auto odd = x[i + half] * turn;
                x[i + half] = x[i] - odd;
                x[i] += odd;
            }
        }
}

// Each column shows the 4096 samples, about 93 ms, around its moment; each row shows a band of
// pitch, spaced evenly to the ear.
void DrawPicture(const Wave& i_Wave, const std::string& i_Path) {
    // c_Size has to remain a power of two for Transform.
    constexpr int c_Width = 700, c_Height = 300, c_Size = 4096;
    std::vector<uint8_t> pixels(size_t(c_Width * c_Height) * 3);
    std::vector<std::complex<float>> part(c_Size);
    for (int x = 0; x < c_Width; ++x) {
        auto middle = int64_t(double(i_Wave.size()) * x / c_Width);
        for (int i = 0; i < c_Size; ++i) {
            // The first and last columns reach beyond the wave; what lies outside counts as
            // silence.
            int64_t at = middle + i - c_Size / 2;
            // Fades the piece to zero at its edges, since a hard cut would smear every tone over
            // the whole column.
            float window = 0.5f - 0.5f * std::cos(float(c_Turn) * float(i) / c_Size);
            part[size_t(i)] = at >= 0 && at < int64_t(i_Wave.size()) ? i_Wave[size_t(at)] * window : 0;
        }
        Transform(part);
        for (int y = 0; y < c_Height; ++y) {
            double f = 30 * std::pow(500, double(y) / c_Height), g = 30 * std::pow(500, double(y + 1) / c_Height);
            // One step of the transform is about 10.8 Hz. The lowest row spans 30 to 30.6 Hz,
            // which is step 2 at both ends, so at least one step is forced; the top, 15 kHz, is
            // step 1393 of the 2048 that are usable.
            auto from = size_t(f * c_Size / c_Rate), to = std::max(size_t(g * c_Size / c_Rate), from + 1);
            float loud = 0;
            // The loudest step counts, not the mean, so a thin tone stays visible in the wide
            // upper rows.
            for (size_t k = from; k < to; ++k) loud = std::max(loud, std::abs(part[k]));
            // A value of 400 or more is brightest and 75 dB below it is darkest; the tiny addend
            // keeps the logarithm of silence finite.
            double shade = std::clamp((20 * std::log10(double(loud) / 400 + 1e-9) + 75) / 75, 0.0, 1.0);
            // Row 0 of the image is at the top, so low pitches go to the last rows.
            uint8_t* pixel = &pixels[size_t((c_Height - 1 - y) * c_Width + x) * 3];
            pixel[0] = uint8_t(255 * std::min(1.0, shade * 1.6));
            pixel[1] = uint8_t(255 * shade * shade);
            pixel[2] = uint8_t(90 * (1 - shade) + 160 * std::pow(shade, 6));
        }
    }
    stbi_write_png(i_Path.c_str(), c_Width, c_Height, 3, pixels.data(), c_Width * 3);
}

int Look(const std::string& i_Path) {
    std::ifstream file(i_Path, std::ios::binary);
    std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(file), {}};
    auto clip = engine::AudioClip::Decode(bytes);
    if (!clip) {
        std::fprintf(stderr, "%s is no sound that can be read\n", i_Path.c_str());
        return 1;
    }
    Wave left;
    // The samples of the channels alternate, so a step of one whole group keeps the first channel;
    // the division brings 16-bit values to the range from -1 to 1.
    for (size_t i = 0; i < clip->samples().size(); i += size_t(clip->channels()))
        left.push_back(float(clip->samples()[i]) / 32768);
    DrawPicture(left, i_Path + ".png");
    return 0;
}

} // namespace

int main(int argc, char** argv) {
    std::string folder = "content/sounds", only, pictures;
    for (int i = 1; i < argc; ++i) {
        // Drawing a recording ends the program here, before any folder is made or recipe run.
        if (!std::strcmp(argv[i], "--look") && i + 1 < argc) return Look(argv[i + 1]);
        if (!std::strcmp(argv[i], "--only") && i + 1 < argc)
            only = argv[++i];
        else if (!std::strcmp(argv[i], "--pictures") && i + 1 < argc)
            pictures = argv[++i];
        else
            folder = argv[i];
    }
    std::filesystem::create_directories(folder);
    if (!pictures.empty()) std::filesystem::create_directories(pictures);
    Recipes recipes;
    AddEngines(recipes);
    AddWeapons(recipes);
    AddWorld(recipes);
    AddInterface(recipes);
    AddMusic(recipes);
    for (const auto& [name, make] : recipes) {
        // Any part of a name will do: "ui_taken" makes three sounds. Without --only the text is
        // empty, which is found in every name.
        if (std::string(name).find(only) == std::string::npos) continue;
        Sound sound = make();
        // Measured on the left channel alone, as the picture is.
        double sum = 0, peak = 0;
        for (float sample : sound.left) {
            sum += double(sample) * sample;
            peak = std::max(peak, double(std::fabs(sample)));
        }
        std::printf("%-20s %5.2f s  loudness %5.1f dB  peak %5.1f dB\n", name, double(sound.left.size()) / c_Rate,
                    10 * std::log10(sum / double(sound.left.size()) + 1e-12), 20 * std::log10(peak + 1e-9));
        WriteOgg(sound, folder + "/" + name + ".ogg");
        if (!pictures.empty()) DrawPicture(sound.left, pictures + "/" + name + ".png");
    }
}
