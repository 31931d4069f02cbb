#include "apps/pictures/pictures.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"

#include <stb_image_write.h>

using namespace engine;

void pictures::DrawMap(const std::string& i_WorldPath, const std::string& i_Path) {
    SceneObject* world = Instantiate(i_WorldPath);
    for (int i = 0; i < 5; ++i) Loop::Frame(0.02);
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    RenderTexture picture(1600, 900);
    camera->target = &picture;
    camera->fieldOfView = 42;
    camera->farPlane = 60000;
    camera->transform().SetPose({-2600, 620, -3900}, Quaternion::Euler(9, 28, 0)); // over the water, most of it ahead
    Picture::Draw(*camera);
    const std::vector<uint8_t> seen = picture.Read();
    std::vector<uint8_t> pixels;
    for (int y = 899; y >= 0; --y)
        for (int x = 0; x < 1600; ++x)
            for (int i = 0; i < 3; ++i) pixels.push_back(seen[size_t(y * 1600 + x) * 4 + size_t(i)]);
    stbi_write_jpg(i_Path.c_str(), 1600, 900, 3, pixels.data(), 85);
    for (SceneObject* o : {world, &camera->object()}) Destroy(o);
    Loop::Frame(0.02);
}
