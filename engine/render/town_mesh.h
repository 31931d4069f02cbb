// The houses of a town as one mesh, with windows where people live.
#pragma once

#include "engine/render/mesh.h"
#include "engine/render/town.h"

#include <memory>

namespace engine {

std::unique_ptr<Mesh> BuildTownMesh(const std::vector<House>& i_Houses);

} // namespace engine
