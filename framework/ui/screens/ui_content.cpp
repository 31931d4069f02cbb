/*
 * Carries a menu screen through showing and hiding, and reports each step to its overrides and
 * listeners. A request sets the target state first; the transition behaviour, or the request
 * itself when there is none, then runs the started step and the completed step. Code called on the
 * way may ask for the opposite, so the target state is compared again before the sequence goes on.
 * The transition state tells whether a completed step is still due. Standard exceptions from
 * overrides and listeners are logged and do not break the sequence.
 */
#include "framework/ui/screens/ui_content.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

void UIContentSettings::Visit(Fields& v) {
    v("transition", m_TransitionBehaviourId);
    v("animation", m_AnimationType);
    v("duration", m_TransitionDurationSecs);
    v("curve", m_AnimationCurve);
    v("hiddenAlpha", m_HiddenAlpha);
    v("visibleAlpha", m_VisibleAlpha);
}
void UIContent::Visit(Fields& v) {
    v("rootWidget", m_RootWidget);
    v("safeAreaWidget", m_SafeAreaWidget);
    v("settings", m_Settings);
    v("layer", m_Layer, LayerIndex{});
}
const UIContentSettings& UIContent::settings() const {
    // Never deleted, so a content that is destroyed late can still read it.
    static const auto& s_Default = *new UIContentSettings;
    return m_Settings ? *m_Settings : s_Default;
}

// A screen's mistake costs one step of it, not the hands and the back key of the player.
template <class F>
static void Try(const UIContent& i_Content, F i_Step) {
    try {
        i_Step();
    } catch (const std::exception& error) {
        Log::Exception(error, i_Content.name());
    }
}

template <class E, class... A>
static void Tell(const UIContent& i_Content, const E& i_Event, A... args) {
    i_Event.RaiseGuarded([&](const std::exception& error) { Log::Exception(error, i_Content.name()); }, args...);
}

// --- life ---

void UIContent::OnCreated() {
    EnsureMainPanel();
}
void UIContent::Initialize() {
    if (m_bInitialized) return;
    // The behaviour has to be made before SetHidden, which puts it into its hidden state. A second
    // call of Initialize changes nothing.
    m_TransitionBehavior = UITransitionBehaviorFactory::CreateTransitionBehaviour(transitionBehaviourId());
    if (m_TransitionBehavior) m_TransitionBehavior->Init(this);
    SetHidden();
    m_bInitialized = true;
}
void UIContent::SetHidden() {
    if (m_TransitionBehavior) m_TransitionBehavior->SetupAsHidden();
    m_TransitionState = TransitionState::Idle;
    m_TargetState = TargetState::Hidden;
    object().SetActive(false);
}
void UIContent::NotifyRestart() {
    if (m_bInitialized) Try(*this, [&] { OnRestart(); });
}
void UIContent::UpdateTransition() {
    if (m_TransitionBehavior) m_TransitionBehavior->Step();
    Try(*this, [&] { ContentTransitionUpdate(); });
}
void UIContent::OnDestroyed() {
    if (std::exchange(m_bDestroyCalled, true)) return;
    if (UIManager* manager = UIManager::existing()) manager->NotifyContentDestroyed(this);
    if (m_TransitionBehavior) m_TransitionBehavior->BeforeDestroy();
    m_TransitionBehavior = nullptr;
    // From here on EnsureMainPanel adds no panel to the dying object.
    m_bIsUnloading = true;
    // One destroyed while its target is Visible still gets both disappearing steps, so that its
    // overrides can give back what they took when it appeared.
    if (m_TargetState == TargetState::Visible) {
        InternalContentWillDisappear();
        Try(*this, [&] { ContentDidDisappear(); });
        Tell(*this, m_OnDidDisappearEvent);
    }
    Try(*this, [&] { ContentWillUnload(); });
}

// --- panel ---

bool UIContent::EnsureMainPanel() {
    if (!m_MainPanel) m_MainPanel = GetComponent<Pane>();
    if (!m_MainPanel && !m_bIsUnloading) m_MainPanel = object().AddComponent<Pane>();
    return bool(m_MainPanel);
}
int UIContent::orderInLayer() const {
    Pane* panel = mainPanel();
    return panel ? panel->depth : -1;
}
Vector2 UIContent::mainPanelViewSize() const {
    Pane* panel = mainPanel();
    return panel ? panel->viewSize() : Vector2();
}
Vector2 UIContent::mainPanelWindowSize() const {
    Pane* panel = mainPanel();
    return panel ? panel->windowSize() : Vector2();
}
std::string UIContent::contentName() const {
    // "Friends(Clone)" gives "Friends"; without a bracket find returns npos and the whole name
    // stays.
    return name().substr(0, name().find('('));
}

