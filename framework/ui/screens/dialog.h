// Questions over a running match: whether to leave it, what to do about a lost connection. A title, a message, and as many
// answers as it takes; Escape and a click beside it are one of them where the caller says so.
//
//   UIDialogConfig leave{.title = "dialog_leave_title", .message = "dialog_leave_message"};
//   leave.AddOption("dialog_leave_cancel", UIGameDialogOptionStyles::Cancel, true, [] { ... });
//   dialogs->RequestDialog(leave);              // one after another; or drive a page by hand: Set, Open, Close
//
// The page only tells what was chosen: its owner closes it.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/screens/page.h"
#include "framework/ui/widgets/handles.h"

#include <deque>

namespace framework {

struct
    UIGameDialogOptionStyles { // "Cancel" is the loud one, which the return key presses: what is confirmed may be a loss
    static constexpr const char *Cancel = "Cancel", *Confirm = "Confirm", *Retry = "Retry", *Return = "Return";
};

struct UIDialogConfig {
    struct Option {
        std::string label, styleKey;
        bool bExecuteOnBackEvent = false;
        std::function<void()> callback;
    };
    std::string title, message; // texts, or their keys
    std::vector<Option> options = {};
    bool bUseLocalizations = true;
    void AddOption(std::string i_Label, std::string i_StyleKey, bool i_bExecuteOnBackEvent,
                   std::function<void()> i_Callback) {
        options.push_back({std::move(i_Label), std::move(i_StyleKey), i_bExecuteOnBackEvent, std::move(i_Callback)});
    }
};

class UIPage_Dialog : public ZoNGUIPage {
public:
    void Set(const UIDialogConfig& i_Config);
    void Clear();
    EventPort<int>& onOptionSelectedEvent() { return m_OnOptionSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnLateTick() override;
    void OnClose() override;

private:
    struct Style { // an answer's look: a button to copy
        std::string key;
        Ref<SceneObject> button;
        void Visit(Fields& v);
    };
    void OnClicked(ZoNGUIButtonHandle& i_Button);
    Ref<TextLabel> m_TitleLabel, m_MessageLabel;
    Ref<ZoNGUIButtonHandle> m_Background;
    Ref<CellGrid> m_Grid; // around the answers
    std::vector<Style> m_Styles;
    std::vector<UIDialogConfig::Option> m_Options;
    std::vector<Ref<SceneObject>> m_Buttons;
    int m_RequestedOption = -1;
    bool m_bFirstFrame = false; // the key that opened it answers nothing
    bool m_bClickedBeside = false;
    Listening m_WhileOpen;
    Event<int> m_OnOptionSelectedEvent;
};

// Shows one question at a time, in the order in which they were asked.
class UIDialogManager : public Component {
public:
    void RequestDialog(UIDialogConfig i_Config);
    bool IsDialogOpened() const { return m_Page && m_Page->isOpen(); }
    void Clear();
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    void OnAnswered(int);
    void ShowNext();
    Ref<UIPage_Dialog> m_Page;
    std::deque<UIDialogConfig> m_Requests;
};

} // namespace framework
