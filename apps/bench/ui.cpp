// A frame of 2,000 widgets that nobody touches, and one in which 200 labels show another number; each beside a plain loop
// over flat records that does the same work.
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/pane.h"
#include "engine/ui/stage.h"

#include <benchmark/benchmark.h>

#include <string>

using namespace engine;

namespace {

constexpr int c_Widgets = 2000, c_Busy = 200;

struct Screen : TestWorld { // rows of an image and a label, ten in a group
    Pane* pane;
    std::vector<TextLabel*> labels;
    Screen() {
        auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
        pane = SceneObject::Make("Pane", &stage->object())->AddComponent<Pane>();
        SceneObject* group = nullptr;
        for (int i = 0; i < c_Widgets / 2; ++i) {
            if (i % 10 == 0) {
                group = SceneObject::Make("Group", &pane->object());
                group->AddComponent<Frame>()->transform().SetLocalPosition({float(i % 40) * 40, float(i / 40) * 40, 0});
            }
            auto* image = SceneObject::Make("Back", group)->AddComponent<AtlasImage>();
            image->SetShape("round 8");
            image->SetType(UIBasicSprite::Type::Sliced);
            labels.push_back(SceneObject::Make("Label", group)->AddComponent<TextLabel>());
            labels.back()->SetDepth(1);
            labels.back()->SetText("1000 m");
        }
        for (int i = 0; i < 3; ++i) RunFrame();
    }
    void RunFrame() {
        Loop::Frame();
        pane->BuildNow();
    }
};

void Still(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) screen.RunFrame();
}
BENCHMARK(Still)->Name("ui, 2000 still widgets")->Unit(benchmark::kMicrosecond);

void Busy(benchmark::State& state) {
    Screen screen;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < c_Busy; ++i) screen.labels[size_t(i)]->SetText(std::to_string(1000 + (frame + i) % 1000) + " m");
        screen.RunFrame();
    }
}
BENCHMARK(Busy)->Name("ui, 200 of them change")->Unit(benchmark::kMicrosecond);

struct PlainWidget {
    bool bChanged = false;
    uint32_t place = 1, seenPlace = 1;
    float alpha = 1, seenAlpha = 1;
    Vector3 position;
    std::string text = "1000 m";
};
struct PlainVertex {
    Vector3 position;
    Vector2 uv;
    Color32 color;
};

void PlainStill(benchmark::State& state) {
    std::vector<PlainWidget> widgets(c_Widgets);
    for (auto _ : state) {
        int changed = 0;
        for (const PlainWidget& w : widgets) changed += w.bChanged || w.place != w.seenPlace || w.alpha != w.seenAlpha;
        benchmark::DoNotOptimize(changed);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(PlainStill)->Name("ui, still, plain loop")->Unit(benchmark::kMicrosecond);

void PlainBusy(benchmark::State& state) {
    std::vector<PlainWidget> widgets(c_Busy);
    std::vector<PlainVertex> vertices(c_Busy * 8 * 4);
    Font& font = Font::Get("text");
    Font::Page& page = font.GetPage(28);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        size_t at = 0;
        for (int i = 0; i < c_Busy; ++i) {
            PlainWidget& w = widgets[size_t(i)];
            w.text = std::to_string(1000 + (frame + i) % 1000) + " m";
            float pen = 0;
            for (char c : w.text) {
                const Glyph& glyph = page.Get(char32_t(c));
                float x = pen + glyph.left, y = glyph.top, x1 = x + glyph.width, y1 = y - glyph.height;
                const Vector4& uv = glyph.uv;
                vertices[at++] = {w.position + Vector3(x, y1), {uv.x, uv.y}, Color32(255, 255, 255, 255)};
                vertices[at++] = {w.position + Vector3(x, y), {uv.x, uv.w}, Color32(255, 255, 255, 255)};
                vertices[at++] = {w.position + Vector3(x1, y), {uv.z, uv.w}, Color32(255, 255, 255, 255)};
                vertices[at++] = {w.position + Vector3(x1, y1), {uv.z, uv.y}, Color32(255, 255, 255, 255)};
                pen += font.Advance(char32_t(c)) * 28;
            }
        }
        benchmark::DoNotOptimize(vertices.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(PlainBusy)->Name("ui, 200 change, plain loop")->Unit(benchmark::kMicrosecond);

} // namespace
