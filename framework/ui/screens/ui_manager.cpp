/*
 * Builds the root of the interface, makes screens from templates and follows them through the
 * events they raise. A screen enters by Adopt, which lists it and subscribes the manager before
 * other listeners; from then on its start and completion events drive the state, the list of
 * visible screens and the touch lock. Each frame the update looks at the window size, the lock and
 * the back key, and then steps the screens in transition. Callbacks may load, hide or destroy
 * screens at any point, so loops that call into them walk over copies and test each reference.
 */
#include "framework/ui/screens/ui_manager.h"

#include "engine/input/input.h"
#include "engine/text/log.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/stage.h"
#include "framework/runtime/async_instantiator.h"
#include "framework/ui/widgets/ngui_utils.h"
#include "framework/ui/widgets/rect_extension.h"
#include "framework/ui/widgets/ui_pools.h"

#include <algorithm>

namespace framework {

// --- set-up ---

void UIManager::Initialize(UIManagerSettings* i_Settings) {
    // A repeated call, or one without settings, changes nothing.
    if (m_bInitialized || !i_Settings) return;
    m_Settings = i_Settings;
    InitQUI();
    // Raised last, since the other methods take it as the sign that root and lock exist.
    m_bInitialized = true;
}

void UIManager::InitQUI() {
    auto make = [](const char* i_Name, SceneObject& i_Parent) {
        SceneObject* made = SceneObject::Make(i_Name, &i_Parent);
        made->SetLayer(LayerUI);
        return made;
    };
    object().SetName("QUI");
    object().SetLayer(LayerUI);
    SceneObject* root = make("UIRoot", object());
    m_UiRoot = root->AddComponent<Stage>();
    m_UiRoot->order = 2; // above matches, and above the pages that cover a wait
    root->AddComponent<Pane>();
    root->AddComponent<UIPoolManager>();
    root->AddComponent<QNGUICameraOnPause>();
    m_Rescaler = root->AddComponent<RootRescaler>();
    // Scaled at once, so the first screens are laid out for the real window and need not wait for
    // a change of size.
    m_Rescaler->RefreshScale();
    SceneObject* lock = make("_LockInteractionPanel", *root);
    // The lock has a pane of its own at depth 255, to lie above screens of lower depth such as the
    // 10 and 20 of two stacked ones.
    lock->AddComponent<Pane>()->depth = 255;
    SceneObject* collider = make("Collider", *lock);
    collider->SetLayer(LayerUINoBlur); // above popups, too
    auto* widget = collider->AddComponent<Frame>();
    UIRectExtension::AnchorExtendTo(widget, &lock->transform(), true);
    m_LockInteractionCollider = collider->AddComponent<TouchArea>();
    // Starts switched off, or it would swallow touches before a screen has moved; from here on
    // UpdateLock decides.
    m_LockInteractionCollider->SetEnabled(false);
    m_BackButtonMutex = 0;
}

void UIManager::Restart() {
    if (!m_bInitialized) return;
    // A copy, because destroying a screen removes it from m_AllContents through
    // NotifyContentDestroyed.
    auto all = m_AllContents;
    for (const auto& content : all)
        if (content) content->NotifyRestart();
    for (const auto& content : all)
        if (content && !content->bIsPersistent()) {
            // Screens about to be destroyed are cut off first, so hiding them below does not reach
            // the manager's listeners. Persistent ones stay subscribed, as they will be shown
            // again.
            content->onHideStartedEvent().Unsubscribe(this, &UIManager::OnHideStarted);
            content->onShowStartedEvent().Unsubscribe(this, &UIManager::OnShowStarted);
            content->onHideCompletedEvent().Unsubscribe(this, &UIManager::OnHideCompleted);
            content->onShowCompletedEvent().Unsubscribe(this, &UIManager::OnShowCompleted);
        }
    for (const auto& content : all)
        if (content) content->HideImmediate();
    for (const auto& content : all) // the next player, or language, gets screens of his own
        if (content && !content->bIsPersistent()) Destroy(&content->object());
    // Emptied by hand, since the screens cut off above no longer report that they are hidden.
    m_VisibleContents.clear();
    m_State = State::Idle;
    // Whoever disabled the back key may just have been destroyed and could not restore it.
    m_BackButtonMutex = 0;
    BecomeIdleIfNothingMoves();
}

void UIManager::DisableBackButtonInteraction() {
    // Counts rather than switches: two disables need two restores. Before initialization it adds
    // 0.
    m_BackButtonMutex += int(m_bInitialized);
}
void UIManager::RestoreBackButtonInteraction() {
    // Held at 0, so a restore too many does no harm: the next disable still gives 1 and blocks the
    // key.
    if (m_bInitialized) m_BackButtonMutex = std::max(0, m_BackButtonMutex - 1);
}
void UIManager::AdjustUiScale() {
    if (m_bInitialized && m_Rescaler) m_Rescaler->RefreshScale();
}
void UIManager::OnAppQuit() {
    m_bIsQuitting = true;
    // From here on the manager's listeners hear nothing, whatever screens do while the program
    // closes.
    for (auto* event : {&m_OnContentWillAppearEvent, &m_OnContentDidAppearEvent, &m_OnContentWillDisappearEvent,
                        &m_OnContentDidDisappearEvent})
        event->Clear();
}

// --- finding ---

UIContent* UIManager::GetContentByIndex(int i_Index) const {
    // The count is 0 while the manager is not initialized, so any index then gives null, like one
    // out of range.
    return i_Index >= 0 && i_Index < allContentCount() ? m_AllContents[size_t(i_Index)].get() : nullptr;
}
UIContent* UIManager::GetVisibleContentByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < visibleContentCount() ? m_VisibleContents[size_t(i_Index)].get() : nullptr;
}
// Goes through the screens in the order of loading and returns the first that fits. When derived
// classes count, an earlier derived screen wins over a later one of exactly the class asked for.
UIContent* UIManager::GetContent(const ClassInfo& i_Type, bool i_bIgnoreParentClass) const {
    if (!m_bInitialized) return nullptr;
    for (const auto& content : m_AllContents) {
        if (!content) continue;
        const std::type_info& type = typeid(*content);
        if (type == *i_Type.type) return content.get();
        // Ancestry comes from the class registry; a class not found there can match only exactly.
        const ClassInfo* info = i_bIgnoreParentClass ? nullptr : Classes::Find(type);
        if (info && info->DerivesFrom(*i_Type.type)) return content.get();
    }
    return nullptr;
}

