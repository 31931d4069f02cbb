// Shows the hangar outside of the menu, with aircraft of one's choice. What it puts there is gone with the process.
#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/documents.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/hangar/hangar_slots.h"
#include "game/menu/home/hangar_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/userdata/hangar/slots.h"

namespace game {

// Works once, in OnStart: it writes the listed aircraft into the hangar's user data, then has the
// slots manager take them up, then brings up the screens. The order matters, because the later
// steps are to find the slots already filled.
class HangarVisit : public Component {
public:
    void Visit(Fields& v) override { v("aircraft", m_Aircraft); }

protected:
    void OnStart() override;

private:
    std::string m_Aircraft;
};

void HangarVisit::OnStart() {
    int slot = 0;
    // The place in the list is the key of the slot: "a b" puts a into slot "0" and b into slot
    // "1". Slots past the end of the list are not touched here.
    for (const std::string& id : Split(m_Aircraft, ' '))
        GamePlayFab::Get<PUD_Hangar>()->Change(std::to_string(slot++), [&](PUD_Slot& o_Slot) { o_Slot.aircraft = id; });
    // Without a slots manager this step is left out, and the screens still open.
    if (auto* slots = HangarEnvironment::GetHangarSlotsManager()) slots->Init(nullptr);
    UIManager::GetOrLoadContentByTypeMain<UIContent_Hangar>()->ShowImmediate();
    UIManager::GetOrLoadContentByTypeMain<UIContent_MainMenu>()->ShowImmediate();
    auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>();
    bar->SetState({.bPlayerProfile = true, .bSettings = true});
    bar->ShowImmediate();
}

} // namespace game

template struct engine::Class<game::HangarVisit>;
