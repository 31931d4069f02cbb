// This part of the gallery fills the small widgets that know nothing by themselves: marks with numbers, timers, locks
// and flags.
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/visuals/widgets/feature_button.h"
#include "game/visuals/widgets/flag.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

// One component serves four kinds of widget. It looks for each on its own object and passes over
// those that are absent, so only the fields that belong to the widget beside it matter.
class GalleryMark : public Component {
public:
    void Visit(Fields& v) override {
        v("newItems", m_NewItems);
        v("items", m_Items);
        v("ended", m_bEnded);
        v("locked", m_bLocked);
        v("country", m_Country);
    }

protected:
    // The values are handed over here alone; a field that changes later does not reach the widget.
    void OnStart() override {
        if (auto* counter = GetComponent<UIElement_NotificationCounter>()) counter->SetCounters(m_NewItems, m_Items);
        if (auto* flag = GetComponent<UIElement_Flag>()) flag->Set(m_Country);
        if (auto* button = GetComponent<UIElement_FeatureButton>()) button->SetLocked(m_bLocked);
        if (auto* timer = GetComponent<framework::UIElement_TimerDisplay>()) {
            timer->SetEndedText("0:00");
            // The ended text is set before the layout that is to show it. An ended timer gets an
            // empty running text, an active one a fixed sample.
            m_bEnded ? timer->SetEndedTimerLayout() : timer->SetActiveTimerLayout();
            timer->SetTimerText(m_bEnded ? "" : "2h 14m");
        }
    }

private:
    int32_t m_NewItems = 0, m_Items = 0;
    bool m_bEnded = false, m_bLocked = false;
    std::string m_Country;
};

} // namespace game

template struct engine::Class<game::GalleryMark>;
