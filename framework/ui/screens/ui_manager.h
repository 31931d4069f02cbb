// The owner of the menu's screens: makes them by class and steps their transitions. While one runs, and for a moment after a
// page has come or gone, it locks the hands: the second of two quick clicks was not meant for what appears below them. The back
// key goes to the topmost screen that wants it.
//
//   auto* hangar = UIManager::GetOrLoadContentByTypeMain<UIContent_Hangar>();
//   hangar->Show();
//
// The template of a class is content/QUI/<feature>/p_<Class>.xml.
#pragma once

#include "engine/objects/template.h"
#include "framework/runtime/singleton.h"
#include "framework/ui/screens/ui_content.h"

#include <functional>
#include <map>

namespace engine {
class Stage;
class TouchArea;
} // namespace engine

namespace framework {

class UIManagerSettings : public SettingsAsset {
public:
    // Nothing to read or write: Initialize needs such an object, but takes no values from it.
    void Visit(Fields&) override {}
};

// Initialize has to come first; until then lookups give null and counts 0. Most calls exist twice:
// as a method, and as a static one ending in Main, which finds the instance itself.
class UIManager : public QSingleton<UIManager> {
    template <class T>
    static T* Cast(UIContent* i_Content) {
        // Null for a null screen as well as for one of another class, so callers need just one
        // test.
        return dynamic_cast<T*>(i_Content);
    }
    template <class F>
    static auto Ask(F i_Question) {
        UIManager* manager = instance();
        // Without a manager the answer is a default value of whatever the question returns: null
        // for a pointer, an empty vector for a list.
        return manager ? i_Question(*manager) : decltype(i_Question(*manager))();
    }

public:
    // One state for all screens together: a single moving screen is enough for
    // TransitionInProgress.
    enum class State : int32_t { Idle, TransitionInProgress };
    using ContentCallback = std::function<void(UIContent*)>; // none when there is no such screen
    template <class T>
    using CallbackFor = std::function<void(T*)>;

    void Initialize(UIManagerSettings* i_Settings);
    // Lowers the flag and nothing else: root, screens and lists remain, but counts read 0 and
    // lookups give null.
    void Uninitialize() { m_bInitialized = false; }
    void Restart(); // hides everything; screens stay loaded
    void DisableBackButtonInteraction();
    void RestoreBackButtonInteraction();
    void AdjustUiScale();
    void NotifyContentDestroyed(UIContent* i_Content);

    bool bInitialized() const { return m_bInitialized; }
    Stage* uiRoot() const { return m_UiRoot.get(); }
    bool bIsQuitting() const { return m_bIsQuitting; }
    State state() const { return m_State; }
    // The flag is asked first, because the list keeps its entries after Uninitialize.
    int allContentCount() const { return m_bInitialized ? int(m_AllContents.size()) : 0; }
    int visibleContentCount() const { return m_bInitialized ? int(m_VisibleContents.size()) : 0; }
    int screenWidth() const { return m_Screen.width(); }
    int screenHeight() const { return m_Screen.height(); }
    const Rect& safeRectNorm() const { return m_Screen.safeArea(); }

    UIContent* GetContentByIndex(int i_Index) const; // in the order of loading
    // In the order in which the screens finished appearing, until a press of the back key sorts
    // the list by height. An index is therefore not worth keeping over frames.
    UIContent* GetVisibleContentByIndex(int i_Index) const;
    UIContent* GetContent(const ClassInfo& i_Type, bool i_bIgnoreParentClass) const; // true: exactly this class
    // Null if no template is found for the class, or if it holds no UIContent.
    UIContent* GetOrLoadContentByType(const ClassInfo& i_Type);
    // The callback may run before this returns, when the screen is already loaded or has no
    // template; otherwise it waits for the instantiator.
    void GetOrLoadContentByTypeAsync(const ClassInfo& i_Type, ContentCallback i_Callback);
    // Does not look for a loaded screen first: two calls with one template give two screens.
    UIContent* LoadContent(const SceneObject* i_Template);
    void LoadContentAsync(const SceneObject* i_Template, ContentCallback i_Callback);

