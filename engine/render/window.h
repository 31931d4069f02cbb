// The window, or the picture that stands in for one where there is no display. Everything that comes from the system
// passes here: input and the frame loop subscribe.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/event.h"

#include <cstdint>
#include <string>
#include <vector>

union SDL_Event;

namespace engine {

struct WindowSettings {
    std::string title;
    int width = 1280, height = 720;
    bool bFullScreen = false;
    bool bOffscreen = false; // draw without showing; chosen by itself when there is no display
};

class Window {
public:
    static bool Open(const WindowSettings& i_Settings); // false without any usable driver: the game runs on, undrawn
    static void Close(); // what was drawn with stays good: another one may be opened in the same process
    static bool IsOpen();
    static bool IsOffscreen();
    static bool DrawsInSoftware(); // no graphics card: each pixel costs the processor
    static int width();            // in pixels; 1920 x 1080 without a window
    static int height();
    static void SetSize(int i_Width, int i_Height); // tests and the gallery draw at several
    static void SetFullScreen(bool i_bFull);        // Alt+Return turns it over, too
    static bool IsFullScreen();
    static WindowSettings AsItIs();              // to be opened so again; the size is that beside full screen
    static Rect safeArea();                      // in pixels from the bottom left
    static void SetSafeArea(const Rect& i_Area); // empty: all of it
    static void PollEvents();                    // raises onSystemEvent for each
    static void Present();
    static EventPort<const SDL_Event&>& onSystemEvent();
    static EventPort<>& onResized();
    static void CaptureMouse(bool i_bCapture); // relative moves, no pointer
    static bool IsMouseCaptured();
    // A question before there is a screen to ask it on; offscreen nobody answers, which means no.
    static bool Ask(const std::string& i_Title, const std::string& i_Text, const std::string& i_Yes,
                    const std::string& i_No);
    static void Tell(const std::string& i_Title, const std::string& i_Text); // likewise, with nothing to choose
    static std::vector<uint8_t> ReadPicture();                               // what was drawn last: RGB, from below
    static bool SavePicture(const std::string& i_Path);                      // PNG of what was drawn last
};

} // namespace engine
