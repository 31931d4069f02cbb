#include "apps/pictures/pictures.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/mesh.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/visuals/aircraft_builder.h"

using namespace engine;

void pictures::DrawAircraft(const std::string& i_ShapePath, const std::string& i_Path) {
    SceneObject* sky = Instantiate("skies/malta_day");
    auto* light = sky->GetComponent<Environment>();
    light->sunHeight = 52;
    light->sunHeading = 350;
    light->haze = 0; // from beside the eye
    SceneObject* object = SceneObject::Make("Aircraft");
    object->SetActive(false);
    auto* model = object->AddComponent<game::AircraftModel>();
    model->shape = Assets::Load<game::AircraftShape>(i_ShapePath);
    object->SetActive(true);
    object->transform().SetRotation(Quaternion::Euler(-4, 0, -9));

    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    RenderTexture picture(768, 432);
    camera->target = &picture;
    camera->clear = ClearMode::Color;
    camera->background = {0, 0, 0, 0};
    camera->fieldOfView = 20;
    // As near as the whole of it allows.
    Quaternion turn = Quaternion::Euler(17, 214, 0);
    Bounds box;
    for (auto* renderer : object->GetComponentsInChildren<Renderer>()) box.Encapsulate(renderer->bounds());
    auto place = [&](float distance) {
        camera->transform().SetPose(box.center - turn * Vector3(0, 0, distance), turn);
    };
    float distance = 8;
    auto fits = [&] {
        place(distance);
        for (auto* renderer : object->GetComponentsInChildren<MeshRenderer>())
            for (const Vertex& vertex : renderer->mesh()->vertices) {
                Vector3 p = camera->WorldToViewport(renderer->transform().TransformPoint(vertex.position));
                if (p.x < 0.03f || p.x > 0.97f || p.y < 0.04f || p.y > 0.96f) return false;
            }
        return true;
    };
    while (!fits()) distance *= 1.02f;
    Picture::Draw(*camera);
    picture.Save(i_Path);
    for (SceneObject* o : {sky, object, &camera->object()}) Destroy(o);
    Loop::Frame(0.02);
}
