// The base of every menu screen and popup. One is a template with a panel at its root; UIManager makes it, keeps it, and
// tells the game what is seen. A screen overrides the steps of its life:
//
//   ContentDidLoad ... { ContentWillAppear, ContentDidAppear ... ContentWillDisappear, ContentDidDisappear } ... ContentWillUnload
//
// Its layout follows the screen and the device's safe area. Requests that meet a running transition finish that one first.
#pragma once

#include "engine/math/curve.h"
#include "engine/objects/asset.h"
#include "engine/objects/layers.h"
#include "engine/ui/pane.h"
#include "engine/ui/visual.h"
#include "framework/ui/screens/ui_transition.h"
#include "framework/ui/widgets/screen_area.h"

namespace framework {

// Keeps the layer of its object when the screen around it changes.
class UIContent_IgnoreLayer : public Component {};

class UIContentSettings : public SettingsAsset {
public:
    enum class AnimationType : int32_t { Fade };
    ENUM_NAMES_FRIEND(AnimationType)
    UITransitionBehaviorFactory::Id m_TransitionBehaviourId = UITransitionBehaviorFactory::Id::Instant;
    AnimationType m_AnimationType = AnimationType::Fade;
    float m_TransitionDurationSecs = 0.25f;
    Curve m_AnimationCurve = Curve::Linear(0, 0, 1, 1);
    float m_HiddenAlpha = 0.01f, m_VisibleAlpha = 1;
    void Visit(Fields& v) override;
};

class UIContent : public Component {
public:
    using AnimationType = UIContentSettings::AnimationType;
    enum class TransitionState : int32_t { Idle, InTransition };
    enum class TargetState : int32_t { Hidden, Visible };

    void Show() { InternalShow(false); }
    void ShowImmediate() { InternalShow(true); }
    void Hide() { InternalHide(false); }
    void HideImmediate() { InternalHide(true); }
    void Initialize(); // the manager's: hidden from now on
    void SetHidden();  // without a word to anybody
    void MakePersistent() { m_bIsPersistent = true; }
    void NotifyRestart();
    void UpdateTransition();
    void UpdateHierarchyAnchors(bool i_bForceUpdate);

    int orderInLayer() const; // -1 without a panel
    Pane* mainPanel() const { return const_cast<UIContent*>(this)->EnsureMainPanel() ? m_MainPanel.get() : nullptr; }
    Vector2 mainPanelViewSize() const;
    float mainPanelViewWidth() const { return mainPanelViewSize().x; }
    float mainPanelViewHeight() const { return mainPanelViewSize().y; }
    Vector2 mainPanelWindowSize() const;
    float mainPanelWindowWidth() const { return mainPanelWindowSize().x; }
    float mainPanelWindowHeight() const { return mainPanelWindowSize().y; }
    bool bInitialized() const { return m_bInitialized; }
    bool bIsPersistent() const { return m_bIsPersistent; }
    bool bIsUnloading() const { return m_bIsUnloading; }
    TransitionState transitionState() const { return m_TransitionState; }
    TargetState currentTargetState() const { return m_TargetState; }
    bool IsInTransition() const { return m_TransitionState == TransitionState::InTransition; }
    std::string contentName() const; // without "(Clone)" and the like

    UITransitionBehaviorFactory::Id transitionBehaviourId() const { return settings().m_TransitionBehaviourId; }
    AnimationType animationType() const { return settings().m_AnimationType; }
    float transitionDuration() const { return settings().m_TransitionDurationSecs; }
    const Curve& animationCurve() const { return settings().m_AnimationCurve; }
    float hiddenAlpha() const { return settings().m_HiddenAlpha; }
    float visibleAlpha() const { return settings().m_VisibleAlpha; }

    static int ContentSortComparer(const UIContent* a, const UIContent* b); // below zero: a lies below b

