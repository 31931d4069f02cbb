/*
 * Runs the start-up steps from a template within one call, then destroys the object that carried
 * them.
 */
#include "game/startup/services.h"

#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "game/startup/startup.h"

namespace game {

void StartServices(Program i_Program) {
    SceneObject* object = Instantiate(i_Program == Program::Client ? "startup/client" : "startup/server");
    auto* startup = object ? object->GetComponent<Startup>() : nullptr;
    if (!startup) return;
    // Without this, completing the steps would load the scene named in the template.
    startup->SetSceneToLoad("");
    startup->BeginStartupRoutine();
    if (!startup->bCompleted()) Log::Error("A step waits for another frame: no test could go on without it");
    Destroy(object);
}

} // namespace game
