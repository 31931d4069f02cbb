// One aircraft against what stands on the ground: how long it takes to take a neutral point with its guns, and what each
// pass costs it. To tune flak and the health of units.
#pragma once

#include <string>

struct StrafeSettings {
    std::string map = "malta-small", aircraft = "fumk2", unitGroup = "cp_land";
    float height = 250; // over the point, before each dive: 250 is a low pass, 900 a steep one
    float seconds = 240;
    int spawner = 7;
    bool bHeld = false; // by the other side, which shoots back; guns of a neutral point are silent
};
void Strafe(const StrafeSettings& i_Settings);
