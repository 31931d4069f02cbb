// The description of what stands on land and at sea, and of what falls from aircraft: bodies in the language of hull_part.h,
// and their colours. A body's group names the object of the template below which it hangs, so the template says where a
// turret turns, and the shape what it looks like.
//
//   <SolidShape upperA="#8C9298" upperB="#6F767C" lower="#5B2A24" dividing="0.5">
//     <hulls>
//       <hull name="Hull" top="3"><sections><s z="35" width="0.5" height="5" y="3"/> ... </sections></hull>
//       <hull name="Funnel" along="y"><sections><s z="9" width="2" height="3" y="-2.6"/> ... </sections></hull>
//     </hulls>
//   </SolidShape>
//
// Built along y, a section's z is its height, its height reaches fore and aft, and its y is where it stands there; along x,
// z is aside and x where it stands. From a roundness of 6 on a section is a box with its edges broken.
#pragma once

#include "engine/objects/asset.h"
#include "engine/objects/component.h"
#include "engine/time/ahead.h"
#include "game/visuals/hull_part.h"

#include <memory>

namespace engine {
class Material;
class Mesh;
} // namespace engine

namespace game {

class SolidShape : public SettingsAsset {
public:
    struct Part {
        std::string group; // empty: the model itself
        std::shared_ptr<Mesh> mesh;
    };
    std::vector<HullPart> hulls;
    std::vector<SocketPoint> sockets;
    Color upperA{0.33f, 0.34f, 0.24f}, upperB{0.24f, 0.26f, 0.18f}, lower{0.2f, 0.2f, 0.16f};
    float dividing = -999;         // height below which the lower colour is
    float patches = 3;             // size of the camouflage, in metres
    std::string surface = "solid"; // the shader that paints it
    void Visit(Fields& v) override;
    void OnLoaded() override;

    const std::vector<Part>& parts() const; // made once, shared by all models of this kind

private:
    std::vector<Part> Build() const;
    mutable std::vector<Part> m_Parts;
    mutable engine::Ahead<std::vector<Part>> m_Ahead;
};

// Hangs the shape's meshes below its own object when it is created.
class SolidModel : public Component {
public:
    Ref<SolidShape> shape;
    void Build();                  // again after another shape was set
    void SetDamage(float i_Level); // 0 whole .. 1 burnt out
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    std::shared_ptr<engine::Material> m_Paint;
    std::vector<Ref<SceneObject>> m_Made;
};

} // namespace game
