/*
 * Turns layer numbers into names and back by scanning one small table, and builds mask bits and
 * their text form on those lookups. Reading and writing use the same table, so a number without an
 * entry there has no name and cannot be reached by one.
 */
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

// "-UI, UINoBlur" sets bits 5 and 6 to 0x60, and the minus turns that into 0xFFFFFF9F. Empty text
// gives 0, a lone "-" gives all bits.
uint32_t LayerNames::In(const std::string& i_Text) const {
    bool bWithout = i_Text.starts_with('-');
    std::string_view rest = std::string_view(i_Text).substr(bWithout);
    uint32_t mask = 0;
    while (!rest.empty()) {
        std::string_view name = rest.substr(0, rest.find(','));
        // Drops the name with its comma, or everything when no comma is left, which ends the loop.
        rest.remove_prefix(name.size() < rest.size() ? name.size() + 1 : rest.size());
        while (name.starts_with(' ')) name.remove_prefix(1);
        // "All" is no table entry, so the lookup below adds nothing to it.
        if (name == "All") mask = ~0u;
        mask |= LayerMask({name});
    }
    return bWithout ? ~mask : mask;
}
// Bits without a table entry are left out: bits 1 and 5 together give "UI".
std::string LayerNames::Out(uint32_t i_Mask) const {
    if (i_Mask == ~0u) return "All";
    std::string text;
    for (const Entry& entry : c_Layers)
        if (i_Mask & 1u << entry.layer) text += (text.empty() ? "" : ", ") + std::string(entry.name);
    return text;
}

} // namespace engine