// --- loading ---

// Where the template of a screen lies: in the folder of its feature, or beside the folders.
static std::string PathOf(const std::string& i_Name) {
    for (const std::string& path : Assets::List("QUI", ".xml")) {
        // Cuts off the folders: "QUI/menu/p_Shop" gives "p_Shop", which fits "Shop" as well as
        // "p_Shop". Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole path
        // is the name.
        std::string_view name = std::string_view(path).substr(path.rfind('/') + 1);
        if (name == i_Name || (name.starts_with("p_") && name.substr(2) == i_Name)) return path;
    }
    return "";
}
Ref<Template> UIManager::FindTemplate(const std::string& i_Name) {
    std::string path = PathOf(i_Name);
    Ref<Template> found = path.empty() ? Ref<Template>() : Assets::Load<Template>(path);
    if (!found)
        Log::Warning("[UIManager] Can't load your prefab '{}' from resources!", i_Name);
    else if (!found->root().GetComponentInChildren<UIContent>(true)) {
        // Checked on the template, inactive children included, so that nothing is instantiated
        // which Adopt would then have to refuse.
        Log::Warning("[UIManager] Your prefab '{}' doesn't contain any UIContent!", i_Name);
        return nullptr;
    }
    return found;
}

UIContent* UIManager::Adopt(SceneObject* i_Instance) {
    UIContent* content = i_Instance ? i_Instance->GetComponentInChildren<UIContent>(true) : nullptr;
    if (!content) return nullptr;
    // Listed before ContentDidLoad runs: a screen that asks there for its own class finds itself
    // and does not load another.
    m_AllContents.push_back(content);
    InternalInitContent(*content);
    return content;
}

void UIManager::InternalInitContent(UIContent& i_Content) {
    // Keeps a second call from subscribing the manager twice, which would handle each event
    // double.
    if (i_Content.bInitialized()) return;
    try {
        i_Content.ContentDidLoad();
    } catch (const std::exception& error) {
        // A screen that fails while loading is logged but still connected and initialized, so it
        // stays in step with the manager's lists.
        Log::Exception(error, i_Content.name());
    }
    // Before anybody else: what hears of a screen later finds the manager's lists up to date.
    i_Content.onHideStartedEvent().Subscribe(this, &UIManager::OnHideStarted);
    i_Content.onShowStartedEvent().Subscribe(this, &UIManager::OnShowStarted);
    i_Content.onHideCompletedEvent().Subscribe(this, &UIManager::OnHideCompleted);
    i_Content.onShowCompletedEvent().Subscribe(this, &UIManager::OnShowCompleted);
    i_Content.Initialize();
}

