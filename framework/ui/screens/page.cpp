/*
 * Runs the life of a page: it finds the root and fits it to the screen, starts closed, and opens
 * and closes by routines that may wait for an animation. Enabling and disabling tell the page
 * manager, which then ticks the page. Two flags, open and changing, decide which requests are
 * taken, and a transition number tells a routine that one of its listeners has begun another.
 * Touch is switched by moving the page's objects to another layer.
 */
#include "framework/ui/screens/page.h"

#include "engine/animation/animator.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "engine/ui/image.h"
#include "engine/ui/pane.h"
#include "framework/ui/screens/page_manager.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

namespace {
constexpr int32_t c_StateClosed = Animator::Hash("Closed"), c_StateOpened = Animator::Hash("Opened"),
                  c_ParamOpen = Animator::Hash("Open");
} // namespace

void ZoNGUIPage::Visit(Fields& v) {
    v("root", m_Root);
    v("safeAreaWidget", m_SafeAreaWidget);
    v("ensureAnchorMode", m_bEnsurePageAnchorMode);
    v("anchorMode", m_PageAnchorMode);
}

// --- life ---

void ZoNGUIPage::OnCreated() {
    // The layer the object is created with is the one it gets back whenever the page becomes
    // touchable, so it has to be read before the first SetIsInteractable.
    m_Layer_InteractableUI = object().layer();
    if (SceneObject* canvas = FindObjectWithTag(s_Tag_UICanvas); canvas && object().parent() != canvas)
        transform().SetParent(&canvas->transform(), false);
    m_UIPanel = GetComponent<Pane>();
    if (!m_Root) m_Root = object().Find(s_RootGoName);
    if (!m_Root)
        Log::Error("UIPage '{}' has no Root child.", name());
    else {
        m_RootUIWidget = ZoNGUIFunctionLibrary::GetOrAddUIWidget(m_Root.get());
        Visual* root = m_RootUIWidget.get();
        UIRectExtension::AnchorExtendTo(root, &transform());
        UIRectExtension::SetUIAnchorAbsolutes(root, -1, 1, -1, 1);
    }
    if (m_SafeAreaWidget && m_RootUIWidget)
        UIRectExtension::AnchorExtendTo(m_SafeAreaWidget.get(), &m_RootUIWidget->transform());
    CheckScreen();
    m_Animator = GetComponent<Animator>();
    if (m_Animator) m_Animator->CrossFade(c_StateClosed);
    if (auto* manager = ZoNGUIPageManager::Ready()) manager->NotifyUIPageCreation(this);
    OnAwakeCallback();
    m_AwakeDone = true;
}
void ZoNGUIPage::OnEnabled() {
    // Ready initialises the manager first; RegisterUIPage drops a page as long as that has not
    // happened.
    if (auto* manager = ZoNGUIPageManager::Ready()) manager->RegisterUIPage(this);
    OnEnableCallback();
}
void ZoNGUIPage::OnStart() {
    PostCreated();
    OnStartCallback();
}
void ZoNGUIPage::OnDisabled() {
    OnDisableCallback();
    if (auto* manager = ZoNGUIPageManager::existing()) manager->UnregisterUIPage(this);
}
void ZoNGUIPage::PostCreated() {
    // OnStart, the manager's late pass and InstantiatePage all call this, and the first one after
    // OnCreated does the work. A call that comes too early returns before the done flag is set, so
    // a later one still counts.
    if (!m_AwakeDone || std::exchange(m_PostCreatedDone, true)) return;
    if (m_bEnsurePageAnchorMode && m_RootUIWidget)
        UIRectExtension::SetUIAnchorUpdate(m_RootUIWidget.get(), true, m_PageAnchorMode);
    SetIsInteractable(false);
    if (m_Root) m_Root->SetActive(false);
}

// --- looks ---

Vector2 ZoNGUIPage::viewSize() const {
    return m_UIPanel ? m_UIPanel->viewSize() : Vector2();
}
Vector2 ZoNGUIPage::windowSize() const {
    return m_UIPanel ? m_UIPanel->windowSize() : Vector2();
}
void ZoNGUIPage::SetPageAlpha(float i_Alpha) {
    if (m_UIPanel) m_UIPanel->SetAlpha(i_Alpha);
}
Vector2 ZoNGUIPage::ViewportPositionToWidgetPosition(const Vector2& p) const {
    // The middle of the viewport becomes zero: in a window of 1000 by 600, (0.75, 0.25) gives
    // (250, -150).
    Vector2 size = windowSize();
    return {(p.x - 0.5f) * size.x, (p.y - 0.5f) * size.y};
}
void ZoNGUIPage::CheckScreen() {
    ScreenWatch::Changes changes = m_Screen.Look();
    if (changes.bSafeArea && m_SafeAreaWidget) {
        const Rect& area = m_Screen.safeArea();
        UIRectExtension::SetUIAnchorRelatives(m_SafeAreaWidget.get(), area.x, area.xMax(), area.y, area.yMax());
    }
    if (changes.bSize || (changes.bSafeArea && m_SafeAreaWidget))
        UIRectExtension::UpdateHierarchyAnchors(&transform(), true);
}
void ZoNGUIPage::SetIsInteractable(bool i_bValue) {
    m_IsInteractable = i_bValue;
    SwitchLayer();
}
void ZoNGUIPage::SwitchLayer() {
    int layer = m_IsInteractable ? m_Layer_InteractableUI : int(LayerNotInteractableUI);
    // The page's own object stands for the whole tree here: if its layer is right already,
    // children added since the last switch are not visited.
    if (object().layer() == layer) return;
    auto walk = [&](auto& again, SceneObject& o) -> void {
        // The mark spares its own object only. The walk goes on below it, so children need a mark
        // of their own to keep their layer.
        if (!o.GetComponent<ZoNGUIPageIgnoreLayer>()) o.SetLayer(layer);
        for (SceneObject* child : o.children()) again(again, *child);
    };
    walk(walk, object());
}

