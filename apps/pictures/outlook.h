// A land in one kind of weather, and a camera over it.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/land.h"

#include <string>
#include <vector>

namespace pictures {

class Outlook {
public:
    explicit Outlook(const std::string& i_WorldPath, const std::string& i_Sky = "");
    ~Outlook();
    Outlook(const Outlook&) = delete;
    Outlook& operator=(const Outlook&) = delete;
    const engine::LandShape& land() const { return *engine::Land::Current()->shape; }
    engine::Vector3 Over(engine::Vector3 i_Place, float i_Height) const; // the ground or the water
    // RGB, the upper row first.
    std::vector<uint8_t> Draw(int i_Width, int i_Height, engine::Vector3 i_From, engine::Vector3 i_Towards);
    double Cost(); // seconds of all processors for a frame, from above and from low over the ground

private:
    engine::SceneObject* m_World;
    engine::Camera* m_Camera = nullptr;
};

// All lands in all their weathers, or some of them, each "desert" or "desert:noon": the land, and the path of the sky.
std::vector<std::pair<std::string, std::string>> AllOutlooks(const std::vector<std::string>& i_Wanted);

} // namespace pictures
