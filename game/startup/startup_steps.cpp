// There is one step for each service. The order in which they run, and for which programs, is in content/startup.
#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/objects/template.h"
#include "engine/render/environment.h"
#include "engine/render/window.h"
#include "engine/text/text.h"
#include "framework/audio/sfx_player.h"
#include "framework/backend/balances.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "framework/core/tags.h"
#include "framework/runtime/application.h"
#include "framework/runtime/asset_bundles.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/ini.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/physics_manager.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/screens/page_manager.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/waiting.h"
#include "game/app/audio_system.h"
#include "game/app/common_popups.h"
#include "game/app/game_gc.h"
#include "game/app/quality.h"
#include "game/common/game_options.h"
#include "game/common/game_time.h"
#include "game/player/application_context.h"
#include "game/requests/execution_layer.h"
#include "game/startup/loading_pages.h"
#include "game/startup/restarter.h"
#include "game/startup/startup.h"
#include "game/titledata/datasets.h"

namespace game {

// --- every program ---

// What a host or developer wants otherwise on this machine, in a file that he may put beside the game.
class SbIniParams : public StartupFunction {
public:
    void Visit(Fields& v) override {
        StartupFunction::Visit(v);
        v("iniFilePath", m_IniFilePath);
    }

private:
    void Run() override {
        const std::string path = Files::Join(Files::Join(Assets::root(), ".."), m_IniFilePath);
        if (auto* parameters = ZoIniParams::instance(); parameters && !m_IniFilePath.empty() && Files::Exists(path))
            parameters->Initialize(path);
    }
    std::string m_IniFilePath;
};
class SbTagSystem : public StartupFunction {
    void Run() override {
        if (auto* tags = ZoTagSystem::instance()) tags->Initialize();
    }
};
class SbGameOptions : public StartupFunction { // and the texts in the language that the player chose
    void Run() override {
        GameOptions::InitializeMain();
        QLocalization::InitializeMain();
    }
};
class SbGameTime : public StartupFunction {
    void Run() override {
        static GameTimeSettings s_Settings;
        GameTime::InitializeMain(&s_Settings);
    }
};
class SbTimeScaleManager : public StartupFunction {
    void Run() override { ZoTimeScaleManager::InitializeMain(); }
};
class SbApplicationPauseManager : public StartupFunction {
    void Run() override { ZoApplicationPauseManager::InitializeMain(); }
};
class SbPhysicsManager : public StartupFunction {
    void Run() override { ZoPhysicsManager::InitializeMain(); }
};
// Whoever serves the content can have all machines forget what they have kept of it. The last login has brought his wish, and
// now nothing of it is in use yet.
class SbAssetBundles : public StartupFunction {
    void Run() override {
        namespace Key = framework::RemoteStaticConf::PlayerPrefsKey::BundleCache;
        auto time = [](const char* i_Key) { // seconds since 1970; more than a number among the preferences can hold
            int64_t seconds = 0;
            return ReadNumber(Preferences::GetText(i_Key), seconds) ? seconds : 0;
        };
        if (time(Key::VALIDATION_TIMESTAMP) <= time(Key::LOCAL_CACHE_TIMESTAMP)) return;
        AssetBundleManager::ClearCacheMain();
        Preferences::SetText(Key::LOCAL_CACHE_TIMESTAMP, std::to_string(DateTime::UtcNow().unixSeconds()));
        Preferences::Save();
    }
};
class SbGameModulesManager : public StartupFunction {
    void Run() override {
        if (auto* modules = ZoGameModulesManager::instance()) modules->Initialize();
    }
};
class SbPlayFab : public StartupFunction {
    void Run() override {
        ZoPlayFabManager::InitializeMain("prod");
        ZoPlayFabData::InitializeMain();
        ZoPlayFabEconomy::InitializeMain();
        ZoPlayFabTime::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
    }
};
class SbPlayFabGame : public StartupFunction {
    void Run() override { CloudScriptExecutionLayer::InitializeMain(); }
};

static void AskForTitleData(int64_t i_Code, const std::string&, Datasets::Finished i_Retry) {
    auto ask = [i_Code, i_Retry] {
        CommonPopups::ShowErrorPopupRetryQuit("ERR_TD", i_Code < 1 ? "UnknownError" : std::to_string(i_Code), "",
                                              i_Retry);
    };
    if (i_Code != 404 || ApplicationContext::datasetsMain()->virtualEnvironment.empty()) return ask();
    CommonPopups::ShowInformationPopupProceed( // developers only
        "TITLE DATA - VIRTUAL ENVIRONMENT",
        "The file related to the virtual environment you selected does not exist. Make sure that title data have been "
        "exported and you entered the correct name.",
        ask);
}
class SbApplicationContext : public StartupFunction {
    void Run() override {
        ApplicationContext::InitializeMain();
        ApplicationContext::datasetsMain()->SetAskToRetry(&AskForTitleData);
    }
};

// --- who has a screen ---

class SbNGUI : public StartupFunction {
    void Run() override { ZoNGUIPageManager::InitializeMain(); }
};
class SbUI : public StartupFunction {
    void Run() override {
        static UIManagerSettings s_Settings;
        UIManager::InitializeMain(&s_Settings);
    }
};
class SbUIContents : public StartupFunction { // what has to be there when something goes wrong
    void Run() override {
        Load<UIContent_Popup_Common>();
        Load<UIContent_Popup_CommonCritical>();
        Load<UIContent_ActivityIndicator>();
        Load<UIContent_LockInteraction>();
    }
    template <class T>
    static void Load() {
        if (T* content = UIManager::GetOrLoadContentByTypeMain<T>()) content->MakePersistent();
    }
};
class SbLoadingPages : public StartupRoutine { // seen from the first picture on, before anything else is loaded
    engine::Routine Routine() override {
        Open();
        co_await EndOfFrame{};
        Log::Info("[Startup] The loading page is there {} ms after the start", int(Clock::realtime() * 1000));
        RoutineCompleted();
    }
    static void Open() {
        SceneObject* pages = Instantiate("startup/loading_pages");
        if (!pages) return;
        pages->SurviveSceneLoads();
        CommonPopups::s_Restart = &ApplicationUtils::RestartApp; // from now on there is something to see meanwhile
        for (auto* page : pages->GetComponentsInChildren<ZoNGUIPage>(true)) page->PostCreated();
        if (auto* login = pages->GetComponentInChildren<UIPage_LoadingLogin>(true)) login->OpenImmediate();
    }
};
class SbHangarAhead : public StartupFunction { // other threads read the largest pieces of the menu during the login
    void Run() override {
        Assets::Load<AudioClip>(m_Music); // sounds and models go there as soon as they are read
        const auto hangar = Assets::Load<Template>(m_Hangar);
        auto* sky = hangar ? hangar->root().GetComponentInChildren<Environment>(true) : nullptr;
        if (sky) sky->PrepareAhead();
    }
    void Visit(Fields& v) override {
        StartupFunction::Visit(v);
        v("hangar", m_Hangar);
        v("music", m_Music);
    }
    std::string m_Hangar, m_Music; // names: references would be read before the loading page is seen
};
class SbGameGC : public StartupFunction {
    void Run() override { GameGC::WatchLowMemory(); }
};
class SbRequestsScheduler : public StartupFunction {
    void Run() override { RequestsScheduler::InitializeMain(); }
};
class SbAudio : public StartupFunction {
    void Run() override {
        AudioSystem::InitializeMain("audio/main");
        AudioSystem::SetVolumesFromOptionsMain();
    }
};
class SbQuality : public StartupFunction { // pictures that nobody waits for are drawn as well as can be
    void Run() override {
        if (!Window::IsOffscreen()) QualityController::InitializeMain();
    }
};
class SbSFXPlayer : public StartupFunction {
    void Run() override {
        auto mixer = Assets::Load<AudioMixer>("audio/main");
        auto groups = mixer ? mixer->FindGroups(m_SFXGroup) : std::vector<Ref<AudioMixerGroup>>();
        ZoSFXPlayer::InitializeMain(groups.empty() ? nullptr : groups.front().get());
    }
    void Visit(Fields& v) override {
        StartupFunction::Visit(v);
        v("group", m_SFXGroup);
    }
    std::string m_SFXGroup;
};

} // namespace game

template struct engine::Class<game::SbIniParams>;
template struct engine::Class<game::SbTagSystem>;
template struct engine::Class<game::SbGameOptions>;
template struct engine::Class<game::SbGameTime>;
template struct engine::Class<game::SbTimeScaleManager>;
template struct engine::Class<game::SbApplicationPauseManager>;
template struct engine::Class<game::SbPhysicsManager>;
template struct engine::Class<game::SbAssetBundles>;
template struct engine::Class<game::SbGameModulesManager>;
template struct engine::Class<game::SbPlayFab>;
template struct engine::Class<game::SbPlayFabGame>;
template struct engine::Class<game::SbApplicationContext>;
template struct engine::Class<game::SbNGUI>;
template struct engine::Class<game::SbUI>;
template struct engine::Class<game::SbUIContents>;
template struct engine::Class<game::SbLoadingPages>;
template struct engine::Class<game::SbHangarAhead>;
template struct engine::Class<game::SbGameGC>;
template struct engine::Class<game::SbRequestsScheduler>;
template struct engine::Class<game::SbAudio>;
template struct engine::Class<game::SbQuality>;
template struct engine::Class<game::SbSFXPlayer>;