void ZoNGUIPage::Tick() {
    // Closed pages follow the screen as well, so that they fit when they are shown.
    CheckScreen();
    if (m_IsOpen) OnTick();
}
void ZoNGUIPage::LateTick() {
    if (m_IsOpen) OnLateTick();
}

// --- opening and closing ---

void ZoNGUIPage::Open(Callback i_OnCompleted) {
    StartOpening(std::move(i_OnCompleted), false);
}
void ZoNGUIPage::Close(Callback i_OnCompleted) {
    StartClosing(std::move(i_OnCompleted), false);
}

void ZoNGUIPage::StartOpening(Callback i_OnCompleted, bool i_bImmediate) {
    // Equal flags let an opening begin: both are false in a closed page, both true in one that is
    // closing from open. An open page (true, false) ignores the call, and the callback given with
    // it is dropped.
    if (m_IsOpen != m_IsChangeOpenState) return;
    m_TransitionCompletedCallback = std::move(i_OnCompleted);
    m_TransitionRoutine.Stop();
    ++m_Transition;
    StartRoutine(OpenRoutine(i_bImmediate), m_TransitionRoutine);
}
void ZoNGUIPage::StartClosing(Callback i_OnCompleted, bool i_bImmediate) {
    if (m_IsOpen == m_IsChangeOpenState) return;
    m_IsChangeOpenState = true;
    // Replaces the callback of an opening that is cut short, which is why that one is never
    // called.
    m_TransitionCompletedCallback = std::move(i_OnCompleted);
    m_TransitionRoutine.Stop();
    ++m_Transition;
    StartRoutine(CloseRoutine(i_bImmediate), m_TransitionRoutine);
}

Routine ZoNGUIPage::Animate(bool i_bOpen, bool i_bImmediate) {
    // Without an animator, or when immediate, nothing is awaited, and the whole transition can end
    // within the caller's Open or Close.
    if (!m_Animator) co_return;
    m_Animator->SetBool(c_ParamOpen, i_bOpen);
    if (i_bImmediate) {
        m_Animator->CrossFade(i_bOpen ? c_StateOpened : c_StateClosed);
        co_return;
    }
    // A clip without length counts as finished; any other is waited for until its state time
    // reaches 1. The animator is looked up anew after each frame, as it may go meanwhile.
    co_await NextFrame{};
    while (m_Animator && m_Animator->clipLength() > 0 && m_Animator->stateTime() < 1) co_await NextFrame{};
}

// A listener that asks for the opposite ends this transition: what is left of it must not happen.
Routine ZoNGUIPage::OpenRoutine(bool i_bImmediate) {
    // Kept to compare after each call that leaves this class. If the first opening has number 1
    // and a pre-open listener calls Close, the member becomes 2, and this routine returns before
    // it shows the root.
    int transition = m_Transition;
    m_IsChangeOpenState = true;
    m_OnPagePreOpenEvent.Raise(*this);
    if (transition != m_Transition) co_return;
    if (m_Root) m_Root->SetActive(true);
    co_await Animate(true, i_bImmediate);
    SetIsInteractable(true);
    // Both flags are settled before OnOpen, so that a Close from inside it starts from an open
    // page and nothing here overwrites its result.
    m_IsOpen = true;
    m_IsChangeOpenState = false;
    OnOpen();
    if (transition != m_Transition) co_return;
    // Emptied before the call: the callback may start a transition with a callback of its own,
    // which must not be lost.
    if (Callback call = std::exchange(m_TransitionCompletedCallback, nullptr)) call();
    if (transition == m_Transition) m_OnPageOpenedEvent.Raise(*this);
}
Routine ZoNGUIPage::CloseRoutine(bool i_bImmediate) {
    int transition = m_Transition;
    m_OnPagePreCloseEvent.Raise(*this);
    if (transition != m_Transition) co_return;
    OnClose();
    if (transition != m_Transition) co_return;
    // Touch ends before the animation of closing, while opening grants it only after its own.
    SetIsInteractable(false);
    co_await Animate(false, i_bImmediate);
    if (m_Root) m_Root->SetActive(false);
    m_IsOpen = m_IsChangeOpenState = false;
    if (Callback call = std::exchange(m_TransitionCompletedCallback, nullptr)) call();
    if (transition == m_Transition) m_OnPageClosedEvent.Raise(*this);
}

} // namespace framework

template struct engine::Class<framework::ZoNGUIPageIgnoreLayer>;
template struct engine::Class<framework::ZoNGUIPage>;
