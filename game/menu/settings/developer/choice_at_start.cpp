// With --developer the last choices count again, and with --choose besides the game waits for others.
#include "engine/objects/fields.h"
#include "engine/services/device.h"
#include "framework/core/tags.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/startup/developer_choice.h"
#include "game/startup/loading_pages.h"
#include "game/startup/startup.h"

namespace game {

// Holds up the start for as long as the developer is choosing. RoutineCompleted() is reached on
// each path, even without a developer or a page, so the start goes on in any case.
class SbDeveloperChoice : public StartupRoutine {
    engine::Routine Routine() override {
        // The earlier choices are applied before the page opens.
        if (DeveloperPages::IsActive()) DeveloperChoice::Apply();
        if (DeveloperPages::IsActive() && Device::HasCommandLine("--choose")) co_await LetChoose();
        RoutineCompleted();
    }
    engine::Routine LetChoose() {
        auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_DeveloperChoice>();
        auto* loading = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(ZoName(LoadingPages::c_Login));
        // Leave before the loading page is touched, or it would be closed with nothing in its
        // place.
        if (!screen) co_return;
        if (loading) loading->CloseImmediate();
        // Going back from the page gives the answer. The listener lives in this coroutine, which
        // stays suspended until then.
        engine::Answer<bool> done;
        Listening untilBack;
        untilBack.To(screen->onBackEvent(), [done] { done(true); });
        screen->ShowImmediate();
        co_await done;
        screen->HideImmediate();
        if (loading) loading->OpenImmediate();
    }
};

} // namespace game

template struct engine::Class<game::SbDeveloperChoice>;
