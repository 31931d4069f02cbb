// The game where nobody sees or steers it: a test of all of it together, and a quick look at how things are. DemoPilot flies, and
// this presses the buttons before and after the battle.
#pragma once

#include <string>

struct Demo {
    std::string scene;            // looked at for a while; empty: one match, from the menu to the reward
    std::string to = "out/scene"; // where the pictures go: out/scene1.png ...
    int pictures = 0, every = 0;  // at most so many, and frames from one to the next; 0: what suits
    bool bAmongOthers = false;    // time is everybody's

    bool Run() const; // false: it did not come to its end
};
