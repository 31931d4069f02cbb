// Somebody else's page. It asks for it itself, and shows how that goes.
//
//   ProfileUtility::ShowOtherPlayerProfileIfAvailable(entry.player, ProfileSource::Leaderboard_League, row);
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/opens_profiles.h"
#include "game/requests/request_builder.h"

namespace game {

struct GetPublicProfileResult;
class UIElement_Profile;

class UIContent_OtherPlayerProfile : public UIContent_Screen {
public:
    void SetPlayFabPlayerId(const std::string& i_Id) { m_PlayFabPlayerId = i_Id; }
    void SetProfileSource(ProfileSource i_Source) { m_ProfileSource = i_Source; }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

private:
    void Load();
    void Take(IRequest& i_Request);
    void SetLayout(const char* i_State) { UIBinder::Bind(m_Switch, "layout", i_State); }
    Ref<UISwitchController> m_Switch; // layer "layout": "loading", "error", "closed", "success"
    Ref<UIElement_Profile> m_Profile;
    Ref<ZoNGUIButtonHandle> m_RetryButton;
    std::string m_PlayFabPlayerId;
    ProfileSource m_ProfileSource = ProfileSource::None;
    RequestPtr m_GetProfileRequest;
};

namespace ProfileUtility {
void ShowOtherPlayerProfile(const std::string& i_PlayFabPlayerId, ProfileSource i_Source);
// Of one who shows his page to nobody a word stands beside the row.
void ShowOtherPlayerProfileIfAvailable(const PlayerInfo& i_Player, ProfileSource i_Source, Component* i_Row);
} // namespace ProfileUtility

} // namespace game