// Depth decides first, and the place among siblings only within one depth: depth 2, sibling 3
// against depth 1, sibling 50 gives 10000 + 3 - 50 = 9953, so a lies above b. This holds while
// sibling indices differ by less than 10000. A null sorts below a content, and two nulls are
// equal.
int UIContent::ContentSortComparer(const UIContent* a, const UIContent* b) {
    if (!a || !b) return int(a != nullptr) - int(b != nullptr);
    constexpr int c_Siblings = 10000; // of one depth
    return (a->orderInLayer() - b->orderInLayer()) * c_Siblings + a->transform().GetSiblingIndex() -
           b->transform().GetSiblingIndex();
}
void UIContent::BuildPanels() {
    for (Pane* panel : GetComponentsInChildren<Pane>()) panel->BuildNow();
}

// --- layout ---

static void ChangeHierarchyLayer(SceneObject& i_Object, int i_Layer) {
    // The marker spares only its own object; children below it are still changed unless they carry
    // one too.
    if (!i_Object.GetComponent<UIContent_IgnoreLayer>()) i_Object.SetLayer(i_Layer);
    for (SceneObject* child : i_Object.children()) ChangeHierarchyLayer(*child, i_Layer);
}
void UIContent::UpdateHierarchyAnchors(bool i_bForceUpdate) {
    ScreenWatch::Changes changes = m_Screen.Look();
    if (changes.bSafeArea && m_SafeAreaWidget) {
        const Rect& area = m_Screen.safeArea();
        UIRectExtension::SetUIAnchorRelatives(m_SafeAreaWidget.get(), area.x, area.xMax(), area.y, area.yMax());
    }
    if ((changes || i_bForceUpdate) && m_RootWidget) {
        UIRectExtension::SetUIAnchorAbsolutes(m_RootWidget.get(), -1, 1, -1, 1);
        UIRectExtension::UpdateHierarchyAnchors(m_RootWidget.get(), true);
    }
    // The overrides are told after the anchors have been set, so they find the new layout in
    // place.
    if (changes.bSize) Try(*this, [&] { OnScreenResolutionChanged(); });
    if (changes.bSafeArea) Try(*this, [&] { OnSafeAreaChanged(); });
}

// --- showing and hiding ---

void UIContent::InternalShow(bool i_bImmediate) {
    // A hide that is still running is brought to its end first, so its disappearing steps do not
    // mix with the appearing ones.
    if (m_TargetState == TargetState::Hidden && IsBehaviorRunning()) {
        m_TransitionBehavior->Skip();
        if (m_TargetState == TargetState::Visible) i_bImmediate = true; // a listener showed it again: come to its end
    }
    if (m_TargetState == TargetState::Visible) {
        // When it is shown or on its way, Show changes nothing, while ShowImmediate cuts a running
        // transition short.
        if (IsInTransition() && i_bImmediate) FinishTransition(&UIContent::ShowCompleted);
        return;
    }
    object().SetActive(true);
    // Set before the callbacks run, so a Hide from inside one counts as a new request and is not
    // ignored.
    m_TargetState = TargetState::Visible;
    if (m_TransitionBehavior && !i_bImmediate)
        return m_TransitionBehavior->Show([this] { ShowStarted(); }, [this] { ShowCompleted(); });
    if (m_TransitionBehavior) m_TransitionBehavior->SetupAsVisible();
    ShowStarted();
    // ContentWillAppear may have hidden it, or a listener may already have completed the show; in
    // both cases ShowCompleted must not follow.
    if (m_TargetState == TargetState::Visible && IsInTransition()) ShowCompleted();
}

