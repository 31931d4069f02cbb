/*
 * Plays scenes from apps/pictures/films and writes each as a film that can run round and round,
 * with a sheet of frames beside it. A scene is read, stepped and drawn frame by frame, its first
 * frames are blended into its last, and the best quality that fits the size limit is searched. A
 * sketch ends after the sheet.
 */
#include "apps/pictures/film_stage.h"
#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"
#include "engine/files/files.h"
#include "engine/media/film_writer.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

using namespace engine;

namespace pictures {
namespace {

constexpr int c_Width = 480, c_Height = 270;
constexpr size_t c_LargestFile = 560'000; // all of them together are a part of what players download
using Frames = std::vector<std::vector<uint8_t>>;

// The last moments run into what was seen before the first ones, so that nobody sees where the film begins again.
Frames CloseRound(const Frames& i_Frames, size_t i_Overlap) {
    // The first i_Overlap frames are left out here and come back only in the blend at the end. At
    // least twice as many frames as the overlap are needed, or the index below runs under zero.
    Frames round(i_Frames.begin() + long(i_Overlap), i_Frames.end());
    for (size_t i = 0; i < i_Overlap; ++i) {
        // The weight is out of 256: with an overlap of 8 it goes from 28 to 227, so the last frame
        // is nearly the one that came just before the first.
        const size_t part = (i + 1) * 256 / (i_Overlap + 1);
        std::vector<uint8_t>& frame = round[round.size() - i_Overlap + i];
        for (size_t p = 0; p < frame.size(); ++p)
            frame[p] = uint8_t((frame[p] * (256 - part) + i_Frames[i][p] * part) / 256);
    }
    return round;
}
std::vector<uint8_t> Encode(const Frames& i_Frames, int i_Quality) {
    FilmWriter writer({c_Width, c_Height, FilmStage::c_FramesPerSecond, i_Quality});
    for (const auto& frame : i_Frames) writer.Add(frame);
    return writer.Finish();
}
// Halves the range between a quality that is kept and one that is too large or untried, 56 at
// first, so at most 7 encodings are made. This counts on files growing with quality. Quality 0 is
// returned whatever its size.
std::vector<uint8_t> EncodeAsGoodAsFits(const Frames& i_Frames) {
    int low = 0, high = 56;
    std::vector<uint8_t> best = Encode(i_Frames, low);
    while (low + 1 < high) {
        const int middle = (low + high) / 2;
        std::vector<uint8_t> file = Encode(i_Frames, middle);
        (file.size() > c_LargestFile ? high : low) = middle;
        if (file.size() <= c_LargestFile) best = std::move(file);
    }
    std::printf("  quality %d of 63, %zu kB\n", low, best.size() / 1000);
    return best;
}
void SaveSheet(const Frames& i_Frames, int i_Every, const std::string& i_Path) {
    Sheet sheet((int(i_Frames.size()) + i_Every - 1) / i_Every, 5);
    for (size_t i = 0; i < i_Frames.size(); i += size_t(i_Every)) sheet.Add(FromAbove(i_Frames[i], c_Width, c_Height));
    sheet.Save(i_Path);
}

void RecordFilm(const std::string& i_ScenePath, const std::string& i_Path, bool i_bSketch) {
    std::string text;
    if (!Files::Read(i_ScenePath, text)) throw std::runtime_error("there is no scene " + i_ScenePath);
    // The stage keeps a reference to the scene in this template, so the template has to outlive
    // it.
    const std::unique_ptr<Template> held = ReadTemplate(text, i_ScenePath);
    const auto* scene = held->root().GetComponent<FilmScene>();
    if (!scene) throw std::runtime_error(i_ScenePath + " is no scene of a film");
    const FilmScene& film = *scene;
    FilmStage stage(film);
    constexpr int c_Overlap = 8;
    // 10 seconds make 200 frames and 8 more, which CloseRound takes away again.
    const int every = i_bSketch ? 10 : 1, count = int(film.seconds * FilmStage::c_FramesPerSecond) + c_Overlap;
    stage.Begin(-float(c_Overlap) / FilmStage::c_FramesPerSecond);
    Frames frames;
    for (int i = 0; i < count; ++i) {
        // A sketch steps through each frame too and saves only the drawing, so its sheet shows the
        // same moments as the full film's.
        stage.Step();
        if (i % every == 0) frames.push_back(stage.Draw(c_Width, c_Height, i_bSketch ? 1 : 2));
    }
    SaveSheet(frames, i_bSketch ? 1 : 10, i_Path + ".jpg");
    if (i_bSketch) return;
    const std::vector<uint8_t> file = EncodeAsGoodAsFits(CloseRound(frames, c_Overlap));
    std::ofstream(i_Path + ".ogv", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}

} // namespace

void RecordFilms(const std::string& i_Folder, const std::vector<std::string>& i_Names, bool i_bSketch) {
    std::vector<std::string> names = i_Names;
    if (names.empty())
        for (const auto& file : std::filesystem::directory_iterator("apps/pictures/films"))
            names.push_back(file.path().stem());
    std::sort(names.begin(), names.end());
    for (const std::string& name : names) {
        std::printf("%s\n", name.c_str());
        RecordFilm("apps/pictures/films/" + name + ".xml", i_Folder + "/" + name, i_bSketch);
    }
}

} // namespace pictures