    template <class T>
    T* GetContent(bool i_bIgnoreParentClass) const {
        return Cast<T>(GetContent(ClassOf<T>(), i_bIgnoreParentClass));
    }
    template <class T>
    T* GetContentByIndex(int i_Index) const {
        // Null can mean an index out of range or a screen of another class at that index.
        return Cast<T>(GetContentByIndex(i_Index));
    }
    template <class T>
    T* GetVisibleContentByIndex(int i_Index) const {
        return Cast<T>(GetVisibleContentByIndex(i_Index));
    }
    template <class T>
    T* GetVisibleContent(bool i_bIgnoreParentClass) const {
        // Judges by the C++ type alone and not by the class registry, unlike GetContent. The flag
        // is part of the test, so nothing is found after Uninitialize although the list may still
        // be filled.
        for (const auto& content : m_VisibleContents)
            if (T* t = Cast<T>(content.get());
                t && m_bInitialized && (!i_bIgnoreParentClass || typeid(*t) == typeid(T)))
                return t;
        return nullptr;
    }
    template <class T>
    T* GetOrLoadContentByType() {
        return Cast<T>(GetOrLoadContentByType(ClassOf<T>()));
    }
    template <class T>
    void GetOrLoadContentByTypeAsync(CallbackFor<T> i_Callback) {
        // Wraps the typed callback into an untyped one, so typed and untyped requests for a class
        // wait in the same entry. An empty callback is allowed.
        GetOrLoadContentByTypeAsync(ClassOf<T>(), [call = std::move(i_Callback)](UIContent* content) {
            if (call) call(Cast<T>(content));
        });
    }
    // Those that were asked to go, the topmost first.
    template <class T = UIContent>
    std::vector<T*> HideAllContents(const std::vector<T*>& i_ContentsToSkip = {}) {
        std::vector<T*> hidden;
        if (!m_bInitialized) return hidden;
        // A copy, because Hide can complete at once and take the screen out of the list being
        // walked.
        auto visible = m_VisibleContents;
        for (auto it = visible.rbegin(); it != visible.rend(); ++it) {
            T* content = Cast<T>(it->get()); // an earlier one may have taken it along
            // Also passes over screens already on their way out, so the result names only those
            // that this call sent away.
            if (!content || content->currentTargetState() == UIContent::TargetState::Hidden) continue;
            if (std::find(i_ContentsToSkip.begin(), i_ContentsToSkip.end(), content) != i_ContentsToSkip.end())
                continue;
            content->Hide();
            // With screens A and B visible in that order and A to be skipped, the result is B
            // alone; with none skipped it is B, A.
            hidden.push_back(content);
        }
        return hidden;
    }

    // Listeners get just the port to subscribe to; raising and clearing stay with the manager,
    // which holds the events.
    EventPort<UIContent*>& onContentWillAppearEvent() { return m_OnContentWillAppearEvent.port(); }
    EventPort<UIContent*>& onContentDidAppearEvent() { return m_OnContentDidAppearEvent.port(); }
    EventPort<UIContent*>& onContentWillDisappearEvent() { return m_OnContentWillDisappearEvent.port(); }
    EventPort<UIContent*>& onContentDidDisappearEvent() { return m_OnContentDidDisappearEvent.port(); }

