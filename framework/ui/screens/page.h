// The base of every page of a match: flight display, markers, scoreboard, menus over the game. A page owns a root that it
// shows and hides, with an animation when its object carries an Animator with the states "Opened" and "Closed" and the
// parameter "Open". While it is open the page manager ticks it.
//
//            Open            Close            (a request in the other states is ignored)
//   closed ------> opening ------> closing ------> closed;  closing ---Open---> opening;  open ---Close---> closing
#pragma once

#include "engine/objects/event.h"
#include "engine/objects/layers.h"
#include "engine/objects/routine.h"
#include "engine/ui/box.h"
#include "framework/ui/widgets/screen_area.h"

#include <functional>

namespace engine {
class Animator;
class Visual;
} // namespace engine

namespace framework {

// Keeps its object touchable, whatever the page around it does.
class ZoNGUIPageIgnoreLayer : public Component {};

class ZoNGUIPage : public Component {
public:
    using Callback = std::function<void()>;
    static constexpr const char *s_RootGoName = "Root", *s_Tag_UICanvas = "UICanvas";

    void Open(Callback i_OnCompleted = {}); // of an interrupted transition it is never called
    void OpenImmediate() { StartOpening({}, true); }
    void Close(Callback i_OnCompleted = {});
    void CloseImmediate() { StartClosing({}, true); }

    // From the end of opening to the end of closing. Who must know from OnOpen to OnClose keeps a flag of his own.
    bool isOpen() const { return m_IsOpen; }
    bool isClose() const { return !m_IsOpen; }
    bool isOpening() const { return !m_IsOpen && m_IsChangeOpenState; }
    bool isClosing() const { return m_IsOpen && m_IsChangeOpenState; }
    bool IsInTransition() const { return m_IsChangeOpenState; }

    Pane* mainPanel() const { return m_UIPanel.get(); }
    Visual* mRootUIWidget() const { return m_RootUIWidget.get(); }
    Box* mSafeAreaWidget() const { return m_SafeAreaWidget.get(); }
    Vector2 viewSize() const;
    float viewWidth() const { return viewSize().x; }
    float viewHeight() const { return viewSize().y; }
    Vector2 windowSize() const;
    float windowWidth() const { return windowSize().x; }
    float windowHeight() const { return windowSize().y; }

    void Tick();
    void LateTick();
    void PostCreated(); // closed, hidden and untouchable from now on; once
    void SetIsInteractable(bool i_bValue);
    void SetPageAlpha(float i_Alpha);
    Vector2 ViewportPositionToWidgetPosition(const Vector2& i_ViewportPosition) const; // 0..1 to units from the middle
    void CheckScreen(); // follows the screen and its safe area

    auto& onPagePreOpenEvent() { return m_OnPagePreOpenEvent.port(); }
    auto& onPagePreCloseEvent() { return m_OnPagePreCloseEvent.port(); }
    auto& onPageOpenedEvent() { return m_OnPageOpenedEvent.port(); }
    auto& onPageClosedEvent() { return m_OnPageClosedEvent.port(); }

    void Visit(Fields& v) override;

protected:
    virtual void OnAwakeCallback() {}
    virtual void OnStartCallback() {}
    virtual void OnEnableCallback() {}
    virtual void OnDisableCallback() {}
    virtual void OnUpdateCallback() {}
    virtual void OnDestroyCallback() {}
    virtual void OnOpen() {}
    virtual void OnTick() {} // while it closes, too, but not while it opens
    virtual void OnLateTick() {}
    virtual void OnClose() {} // may come without OnOpen

    void OnCreated() final;
    void OnEnabled() final;
    void OnStart() final;
    void OnUpdate() final { OnUpdateCallback(); }
    void OnDisabled() final;
    void OnDestroyed() final { OnDestroyCallback(); }

    Ref<SceneObject> m_Root;
    Ref<Box> m_SafeAreaWidget;
    bool m_bEnsurePageAnchorMode = true;
    AnchorUpdate m_PageAnchorMode = AnchorUpdate::OnEnable;

private:
    friend class ZoNGUIPageManager;
    void StartOpening(Callback i_OnCompleted, bool i_bImmediate);
    void StartClosing(Callback i_OnCompleted, bool i_bImmediate);
    Routine OpenRoutine(bool i_bImmediate);
    Routine CloseRoutine(bool i_bImmediate);
    Routine Animate(bool i_bOpen, bool i_bImmediate);
    void SwitchLayer();

    Ref<Pane> m_UIPanel;
    Ref<Animator> m_Animator;
    Ref<Visual> m_RootUIWidget;
    bool m_AwakeDone = false, m_PostCreatedDone = false, m_IsOpen = false, m_IsChangeOpenState = false,
         m_IsInteractable = false;
    int m_Layer_InteractableUI = LayerUI;
    ScreenWatch m_Screen;
    RoutineHandle m_TransitionRoutine;
    int m_Transition = 0; // which one it is: a listener may begin another
    Callback m_TransitionCompletedCallback;
    Event<ZoNGUIPage&> m_OnPagePreOpenEvent, m_OnPagePreCloseEvent, m_OnPageOpenedEvent, m_OnPageClosedEvent;
};

} // namespace framework
