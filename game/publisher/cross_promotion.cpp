/*
 * Fetches a promotion with its picture ahead of time, shows it as an icon for its number of
 * seconds and opens its link on a click. Fetch fills m_Next; Run moves that to m_Now, shows it and
 * starts the next Fetch. PromotionIcon tells a click from a push by time and calls Take, which
 * ends the showing early. The showing and the fetching have a routine handle each, so stopping
 * m_Shown does not stop m_Fetching.
 */
#include "game/publisher/cross_promotion.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/web/web.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/web_view.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

#include <cmath>

namespace game {

// --- what is shown

static std::string Complete(const std::string& i_Link) { // some come without the scheme
    return i_Link.empty() || i_Link.find("://") != i_Link.npos ? i_Link : "http://" + i_Link;
}
std::optional<Promotion> Promotion::Read(const std::string& i_Answer) {
    Json answer;
    if (!Json::TryParse(i_Answer, answer) || answer.Has("error") || !answer["result"].IsObject()) {
        Log::Warning("[Promotion] The answer cannot be used: {}", i_Answer.substr(0, 200));
        return {};
    }
    const Json& result = answer["result"];
    const Json& seconds = result["duration"]; // a number, or its text
    double duration = seconds.AsDouble();
    // A text such as "12.5" is read as a number; one that is no number means no promotion, just as
    // "enabled" being false does.
    if (result["enabled"].AsText() == "false" || (seconds.IsText() && !ReadNumber(seconds.AsText(), duration)))
        return {};
    return Promotion{.pictureUrl = result["imageUrl"].AsText(),
                     .link = Complete(result["hrefUrl"].AsText()),
                     .campaign = result["campaignId"].AsText(),
                     .banner = result["bannerId"].AsText(),
                     .seconds = float(duration)};
}

// --- the service

Json CrossPromotion::Question(const char* i_Method) const {
    const PublisherEnvironment* service = Publisher::Get("promotion");
    return Json::Object({{"method", i_Method},
                         {"id", "foo"},
                         {"params", Json::Object({{"app", service ? service->appName : ""},
                                                  {"platform", "linux"},
                                                  {"playerId", std::to_string(Tamblor::UserId())}})}});
}
static std::shared_ptr<WebRequest> Ask(const Json& i_Question) {
    const PublisherEnvironment* service = Publisher::Get("promotion");
    return service ? Web::Post(service->url, i_Question.Write(), {{"Content-Type", "application/json"}}) : nullptr;
}
Routine CrossPromotion::Fetch() {
    auto answer = Ask(Question("view"));
    if (!answer) co_return;
    while (!answer->bDone) co_await NextFrame{};
    std::optional<Promotion> next = answer->IsGood() ? Promotion::Read(answer->Text()) : std::nullopt;
    if (!next || next->link.empty()) co_return;
    auto picture = Web::Get(next->pictureUrl);
    while (!picture->bDone) co_await NextFrame{};
    next->picture = picture->Picture();
    // m_Next is written only once link and picture are both there, so Run has nothing half
    // finished to show.
    if (next->picture)
        m_Next = std::move(next);
    else
        Log::Warning("[Promotion] There is no picture: {}", picture->error);
}

// --- the icon

void CrossPromotion::Show(const std::string& i_Title) {
    m_Shown.Stop();
    // The stopped routine no longer reaches the hiding at its own end, so the former icon is
    // hidden here. Take does the same.
    if (auto* former = UIManager::GetContentMain<UIContent_Promotion>(true)) former->HideImmediate();
    StartRoutine(Run(i_Title), m_Shown);
}
// The title is taken by value, since a reference could be gone by the time the routine goes on
// after a co_await.
Routine CrossPromotion::Run(std::string i_Title) {
    if (!m_Next) {
        if (!m_Fetching.IsRunning()) StartRoutine(Fetch(), m_Fetching);
        while (m_Fetching.IsRunning()) co_await NextFrame{};
    }
    auto* icon = m_Next ? UIManager::GetOrLoadContentByTypeMain<UIContent_Promotion>() : nullptr;
    if (!icon) co_return;
    // The exchange empties m_Next, where a mere move would leave it engaged with a hollow
    // promotion. So each fetched one is shown once.
    m_Now = std::exchange(m_Next, std::nullopt);
    icon->Fill(*m_Now, i_Title);
    icon->ShowImmediate();
    StartRoutine(Fetch(), m_Fetching); // for the next time
    co_await RealSeconds{m_Now->seconds};
    if (auto* shown = UIManager::GetContentMain<UIContent_Promotion>(true)) shown->HideImmediate();
}
void CrossPromotion::Take() {
    // The routine also runs while Run still waits for the service, so IsShown alone does not prove
    // that there is an m_Now.
    if (!IsShown() || !m_Now) return;
    m_Shown.Stop();
    m_Report = Ask(Question("click"));
    if (auto* shown = UIManager::GetContentMain<UIContent_Promotion>(true)) shown->HideImmediate();
    UIContent_WebView::Open(m_Now->link);
}

void PromotionIcon::OnCreated() {
    m_Home = transform().localPosition();
}
void PromotionIcon::OnPress(bool i_bDown) {
    constexpr double c_Click = 0.25; // s
    const double now = Clock::realtime();
    m_bHeld = i_bDown;
    (i_bDown ? m_Pressed : m_Released) = now;
    // Pressed at 10.0 and released at 10.2 is a click; released at 10.3 it is not.
    if (!i_bDown && now - m_Pressed < c_Click)
        if (auto* promotion = CrossPromotion::existing()) promotion->Take();
}
void PromotionIcon::OnDrag(Vector2 i_Delta) {
    transform().SetLocalPosition(transform().localPosition() + Vector3(i_Delta.x, i_Delta.y, 0));
}
void PromotionIcon::OnUpdate() {
    constexpr double c_Rest = 1, c_Pace = 20; // s; of the way each second, about
    if (m_bHeld || Clock::realtime() - m_Released < c_Rest) return;
    // The distance shrinks by exp(-20 t), however the time is cut into frames: after 0.05 s about
    // 37 of 100 units are left, in one step or in two.
    const float left = float(std::exp(-c_Pace * Clock::unscaledDeltaTime));
    transform().SetLocalPosition(m_Home + (transform().localPosition() - m_Home) * left);
}

void UIContent_Promotion::Visit(Fields& v) {
    UIContent::Visit(v);
    v("picture", m_Picture);
    v("title", m_Title);
}
void UIContent_Promotion::Fill(const Promotion& i_Promotion, const std::string& i_Title) {
    // The image gets a bare pointer; m_Now shares ownership of the texture and stays until a later
    // Run replaces it.
    if (m_Picture) m_Picture->SetTexture(i_Promotion.picture.get());
    UIBinder::Bind(m_Title, i_Title);
}

} // namespace game

template struct engine::Class<game::CrossPromotion>;
template struct engine::Class<game::PromotionIcon>;
template struct engine::Class<game::UIContent_Promotion>;
