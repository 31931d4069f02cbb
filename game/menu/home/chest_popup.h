// This popup opens above a chest that was touched. It tells what may be in it, how long it takes, and what can be done
// about that. It asks for nothing itself; the screen of the chests hears what the player wants.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Reward;

bool WaitsFilmForChest(int i_Slot); // one may shorten its wait now, and a host wants a dot for that

enum class ChestAction : int32_t { StartUnlock, OpenNow, UseVoucher, UseVouchers, WatchFilm };

class UIElement_Chests_Slot_Popup : public UIElementBase {
public:
    void Show(int i_Slot, const Component& i_Over); // a slot from 1, and its widget
    void Hide() { object().SetActive(false); }
    void Refresh(); // times and prices run on; a chest that is ready or gone closes it
    int slot() const { return m_Slot; }
    EventPort<ChestAction>& onActionEvent() { return m_OnActionEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ShowContent();
    struct Button {
        Ref<ZoNGUIButtonHandle> handle;
        Ref<TextLabel> label;
        void Visit(Fields& v);
    };
    void Bind(const Button& i_Button, const std::string& i_Text); // an empty text hides it
    Ref<TextLabel> m_Title, m_Tier, m_Note, m_Faster;
    Ref<AtlasImage> m_Sign;
    Ref<SceneObject> m_FilmDot;
    Button m_Start, m_OpenNow, m_Voucher, m_Vouchers, m_Film;
    Ref<FlowTable> m_Table;
    Ref<FitToContent> m_Frame;
    Ref<UIElement_Reward> m_Template;
    std::vector<Ref<SceneObject>> m_Rewards;
    int m_Slot = 0;
    std::string m_LookedAt; // the texts as they are drawn: only another one moves the buttons
    std::shared_ptr<const void> m_Pause;
    Listening m_WhileEnabled;
    Event<ChestAction> m_OnActionEvent;
};

} // namespace game
