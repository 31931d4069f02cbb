// The name by which others know the player. What is typed is cleaned at once: letters of any script, digits, _ and - remain.
// It asks for nothing by itself; AskForName leads through the whole change.
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_Popup_ChangeName : public UIContent_Popup {
public:
    using OnName = std::function<void(const std::string& i_Name)>;

    // Shows the popup, tells the backend, and asks again when the name is taken.
    static void AskForName();

    void Init(OnName i_OnName, const std::string& i_Error);
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

private:
    static void Ask(const std::string& i_Error);
    void OnTyped();
    void ShowError(const std::string& i_Error);
    Ref<ZoNGUIInputFieldHandle> m_InputField;
    Ref<TextLabel> m_ErrorLabel;
    Ref<SceneObject> m_Hint; // in its place: a name is chosen once
    Ref<ZoNGUIButtonHandle> m_NegativeButton, m_PositiveButton;
    OnName m_OnName, m_Selected; // the second one runs once the popup has gone
    std::string m_Name;          // the last one that could be taken
};

} // namespace game
