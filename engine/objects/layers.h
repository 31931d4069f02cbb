// Layers sort objects for cameras and collisions. This table is the only place that gives them numbers.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

enum Layer : int { // 31 stays empty: the game reads it as "in no mask"
    LayerDefault = 0,
    LayerIgnoreRays = 2,
    LayerWater = 4,
    LayerUI = 5,
    LayerUINoBlur = 6,
    LayerNotInteractableUI = 7,
    LayerGround = 8,
    LayerSea = 9,
    LayerProps = 10,
    LayerUnits = 11,
    LayerAircraftColliders = 12,
    LayerOutline = 13,
    LayerEffects = 14,
    LayerProjectiles = 15,
    LayerCockpit = 16,
};

std::string_view LayerName(int i_Layer);                             // empty when it has none
int LayerByName(std::string_view i_Name);                            // -1 when there is none
uint32_t LayerMask(std::initializer_list<std::string_view> i_Names); // unknown names add nothing

// How templates write a mask: "Ground, Sea", or "-UI, UINoBlur" for all but these.
struct LayerNames {
    uint32_t In(const std::string& i_Text) const;
    std::string Out(uint32_t i_Mask) const;
};

// A single layer, as templates write it: "UI".
struct LayerIndex {
    int In(const std::string& i_Text) const { return LayerByName(i_Text); }
    std::string Out(int i_Layer) const { return std::string(LayerName(i_Layer)); }
};

} // namespace engine