void UIContent::InternalHide(bool i_bImmediate) {
    if (m_TargetState == TargetState::Visible && IsBehaviorRunning()) {
        m_TransitionBehavior->Skip();
        if (m_TargetState == TargetState::Hidden) i_bImmediate = true;
    }
    if (m_TargetState == TargetState::Hidden) {
        if (!IsInTransition() || !i_bImmediate) return;
        FinishTransition(&UIContent::HideCompleted);
    } else {
        m_TargetState = TargetState::Hidden; // its object stays active until it has disappeared
        if (m_TransitionBehavior && !i_bImmediate)
            m_TransitionBehavior->Hide([this] { HideStarted(); }, [this] { HideCompleted(); });
        else {
            if (m_TransitionBehavior) m_TransitionBehavior->SetupAsHidden();
            HideStarted();
            if (m_TargetState == TargetState::Hidden && IsInTransition()) HideCompleted();
        }
    }
    // Whoever heard that the page hides has shown it again. The line keeps its old text, by which logs are searched.
    if (m_TargetState == TargetState::Visible) Log::Error("[TEMP] Log to test possible fix.");
}

void UIContent::FinishTransition(void (UIContent::*i_Completed)()) {
    // Without a behaviour there is nobody else to call the completed step.
    if (!m_TransitionBehavior)
        (this->*i_Completed)();
    else
        m_TransitionBehavior->Skip();
}

void UIContent::InternalContentWillAppear() {
    // Laid out before ContentWillAppear so that the override can measure, and forced because the
    // screen itself may not have changed.
    UpdateHierarchyAnchors(true);
    ChangeHierarchyLayer(object(), m_Layer);
    Try(*this, [&] { ContentWillAppear(); });
    UpdateHierarchyAnchors(true); // what it has just filled in may be larger
    Tell(*this, m_OnWillAppearEvent);
}
void UIContent::InternalContentWillDisappear() {
    ChangeHierarchyLayer(object(), LayerUI);
    // Listening ends before the override runs, so widgets no longer reach the screen while it
    // clears up.
    m_WhileShown.Stop();
    Try(*this, [&] { ContentWillDisappear(); });
    Tell(*this, m_OnWillDisappearEvent);
}

void UIContent::ShowStarted() {
    InternalContentWillAppear();
    if (m_TargetState == TargetState::Hidden) return; // it has found nothing to show, and hidden itself
    // Built only now, when ContentWillAppear has filled the widgets, and before listeners hear of
    // the start.
    BuildPanels();
    m_TransitionState = TransitionState::InTransition;
    Tell(*this, m_OnTransitionStartEvent, this);
    Tell(*this, m_OnShowStartedEvent, this);
}
void UIContent::RaiseCompleted(Event<UIContent*>& i_Event) {
    Tell(*this, m_OnTransitionCompletedEvent, this);
    // The event is swapped for an empty one before it is raised, so a subscription made during the
    // call lands in the new one and is kept.
    Tell(*this, std::exchange(m_OnTransitionCompletedOneShotEvent, {}));
    Tell(*this, i_Event, this);
}
void UIContent::ShowCompleted() {
    m_TransitionState = TransitionState::Idle;
    // The completed events come before ContentDidAppear here; HideCompleted does it the other way
    // round, with ContentDidDisappear first.
    RaiseCompleted(m_OnShowCompletedEvent);
    // A listener may have hidden it at once: what has disappeared does not appear any more.
    if (m_TargetState == TargetState::Hidden && !IsInTransition()) return;
    Try(*this, [&] { ContentDidAppear(); });
    Tell(*this, m_OnDidAppearEvent);
}
void UIContent::HideStarted() {
    InternalContentWillDisappear();
    if (m_TargetState == TargetState::Visible) return;
    m_TransitionState = TransitionState::InTransition;
    Tell(*this, m_OnTransitionStartEvent, this);
    Tell(*this, m_OnHideStartedEvent, this);
}
void UIContent::HideCompleted() {
    // Idle and inactive before the override runs, so a Show from inside it begins as from a page
    // at rest.
    m_TransitionState = TransitionState::Idle;
    object().SetActive(false);
    Try(*this, [&] { ContentDidDisappear(); }); // here a popup answers, and may show itself again
    Tell(*this, m_OnDidDisappearEvent);
    RaiseCompleted(m_OnHideCompletedEvent);
    Tell(*this, std::exchange(m_OnHideCompletedOneShotEvent, {}));
}

} // namespace framework

template struct engine::Class<framework::UIContentSettings>;
template struct engine::Class<framework::UIContent_IgnoreLayer>;
template struct engine::Class<framework::UIContent>;
