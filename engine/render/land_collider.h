// These colliders are what one hits who flies into the land or its houses: the same heights and walls that are drawn,
// also where nothing is.
#pragma once

#include "engine/physics/collider.h"
#include "engine/render/land_shape.h"

namespace engine {

class LandCollider : public HeightFieldCollider { // its object stands at the land's corner with the lowest x and z
public:
    Ref<LandShape> shape;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
};

class TownCollider : public MeshCollider { // its object stands at the origin
public:
    Ref<LandShape> shape;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
};

} // namespace engine
