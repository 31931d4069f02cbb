// An aircraft that is shown, not flown: parked on its wheels, in the hangar or alone before a camera.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <functional>
#include <string>

namespace game {

class AircraftModel;

// On the model's root, which stands on the ground: what cameras need to know of it.
class AircraftModelVisualization : public Component {
public:
    Transform* airplaneContentPositionCenter() const; // around which a camera turns
    Bounds ComputeWorldBounds() const;
    Bounds ComputeLocalBounds() const; // as it stands without being turned, its root in the origin
    AircraftModel* model() const { return m_Model.get(); }
    void Park(); // on its wheels, engine off, nobody aboard
    // With what the player has mounted, or what it would come with.
    void ConfigureLayoutFrom(const std::string& i_AircraftId);
    void Visit(Fields& v) override;

private:
    Ref<AircraftModel> m_Model;
    Ref<Transform> m_Center;
};

// Makes the model of an aircraft in its skin. It makes one at a time: who asks for another one ends the first.
class AircraftModelVisualizationLoader {
public:
    using Completed = std::function<void(SceneObject*)>; // inactive, and the caller's from now on
    void LoadAircraft(const std::string& i_AircraftId, const std::string& i_SkinId, const Completed& i_OnComplete,
                      const std::function<void()>& i_OnFail);
};

} // namespace game
