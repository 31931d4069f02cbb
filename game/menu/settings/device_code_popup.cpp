/*
 * Counts down how long a code is good and asks the backend at intervals while it still is. Show
 * hands the popup its code and deadline, then OnUpdate runs Refresh for as long as the popup is
 * visible. Refresh compares the seconds left with m_Told, the number it drew last, so texts are
 * bound only when that number changes.
 */
#include "game/menu/settings/device_code_popup.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/menu/settings/host_address.h"
#include "game/requests/execution_layer.h"
#include "game/requests/functions/player.h"
#include "game/results/profile/account_links.h"

#include <cmath>

namespace game {

void UIContent_Popup_DeviceCode::Visit(Fields& v) {
    UIContent_Popup_Message::Visit(v);
    v("code", m_CodeLabel);
    v("time", m_TimeLabel);
}
void UIContent_Popup_DeviceCode::Show(const MakeDeviceCodeResult& i_Code, Action i_OnAnotherOne) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_DeviceCode>();
    if (!popup) return;
    popup->m_Code = i_Code.code;
    popup->m_End = Clock::realtime() + i_Code.secondsGood;
    // Refresh never computes a negative number, so -1 makes it draw everything at once, even if
    // the popup still showed an older code.
    popup->m_Told = -1;
    popup->m_bAsking = false;
    popup->m_OnAnotherOne = std::move(i_OnAnotherOne);
    popup->Refresh();
    popup->UIContent::Show();
}
void UIContent_Popup_DeviceCode::OnUpdate() {
    UIContent_Popup_Message::OnUpdate();
    if (currentTargetState() == TargetState::Visible) Refresh();
}
// Once he does, no answer comes any more: the player is told, and starts anew.
void UIContent_Popup_DeviceCode::AskWhetherTheOtherPlays() {
    // One request is out at a time: the flag goes up here, and goOn takes it down.
    if (std::exchange(m_bAsking, true)) return;
    auto goOn = [self = Ref<UIContent_Popup_DeviceCode>(this)](const auto&) {
        if (self) self->m_bAsking = false;
    };
    CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(PlayFabHandlers::BeNotifications::ForceProcess, {}, goOn,
                                                            goOn, false);
}
void UIContent_Popup_DeviceCode::Refresh() {
    // Rounded up, so 0.2 s still reads as 1, and 0 comes only with the deadline.
    const int left = int(std::ceil(std::max(m_End - Clock::realtime(), 0.0)));
    const int before = std::exchange(m_Told, left);
    if (before == left) return;
    constexpr int c_Interval = 5; // s
    // A code good for 300 s asks at 300, 295 and so on, last at 5. A number that a slow frame
    // skips is not asked.
    if (left && left % c_Interval == 0) AskWhetherTheOtherPlays();
    UIBinder::Bind(m_TimeLabel,
                   left ? QLocalization::Format("device_code_time_left",
                                                AppUtils::FormatPrettyTime(left, AppUtils::PrettyTimeFormat::Two_Major))
                        : QLocalization::Get("device_code_over"));
    // 299 after 300 ends here; 300 after -1 and 0 after 1 go on.
    if (before > 0 && left) return; // the rest changes at the beginning and at the end only
    UIBinder::Bind(m_CodeLabel, left ? m_Code : "");
    const std::string command = "client --join " + HostAddressForOthers() + " --code " + (left ? m_Code : "...");
    Init(QLocalization::Get("device_code_title"), QLocalization::Format("device_code_message", command),
         left ? "" : QLocalization::Get("device_code_another_one"), "", QLocalization::Get("popup_ui_generic_ok"),
         m_OnAnotherOne, {}, {}, true);
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_DeviceCode>;
