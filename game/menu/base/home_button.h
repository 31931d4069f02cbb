// The buttons of the home screen that lead to the features. A feature registers its own in the source of its first screen, and
// touches neither the home screen nor the states of the menu:
//
//   static const HomeButton s_Tasks({.name = "tasks",                      // its words: "main_menu_tasks"
//                                    .icon = "icon check",
//                                    .place = HomePlace::Own,
//                                    .features = {Feature::DailyTasks, Feature::Achievements},
//                                    .badge = &CountTasks,
//                                    .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_Tasks>(); }});
//
// Where a button stands among the others is said once, in home_button.cpp, and never changes. A feature that runs for a time only
// says until when in `ends`, and is not there otherwise. The rules in here are asked when something of the player has changed,
// not in each frame.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/namespace.h"
#include "game/economy/features.h"

#include <optional>

namespace game {

class Menu_MainMenu;

enum class HomePlace : int32_t {
    Own,       // left: what is the player's own
    Runs,      // right, above the way into battle: what runs out
    Elsewhere, // its button stands in another part of the screen; here is only how it looks and where it leads
};
ENUM_NAMES(HomePlace)

struct HomeBadge {
    int toTake = 0; // a number: what can be taken now
    int unseen = 0; // only a dot: what the player has not looked at yet
};

class HomeButton {
public:
    struct Options {
        const char* name;
        const char* icon = "icon star";
        HomePlace place = HomePlace::Own;
        std::vector<Feature> features;               // one that is open opens the button, one that is visible shows it
        FeatureState (*state)() = nullptr;           // in place of the features, for what follows a rule of its own
        std::optional<DateTime> (*ends)() = nullptr; // none: it does not run now
        bool (*isThere)() = nullptr;                 // for what has no end, and is not always there
        HomeBadge (*badge)() = nullptr;              // asked only while the button is open
        std::string (*detail)() = nullptr;           // how far one is: "2/9"
        std::string (*tip)() = nullptr;              // what comes next, for who rests the mouse on it
        std::string (*title)() = nullptr;            // when its words are not always the same
        bool bTurns = false;                         // its sign does, now and then
        const char* step = "";                       // of a beginner, to which it leads: an arrow points here then
        const char* event = nullptr;                 // as which a click is counted; none: its name
        void (*open)(Menu_MainMenu&) = nullptr;      // none: it has no page of its own
    };
    explicit HomeButton(Options i_Options);
    ~HomeButton();
    HomeButton(const HomeButton&) = delete;

    static std::vector<const HomeButton*> All(HomePlace i_Place); // in their order on the screen
    static const HomeButton* Find(std::string_view i_Name);

    const Options& options() const { return m_Options; }
    std::string GetTitle() const;
    bool IsVisible() const;
    bool IsOpen() const;
    std::string GetWhyLocked() const; // empty when it is open

private:
    std::vector<FeatureState> States() const; // of the features that the title data knows
    Options m_Options;
};

} // namespace game