    auto& onTransitionStartEvent() { return m_OnTransitionStartEvent.port(); }
    auto& onShowStartedEvent() { return m_OnShowStartedEvent.port(); }
    auto& onHideStartedEvent() { return m_OnHideStartedEvent.port(); }
    auto& onTransitionCompletedEvent() { return m_OnTransitionCompletedEvent.port(); }
    auto& onShowCompletedEvent() { return m_OnShowCompletedEvent.port(); }
    auto& onHideCompletedEvent() { return m_OnHideCompletedEvent.port(); }
    // Called once. Who subscribes again from inside the call waits for the next time.
    auto& onTransitionCompletedOneShotEvent() { return m_OnTransitionCompletedOneShotEvent.port(); }
    auto& onHideCompletedOneShotEvent() { return m_OnHideCompletedOneShotEvent.port(); }
    auto& onWillAppearEvent() { return m_OnWillAppearEvent.port(); }
    auto& onDidAppearEvent() { return m_OnDidAppearEvent.port(); }
    auto& onWillDisappearEvent() { return m_OnWillDisappearEvent.port(); }
    auto& onDidDisappearEvent() { return m_OnDidDisappearEvent.port(); }

    virtual void ContentDidLoad() {}
    virtual void ContentTransitionUpdate() {}
    virtual void ContentWillAppear() {}
    virtual void ContentDidAppear() {}
    virtual void ContentWillDisappear() {}
    virtual void ContentDidDisappear() {}
    virtual void ContentWillUnload() {}
    virtual void OnScreenResolutionChanged() {}
    virtual void OnSafeAreaChanged() {}
    virtual void OnRestart() {}
    virtual bool ContentBackNavigation() { return false; } // true: the back key was for this screen
    virtual bool IsPage() const { return true; } // false: it comes and goes beside what the player does, as tips do

    void Visit(Fields& v) override;

protected:
    UIContent() = default; // only screens derived from it are made; templates may fill its part for them
    // Screens that override these call the base.
    void OnCreated() override;
    void OnUpdate() override { UpdateHierarchyAnchors(false); }
    void OnDestroyed() override;

    Listening
        m_WhileShown; // to widgets and others: begins in ContentDidAppear, and ends by itself before it disappears

    Ref<Box> m_RootWidget;     // a unit larger than the screen on each side
    Ref<Box> m_SafeAreaWidget; // its edges follow the safe area
    Ref<UIContentSettings> m_Settings;
    int32_t m_Layer = LayerUI; // of everything in it while it is shown

private:
    friend class UIManager;
    const UIContentSettings& settings() const;
    bool EnsureMainPanel();
    void InternalShow(bool i_bImmediate);
    void InternalHide(bool i_bImmediate);
    void FinishTransition(void (UIContent::*i_Completed)());
    bool IsBehaviorRunning() const { return m_TransitionBehavior && m_TransitionBehavior->IsRunning(); }
    void ShowStarted();
    void ShowCompleted();
    void HideStarted();
    void HideCompleted();
    void RaiseCompleted(Event<UIContent*>& i_Event);
    void InternalContentWillAppear();
    void InternalContentWillDisappear();
    void BuildPanels();

    Ref<Pane> m_MainPanel;
    bool m_bInitialized = false, m_bIsUnloading = false, m_bIsPersistent = false, m_bDestroyCalled = false;
    TransitionState m_TransitionState = TransitionState::Idle;
    TargetState m_TargetState = TargetState::Hidden;
    std::unique_ptr<UITransitionBehavior> m_TransitionBehavior;
    ScreenWatch m_Screen;
    Event<UIContent*> m_OnTransitionStartEvent, m_OnShowStartedEvent, m_OnHideStartedEvent,
        m_OnTransitionCompletedEvent, m_OnShowCompletedEvent, m_OnHideCompletedEvent;
    Event<> m_OnTransitionCompletedOneShotEvent, m_OnHideCompletedOneShotEvent, m_OnWillAppearEvent, m_OnDidAppearEvent,
        m_OnWillDisappearEvent, m_OnDidDisappearEvent;
};

} // namespace framework
