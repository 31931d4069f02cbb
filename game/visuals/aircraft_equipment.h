// These parts are what every aircraft has, and only their place differs: the crew, the instruments before the pilot,
// the wheels. They are described by a line each, and become hulls like any other.
#pragma once

#include "game/visuals/hull_part.h"

namespace game {

// An instrument on the panel, with a needle that turns about its z axis.
struct GaugePart {
    Vector3 center;
    float radius = 0.04f;
    static constexpr int32_t c_Horizon = 2;
    int32_t face = 0; // see the dial shader
    void Visit(Fields& v);
};
// A seat with somebody in it.
struct SeatPart {
    Vector3 head;
    void Visit(Fields& v);
    void AddTo(std::vector<HullPart>& o_Hulls) const;
};
// The panel with ten instruments, the cover above it and the sight.
struct PanelPart {
    Vector3 middle;  // of its side that the pilot sees
    float width = 0; // 0: none
    void Visit(Fields& v);
    void AddTo(std::vector<HullPart>& o_Hulls, std::vector<GaugePart>& o_Gauges) const;
};
struct WheelPart {
    Vector3 middle;
    float radius = 0.35f, width = 0.17f;
    float legTop = 0, legAside = 0; // where the leg leaves the airframe, and how far beside the wheel it goes down
    float door = 0;                 // how long the door beside the leg is
    bool bMirror = false;
    void Visit(Fields& v);
    void AddTo(std::vector<HullPart>& o_Hulls) const;
};

struct Stance {
    float height = 1.5f, pitch = 12; // of the origin over the ground, and how far the nose looks up
};
// On the pair of wheels and the single one.
Stance StanceOn(const std::vector<WheelPart>& i_Wheels, const Stance& i_Without);

} // namespace game
