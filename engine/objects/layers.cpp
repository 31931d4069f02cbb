#include "engine/objects/layers.h"

namespace engine {

namespace {
struct Entry {
    int layer;
    std::string_view name;
};
constexpr Entry c_Layers[] = {
    {LayerDefault, "Default"},
    {LayerIgnoreRays, "IgnoreRays"},
    {LayerWater, "Water"},
    {LayerUI, "UI"},
    {LayerUINoBlur, "UINoBlur"},
    {LayerNotInteractableUI, "NotInteractableUI"},
    {LayerGround, "Ground"},
    {LayerSea, "Sea"},
    {LayerProps, "Props"},
    {LayerUnits, "Units"},
    {LayerAircraftColliders, "AircraftColliders"},
    {LayerOutline, "Outline"},
    {LayerEffects, "Effects"},
    {LayerProjectiles, "Projectiles"},
    {LayerCockpit, "Cockpit"},
};
} // namespace

std::string_view LayerName(int i_Layer) {
    for (const Entry& entry : c_Layers)
        if (entry.layer == i_Layer) return entry.name;
    return {};
}

int LayerByName(std::string_view i_Name) {
    for (const Entry& entry : c_Layers)
        if (entry.name == i_Name) return entry.layer;
    return -1;
}

uint32_t LayerMask(std::initializer_list<std::string_view> i_Names) {
    uint32_t mask = 0;
    for (std::string_view name : i_Names)
        if (int layer = LayerByName(name); layer >= 0) mask |= 1u << layer;
    return mask;
}

} // namespace engine
