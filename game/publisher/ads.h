// Films that the player watches for a reward: is there one, how many are left, and watching it. Whoever offers one writes:
//
//   BindActive(m_FilmButton, Ads::IsAvailable(AdsPlacementType::Chests));       // a film is there, and the limit not reached
//   Ads::GetPlacementState(AdsPlacementType::Chests).Left()                     // 3; NextResetDateTime() says when there are more
//
//   Ads::Watch(AdsPlacementType::Chests, [self = Ref<MyPage>(this)](bool i_bWatched) {
//       if (i_bWatched && self) self->AskTheBackend();
//   });
//
// The callback comes exactly once, on the main thread: at once when there is no film, otherwise when it is over, left or broken.
// The function of the backend that then gives the reward counts the film: AdsUtility::CountWatch (game/economy/store/ads_utility.h).
//
// Who shows the films is an AdsSource. The one of the game is a page of its own; an outside one derives from it and registers.
#pragma once

#include "engine/objects/event.h"
#include "framework/runtime/singleton.h"
#include "game/economy/store/ads_utility.h"

namespace game {

struct AdEvent {
    enum class Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, RewardReceived, GivenUp, Hidden };
    Kind kind;
    std::string adUnit, networkName;
    double revenue = 0; // in dollars
};

class AdsSource {
public:
    virtual ~AdsSource() = default;
    virtual bool IsReady(const std::string& i_AdUnit) = 0;
    virtual void Load(const std::string& i_AdUnit) = 0; // answers Loaded or LoadFailed
    // Answers Displayed or DisplayFailed, and in the end Hidden. RewardReceived may come before Hidden, or a little later; after
    // GivenUp it will not come.
    virtual void Show(const std::string& i_AdUnit) = 0;
    auto& onAdEvent() { return m_OnAdEvent.port(); }

    // The sources that this program has; the first one shows the films.
    using Make = std::unique_ptr<AdsSource> (*)();
    static std::vector<Make>& Providers();

protected:
    Event<const AdEvent&> m_OnAdEvent; // on the main thread
};
struct AdsProvider {
    explicit AdsProvider(AdsSource::Make i_Make) { AdsSource::Providers().push_back(i_Make); }
};

class Ads : public QSingleton<Ads> {
public:
    static bool IsAvailable(AdsPlacementType i_Place);
    static AdPlacementState GetPlacementState(AdsPlacementType i_Place);
    static void Watch(AdsPlacementType i_Place, std::function<void(bool i_bWatched)> i_Done);
    static void SetSource(std::unique_ptr<AdsSource> i_Source); // a test's own

protected:
    void OnUpdate() override;

private:
    struct Showing {
        std::string adUnit;
        std::function<void(bool)> done;
        bool bOpened = false;
        std::optional<bool> outcome;
        float waited = 0; // since it opened, or since something should have come
    };
    struct Loader { // keeps trying, with growing pauses
        int failures = 0;
        std::optional<double> nextTry;
    };
    AdsSource* source();
    bool IsReady(const std::string& i_AdUnit);
    void Take(const AdEvent& i_Event);
    void Complete(bool i_bWatched);

    std::unique_ptr<AdsSource> m_Source;
    std::map<std::string, Loader> m_Loaders;
    std::optional<Showing> m_Showing;
};

} // namespace game
