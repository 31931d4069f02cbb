// Plays the scene of a film with everything that a match has: real guns, bombs, hits and smoke. Only the hands of the pilots are
// missing: whoever flies goes his computed way, until he falls.
#pragma once

#include "apps/pictures/film_scene.h"
#include "backend/whole_match.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "framework/core/spline.h"

#include <map>
#include <memory>

namespace game {
class Aircraft;
}

namespace pictures {

using engine::Ref, engine::SceneObject;

class FilmStage : backend::OwnNetwork, engine::TestWorld {
public:
    static constexpr int c_FramesPerSecond = 20;
    explicit FilmStage(const FilmScene& i_Scene);
    ~FilmStage();
    void Begin(float i_Time);                                         // the camera's way begins here
    void Step();                                                      // to the next frame
    std::vector<uint8_t> Draw(int i_Width, int i_Height, int i_Fine); // RGBA, the lowest row first

private:
    struct Flying {
        const StagedFlight* flight;
        Ref<game::Aircraft> aircraft;
        bool bFalls = false;
    };
    void Set();
    void AddAircraft(const FilmScene::Actor& i_Actor, const StagedFlight& i_Flight);
    void AddThing(const FilmScene::Thing& i_Thing);
    void LayCameraPath();
    void Lead(); // everybody to where he is now
    void Do(const FilmDeed& i_Deed);
    Vector3 PlaceOf(const std::string& i_Name, float i_Time) const;

    FilmScene const& m_Scene;
    std::vector<StagedFlight> m_Flights; // on the map
    Vector3 m_Middle;
    Quaternion m_Heading;
    std::map<std::string, Flying> m_Flying;
    std::map<std::string, Ref<SceneObject>> m_Things;
    Ref<framework::ZoSplineAnimator> m_Rail;
    Ref<engine::Camera> m_Camera;
    std::vector<Vector3> m_Sights; // where the camera looks, a direction for each frame
    std::vector<float> m_FieldsOfView;
    std::unique_ptr<engine::Template> m_Pools;
    std::unique_ptr<engine::RenderTexture> m_Picture;
    std::string m_Folder;
    float m_Now = -c_Preparation, m_PathBegin = 0;
};

} // namespace pictures