UIContent* UIManager::GetOrLoadContentByType(const ClassInfo& i_Type) {
    if (!m_bInitialized) return nullptr;
    // Only exactly this class counts as loaded; a derived screen does not stand in for it.
    if (UIContent* loaded = GetContent(i_Type, true)) return loaded;
    Ref<Template> found = FindTemplate(i_Type.simple);
    UIContent* content = found ? Adopt(Instantiate(found->root(), &m_UiRoot->object())) : nullptr;
    // Taken out of the map before the callbacks run, so one that asks for the same class again
    // does not touch the list being walked. They get null if the load failed.
    if (auto pending = m_Pending.extract(&i_Type)) { // it was on its way: those who wait for it need not any longer
        QAsyncObjectInstantiator::CancelRequestMain(pending.mapped().request);
        for (const auto& callback : pending.mapped().callbacks) callback(content);
    }
    return content;
}

void UIManager::GetOrLoadContentByTypeAsync(const ClassInfo& i_Type, ContentCallback i_Callback) {
    // An empty callback becomes one that does nothing, so the paths below can call it without
    // asking.
    if (!i_Callback) i_Callback = [](UIContent*) {};
    UIContent* loaded = GetContent(i_Type, true);
    // A screen already loaded is answered before this method returns; callers must be ready for
    // that.
    if (loaded || !m_bInitialized) return i_Callback(loaded);
    if (auto it = m_Pending.find(&i_Type); it != m_Pending.end())
        return it->second.callbacks.push_back(std::move(i_Callback));
    Ref<Template> found = FindTemplate(i_Type.simple);
    if (!found) return i_Callback(nullptr);
    // Entered before the request is made, with -1 for its number, so an answer that came at once
    // would already find those who wait.
    m_Pending[&i_Type] = {-1, {std::move(i_Callback)}};
    int request = QAsyncObjectInstantiator::MakeMain(&found->root(), &m_UiRoot->transform(),
                                                     [self = Ref<UIManager>(this), type = &i_Type](SceneObject* made) {
                                                         // The manager may be gone when the object is
                                                         // finished; the Ref notices that.
                                                         if (!self) return;
                                                         UIContent* content = self->Adopt(made);
                                                         if (auto pending = self->m_Pending.extract(type))
                                                             for (const auto& callback : pending.mapped().callbacks)
                                                                 callback(content);
                                                     });
    // Looked up afresh, because the entry is gone if the answer has already come.
    if (auto it = m_Pending.find(&i_Type); it != m_Pending.end()) it->second.request = request;
}

UIContent* UIManager::LoadContent(const SceneObject* i_Template) {
    if (!m_bInitialized) return nullptr;
    // Makes a new screen at each call, even if one of its class is loaded; two screens of one
    // class can thus lie above each other.
    if (i_Template) return Adopt(Instantiate(*i_Template, &m_UiRoot->object()));
    Log::Warning("[UIManager] Can't load UI content from a null prefab!");
    return nullptr;
}
void UIManager::LoadContentAsync(const SceneObject* i_Template, ContentCallback i_Callback) {
    if (!i_Callback) i_Callback = [](UIContent*) {};
    if (!m_bInitialized || !i_Template) {
        // Only a missing template is worth a warning; a manager not yet initialized answers null
        // silently.
        if (m_bInitialized) Log::Warning("[UIManager] Can't load UI content from a null prefab!");
        return i_Callback(nullptr);
    }
    QAsyncObjectInstantiator::MakeMain(i_Template, &m_UiRoot->transform(),
                                       [self = Ref<UIManager>(this), call = std::move(i_Callback)](SceneObject* made) {
                                           if (self) call(self->Adopt(made));
                                       });
}

// --- what the screens tell ---

