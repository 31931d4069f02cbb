// A transition brings a menu screen in, and takes it away again. The screen hands over what is to be called when its
// animation begins and when it ends; the manager steps it once a frame.
#pragma once

#include "engine/objects/ref.h"
#include "engine/text/enum.h"
#include "framework/core/namespace.h"

#include <functional>
#include <memory>

namespace engine {
class Pane;
}

namespace framework {

class UIContent;

class UITransitionBehavior {
public:
    using Callback = std::function<void()>;
    virtual ~UITransitionBehavior() = default;

    bool bInitialized() const { return m_bInitialized; }
    UIContent* ownerContent() const { return m_OwnerContent; }
    bool bShowInProgress() const { return m_Running == Running::Show; }
    bool bHideInProgress() const { return m_Running == Running::Hide; }
    bool IsRunning() const { return m_bInitialized && m_Running != Running::Nothing; }

    void Init(UIContent* i_Content);
    void SetupAsVisible();
    void SetupAsHidden();
    void Show(Callback i_Started, Callback i_Completed); // ignored while one is in progress
    void Hide(Callback i_Started, Callback i_Completed);
    void Step();
    void Skip(); // to its end, now
    void BeforeDestroy();

protected:
    virtual void OnInit(UIContent* i_Content) { m_OwnerContent = i_Content; }
    virtual void OnSetupAsVisible() {}
    virtual void OnSetupAsHidden() {}
    // These two begin an animation: they call TellStarted, and CompleteTransition at its end.
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnStep() {}
    virtual void OnSkip() {}
    virtual void OnBeforeDestroy();

    // False when the listener ended this transition: what began it has nothing left to do.
    bool TellStarted();
    // Only the one that is in progress now: its listener may begin another at once.
    void CompleteTransition();

private:
    enum class Running { Nothing, Show, Hide };
    void Begin(Running i_Kind, Callback i_Started, Callback i_Completed);
    bool m_bInitialized = false;
    UIContent* m_OwnerContent = nullptr; // it owns this
    Running m_Running = Running::Nothing;
    int m_Number = 0;
    Callback m_Started, m_Completed;
};

struct UITransitionBehaviorFactory {
    enum class Id : int32_t { Instant, ScriptAnimation };
    ENUM_NAMES_FRIEND(Id)
    static std::unique_ptr<UITransitionBehavior> CreateTransitionBehaviour(Id i_Id); // none: at once
};

// Fades the screen's panel, in real time.
class UITransitionScriptAnimationBehavior : public UITransitionBehavior {
public:
    float transitionDuration() const;

protected:
    void OnInit(UIContent* i_Content) override;
    void OnSetupAsVisible() override;
    void OnSetupAsHidden() override;
    void OnShow() override { Start(true); }
    void OnHide() override { Start(false); }
    void OnStep() override;
    void OnSkip() override { Advance(transitionDuration()); }

private:
    void Aim(bool i_bVisible);
    void Start(bool i_bVisible);
    void Advance(float i_Seconds);
    void Fade(float i_Part);
    Ref<Pane> m_RefPanel;
    float m_AnimationTime = 0, m_StartingAlpha = 0, m_TargetAlpha = 1;
};

} // namespace framework
