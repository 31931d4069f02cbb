// An aircraft from its description: what moves (ailerons, elevators, rudder, flaps, propeller) becomes an object of its
// own, hinged where it turns about its x axis.
#pragma once

#include "engine/objects/component.h"
#include "game/visuals/aircraft_shape.h"

namespace engine {
class Material;
}

namespace game {

// Builds the model below its own object when it is created: Body, Canopy, <Surface>Left, ..., Propeller0, and the sockets.
class AircraftModel : public Component {
public:
    Ref<AircraftShape> shape;
    void Build();
    SceneObject* part(std::string_view i_Name) const;
    void Stand(const Vector3& i_Ground, float i_Heading); // on its wheels, engine off, nobody aboard
    void SetSkin(const AircraftSkin* i_Skin);             // none: as it left the factory
    // The barrels of a fixed gun that was mounted; none: those that it left the factory with.
    void ShowGun(const std::string& i_SocketId, const std::vector<Vector3>& i_Muzzles, float i_Caliber); // mm
    void SetDamage(float i_Part); // soot on the paint, 0..1
    struct PartDamage {
        Bounds place;    // in the aircraft's frame
        float level = 0; // 0 to 1: holes and soot
    };
    void SetPartDamages(std::span<const PartDamage> i_Parts); // eight at most
    int propellerCount() const { return shape ? int(shape->propellers.size()) : 0; }
    void SetPropeller(int i_Index, float i_Angle,
                      float i_Speed); // degrees; from a speed of 0.5 on blades are a shimmer
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    void SetPaint(const AircraftPaint& i_Paint);
    std::shared_ptr<engine::Material> m_Paint;
    bool m_bBuilt = false;
};

} // namespace game
