// The trophies of one aircraft as a small button: how far its next reward is, and a number when some wait. A click takes the first
// that waits.
#pragma once

#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/meta/hangar/masteries.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

class UIElement_AircraftTrophiesInfo : public UIElementBase {
public:
    void SetData(const MasteriesUtility::Progress& i_Progress);
    static bool HasTable(); // to which a click leads when nothing waits
    EventPort<>& onButtonClick() { return m_OnButtonClick.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<TextLabel> m_ProgressLabel;
    Ref<Gauge> m_ProgressBar;
    Ref<UIElement_NotificationCounter> m_NotificationCounter;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
    Event<> m_OnButtonClick;
};

} // namespace game
