/*
 * Owns the program's one window and its GL context, on a display or off-screen where there is
 * none. Open tries the display first and falls back to off-screen; Close hides the window, and the
 * next Open shows it again. Size, settings and listeners are kept in one WindowState that outlasts
 * both. PollEvents takes in the system's events, notes a new size and passes events on, and
 * Present shows the picture and holds the pace.
 */
#include "engine/render/window.h"

#include "engine/objects/loop.h"
#include "engine/render/gl.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <stb_image_write.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>
#include <vector>

namespace engine {

namespace {
struct WindowState {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool bOpen = false;
    int width = 1920, height = 1080; // in pixels
    WindowSettings settings;         // its size is in the system's points, beside full screen
    bool bOffscreen = false;
    Rect safeArea;
    Event<const SDL_Event&> onSystemEvent;
    Event<> onResized;
};
// Made at the first call and never destroyed, so it outlives whatever still asks for the window at
// the end.
WindowState& TheWindow() {
    static auto* state = new WindowState;
    return *state;
}

bool TryOpen(const WindowSettings& i_Settings) {
    WindowState& state = TheWindow();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // SDL reads these when it creates the window, so they have to come before it.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (i_Settings.bFullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_Rect room{0, 0, i_Settings.width, i_Settings.height}; // a small display has less
    // If the display doesn't tell its bounds, the size asked for is taken; on one with 1366 by 728
    // to spare a window of 1920 by 1080 opens with just that.
    if (!state.bOffscreen && SDL_GetDisplayUsableBounds(0, &room) != 0)
        room = {0, 0, i_Settings.width, i_Settings.height};
    state.window = SDL_CreateWindow(i_Settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                    std::min(i_Settings.width, room.w), std::min(i_Settings.height, room.h), flags);
    state.context = state.window ? SDL_GL_CreateContext(state.window) : nullptr;
    if (state.context) return true;
    // All is taken back, or the second try in Open would still run on the first video driver.
    if (state.window) SDL_DestroyWindow(state.window);
    state.window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}
void NoteSize() {
    WindowState& state = TheWindow();
    SDL_GL_GetDrawableSize(state.window, &state.width, &state.height);
    // In full screen the old size is kept, so AsItIs still knows how large the window was.
    if (!Window::IsFullScreen()) SDL_GetWindowSize(state.window, &state.settings.width, &state.settings.height);
}
} // namespace

bool Window::Open(const WindowSettings& i_Settings) {
    WindowState& state = TheWindow();
    // A second Open changes nothing, whatever its settings are. The flag is already set from here
    // on, as NoteSize asks IsFullScreen, which needs it.
    if (std::exchange(state.bOpen, true)) return true;
    state.settings = i_Settings;
    if (state.window) { // closed before
        if (!state.bOffscreen) SDL_ShowWindow(state.window);
        SetSize(i_Settings.width, i_Settings.height);
        return true;
    }
    bool bDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    state.bOffscreen = i_Settings.bOffscreen || !bDisplay;
    // Must be settled before TryOpen, as SDL picks its driver when video starts.
    if (state.bOffscreen) setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Picture::PrepareAhead();
    if (!TryOpen(i_Settings)) {
        // Kept now, since the second try may replace the error, and the first one says why the
        // display gave no picture.
        std::string why = SDL_GetError();
        if (!state.bOffscreen) {
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
            state.bOffscreen = true;
        }
        if (!TryOpen(i_Settings)) {
            Log::Warning("No picture can be drawn here: {}", why);
            state.bOpen = false;
            return false;
        }
    }
    NoteSize();
    // Off-screen nobody sees a picture tear, so nothing waits there.
    SDL_GL_SetSwapInterval(state.bOffscreen ? 0 : 1);
    if (gl::HasReversedDepth()) glClipControl(GL_LOWER_LEFT, GL_ZERO_TO_ONE);
    Log::Info("Drawing {} x {} with {}", state.width, state.height,
              reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
    return true;
}

void Window::Close() {
    WindowState& state = TheWindow();
    // It is only hidden. Shaders, textures and buffers live as long as its context: the next window would be black without.
    if (std::exchange(state.bOpen, false) && !state.bOffscreen) SDL_HideWindow(state.window);
}

bool Window::IsOpen() {
    return TheWindow().bOpen;
}
bool Window::DrawsInSoftware() {
    // Without a context glGetString gives null, which no string_view can be made from.
    if (!IsOpen() || !gl::IsReady()) return false;
    const std::string_view driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return driver.find("llvmpipe") != driver.npos || driver.find("softpipe") != driver.npos ||
           driver.find("Software") != driver.npos;
}
bool Window::IsOffscreen() {
    return TheWindow().bOffscreen;
}
int Window::width() {
    return TheWindow().width;
}
int Window::height() {
    return TheWindow().height;
}
Rect Window::safeArea() {
    const WindowState& state = TheWindow();
    // A width of 0 stands for the whole window, so SetSafeArea can also take an area back.
    return state.safeArea.width > 0 ? state.safeArea : Rect{0, 0, float(state.width), float(state.height)};
}
void Window::SetSafeArea(const Rect& i_Area) {
    TheWindow().safeArea = i_Area;
    TheWindow().onResized.Raise();
}

void Window::SetSize(int i_Width, int i_Height) {
    WindowState& state = TheWindow();
    if (i_Width == state.width && i_Height == state.height) return;
    if (state.window) SDL_SetWindowSize(state.window, i_Width, i_Height);
    state.width = i_Width;
    state.height = i_Height;
    if (state.window && !state.bOffscreen) SDL_GL_GetDrawableSize(state.window, &state.width, &state.height);
    state.onResized.Raise();
}

void Window::SetFullScreen(bool i_bFull) {
    if (!IsOpen() || IsOffscreen() || i_bFull == IsFullScreen()) return;
    // The new size comes as an event, which PollEvents hands to NoteSize.
    SDL_SetWindowFullscreen(TheWindow().window, i_bFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
bool Window::IsFullScreen() {
    return IsOpen() && (SDL_GetWindowFlags(TheWindow().window) & SDL_WINDOW_FULLSCREEN_DESKTOP) != 0;
}
WindowSettings Window::AsItIs() {
    WindowSettings settings = TheWindow().settings;
    settings.bFullScreen = IsFullScreen();
    return settings;
}

static bool IsFullScreenKey(const SDL_Event& e) {
    return e.type == SDL_KEYDOWN && e.key.keysym.sym == SDLK_RETURN && (e.key.keysym.mod & KMOD_ALT) != 0;
}
void Window::PollEvents() {
    WindowState& state = TheWindow();
    if (!SDL_WasInit(SDL_INIT_EVENTS)) return; // also without a picture somebody may want an end
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) Loop::RequestQuit();
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            // Listeners may ask for width and height, so these are noted before they hear of it.
            NoteSize();
            state.onResized.Raise();
        }
        if (IsFullScreenKey(event)) { // the key is for no button
            // A key held down repeats, which would switch to and fro.
            if (!event.key.repeat) SetFullScreen(!IsFullScreen());
            continue;
        }
        state.onSystemEvent.Raise(event);
    }
}
// The driver waits for the screen only while there is something to see: a minimised window would draw as fast as it can,
// and heat the machine.
static void KeepPace() {
    static double s_Next = 0;
    // A little faster than asked, so that a screen of the same rate decides by itself.
    const double frame = 0.95 / std::max(1, Clock::targetFrameRate);
    // After a stall it starts at most one frame behind, instead of rushing through the ones it
    // missed. At 60 a second a frame is 15.8 ms.
    s_Next = std::max(s_Next + frame, Clock::realtime() - frame);
    if (double early = s_Next - Clock::realtime(); early > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(early));
}
// While something loads there is no limit, and a screen that is waited for would be one.
static void WaitForScreen(bool i_bWait) {
    // True to match the interval of 1 that Open sets on a display; SDL is then called for a change
    // only.
    static bool s_bWaits = true;
    if (std::exchange(s_bWaits, i_bWait) != i_bWait) SDL_GL_SetSwapInterval(i_bWait);
}
void Window::Present() {
    if (!IsOpen()) return;
    // The interval must be set before the swap it is for. A rate of 0 or less means no limit.
    if (!IsOffscreen()) WaitForScreen(Clock::targetFrameRate > 0);
    SDL_GL_SwapWindow(TheWindow().window);
    if (!IsOffscreen() && Clock::targetFrameRate > 0) KeepPace();
}
EventPort<const SDL_Event&>& Window::onSystemEvent() {
    return TheWindow().onSystemEvent.port();
}
EventPort<>& Window::onResized() {
    return TheWindow().onResized.port();
}
static bool s_bMouseCaptured = false;
bool Window::IsMouseCaptured() {
    return s_bMouseCaptured;
}
void Window::CaptureMouse(bool i_bCapture) {
    s_bMouseCaptured = i_bCapture;
    if (IsOpen()) SDL_SetRelativeMouseMode(i_bCapture ? SDL_TRUE : SDL_FALSE);
}

bool Window::Ask(const std::string& i_Title, const std::string& i_Text, const std::string& i_Yes,
                 const std::string& i_No) {
    // Where nobody can answer it counts as a no.
    if (!IsOpen() || IsOffscreen()) return false;
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, i_No.c_str()},
                                                {0, 1, i_Yes.c_str()}};
    const SDL_MessageBoxData box{SDL_MESSAGEBOX_WARNING, nullptr, i_Title.c_str(), i_Text.c_str(), 2, buttons, nullptr};
    int answer = 0;
    // Escape gives 0 and a failed box no answer, and both are a no.
    return SDL_ShowMessageBox(&box, &answer) == 0 && answer == 1;
}

