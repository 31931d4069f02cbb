// The gallery of all that runs for a while: a card for each. A feature registers its own cards in the source of its page, and does
// not ask who else there is:
//
//   static const EventCards s_TradeShop([] {
//       std::vector<EventCard> cards;
//       for (const auto& shop : EventsUtility::GetVisibleEvents(GameEventType::TradeShop, GameTime::utcNowMain())) ...
//       return cards;
//   });
#pragma once

#include "engine/text/date_time.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/timer_display.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

#include <functional>
#include <optional>

namespace game {

class Menu_MainMenu;

struct EventCard {
    enum class State : int32_t { Current, Upcoming, Ended }; // in this order
    State state = State::Current;
    std::string title, description, coverUrl;
    std::string sign;              // a shape, large over the cover that it shares with its event; none: the cover alone
    std::string value;             // what the player has of it: "120 points"
    std::optional<float> progress; // 0 to 1; none: there is no goal
    DateTime changes;              // when it begins or ends
    bool bNew = false;             // he has not looked at it
    std::function<void(Menu_MainMenu&)> open;
    std::string GetTimeText(DateTime i_Now) const;
};

class EventCards {
public:
    using Make = std::vector<EventCard> (*)();
    explicit EventCards(Make i_Make);
    ~EventCards();
    EventCards(const EventCards&) = delete;
    static std::vector<EventCard> All(); // what runs first, then what comes, then what is over

private:
    const Make m_Make;
};

class UIElement_Event : public UIElementBase {
public:
    void SetCard(const EventCard& i_Card, DateTime i_Now);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layers "availability": current, upcoming, ended; "new": default, new
    Ref<TextLabel> m_Title, m_Description, m_Value, m_Percentage;
    Ref<UIElement_TimerDisplay> m_Time;
    Ref<SceneObject> m_SignRoot;
    Ref<AtlasImage> m_Sign;
    Ref<Gauge> m_ProgressBar;
    Ref<UIElement_DynamicSprite> m_Cover;
    std::string m_CoverUrl;
};

class UIContent_Events : public UIContent_Screen {
public:
    EventPort<const EventCard&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    Ref<ListView> m_List;
    Ref<SceneObject> m_Empty;
    std::vector<EventCard> m_Cards;
    uint64_t m_SeenVersion = 0;
    double m_NextLook = 0;
    Event<const EventCard&> m_OnSelectedEvent;
};

} // namespace game
