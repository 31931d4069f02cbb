// The pictures that a player can show himself by, a line for each of their groups. Those that he has not won yet lie in the dark.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/popups.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Avatar;

class UIElement_AvatarEntry : public UIElementBase {
public:
    void Set(const std::string& i_AvatarId);
    const std::string& avatarId() const { return m_Id; }
    EventPort<const std::string&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::string m_Id;
    Ref<UIElement_Avatar> m_Avatar;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController> m_Switch; // layer "default": "locked", "unlocked", "current"
    Ref<SceneObject> m_NewMark;
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnSelectedEvent;
};

// Eight of them beside the name of their group. A larger group goes on in the next row.
class UIElement_AvatarRow : public UIElementBase {
public:
    void Set(const std::string& i_Group, const std::vector<std::string>& i_AvatarIds);
    const std::vector<Ref<UIElement_AvatarEntry>>& entries() const { return m_Entries; }
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Group;
    std::vector<Ref<UIElement_AvatarEntry>> m_Entries;
};

class UIContent_Popup_ChangeAvatar : public UIContent_Popup {
public:
    EventPort<const std::string&>& onAvatarSelectedEvent() { return m_OnAvatarSelectedEvent.port(); }
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    struct Row {
        std::string group; // empty: it goes on with the one above
        std::vector<std::string> avatarIds;
    };
    static std::vector<Row> MakeRows();
    void Choose(const std::string& i_AvatarId) { m_OnAvatarSelectedEvent.Raise(i_AvatarId); }
    Ref<ListView> m_List;
    Ref<ZoNGUIButtonHandle> m_CloseButton;
    Event<const std::string&> m_OnAvatarSelectedEvent;
};

} // namespace game
