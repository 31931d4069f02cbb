// Plays the menu as a monkey would: random presses on whatever a hand can reach, while answers get lost and days go by. In the pauses
// player and backend must agree, the way home must be open, and whatever was paid must have stood on the screen.
//
//   MENU_BY_CHANCE_MINUTES=60 MENU_BY_CHANCE_SEED=7 build/backend_tests --gtest_filter='MenuByChance*'
#include "backend/both_sides.h"
#include "backend/hands_on_menu.h"
#include "engine/text/log.h"
#include "engine/ui/label.h"
#include "framework/backend/server_time.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/records/currency.h"
#include "game/requests/execution_layer.h"

#include <chrono>
#include <deque>
#include <map>
#include <random>
#include <set>

namespace backend {
namespace {

using namespace framework;
using namespace game;

class MenuByChance : public HandsOnMenu {
protected:
    MenuByChance() {
        SetClock([this] { return now; });
        const char* seed = std::getenv("MENU_BY_CHANCE_SEED");
        m_Chance.seed(seed ? unsigned(std::atoi(seed)) : 1);
        ComeBack();
    }
    int Below(int i_Limit) { return int(m_Chance() % unsigned(i_Limit)); }
    void ComeBack() { // as after a night
        ApplicationUtils::RestartApp();
        world.Run(2);
        EXPECT_FALSE(RunToPopup()) << "nobody is asked anything on a good line";
        world.Run(20);
    }

    // --- what is paid has to stand on the screen

    // All numbers that can be read now, without the signs between their digits.
    static std::set<int64_t> NumbersInSight() {
        std::set<int64_t> numbers;
        for (const TextLabel* label : FindComponents<TextLabel>()) {
            if (!label->object().activeInHierarchy()) continue;
            std::string digits;
            for (const char letter : label->text() + " x") {
                if (letter >= '0' && letter <= '9') digits += letter;
                if (letter == ',' || (letter >= '0' && letter <= '9')) continue;
                if (!digits.empty() && digits.size() < 12) numbers.insert(std::stoll(digits));
                digits.clear();
            }
        }
        return numbers;
    }
    static std::vector<int> Balances() {
        std::vector<int> balances;
        for (const Currency::Kind kind : {Currency::Gold, Currency::Silver})
            balances.push_back(LivePlayer().Balance(kind));
        return balances;
    }
    void ExpectPricesWereSeen(const std::vector<int>& i_Before, const std::string& i_Button) {
        const std::vector<int> after = Balances();
        for (size_t i = 0; i < after.size(); ++i) {
            const int64_t paid = int64_t(i_Before[i]) - after[i];
            if (paid <= 0) continue;
            const bool bSeen =
                std::any_of(m_Seen.begin(), m_Seen.end(), [&](const auto& seen) { return seen.contains(paid); });
            EXPECT_TRUE(bSeen) << i_Button << " took " << paid << (i == 0 ? " gold" : " silver")
                               << ", said nowhere, after " << LastButtons();
        }
    }

    std::string LastButtons() const {
        std::string last;
        for (const std::string& button : m_Last) last += button + " ";
        return last;
    }

    // --- a hand

