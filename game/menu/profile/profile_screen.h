// The player's own page: the one that others see, with a pencil where something can be changed.
#pragma once

#include "game/menu/profile/profile_page.h"

namespace game {

class UIElement_Profile;

class UIContent_PlayerProfile : public ProfilePage {
public:
    EventPort<>& onChangeAvatarEvent() { return m_OnChangeAvatarEvent.port(); }
    EventPort<>& onChangeNameEvent() { return m_OnChangeNameEvent.port(); }
    EventPort<int>& onArrangeAcesEvent() { return m_OnArrangeAcesEvent.port(); } // the place to begin with
    EventPort<>& onPictureEvent() { return m_OnPictureEvent.port(); }
    void SetBare(bool i_bBare); // for a picture of it: no buttons

    void ContentDidLoad() override;
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override; // tells the backend whether others may see it, when that has changed
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Profile; }
    void Refresh() override;
    void OnAppQuit() override;

private:
    bool TellWhoMaySee(); // false: nothing has changed
    Ref<UIElement_Profile> m_Profile;
    Ref<ZoNGUIButtonHandle> m_AvatarButton, m_NameButton, m_AcesButton, m_PictureButton;
    Ref<UIElement_Toggle> m_PublicToggle;
    std::vector<Ref<SceneObject>> m_Tools; // not in pictures
    bool m_bPublic = false;
    Event<> m_OnChangeAvatarEvent, m_OnChangeNameEvent, m_OnPictureEvent;
    Event<int> m_OnArrangeAcesEvent;
};

} // namespace game
