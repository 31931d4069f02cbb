// For developers, over a match: another aircraft to look at while one's own flies on, and the numbers behind a flight.
#pragma once

#include "framework/ui/widgets/handles.h"
#include "game/match/hud/hud_page.h"

namespace game {

class UIPage_Cameras : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override { m_WhileOpen.Stop(); }

private:
    Ref<Visual> m_Background;
    Ref<TextLabel> m_LabelTop, m_LabelBottom;
    Ref<ZoNGUIButtonHandle> m_Prev, m_Next;
    Listening m_WhileOpen;
};

// The numbers behind a flight, as far as they are switched on beside the options.
class UIPage_Statistics : public HudPage {
public:
    static std::string OfApplication();
    static std::string OfTeams(const GameMode& i_Mode);
    static std::string OfAircraft(const SceneObject& i_Aircraft);
    static std::string OfWeapons(const SceneObject& i_Aircraft);
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    Ref<TextLabel> m_Text;
};

} // namespace game
