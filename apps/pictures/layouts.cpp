/*
 * Photographs the controls of a running match for each way to steer and each arrangement of the
 * buttons, 3 * 8 = 24 pictures. One match is started and kept; for every picture the options are
 * set, the input device is switched, the match runs a few moments and the window is saved at a
 * smaller size.
 */
#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"
#include "backend/whole_match.h"
#include "engine/input/input.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"
#include "game/match/hud/input_flight.h"

#include <stb_image_write.h>

using namespace engine;
using namespace game;

static constexpr int c_Width = 520, c_Height = 292, c_Fine = 3;

static void SavePicture(const std::string& i_Path) {
    // Has to come first, as the window is read back right after it.
    Picture::Draw();
    const std::vector<uint8_t> pixels = pictures::FromAbove(Window::ReadPicture(), c_Width, c_Height, c_Fine);
    stbi_write_jpg(i_Path.c_str(), c_Width, c_Height, 3, pixels.data(), 85);
}
void pictures::DrawLayouts(const std::string& i_Folder) {
    std::filesystem::create_directories(i_Folder);
    Window::SetSize(c_Width * c_Fine, c_Height * c_Fine);
    backend::WholeMatch match({});
    match.Start();
    match.FlyAll();
    auto* flight = FindComponent<UIPage_InputAircraftPhysics>();
    // Without the page for flight input nothing is drawn.
    if (!flight) return;
    for (auto method :
         {FlightInputMethod::Accelerometer, FlightInputMethod::VirtualJoystick, FlightInputMethod::Trackpad})
        for (int layout = 0; layout < 8; ++layout) {
            GameOptions::Set_FlightInputMethodMain(method);
            // Each bit of layout is one option: 5 is 1 + 4, the other input and the other throttle
            // with the usual weapons.
            GameOptions::Set_bUseAltInputLayoutMain(layout & 1);
            GameOptions::Set_bUseAltWeaponLayoutMain(layout & 2);
            GameOptions::Set_bUseAltThrottleLayoutMain(layout & 4);
            // Going over keys makes the switch to Finger a change each time, so the buttons follow
            // the options just set.
            Input::SetDevice(InputDevice::Keys);
            match.Run(1, 0.002);
            Input::SetDevice(InputDevice::Finger); // arranges the buttons
            const bool bStick = method == FlightInputMethod::VirtualJoystick;
            const bool bPad = method == FlightInputMethod::Trackpad;
            // Stick and pad are shown only for their own method; with the accelerometer both are
            // off.
            flight->SetVirtualJoystickEnabled(bStick);
            flight->SetVirtualJoystickAlwaysVisible(bStick);
            flight->SetTrackpadEnabled(bPad);
            flight->SetTrackpadAlwaysVisible(bPad);
            match.Run(3, 0.002);
            SavePicture(i_Folder + "/" + NameOf(method) + "_" + InputUtility::SelectLayout() + ".jpg");
        }
}