bool UIManager::IsAnyContentInTransition() const {
    return std::any_of(m_AllContents.begin(), m_AllContents.end(),
                       [](const auto& content) { return content && content->IsInTransition(); });
}
void UIManager::BecomeIdleIfNothingMoves() {
    // While one screen still moves, another that has finished must not open the lock.
    if (IsAnyContentInTransition()) return;
    m_State = State::Idle;
    UpdateLock();
}
void UIManager::RestHands(const UIContent& i_Changed) {
    if (i_Changed.IsPage()) m_PageChanged = Clock::frame;
}
void UIManager::UpdateLock() {
    const bool bRests = m_PageChanged >= 0 || Clock::unscaledTime < m_RestEnd;
    // Locked during a transition, from a page change until the next frame has noticed it, and then
    // until the end of the rest.
    if (m_LockInteractionCollider) m_LockInteractionCollider->SetEnabled(bRests || m_State != State::Idle);
}
// Once, as long as it is shown: a listener may have shown or hidden it again meanwhile.
void UIManager::ListVisible(UIContent& i_Content) {
    // Removed first, then added at the end if it is really visible. Did- is told before the hide
    // event, so a screen shown again from there can already be visible when its hide is reported;
    // it then stays listed once.
    std::erase_if(m_VisibleContents, [&](const auto& content) { return !content || content == &i_Content; });
    if (i_Content.currentTargetState() == UIContent::TargetState::Visible && !i_Content.IsInTransition())
        m_VisibleContents.push_back(&i_Content);
}
void UIManager::NotifyContentDestroyed(UIContent* i_Content) {
    if (!m_bInitialized) return;
    auto gone = [&](const auto& content) { return !content || content == i_Content; };
    std::erase_if(m_VisibleContents, gone);
    std::erase_if(m_AllContents, gone);
    BecomeIdleIfNothingMoves(); // it may have been the one that moved
}

void UIManager::OnShowStarted(UIContent* i_Content) {
    // State and lock are set before the event, so listeners already find the manager busy.
    m_State = State::TransitionInProgress;
    UpdateLock();
    m_OnContentWillAppearEvent.Raise(i_Content);
}
void UIManager::OnHideStarted(UIContent* i_Content) {
    m_State = State::TransitionInProgress;
    UpdateLock();
    m_OnContentWillDisappearEvent.Raise(i_Content);
}
void UIManager::OnShowCompleted(UIContent* i_Content) {
    ListVisible(*i_Content);
    // Must come before BecomeIdleIfNothingMoves, which reads the mark through UpdateLock; the
    // other way round the lock would open until the next update.
    RestHands(*i_Content);
    BecomeIdleIfNothingMoves();
    m_OnContentDidAppearEvent.Raise(i_Content);
}
void UIManager::OnHideCompleted(UIContent* i_Content) {
    ListVisible(*i_Content);
    RestHands(*i_Content);
    BecomeIdleIfNothingMoves();
    m_OnContentDidDisappearEvent.Raise(i_Content);
}

// --- every frame ---

void UIManager::OnUpdate() {
    if (!m_bInitialized) return;
    if (m_Screen.Look()) AdjustUiScale();
    // Counted from when the change was first seen: the frame that made the page may have taken longer than the rest.
    constexpr double c_Rest = 0.3; // s
    // A change in frame 10 is seen in frame 11, and the 0.3 s run from there. With frames of 0.2
    // s, the lock holds in frames 11 and 12 and opens in 13.
    if (m_PageChanged >= 0 && m_PageChanged < Clock::frame) {
        m_PageChanged = -1;
        m_RestEnd = Clock::unscaledTime + c_Rest;
    }
    UpdateLock();
    // Asked before the transitions are stepped, so a screen hidden by the key can begin to move in
    // this same frame.
    if (m_BackButtonMutex < 1 && m_State == State::Idle && Input::IsKeyPressed("Escape")) ProcessBack();
    if (!IsAnyContentInTransition()) return;
    // A copy, since a step may end in callbacks that load or destroy screens; each is tested
    // again, as an earlier one may have finished it.
    for (const auto& content : std::vector(m_AllContents))
        if (content && content->IsInTransition()) content->UpdateTransition();
}

void UIManager::ProcessBack() {
    // Sorts the list itself, lowest first; screens that compare equal keep their order, so the one
    // shown later is asked earlier.
    std::stable_sort(m_VisibleContents.begin(), m_VisibleContents.end(),
                     [](const auto& a, const auto& b) { return UIContent::ContentSortComparer(a.get(), b.get()) < 0; });
    // Walked as a copy, because a screen usually answers the key by hiding, which changes the
    // list. Depths 10 and 20 are asked as 20, 10, until one answers true.
    auto visible = m_VisibleContents;
    for (auto it = visible.rbegin(); it != visible.rend(); ++it)
        if (*it && (*it)->ContentBackNavigation()) return;
}

} // namespace framework

template struct engine::Class<framework::UIManagerSettings>;
template struct engine::Class<framework::UIManager>;
