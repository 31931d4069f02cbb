// ClientOptions are what whoever starts the game has said: where to play, what to show, and as what.
#pragma once

#include "apps/client/demo.h"
#include "engine/render/window.h"
#include "engine/text/date_time.h"

#include <functional>
#include <string>

struct ClientOptions {
    engine::WindowSettings window{.title = "Airgame"};
    Demo demo;                               // where there is no display
    std::string scene;                       // in place of the menu
    std::string host;                        // whose backend it plays with; empty: its own
    std::string code;                        // of another machine: its player goes on here
    std::string publisher;                   // a file with its settings
    std::string today;                       // another day than today,
    std::function<engine::DateTime()> clock; // which begins then
    bool bBeginAnew = false;

    bool Read(int argc, char** argv); // false: something is wrong, and was said

private:
    bool ReadOne(const std::string& i_Name, const std::function<const char*()>& i_Value);
    const char* FindProblem() const; // none: they go together
};
