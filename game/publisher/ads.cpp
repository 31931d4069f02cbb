/*
 * Keeps at most one film in m_Showing and, in m_Loaders, a Loader for each ad unit that was asked
 * for. IsReady starts the first load of a unit, Watch starts a film, and the source's answers
 * arrive in Take. OnUpdate does what depends on time: it loads again and ends a film that has been
 * silent too long. Both Take and OnUpdate end a film through Complete, which calls back and then
 * clears m_Showing.
 */
#include "game/publisher/ads.h"

#include "engine/time/clock.h"
#include "game/common/game_time.h"
#include "game/publisher/ads_analytics.h"

#include <cmath>

namespace game {

// A source that says nothing for so long will not say anything more.
static constexpr float c_MaxRewardWaitingTime = 10, c_MaxTimeOnScreen = 180;

std::vector<AdsSource::Make>& AdsSource::Providers() {
    // The list lives inside the function, so it exists when an AdsProvider registers during static
    // initialisation, in whatever order the source files are initialised.
    static std::vector<Make> s_Providers;
    return s_Providers;
}

// --- what others ask ---

static std::string UnitOf(AdsPlacementType i_Place) {
    PlayerState& p = LivePlayer();
    const auto unit = p.Title<PTD_AdUnits>().GetEntryById(p.Title<PTD_Ads>().UnitOf(i_Place));
    return unit ? unit->GetAdUnit() : "";
}
AdPlacementState Ads::GetPlacementState(AdsPlacementType i_Place) {
    return AdsUtility::GetPlacementState(i_Place, LivePlayer(), GameTime::utcNowMain());
}
bool Ads::IsAvailable(AdsPlacementType i_Place) {
    Ads* ads = instance();
    return ads && !GetPlacementState(i_Place).IsCapped() && ads->IsReady(UnitOf(i_Place));
}
void Ads::Watch(AdsPlacementType i_Place, std::function<void(bool)> i_Done) {
    Ads* ads = instance();
    if (!ads || ads->m_Showing || !IsAvailable(i_Place)) return i_Done(false);
    const std::string unit = UnitOf(i_Place);
    // Set before Show, because Take drops events of a unit that m_Showing does not hold, and the
    // source may answer from within Show.
    ads->m_Showing = Showing{unit, std::move(i_Done)};
    ads->source()->Show(unit);
}
void Ads::SetSource(std::unique_ptr<AdsSource> i_Source) {
    Ads* ads = instance();
    if (!ads) return;
    ads->m_Loaders.clear();
    ads->m_Source = std::move(i_Source);
    if (ads->m_Source) ads->m_Source->onAdEvent().Subscribe(ads, &Ads::Take);
}
AdsSource* Ads::source() {
    if (!m_Source && !AdsSource::Providers().empty()) SetSource(AdsSource::Providers().front()());
    return m_Source.get();
}

// --- loading ahead ---

bool Ads::IsReady(const std::string& i_AdUnit) {
    if (i_AdUnit.empty() || !source()) return false;
    if (m_Source->IsReady(i_AdUnit)) return true;
    // The entry is there before Load runs, so an answer from within Load finds it in Take. Later
    // questions do not load again; that is left to OnUpdate.
    if (m_Loaders.emplace(i_AdUnit, Loader()).second) m_Source->Load(i_AdUnit); // whoever asks first has it loaded
    return m_Source->IsReady(i_AdUnit);
}

// --- a film ---

void Ads::OnUpdate() {
    for (auto& [unit, loader] : m_Loaders)
        if (loader.nextTry && Clock::unscaledTime >= *loader.nextTry) {
            loader.nextTry.reset();
            m_Source->Load(unit);
            break; // its answer may have changed the list
        }
    if (!m_Showing) return;
    m_Showing->waited += Clock::unscaledDeltaTime;
    if (m_Showing->waited > (m_Showing->bOpened ? c_MaxTimeOnScreen : c_MaxRewardWaitingTime))
        Complete(m_Showing->outcome.value_or(false));
}

void Ads::Take(const AdEvent& i_Event) {
    using Kind = AdEvent::Kind;
    AdsAnalytics::Tell(i_Event);
    if (const auto loader = m_Loaders.find(i_Event.adUnit); loader != m_Loaders.end()) {
        if (i_Event.kind == Kind::Loaded) loader->second = {};
        if (i_Event.kind == Kind::LoadFailed) {
            const int failures = ++loader->second.failures;
            // After the first failure the pause is 2 s, then 4, 8, 16 and 32, where it stays until
            // a Loaded clears the count.
            loader->second.nextTry = Clock::unscaledTime + std::pow(2.0, std::min(failures, 5));
        }
        if (i_Event.kind == Kind::Hidden && !m_Source->IsReady(i_Event.adUnit)) // the next one
            loader->second.nextTry = Clock::unscaledTime;
    }

    if (!m_Showing || m_Showing->adUnit != i_Event.adUnit) return; // one that was given up has come after all
    Showing& film = *m_Showing;
    switch (i_Event.kind) {
        case Kind::Displayed:
            film.bOpened = true;
            film.waited = 0;
            break;
        case Kind::RewardReceived:
            film.outcome = true;
            break;
        case Kind::DisplayFailed:
        case Kind::GivenUp:
            // A reward that came earlier stays: only an outcome still unknown becomes false.
            film.outcome = film.outcome.value_or(false);
            break;
        case Kind::Hidden:
            film.bOpened = false;
            film.waited = 0; // the reward may still come
            break;
        default:
            return;
    }
    // A reward during the film waits here for Hidden. Hidden without an outcome completes nothing
    // yet: OnUpdate leaves the reward 10 s more and then answers false.
    if (film.outcome && !film.bOpened) Complete(*film.outcome);
}

void Ads::Complete(bool i_bWatched) {
    const auto done = std::move(m_Showing->done);
    m_Showing->done = [](bool) {};
    done(i_bWatched); // who wants to watch another one from here gets none: somebody has to press a button
    m_Showing.reset();
}

} // namespace game

template struct engine::Class<game::Ads>;
