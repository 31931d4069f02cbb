// The description of an aircraft: sections of the hull, outlines of the wings, engine, canopy, colours, and the places of
// guns and crew. From it come the meshes of everything that moves or breaks by itself.
#pragma once

#include "engine/math/quaternion.h"
#include "engine/math/shapes.h"
#include "engine/objects/asset.h"
#include "engine/text/enum.h"
#include "engine/time/ahead.h"
#include "game/common/namespace.h"
#include "game/visuals/aircraft_equipment.h"
#include "game/visuals/hull_part.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Mesh;
}

namespace game {

// A rudder or flap of a wing: hinged at a part of the chord, between two parts of the half span.
struct FlightSurface {
    std::string name; // "Aileron", "Flap", "Elevator", "Rudder"; sides become "AileronLeft", "AileronRight"
    float from = 0.5f, to = 0.9f, hinge = 0.75f;
    void Visit(Fields& v);
};
struct WingPart {
    std::string name;
    Vector3 root;                                            // leading edge at the middle of the aircraft
    float span = 10, rootChord = 2, tipChord = 1, sweep = 0; // span over both sides; sweep: how far the tip lies behind
    float dihedral = 0, incidence = 0, thickness = 0.14f, tipThickness = 0.09f, tipRound = 0.12f;
    float fillet = 0;                     // how much the root thickens into the hull
    float ellipse = 0;                    // 1: the outline is half an ellipse
    float crank = 0, innerDihedral = 0;   // up to this part of the half span the wing goes another way
    float crankChord = 0, crankSweep = 0; // chord there, and how far it lies behind; 0: straight from root to tip
    bool bVertical = false;               // a fin: upwards, or down with a span below 0
    bool bMirror = false;                 // a fin at each side
    std::vector<FlightSurface> surfaces;
    Vector3 LeadingEdge(float i_Aside) const; // metres from the middle of the aircraft, to the left below 0
    void Visit(Fields& v);
};
struct PropellerPart {
    Vector3 hub;
    int32_t blades = 3;
    float diameter = 3.2f, spinner = 0.6f, spinnerWidth = 0.6f, chord = 0.24f;
    Color color{0.07f, 0.07f, 0.07f}, tip{0.85f, 0.68f, 0.1f}, spinnerColor{0.1f, 0.1f, 0.1f};
    void Visit(Fields& v);
};
// A part of an aircraft that becomes an object of its own.
struct AircraftPart {
    std::string name, parent;
    std::shared_ptr<Mesh> mesh; // none for a socket
    Vector3 place;
    Quaternion turn;
    enum Surface { Paint, Glass, Blur, Dial } surface = Paint;
    bool bHidden = false; // until somebody shows it
    bool bFar = false;    // stands for all others, seen from afar
};

enum class Insignia : int32_t { Roundel, Star, Cross, StarAndBars };
ENUM_NAMES(Insignia)

struct AircraftPaint {
    Color upperA{0.30f, 0.33f, 0.35f}, upperB{0.36f, 0.39f, 0.33f}, lower{0.70f, 0.76f, 0.68f}, band{1, 1, 1, 0},
        nose{1, 1, 1, 0};
    float dividing = -0.1f, bandAt = -5, noseAt = 100, paintSeed = 0.3f;
    Insignia insignia = Insignia::Roundel;
    float shine = 0.25f; // bare metal: 1
    Color roundelRed{0.55f, 0.10f, 0.10f}, roundelBlue{0.10f, 0.16f, 0.33f}, roundelWhite{0.9f, 0.9f, 0.86f},
        roundelYellow{0.85f, 0.68f, 0.15f};
    void Visit(Fields& v);
};

// A coloured place of the airframe, on both sides of it: a tail, wing tips, stripes, a dark strip before the pilot's eyes.
struct PaintArea {
    enum Side : int32_t { Both, Above, Below };
    Vector3 from, to; // x: metres from the middle of the aircraft
    Color color{1, 1, 1};
    Side side = Both;
    float across = 0, along = 0; // only every other stripe of that width; with both, every other field
    void Visit(Fields& v);
};
ENUM_NAMES(PaintArea::Side)

class AircraftShape : public SettingsAsset {
public:
    std::vector<HullPart> hulls;
    std::vector<WingPart> wings;
    std::vector<PropellerPart> propellers;
    std::vector<SocketPoint> sockets;
    std::vector<GaugePart> gauges;
    std::vector<SeatPart> seats;
    std::vector<WheelPart> wheels;
    PanelPart panel;
    float standHeight = 1.5f,
          standPitch = 12; // of the origin over the ground, and how far the nose looks up; by its wheels
    AircraftPaint paint;
    std::vector<PaintArea> areas;          // what every paint keeps, eight at most
    std::vector<Vector4> roundels, stains; // where insignia and soot lie: see the aircraft shader
    void Visit(Fields& v) override;
    void OnLoaded() override;

    const std::vector<AircraftPart>& parts() const; // made once, shared by all aircraft of this kind
    // Where the barrels of a gun end that takes the first one's place: at its own sockets ("cn30x1_0"), else at those of the
    // first one, and outwards of them when it has more.
    std::vector<Vector3> MuzzlesOf(const std::string& i_SocketId, const std::string& i_GunId, int i_Barrels,
                                   float i_Caliber) const; // mm
    static std::shared_ptr<Mesh> MakeBarrels(const std::vector<Vector3>& i_Muzzles, float i_Caliber);

private:
    mutable std::vector<AircraftPart> m_Parts;
    mutable engine::Ahead<std::vector<AircraftPart>> m_Ahead;
};

// Another paint, bought or won. It changes what it names; marks and the rest stay as the aircraft left the factory.
class AircraftSkin : public SettingsAsset {
public:
    const AircraftPaint& paint() const { return m_Paint; }
    void Visit(Fields& v) override;
    void OnLoaded() override;

private:
    Ref<AircraftShape> m_Shape;
    AircraftPaint m_Paint;
};

} // namespace game
