#include "game/visuals/gallery.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/localization.h"
#include "framework/ui/dropdown.h"
#include "framework/ui/popups.h"
#include "framework/ui/tooltip.h"
#include "framework/ui/ui_manager.h"

namespace game {

void GalleryState::Visit(Fields& v) {
    v("look", m_Look);
    v("state", m_State);
}
void GalleryState::Show() {
    if (auto* button = GetComponent<PushButton>(); button && m_Look != PushButton::Look::Normal)
        button->SetLook(m_Look, true);
    if (auto* layers = GetComponent<UISwitchController>()) layers->SetLayerState("default", m_State, true);
}

void Gallery::OnCreated() {
    for (auto* dropdown : FindComponents<UIElement_Button_Dropdown>())
        dropdown->SetEntries({{"a", "1920 x 1080", {}}, {"b", "2560 x 1440", {}}, {"c", "3840 x 2160", {}}});
    for (auto* tooltip : FindComponents<UIElement_Tooltip>())
        tooltip->Setup(
            nullptr, {tooltip->transform().position(), TooltipUtility::What(QLocalization::Get("gallery_tooltip")).rows,
                      TooltipPosition::Top});
}
static void StartScreens() {
    static UIManagerSettings s_Settings;
    UIManager::InitializeMain(&s_Settings);
}
void Gallery::ShowTooltip() {
    StartScreens();
    auto text = [](const char* key) { return QLocalization::Get(std::string("gallery_") + key); };
    using Row = TooltipElementConfiguration;
    if (SceneObject* card = FindObject("P33"))
        TooltipUtility::ShowTooltip(
            card,
            TooltipElementsConfiguration{Row::Label(text("tooltip")), Row::GreenButton(text("secondary"), {}),
                                         Row::LockButton(text("card_3"), {})},
            TooltipPosition::Right, 0, false);
}
void Gallery::ShowPopup() {
    StartScreens();
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>();
    if (!popup) return;
    auto text = [](const char* key) { return QLocalization::Get(std::string("gallery_popup_") + key); };
    popup->Init(text("title"), text("message"), text("yes"), text("other"), text("no"), {}, {}, {}, true);
    popup->Show();
}

} // namespace game

template struct engine::Class<game::GalleryState>;
template struct engine::Class<game::Gallery>;
