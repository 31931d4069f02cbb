// Popups: what lies behind is blurred, and the back key goes no further. It, a click beside the popup, and whoever hides it say
// "no". Where "no" would end the game only a click on that very button counts.
//
//   auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>();
//   popup->Init("Leave?", "The match goes on without you.", "Stay", "", "Leave", {}, {}, [this] { Leave(); }, true);
//   popup->Show();
//
// A callback runs once, after the popup has gone; it may show the same one again.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"

namespace framework {

class UIContent_Popup : public UIContent {
public:
    using Action = std::function<void()>;
    void SetBackgroundClickable(bool i_bClickable, Action i_BackgroundClickEvent);
    void HandleBackgroundClick();

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    UIContent_Popup() = default;

private:
    Ref<ZoNGUIButtonHandle> m_BackgroundButton;
    bool m_bIsBackgroundClickable = false;
    Action m_OnBackgroundClickEvent;
};

// A popup with a title, a message and up to three buttons.
class UIContent_Popup_Message : public UIContent_Popup {
public:
    // An empty label hides its button.
    void Init(const std::string& i_Title, const std::string& i_Message, const std::string& i_PositiveLabel,
              const std::string& i_AltPositiveLabel, const std::string& i_NegativeLabel, Action i_OnPositiveAction,
              Action i_OnPositiveAltAction, Action i_OnNegativeAction, bool i_bClickableOnBackground);
    struct Option {
        bool m_bVisible = false;
        bool m_bEndsGame = false; // or begins it anew: nobody means that with a click somewhere else
        std::string m_Label;
        Action m_Callback;
        Option() = default;
        explicit Option(bool i_bVisible) : m_bVisible(i_bVisible) {}
        Option(std::string i_Label, Action i_Callback)
            : m_bVisible(!i_Label.empty()), m_Label(std::move(i_Label)), m_Callback(std::move(i_Callback)) {}
    };
    struct InitParameters { // the positive button is the loud one, which the return key presses: never a loss
        std::string m_Title, m_Message;
        Option m_PositiveOption, m_PositiveAltOption, m_NegativeOption;
        bool m_bClickableOnBackground = true;
    };
    void Init(const InitParameters& i_Parameters);
    void RefreshButtons();
    bool MustComeBack() const { return m_bMustComeBack; } // somebody hid it, and "no" would have ended the game

    void OnRestart() override;
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

protected:
    UIContent_Popup_Message() = default;
    enum Place { Negative, Positive, PositiveAlt };

private:
    struct Button {
        Ref<ZoNGUIButtonHandle> handle;
        Ref<TextLabel> label;
        Option option;
        void Visit(Fields& v);
    };
    void SetOption(Place i_Place, const Option& i_Option);
    Place No() const { return m_Buttons[Negative].option.m_bVisible ? Negative : Positive; }
    void OnClick(ZoNGUIButtonHandle& i_Button);
    void Answer(Place i_Place);
    Ref<TextLabel> m_Title, m_Message;
    Button m_Buttons[3];
    Ref<CellGrid> m_ButtonGrid;
    Action m_SelectedAction; // runs once the popup has disappeared
    bool m_bAnswered = false, m_bMustComeBack = false;
};

class UIContent_Popup_Common : public UIContent_Popup_Message {};

// The popup for errors that end the session. It is one of its own, so that it can stand over a common one.
class UIContent_Popup_CommonCritical : public UIContent_Popup_Message {};

} // namespace framework
