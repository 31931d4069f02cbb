// The same map at another time of day: its sky, its sun, and the colours that land and sea have in that light. A condition
// is a template like those in content/skies, in the pack of the map:
//
//   MapRenderUtility::ApplyCondition("map_02", "evening");     // when the match is configured; false: it stays as it is
#pragma once

#include "engine/objects/template.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

// How a map looks at a time of day. It stands on the root of the map.
class MapRenderSettings : public Component {
public:
    void CacheMapRenderAsset(const Ref<Template>& i_Asset) {
        if (i_Asset) m_Asset = i_Asset;
    }
    void ApplyMapRenderSettings(); // puts the cached sky in the place of the one that is there
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_Sky;
    Ref<Template> m_Asset;
};

namespace MapRenderUtility {
std::string GetMapNameById(const std::string& i_MapId); // empty for an unknown one
Ref<Template> FindMapRenderAsset(const std::string& i_MapName, const std::string& i_Condition);
bool ApplyCondition(const std::string& i_MapId, const std::string& i_Condition); // to the map of the scene
} // namespace MapRenderUtility

// Water that holds whatever falls into it: a wreck sinks, and does not shoot through.
class SeaCollision : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnTriggerEnter(Collider& i_Collider) override { ApplyDragTo(i_Collider); }
    void OnTriggerStay(Collider& i_Collider) override { ApplyDragTo(i_Collider); }

private:
    void ApplyDragTo(const Collider& i_Collider) const;
    uint32_t m_LayerMask = 0;
    float m_Drag = 10, m_AngularDrag = 0.5f; // part of the speed that is lost in a second
};

} // namespace game
