// How the game is drawn, at the edge of every page: whoever changes the quality sees at once what it does and costs.
#include "engine/objects/scene_object.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"
#include "engine/ui/debug_gui.h"
#include "game/app/quality.h"
#include "game/menu/settings/developer/developer_screen.h"

#include <fmt/format.h>

namespace game {

// Exists to be switched on and off by the row below. While enabled it gathers the frame time on
// each update and draws in the GUI pass.
class GraphicsData : public ZoSingleton<GraphicsData> {
protected:
    void OnEnabled() override {
        DebugGui::Connect();
        // The switch belongs to DebugGui as a whole and not to this object, so it has to be taken
        // back in OnDisabled.
        DebugGui::bShown = true;
    }
    void OnDisabled() override { DebugGui::bShown = false; }
    void OnUpdate() override { // a single frame says little
        constexpr float c_Weight = 0.1f;
        // Each frame moves the mean a tenth of the way: from 0.020 s, a frame of 0.030 s leads to
        // 0.021 s. It begins at 0, so the rate reads too high for the first frames. Unscaled time
        // keeps it right when game time is slowed or stopped.
        m_FrameTime += (Clock::unscaledDeltaTime - m_FrameTime) * c_Weight;
    }
    void OnGuiPass() override {
        constexpr int c_Width = 250, c_Line = 26;
        const Quality* quality = QualityController::qualityMain();
        // Leaving here, before BeginArea, keeps each beginning paired with its end.
        if (!quality) return;
        auto tell = [](const std::string& i_Line) { DebugGui::Label(i_Line, c_Width, c_Line); };
        // Measured from the safe area, so that no cutout covers the text: with x 40 and width 2000
        // the right edge is 2040, and the area begins at 1790.
        const float right = Window::safeArea().x + Window::safeArea().width;
        const float free = float(Window::height()) * 0.42f; // pages have little there
        // There is room for four lines of 26, 104 in height. Whoever adds a fifth must raise the
        // factor.
        DebugGui::BeginArea({right - c_Width, free, float(c_Width), 4 * c_Line});
        if (quality->currentQualityLevel()) tell(quality->currentQualityLevel()->name());
        tell(fmt::format("{} x {}, drawn at {:.0f} %", Window::width(), Window::height(), Picture::renderScale * 100));
        tell(fmt::format("Depth of field: {}", quality->appliedDepthOfField() ? "on" : "off"));
        // The lower bound prevents a division by zero and caps the display at 1000 frames; 0.02 s
        // gives 50.
        tell(fmt::format("{:.0f} / {} frames a second", 1 / std::max(m_FrameTime, 0.001f), Clock::targetFrameRate));
        DebugGui::EndArea();
    }

private:
    float m_FrameTime = 0; // s
};

static bool IsShown() {
    // An object that doesn't exist yet counts as off.
    return GraphicsData::existing() && GraphicsData::existing()->enabled();
}
static const SettingsRow s_Row("developer_files",
                               {.name = "Graphics at the edge",
                                .entries = &SettingsRow::OffAndOn,
                                .selected = [] { return std::string(IsShown() ? "1" : "0"); },
                                .choose =
                                    [](const std::string& i_Id) {
                                        // Here instance() is used and not existing(), as switching
                                        // on has to work the first time, too.
                                        if (GraphicsData* data = GraphicsData::instance())
                                            data->SetEnabled(i_Id == "1");
                                    }},
                               8);

} // namespace game

template struct engine::Class<game::GraphicsData>;
