// A frame of 2,000 widgets that nobody touches, and one in which 200 labels show another number; each beside a plain loop
// over flat records that does the same work. Then what a player does: opens a screen, and flies with ten pages open.
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/pane.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/page_manager.h"
#include "framework/ui/screens/ui_manager.h"

#include <benchmark/benchmark.h>

#include <string>

using namespace engine;

namespace {

// Measures frames of an interface at rest, with changing labels, with a screen that opens and
// closes, and with ten open pages. In each case the scene is built first, and a timed round then
// runs one or more frames of the loop and builds the panes itself, so that the cost of geometry is
// included. The plain counterparts keep the same number of records or labels in flat vectors and
// leave out objects, layout and drawing order.
constexpr int c_Widgets = 2000, c_Busy = 200;

struct Screen : TestWorld { // rows of an image and a label, ten in a group
    Pane* pane;
    std::vector<TextLabel*> labels;
    Screen() {
        auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
        pane = SceneObject::Make("Pane", &stage->object())->AddComponent<Pane>();
        SceneObject* group = nullptr;
        // A thousand rows of two make the 2,000 widgets, in a hundred groups of ten rows.
        for (int i = 0; i < c_Widgets / 2; ++i) {
            if (i % 10 == 0) {
                group = SceneObject::Make("Group", &pane->object());
                // Groups stand in four columns and 25 lines. Row 50 opens a group at x 400, y 40,
                // because 50 % 40 is 10 and 50 / 40 is 1.
                group->AddComponent<Frame>()->transform().SetLocalPosition({float(i % 40) * 40, float(i / 40) * 40, 0});
            }
            auto* image = SceneObject::Make("Back", group)->AddComponent<AtlasImage>();
            image->SetShape("round 8");
            image->SetType(UIBasicSprite::Type::Sliced);
            labels.push_back(SceneObject::Make("Label", group)->AddComponent<TextLabel>());
            labels.back()->SetDepth(1);
            labels.back()->SetText("1000 m");
        }
        // The first frames build everything from nothing. They are run here so that the benchmarks
        // start from a settled screen.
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
        // Only the first 200 of the 1,000 labels change. The number stays between 1000 and 1999,
        // so the text keeps six characters, and it differs from the last frame each time: label 0
        // shows "1001 m", then "1002 m".
        for (int i = 0; i < c_Busy; ++i)
            screen.labels[size_t(i)]->SetText(std::to_string(1000 + (frame + i) % 1000) + " m");
        screen.RunFrame();
    }
}
BENCHMARK(Busy)->Name("ui, 200 of them change")->Unit(benchmark::kMicrosecond);

// The least a widget must remember to know whether it has to be drawn again: a flag, and the place
// and alpha of now beside those last seen.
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
        // Nothing differs here, so all three tests are made for each record; the first that held
        // would cut the others short.
        for (const PlainWidget& w : widgets) changed += w.bChanged || w.place != w.seenPlace || w.alpha != w.seenAlpha;
        benchmark::DoNotOptimize(changed);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(PlainStill)->Name("ui, still, plain loop")->Unit(benchmark::kMicrosecond);

void PlainBusy(benchmark::State& state) {
    std::vector<PlainWidget> widgets(c_Busy);
    // Room for eight glyphs a label with four corners each, 6,400 vertices. Six characters fill
    // 4,800 of them. A text longer than eight characters in every label would write past the end,
    // as nothing checks the index.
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
                // The y axis points up: the glyph's top is its upper edge, and the lower edge is
                // found by subtracting the height. The corners follow as lower left, upper left,
                // upper right and lower right.
                float x = pen + glyph.left, y = glyph.top, x1 = x + glyph.width, y1 = y - glyph.height;
                const Vector4& uv = glyph.uv;
                vertices[at++] = {w.position + Vector3(x, y1), {uv.x, uv.y}, Color32(255, 255, 255, 255)};
                vertices[at++] = {w.position + Vector3(x, y), {uv.x, uv.w}, Color32(255, 255, 255, 255)};
                vertices[at++] = {w.position + Vector3(x1, y), {uv.z, uv.w}, Color32(255, 255, 255, 255)};
                vertices[at++] = {w.position + Vector3(x1, y1), {uv.z, uv.y}, Color32(255, 255, 255, 255)};
                // The advance is given for a font size of 1, so it is multiplied by 28, the size
                // of the page from which the glyphs come.
                pen += font.Advance(char32_t(c)) * 28;
            }
        }
        benchmark::DoNotOptimize(vertices.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(PlainBusy)->Name("ui, 200 change, plain loop")->Unit(benchmark::kMicrosecond);

// --- screens and pages ---

struct BenchContent : framework::UIContent {};
// Adds nothing to its base. It exists so that the template text and GetComponent can name a
// concrete page.
struct BenchPage : framework::ZoNGUIPage {};

// Rows are stacked downwards, 10 apart from y 500: a hundred of them end at -490. The result is
// only text, which the caller puts inside an object of its own template.
std::string Rows(int i_Count) { // three widgets each
    std::string rows;
    for (int i = 0; i < i_Count; ++i)
        rows += "<object name=\"Row\" template=\"ui/list_row\"><Transform position=\"0 " +
                std::to_string(500 - i * 10) + " 0\"/></object>";
    return rows;
}
// Builds each pane that exists, because these benchmarks have panes inside their templates and
// hold no pointer to them.
void BuildPanes() {
    for (Pane* pane : Pane::all()) pane->BuildNow();
}

void OpenScreen(benchmark::State& state) {
    TestWorld world;
    framework::UIManagerSettings settings;
    framework::UIManager::InitializeMain(&settings);
    auto made =
        ReadTemplate("<object name=\"Screen\" layer=\"UI\"><Pane/><BenchContent/>" + Rows(100) + "</object>", "bench");
    framework::UIContent* screen = framework::UIManager::instance()->LoadContent(&made->root());
    for (auto _ : state) {
        // A round pays for both directions, each with a frame and a build, and leaves the screen
        // hidden, so the next one starts from the same state.
        screen->ShowImmediate();
        Loop::Frame();
        BuildPanes();
        screen->HideImmediate();
        Loop::Frame();
        BuildPanes();
    }
}
BENCHMARK(OpenScreen)->Name("ui, open and close a screen of 300 widgets")->Unit(benchmark::kMicrosecond);

void TenPages(benchmark::State& state) {
    TestWorld world;
    auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
    framework::ZoNGUIPageManager::InitializeMain();
    auto made = ReadTemplate("<object name=\"Page\" layer=\"UI\"><Pane/><BenchPage/><object name=\"Root\">" + Rows(10) +
                                 "</object></object>",
                             "bench");
    std::vector<TextLabel*> labels; // two of each page
    for (int i = 0; i < 10; ++i) {
        auto* page = framework::ZoNGUIFunctionLibrary::InstantiatePage(made->root().GetComponent<BenchPage>());
        page->transform().SetParent(&stage->transform(), false);
        page->OpenImmediate();
        auto all = page->GetComponentsInChildren<TextLabel>();
        // Takes the first two labels of each page, 20 in all. A page must have at least two, or
        // the range would run past the end of the list.
        labels.insert(labels.end(), all.begin(), all.begin() + 2);
    }
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // The index is added to the frame, so the labels show different numbers, and each of them
        // changes in every frame.
        for (size_t i = 0; i < labels.size(); ++i)
            labels[i]->SetText(std::to_string(1000 + (size_t(frame) + i) % 1000) + " m");
        Loop::Frame();
        BuildPanes();
    }
}
BENCHMARK(TenPages)->Name("ui, 10 open pages, 20 labels change")->Unit(benchmark::kMicrosecond);

} // namespace

// The templates name these types only in text, so the compiler sees no use in it. Explicit
// instantiation generates the members of engine::Class for them all the same. It stands outside
// the unnamed namespace because C++ allows it only in a namespace that encloses the template.
template struct engine::Class<BenchContent>;
template struct engine::Class<BenchPage>;