void Window::Tell(const std::string& i_Title, const std::string& i_Text) {
    if (IsOpen() && !IsOffscreen())
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, i_Title.c_str(), i_Text.c_str(), nullptr);
}

std::vector<uint8_t> Window::ReadPicture() {
    if (!IsOpen()) return {};
    std::vector<uint8_t> pixels(size_t(width()) * size_t(height()) * 3);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // Rows are packed without a gap. At 1366 pixels a row has 4098 bytes, and the usual alignment
    // to 4 would make it 4100 and write past the end.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width(), height(), GL_RGB, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}
bool Window::SavePicture(const std::string& i_Path) {
    if (!IsOpen()) return false;
    int w = width(), h = height();
    const std::vector<uint8_t> pixels = ReadPicture();
    std::vector<uint8_t> rows(pixels.size());
    // GL gives the lowest row first and a PNG starts at the top, so the row y comes from h - 1 -
    // y.
    for (int y = 0; y < h; ++y)
        std::copy_n(&pixels[size_t(h - 1 - y) * size_t(w) * 3], size_t(w) * 3, &rows[size_t(y) * size_t(w) * 3]);
    std::error_code error;
    // A folder that can't be made shows as a failed write below.
    if (auto parent = std::filesystem::path(i_Path).parent_path(); !parent.empty())
        std::filesystem::create_directories(parent, error);
    stbi_write_png_compression_level = 5;
    stbi_write_force_png_filter = 2; // quick: pictures are for looking at
    return stbi_write_png(i_Path.c_str(), w, h, 3, rows.data(), w * 3) != 0;
}

} // namespace engine
