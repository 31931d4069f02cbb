/*
 * Carries the window's size and full-screen state from one run to the next in a small JSON file:
 * Restore reads it before the window opens, and Keep writes it while the window is still there to
 * be asked.
 */
#include "apps/client/kept_window.h"

#include "engine/files/files.h"
#include "engine/json/json.h"
#include "engine/services/device.h"

using namespace engine;

KeptWindow::KeptWindow() {
    if (!Device::HasCommandLine("--size")) m_File = Files::Join(Files::persistentData(), "window.json");
}
void KeptWindow::Restore(WindowSettings& io_Settings) const {
    constexpr int c_Smallest = 320, c_Largest = 16384;
    std::string text;
    Json kept;
    if (m_File.empty() || !Files::Read(m_File, text) || !Json::TryParse(text, kept)) return;
    const int width = kept["width"].AsInt(), height = kept["height"].AsInt();
    // A size out of range is dropped as a pair: 200x900 leaves both settings alone, since 200 is
    // below 320. The full-screen state is taken over all the same.
    if (std::min(width, height) >= c_Smallest && std::max(width, height) <= c_Largest) {
        io_Settings.width = width;
        io_Settings.height = height;
    }
    io_Settings.bFullScreen = kept["fullScreen"].AsBool();
}
void KeptWindow::WatchFullScreen() {
    m_bFullScreen = Window::IsFullScreen();
    Window::onResized().Subscribe(this, [this] {
        if (std::exchange(m_bFullScreen, Window::IsFullScreen()) != m_bFullScreen) Keep();
    });
}
void KeptWindow::Keep() {
    if (m_File.empty() || !Window::IsOpen() || Window::IsOffscreen()) return;
    const WindowSettings now = Window::AsItIs();
    Files::Write(m_File,
                 Json::Object({{"width", now.width}, {"height", now.height}, {"fullScreen", now.bFullScreen}}).Write());
}
