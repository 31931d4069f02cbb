/*
 * Ties an input page to the player's own aircraft and lays out its widgets for the device in use.
 * OnOpen arranges them and takes control, OnTick follows the device and the map border before it
 * calls OnControl, and OnClose releases. The main widget shows while input is available, the
 * player has an aircraft and he is within bounds; a change to one of these leads to
 * UpdateMainWidgetVisibility.
 */
#include "game/match/hud/input_page.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/text.h"
#include "framework/ui/widgets/rect_extension.h"
#include "game/common/game_input.h"

#include <algorithm>

namespace game {

void UIPage_Input::Place::Visit(Fields& v) {
    v("widget", widget);
    v("anchor", anchor);
}
void UIPage_Input::Layout::Visit(Fields& v) {
    v("id", id);
    v("places", places);
}
void UIPage_Input::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("mainWidget", m_MainWidget);
    v("layouts", m_Layouts);
}

void UIPage_Input::OnReferencesChanged() {
    SceneObject* own = IsOwnAircraft() ? referenceGo() : nullptr;
    if (m_RefGo.get() == own) return;
    // In here refGo() is still the old aircraft, and in PostReferenceGoSet the new one or null.
    // The order lets a page let go of the right one.
    PreReferenceGoSet();
    m_RefGo = own;
    PostReferenceGoSet();
    UpdateMainWidgetVisibility();
}
UIPage_Input::Pilot UIPage_Input::GetPilot() const {
    const PlayerInstance* player = client() ? client()->referencePlayerInstance() : nullptr;
    if (!player) return {};
    const Competitor& pilot = player->competitor();
    return {pilot.playerLevel, pilot.data.consumables[ConsumableType::Wep],
            pilot.data.consumables[ConsumableType::EvasiveManeuver]};
}
void UIPage_Input::UpdateMainWidgetVisibility() {
    if (m_MainWidget) m_MainWidget->object().SetActive(m_bInputAvailable && !m_bOutOfBoundsMode && m_RefGo);
}
void UIPage_Input::SetLayout(const std::string& i_LayoutId) {
    const std::vector<std::string> chosen = Split(i_LayoutId, '_', true);
    for (const Layout& layout : m_Layouts) {
        // For "Default_A_Thr2" a layout "Default_Thr2" applies, as both its words are among the
        // chosen ones, and "Default_B" does not. Several may apply; if two place the same widget,
        // the later in the list wins.
        const bool bApplies = std::ranges::all_of(Split(layout.id, '_', true), [&](const std::string& i_Word) {
            return std::ranges::find(chosen, i_Word) != chosen.end();
        });
        if (!bApplies) continue;
        for (const Place& place : layout.places) {
            if (!place.widget || !place.anchor) continue;
            place.widget->transform().SetParent(place.anchor.get(), false);
            UIRectExtension::AnchorExtendTo(place.widget.get(), place.anchor.get(), true);
        }
    }
}

void UIPage_Input::ArrangeFor(InputDevice i_Device) {
    m_Device = i_Device;
    SetLayout(i_Device == InputDevice::Finger ? InputUtility::SelectLayout() : "Keys");
}
void UIPage_Input::OnOpen() { // also after the options were changed
    ArrangeFor(Input::device());
    m_bControls = true;
    OnTakeControl();
}
void UIPage_Input::OnTick() {
    if (m_Device != Input::device()) ArrangeFor(Input::device());
    if (client() && client()->view().bOutOfBounds != m_bOutOfBoundsMode) SetOutOfBoundsMode(!m_bOutOfBoundsMode);
    if (m_bControls) OnControl();
}
void UIPage_Input::OnClose() { // may come without OnOpen, when a page is closed while it opens
    // The flag falls before the call, so IsControlling() is already false in OnReleaseControl, and
    // a second close does nothing.
    if (std::exchange(m_bControls, false)) OnReleaseControl();
}

} // namespace game
