// OpensByItself shows something between two matches that nobody asked for: at most one thing, so that nobody has to
// click his way through. Whoever has something to show says so in its own source, and does not ask who else there is:
//
//   static const OpensByItself s_Gifts({.what = Unasked::Calendar, .bWaits = &IsGiftWaiting, .show = &ShowCalendar});
//
// What the player waits for, such as rewards, tiers, new aircraft, and the end of an event, is no such thing: it goes first.
#pragma once

#include "game/menu/base/queued_work.h"

namespace game {

class Menu_MainMenu;

// What may open by itself. The first of this list comes first.
enum class Unasked : int32_t {
    SignInRevoked,
    Name,
    Feature,
    Pass,
    Calendar,
    Question,
    Offer,
    News,
    AccountPrompt,
    Survey
};

class OpensByItself {
public:
    struct Options {
        Unasked what;
        bool (*bWaits)() = nullptr; // asked when something of the player has changed
        Routine (*show)(Menu_MainMenu& io_Menu) =
            nullptr; // ends when the player goes on; remembers itself that it was seen
    };
    explicit OpensByItself(Options i_Options);
    ~OpensByItself();
    OpensByItself(const OpensByItself&) = delete;
    const Options& options() const { return m_Options; }

    static const OpensByItself* Next(); // whose turn it is; none: nothing waits

private:
    Options m_Options;
};

// Lets the hangar open what wants to be seen.
class FsmStateDecorator_Unasked : public QueuedWork {
protected:
    void OnStateEnter() override;
    void OnStateStep(float) override;
    void OnStateExit() override;

private:
    void Ask();
    uint64_t m_SeenVersion = 0;
    bool m_bQueued = false;
    bool m_bHadItsTurn = false; // the menu is made anew after each match, and this with it
};

// Tells everybody when level, battles or tier have opened a feature, wherever in the menu the player is.
class FsmStateDecorator_OpenedFeatures : public ZoFsmStateDecorator {
protected:
    void OnStateStep(float) override;

private:
    uint64_t m_SeenVersion = 0;
};

} // namespace game
