/*
 * Makes a service's object under a named parent, which is created when not found and then survives
 * scene loads.
 */
#include "framework/runtime/singleton.h"

namespace framework::detail {

SceneObject* MakeServiceObject(const std::string& i_Name, const char* i_ParentName) {
    SceneObject* parent = FindObject(i_ParentName);
    if (!parent) {
        parent = SceneObject::Make(i_ParentName);
        parent->SurviveSceneLoads();
    }
    return SceneObject::Make(i_Name, parent);
}

} // namespace framework::detail
