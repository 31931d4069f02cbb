// These settings say how the client behaves where a host may want to change it without a new build, by concern. A group
// that the document does not have keeps the values below; in one that it has, an absent number is 0.
#pragma once

#include "game/titledata/entry.h"

namespace game {

// Replaces a built-in value, if it says so.
template <class T>
struct Override {
    bool bOverride = false;
    T value{};
    void ApplyTo(T& o_Value) const {
        if (bOverride) o_Value = value;
    }
};

struct ClientSettings {
    struct PlayFabSettings {
        int32_t autoRetryLimit = 0; // of one failed request
        void Visit(Fields& v);
    } playFabSettings;

    struct NetworkSettings {
        struct ConnectionStatusTrackerSettings {
            int32_t rttLimit = 0;                                                       // ms
            float rttUpdateInterval = 0, maxTimeOverRttLimit = 0, samplingInterval = 0; // s
            float onlineRttUpdateWeight = 0;
            std::string offlinePingUrl;
            float offlinePingUpdateInterval = 0, offlinePingUpdateWeight = 0, offlinePingMaxResponseTime = 0;
            bool bOfflinePingConsiderNegativeValueAsFailure = false;
            int32_t offlinePingMaxFails = -1; // -1: any number
            std::string offlineWebRequestUrl;
            float offlineWebRequestMaxResponseTime = 0, offlineWebRequestInterval = 0;
            int32_t offlineWebRequestMaxFails = -1;
            bool bOfflineCheckInternetReachability = false;
            void Visit(Fields& v);
        } connectionStatusTrackerSettings;
        struct UiConnectionStatusSettings { // ms from which the shown ping is yellow, is red, and blinks
            int32_t lowThreshold = 0, highThreshold = 0, limit = 0;
            void Visit(Fields& v);
        } uiConnectionStatusSettings;
        struct NetworkingSettings { // how aircraft are drawn towards what others say of them
            struct Reconciliation {
                Override<bool> bLinearReconciliationWithVelocity, bAngularReconciliationWithVelocity;
                Override<bool> bAngularReconciliationUseShortestArc;
                Override<float> linearReconciliationTime, angularReconciliationTime; // s
                Override<float> linearReconciliationInterpolationFactor, angularReconciliationInterpolationFactor;
                void Visit(Fields& v);
            };
            struct ReceiverSettings : Reconciliation { // of aircraft that others fly
                Override<bool> bSmoothReconciliation;
                Override<float> teleportDistance; // m
                void Visit(Fields& v);
            };
            struct PilotSettings : Reconciliation { // of the own one, towards what the server confirms
                Override<float> teleportThreshold, physicsStepReconciliationTime;
                void Visit(Fields& v);
            };
            struct SenderSettings { // of the own one's input
                Override<int32_t> maximumFrameToSend;
                void Visit(Fields& v);
            };
            ReceiverSettings aircraftNetworkObserverComponentSettings;
            PilotSettings aircraftNetworkObserverComponentServerSettings;
            SenderSettings aircraftNetworkObserverComponentClientSettings;
            void Visit(Fields& v);
        } networkingSettings;
        void Visit(Fields& v);
    } networkSettings;

    struct GameSettings {
        bool bFtueWithArrows = false, bSkipHangarForFirstBattle = false;
        bool bAdvancedTutorialEnabled = false, bShowAdvancedTutorialPopup = false;
        int32_t aircraftSelectionHintMaxTier = -1;
        bool bAutomaticSpectatorMode = false;
        float automaticSpectatorModeChangeTime = 0; // s
        bool bUsePowerFeaturing = false;
        int32_t powerFeaturingMinPlayedBattles = 0;
        bool bTeamsShowDownEnabled = false, bTeamsShowDownConsumablesEnabled = false;
        int32_t teamsShowDownMinPlayedBattles = 0;
        float teamsShowDownOfflineMinDuration = 0, teamsShowDownOnlineMinDuration = 0; // s
        struct Cockpit { // -1 never, 0 always, else for so many battles
            struct Aircraft {
                std::string id;
                bool bAllowed = false;
                void Visit(Fields& v);
            };
            std::vector<Aircraft> allowedAircrafts;
            int32_t initialCameraBattles = -1, changeCameraSuggestionBattles = -1;
            float changeCameraSuggestionDelay = 0, changeCameraSuggestionMaxDuration = 0; // s
            const Aircraft* GetAllowedAircraft(std::string_view i_AircraftId) const;      // the last of several
            void Visit(Fields& v);
        } cockpit;
        void Visit(Fields& v);
    } gameSettings;

    struct CollectSettings {
        int32_t maxMatches = 0;
        void Visit(Fields& v);
    } collectSettings;
    struct GCSettings { // when memory is given back
        struct GCPass {
            bool bUnloadUnusedAssets = false; // what was loaded and nothing refers to any more
            bool bExecuteGC = false;          // what is free goes back to the system
            void Visit(Fields& v);
        } enteringMainMenu, enteringBattle, lowMemory;
        struct MainMenuContinuous : GCPass {
            float interval = 0; // s; 0: never
            void Visit(Fields& v);
        } mainMenuContinuous;
        void Visit(Fields& v);
    } gcSettings;
    struct LoginSettings { // which accounts may be linked
        struct LoginProvider {
            bool bAllowLink = false;
            void Visit(Fields& v);
        } apple, facebook, googlePlayGames;
        void Visit(Fields& v);
    } loginSettings;
    struct CurrenciesSettings { // compare the balances with the backend's, and take those over
        struct ResyncOptions {
            bool bEvaluate = false, bResync = false;
            void Visit(Fields& v);
        } onHangarEnter, afterPendingRewards;
        void Visit(Fields& v);
    } currenciesSettings;
    struct LiveOpsSettings { // what a player's delay shifts
        bool bApplyActivityDelayToEvents = false, bApplyActivityDelayToWheelEvents = false;
        bool bApplyActivityDelayToFeaturedGameModes = false, bApplyActivityDelayToGameModeVisibilities = false;
        void Visit(Fields& v);
    } liveOpsSettings;
    struct SocialSettings {
        std::string askCommunityUrl, privacyUrl; // pages of whoever runs the host; empty: he has none
        void Visit(Fields& v);
    } socialSettings;
    struct TermsSettings { // to which a host wants his players to agree before they play
        struct InLanguage {
            std::string language, title, text, accept; // the language as its file of texts is called: "English"
            void Visit(Fields& v);
        };
        std::string version; // with another one they are asked again; empty: there are none
        std::vector<InLanguage> texts;
        const InLanguage* Find(std::string_view i_Language) const; // else the first
        void Visit(Fields& v);
    } termsSettings;
    struct CacheSettings {
        int64_t validFrom = 0; // s since 1970: machines forget the content that they have kept since before
        void Visit(Fields& v);
    } cacheSettings;
    void Visit(Fields& v);
};
struct PTD_ClientSettings final : TitleSettings<ClientSettings> {
    static constexpr const char* c_Key = "ClientSettings";
};

} // namespace game