    static bool IsLeftAlone(
        const PushButton& i_Button) { // what would end the game, or begins a battle, which others test
        static constexpr std::string_view c_Words[] = {"Battle", "Quit", "Restart", "Delete", "Language", "Measure"};
        std::string path;
        for (const Transform* place = &i_Button.transform(); place; place = place->parent())
            path += place->object().name() + "/";
        for (const TextLabel* label : i_Button.GetComponentsInChildren<TextLabel>(false)) path += label->text() + "/";
        return std::any_of(std::begin(c_Words), std::end(c_Words),
                           [&](std::string_view word) { return path.find(word) != std::string::npos; });
    }
    std::string PressAnything() {
        std::vector<PushButton*> reachable;
        for (PushButton* button : FindComponents<PushButton>()) {
            if (!button->IsActiveAndEnabled() || !button->IsEnabled() || IsLeftAlone(*button)) continue;
            const auto* box = button->GetComponent<Box>();
            if (box && box->stage() && Pointer::HitAt(PlaceOf(*button)) == &button->object())
                reachable.push_back(button);
        }
        if (reachable.empty() || Below(12) == 0) {
            Input::SetKey("Escape", true);
            world.Run(2);
            Input::SetKey("Escape", false);
            world.Run(2);
            return "Escape";
        }
        const PushButton& chosen = *reachable[size_t(Below(int(reachable.size())))];
        const std::string name = chosen.name();
        ClickAt(PlaceOf(chosen));
        return name;
    }
    void WaitForAnswers() {
        auto* layer = CloudScriptExecutionLayer::instance();
        for (int i = 0; i < 400 && layer && layer->requestCount() > 0; ++i) world.Run(1, 0.05);
        world.Run(3);
    }
    void PressOnce() {
        constexpr int c_Rest = 18; // frames, until the hands may go on after a page has changed
        if (Below(4)) world.Run(c_Rest);
        m_Seen.push_back(NumbersInSight());
        if (m_Seen.size() > 4) m_Seen.pop_front(); // a question may come between the price and the purchase
        const std::vector<int> before = Balances();
        const std::string button = PressAnything();
        m_Seen.push_back(NumbersInSight());
        WaitForAnswers();
        ExpectPricesWereSeen(before, button);
        ++pressed[button];
        paid += Balances()[0] != before[0] || Balances()[1] != before[1];
        m_Last.push_back(button);
        if (m_Last.size() > 12) m_Last.pop_front();
    }

    // --- a pause

    void Pause() {
        line->ForgetNext();
        for (int i = 0; i < 10 && VisiblePopup(); ++i) { // "Retry or cancel"
            Press(*VisiblePopup(), "Positive");
            world.Run(30);
        }
        WaitForAnswers();
        GoHome();
        const std::string last = LastButtons();
        ASSERT_TRUE(Menu()) << "stuck after " << last;
        EXPECT_EQ(Menu()->currentStateName(), Menu_MainMenu::s_StateName_Hangar) << "stuck after " << last;
        Do("Handlers.forceProcessNotifications"); // takes small choices along, and brings what is new
        WaitForAnswers();
        ExpectBothSidesAgree();
        EXPECT_FALSE(HasFailure()) << "after " << last;
    }
    void LetTimePass() {
        constexpr double c_Hour = 3600, c_Day = 24 * c_Hour;
        constexpr double c_Steps[] = {c_Hour, 6 * c_Hour, c_Day, 3 * c_Day, 20 * c_Day};
        now = now.AddSeconds(c_Steps[Below(int(std::size(c_Steps)))]);
        if (Below(2)) return ComeBack();
        ZoPlayFabTime::SyncTimeMain({}, {}); // it passes under his eyes
        ApplicationContext::userMain()->activities().MakeDue();
    }

    std::map<std::string, int> pressed;          // by name
    int paid = 0;                                // presses that moved gold or silver
    DateTime now = DateTime(2027, 3, 13, 5, 50); // a weekend, shortly before the day changes

private:
    std::mt19937 m_Chance;
    std::deque<std::set<int64_t>> m_Seen;
    std::deque<std::string> m_Last;
};

TEST_F(MenuByChance, NothingIsStuckLostOrPaidUnseen) {
    LogCapture log; // lost answers are told in it
    const char* minutes = std::getenv("MENU_BY_CHANCE_MINUTES");
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(minutes ? std::atoi(minutes) : 0);
    constexpr int c_Presses = 2000, c_BetweenPauses = 100;
    for (int press = 1; press <= c_Presses || std::chrono::steady_clock::now() < end; ++press) {
        log.lines.clear();
        if (Below(10) == 0)
            line->BreakNext(Below(2) ? FaultyTransport::Fault::AnswerLost : FaultyTransport::Fault::NoLine,
                            [](const std::string&) { return true; });
        PressOnce();
        if (!Menu()) { // a battle was begun by another way
            line->ForgetNext();
            GoHome();
        }
        if (press % c_BetweenPauses != 0) continue;
        Pause();
        if (HasFailure()) return;
        LetTimePass();
    }
    EXPECT_GT(pressed.size(), 40u) << "it has seen little of the menu";
    EXPECT_GT(paid, 10);
}

} // namespace
} // namespace backend
