/*
 * Draws a test scene into a texture, times the pictures and sets the quality level from the
 * result. Start opens the loading page and loads the scene; there OnStart runs the routine, which
 * measures the lowest level first, and the highest too if the lowest was fluent. The pure
 * functions turn times into a frame rate and the rate into a level. Whatever comes of it, the
 * routine ends by loading the menu.
 */
#include "game/startup/benchmark.h"

#include "engine/objects/fields.h"
#include "engine/objects/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "framework/core/tags.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/page_manager.h"
#include "game/app/quality.h"
#include "game/common/game_definitions.h"
#include "game/startup/loading_pages.h"

#include <algorithm>
#include <numeric>

namespace game {

static constexpr int c_Bearable = 29, c_Fluent = 59; // pictures a second

void Benchmark::Visit(Fields& v) {
    v("camera", m_RenderCamera);
    v("renderSteps", m_RenderSteps);
}

bool Benchmark::IsNeeded() {
    const Quality* quality = QualityController::qualityMain();
    return quality && !quality->hasQualityBeenChanged() && Window::IsOpen() && !Window::IsOffscreen();
}
void Benchmark::Start() {
    framework::ZoNGUIFunctionLibrary::OpenPage(framework::ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(
        framework::ZoName(LoadingPages::c_Login)));
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Benchmark));
}

int Benchmark::ComputeFrameRate(std::vector<double> i_Seconds) {
    std::sort(i_Seconds.begin(), i_Seconds.end());
    // Cuts 5% off each end, rounded down: 20 times lose one at each end, 19 lose none. The sort
    // above makes the ends the extremes.
    const auto outliers = std::ptrdiff_t(float(i_Seconds.size()) * 0.05f); // at each end
    const double sum = std::accumulate(i_Seconds.begin() + outliers, i_Seconds.end() - outliers, 0.0);
    // Pictures divided by seconds, rounded down. The check of the sum also covers an empty list,
    // which gives 0.
    return sum > 0 ? int(double(std::ptrdiff_t(i_Seconds.size()) - 2 * outliers) / sum) : 0;
}
int Benchmark::ChooseLevel(int i_FrameRate, int i_Megabytes) {
    if (i_FrameRate < 1) return -1;
    // Either a low rate or little memory is enough for the lowest level: 200 pictures a second
    // with 3200 MB still give 0. The highest needs both, so 59 with 4224 MB gives 1.
    if (i_FrameRate < c_Bearable || i_Megabytes < 3201) return 0;
    return i_FrameRate >= c_Fluent && i_Megabytes > 4224 ? 2 : 1;
}
// From now on it counts as chosen. What a level says of resolution, frames and distance goes with it.
void Benchmark::AdjustQuality(Quality& io_Quality, int i_Level, bool i_bFewLines) {
    // The level must be set first, because the overrides below copy their values from the level
    // that is then current.
    io_Quality.SetQualityLevelByIndex(i_Level);
    const QualityLevel* level = io_Quality.currentQualityLevel();
    if (!level) return;
    io_Quality.SetFullResolutionOverride(true, level->fullResolution);
    io_Quality.SetFrameRateModeOverride(true, level->frameRateMode);
    io_Quality.SetDepthOfFieldOverride(true, level->depthOfField);
    io_Quality.SetFewLines(i_bFewLines);
    io_Quality.ApplyAll(true, true);
}

Benchmark::Benchmark() = default;
Benchmark::~Benchmark() = default;
void Benchmark::OnStart() {
    StartRoutine(Run());
}
double Benchmark::RenderStep() {
    const double begin = Clock::realtime();
    Picture::Draw(*m_RenderCamera);
    // Waiting for the picture brings the drawing itself into the time, not just the handing over
    // of the work.
    m_Picture->Wait();
    return Clock::realtime() - begin;
}
// The result is written through a reference when the routine ends, so the caller's variable must
// live until then; Run awaits each call.
Routine Benchmark::Measure(int i_Level, double i_Seconds, int& o_FrameRate) {
    Quality& quality = *QualityController::qualityMain();
    quality.SetQualityLevelByIndex(i_Level);
    quality.ApplyAll(false, false);
    // The limit is set before the first, untimed step, so that this step uses up the allowance
    // too.
    const double end = Clock::realtime() + i_Seconds;
    RenderStep(); // compiles and loads, which may take all of the time on a slow machine
    co_await NextFrame{};
    constexpr size_t c_Fewest = 3;
    std::vector<double> times;
    // Stops at m_RenderSteps pictures or when the time is up, but takes three first if the step
    // count allows. If the warm-up ate all the time, the rate still rests on three pictures.
    while (int(times.size()) < m_RenderSteps && (times.size() < c_Fewest || Clock::realtime() < end)) {
        times.push_back(RenderStep());
        co_await NextFrame{}; // the loading page goes on moving
    }
    o_FrameRate = ComputeFrameRate(std::move(times));
}
Routine Benchmark::Run() {
    if (auto* page = framework::ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(
            framework::ZoName(LoadingPages::c_Login)))
        page->SetInfo(framework::QLocalization::Get("loading_benchmark"));
    co_await NextFrame{};
    Quality* quality = QualityController::qualityMain();
    if (quality && m_RenderCamera && Window::IsOpen()) {
        const double begin = Clock::realtime();
        m_Picture = std::make_unique<RenderTexture>(Window::width(), Window::height());
        m_RenderCamera->target = m_Picture.get();
        // Kept because measuring changes the level; it is needed again if no result comes out.
        const int before = quality->qualityLevelIndex();
        int least = 0, best = 0;
        co_await Measure(0, 0.6, least);
        if (least >= c_Fluent) co_await Measure(quality->numQualityLevels() - 1, 0.8, best);
        // Without a rate from the highest level, anything from 1 up becomes 1. So 45 at the lowest
        // gives 1, hence level 0, while 0 stays 0 and gives -1.
        const int frameRate = best > 0 ? best : std::min(least, 1); // who struggles with the lowest stays there
        const int level = ChooseLevel(frameRate, Device::memoryMegabytes());
        if (level >= 0) {
            // Fewer lines are asked for when even the lowest level stayed under 29.
            AdjustQuality(*quality, level, least < c_Bearable);
            s_MeasuredLevel = level;
        } else { // too slow to tell: the first guess stays, and the next start measures again
            quality->SetQualityLevelByIndex(before);
            quality->ApplyAll(false, false);
        }
        Log::Info("Measured FPS: {} at the lowest quality, {} at the best, in {} ms: quality {}", least, best,
                  int((Clock::realtime() - begin) * 1000), quality->qualityLevelIndex());
    }
    // Outside the condition: the menu must come even if there was nothing to measure with.
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Menu));
}

} // namespace game

template struct engine::Class<game::Benchmark>;