    static constexpr Main<&UIManager::Initialize> InitializeMain{};
    static constexpr Main<&UIManager::DisableBackButtonInteraction> DisableBackButtonInteractionMain{};
    static constexpr Main<&UIManager::RestoreBackButtonInteraction> RestoreBackButtonInteractionMain{};
    static constexpr Main<&UIManager::uiRoot> uiRootMain{};
    static constexpr Main<&UIManager::visibleContentCount> visibleContentCountMain{};
    static constexpr Main<&UIManager::onContentWillAppearEvent> onContentWillAppearEventMain{};
    static UIContent* GetContentByIndexMain(int i_Index) {
        return Ask([&](UIManager& m) { return m.GetContentByIndex(i_Index); });
    }
    static UIContent* GetOrLoadContentByTypeMain(const ClassInfo* i_Type) {
        // A null class gives null, just as a missing manager does.
        return i_Type ? Ask([&](UIManager& m) { return m.GetOrLoadContentByType(*i_Type); }) : nullptr;
    }
    static void GetOrLoadContentByTypeAsyncMain(const ClassInfo* i_Type, ContentCallback i_Callback) {
        UIManager* manager = instance();
        if (manager && i_Type)
            manager->GetOrLoadContentByTypeAsync(*i_Type, std::move(i_Callback));
        else if (i_Callback)
            i_Callback(nullptr);
    }
    template <class T>
    static T* GetContentMain(bool i_bIgnoreParentClass) {
        return Ask([&](UIManager& m) { return m.GetContent<T>(i_bIgnoreParentClass); });
    }
    template <class T>
    static T* GetVisibleContentMain(bool i_bIgnoreParentClass) {
        return Ask([&](UIManager& m) { return m.GetVisibleContent<T>(i_bIgnoreParentClass); });
    }
    template <class T>
    static T* GetVisibleContentByIndexMain(int i_Index) {
        return Ask([&](UIManager& m) { return m.GetVisibleContentByIndex<T>(i_Index); });
    }
    template <class T>
    static T* GetOrLoadContentByTypeMain() {
        return Ask([](UIManager& m) { return m.GetOrLoadContentByType<T>(); });
    }
    template <class T>
    static void GetOrLoadContentByTypeAsyncMain(CallbackFor<T> i_Callback) {
        if (UIManager* manager = instance())
            manager->GetOrLoadContentByTypeAsync<T>(std::move(i_Callback));
        else if (i_Callback)
            i_Callback(nullptr);
    }
    template <class T>
    static T* LoadContentMain(const T* i_Template) {
        // The component only points to its object: the whole object is copied, and the answer is
        // the screen in the copy, never the template's own. A null template is passed on, so that
        // LoadContent can warn about it.
        return Ask([&](UIManager& m) { return Cast<T>(m.LoadContent(i_Template ? &i_Template->object() : nullptr)); });
    }
    template <class T = UIContent>
    static std::vector<T*> HideAllContentsMain(const std::vector<T*>& i_ContentsToSkip = {}) {
        // Without a manager there is nothing to hide and the list is empty.
        return Ask([&](UIManager& m) { return m.HideAllContents<T>(i_ContentsToSkip); });
    }

protected:
    void OnUpdate() override;
    void OnAppQuit() override;

private:
    struct Pending { // a screen on its way: everybody who asks for it meanwhile gets the same one
        // Needed to cancel the request when a direct load overtakes it; -1 until the instantiator
        // has given its number.
        int request;
        // Answered in the order of asking, all with the same screen or all with null.
        std::vector<ContentCallback> callbacks;
    };
    void InitQUI();
    Ref<Template> FindTemplate(const std::string& i_Name);
    UIContent* Adopt(SceneObject* i_Instance);
    void InternalInitContent(UIContent& i_Content);
    bool IsAnyContentInTransition() const;
    void RestHands(const UIContent& i_Changed);
    void UpdateLock();
    void BecomeIdleIfNothingMoves();
    void ListVisible(UIContent& i_Content);
    void ProcessBack();
    void OnShowStarted(UIContent* i_Content);
    void OnHideStarted(UIContent* i_Content);
    void OnShowCompleted(UIContent* i_Content);
    void OnHideCompleted(UIContent* i_Content);

    bool m_bInitialized = false, m_bIsQuitting = false;
    Ref<UIManagerSettings> m_Settings;
    Ref<Stage> m_UiRoot;
    Ref<RootRescaler> m_Rescaler;
    Ref<TouchArea> m_LockInteractionCollider; // swallows touches while it is enabled
    // How many have disabled the back key and not yet restored it; the key is heard only at 0.
    int m_BackButtonMutex = 0;
    int64_t m_PageChanged =
        -1;               // the frame in which a page has come or gone; below 0: the hands rest already, or need not
    double m_RestEnd = 0; // until then they rest, by Clock::unscaledTime
    // The first in the order of loading, the second only those that have finished appearing. A Ref
    // turns null when its screen is destroyed, so loops test entries before use.
    std::vector<Ref<UIContent>> m_AllContents, m_VisibleContents;
    // An entry lives from the request until its answer. The key is the address, so a class must be
    // asked for with the same ClassInfo object each time.
    std::map<const ClassInfo*, Pending> m_Pending;
    // Set when a screen starts to move; goes back to Idle when no listed screen moves any longer,
    // or at a restart.
    State m_State = State::Idle;
    ScreenWatch m_Screen;
    Event<UIContent*> m_OnContentWillAppearEvent, m_OnContentDidAppearEvent, m_OnContentWillDisappearEvent,
        m_OnContentDidDisappearEvent;
};

} // namespace framework
