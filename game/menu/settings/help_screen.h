// This screen has what players ask, and the answers. Who plays at somebody's host can write to him below, and reads the
// answer among his letters. A question is a name in the template, and two texts: "help_<name>" and
// "help_<name>_answer".
//
//   UIContent_Help::Open();            // over the page that is there; going back leads there again
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/ui_switch.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_HelpRow : public Component {
public:
    void Set(const std::string& i_Question, bool i_bSelected);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Label;
    Ref<UISwitchController> m_Switch; // layer "default": "default", "highlighted"
};

class UIContent_Help : public UIContent_Screen {
public:
    static void Open();
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void Select(int i_Index);
    void Send();
    std::string m_Questions; // their names
    std::vector<std::string> m_Names;
    int m_Selected = 0;
    Ref<ListView> m_List;
    Ref<TextLabel> m_Question, m_Answer;
    Ref<SceneObject> m_HostArea; // at home there is nobody to write to
    Ref<ZoNGUIInputFieldHandle> m_Input;
    Ref<ZoNGUIButtonHandle> m_SendButton;
};

} // namespace game
