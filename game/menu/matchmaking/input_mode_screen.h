// This screen asks the player how he wants to steer. It comes on a touch screen before the first battles, and again of
// who had trouble in the last one. Where there is a mouse or a gamepad nobody is asked.
//
//   if (UIContent_InputModeSelector::IsNeeded()) UIContent_InputModeSelector::Ask([this] { Search(); }, [this] { GoBack(); });
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/screens/screen.h"
#include "game/common/game_definitions.h"
#include "game/match/hud/pause_pages.h"

namespace game {

class UIContent_InputModeSelector : public UIContent_Screen {
public:
    static bool IsNeeded();
    static void Ask(std::function<void()> i_OnBattle, std::function<void()> i_OnBack);

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    void Leave(bool i_bToBattle);
    void CountChoice(bool i_bToBattle) const;
    void ShowLayout();
    Ref<TextLabel> m_Message;
    Ref<UIElement_MatchOption> m_Method;
    Ref<TextureImage> m_Preview;
    Ref<ZoNGUIButtonHandle> m_ToBattleButton;
    std::function<void()> m_OnBattle, m_OnBack;
    FlightInputMethod m_MethodBefore{};
};

} // namespace game
