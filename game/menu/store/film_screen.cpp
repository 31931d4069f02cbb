/*
 * Plays a hint for a fixed time as a source of rewarded ads and reports how it ended.
 * FilmSource::Show hands Play a callback; the timer, the leave button, the back event and the
 * closing of the screen all lead to End, which lets only the first of them through.
 */
#include "game/menu/store/film_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/player/account_preferences.h"
#include "game/startup/hint_viewer.h"
#include "game/titledata/profile/hints.h"

#include <cmath>

namespace game {

static constexpr float c_Seconds = 10;

void UIContent_Film::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("bar", m_Bar);
    v("time", m_TimeLabel);
    v("leave", m_LeaveButton);
}

// Those that really are films; without any the ones with a picture.
static UIElement_HintViewer::Hint NextHint() {
    std::vector<const EXT_Hint*> films, pictures;
    for (const auto& hint : *GamePlayFab::Get<EXT_Hints>()) {
        if (hint->bHasVideo) films.push_back(hint.get());
        if (hint->bHasImage) pictures.push_back(hint.get());
    }
    const auto& choice = films.empty() ? pictures : films;
    if (choice.empty()) return {};
    // The count of films shown is kept in the preferences and picks the hint in turn: with 3 to
    // choose from, a count of 4 gives index 1. A negative count is taken as 0.
    const int64_t seen = AccountPreferences::GetInt("films_seen");
    AccountPreferences::SetInt("films_seen", seen + 1);
    return UIElement_HintViewer::Hint::Of(*choice[size_t(std::max<int64_t>(seen, 0)) % choice.size()]);
}
void UIContent_Film::Play(std::function<void(bool)> i_OnEnd) {
    m_OnEnd = std::move(i_OnEnd);
    m_Timer.SetData(c_Seconds, [this](SimpleTimer&) { End(true); }).Start();
    if (auto* viewer = GetComponentInChildren<UIElement_HintViewer>(true)) viewer->SetHints({NextHint()});
    ShowImmediate();
}
void UIContent_Film::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_LeaveButton, &ZoNGUIButtonHandle::onClickEvent, [this] { End(false); });
    m_WhileShown.To(onBackEvent(), [this] { End(false); });
}
void UIContent_Film::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    End(false); // somebody else has closed it
}
void UIContent_Film::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // Once the callback is gone the film is over, and the timer stands still.
    if (!m_OnEnd) return;
    m_Timer.Update(Clock::unscaledDeltaTime);
    // After 2.5 of the 10 seconds the bar is at 0.75 and the label, rounded up, says 8.
    UIBinder::Bind(m_Bar, 1 - m_Timer.timeNormalized());
    UIBinder::Bind(m_TimeLabel, std::to_string(int(std::ceil(m_Timer.timeLeft()))));
}
void UIContent_Film::End(bool i_bSeenToItsEnd) {
    // The callback is taken out before hiding, because hiding can come back here through
    // ContentWillDisappear with false. That second call finds nothing, so a film seen to its end
    // is not also reported as given up.
    const auto onEnd = std::exchange(m_OnEnd, nullptr);
    if (!onEnd) return;
    HideImmediate();
    onEnd(i_bSeenToItsEnd);
}

void FilmSource::Show(const std::string& i_AdUnit) {
    using Kind = AdEvent::Kind;
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Film>();
    if (!screen) return Tell(Kind::DisplayFailed, i_AdUnit);
    screen->Play([this, i_AdUnit](bool i_bSeenToItsEnd) {
        // The outcome is told before Hidden, so a listener knows about the reward by the time the
        // film is gone.
        Tell(i_bSeenToItsEnd ? Kind::RewardReceived : Kind::GivenUp, i_AdUnit);
        Tell(Kind::Hidden, i_AdUnit);
    });
    Tell(Kind::Displayed, i_AdUnit);
}

static const AdsProvider s_Game([]() -> std::unique_ptr<AdsSource> { return std::make_unique<FilmSource>(); });

} // namespace game

template struct engine::Class<game::UIContent_Film>;
