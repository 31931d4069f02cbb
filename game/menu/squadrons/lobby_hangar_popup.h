// This question comes before somebody joins a lobby whose tier does not suit his aircraft: it shows, place by place,
// which others of his he would fly there.
#pragma once

#include "framework/ui/screens/popups.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_LobbyAircraft : public UIElementBase {
public:
    void SetData(const std::string& i_AircraftId);
    void Visit(Fields& v) override;

private:
    Ref<TextureImage> m_Picture;
    Ref<TextLabel> m_Name, m_Tier;
};

class UIContent_Popup_SquadronLobby_ReadjustHangar : public UIContent_Popup_Message {
public:
    void SetAircraft(const std::vector<std::string>& i_Aircraft);
    void Visit(Fields& v) override;

private:
    Ref<FlowTable> m_Table;
    std::vector<Ref<UIElement_LobbyAircraft>> m_Places;
};

} // namespace game
