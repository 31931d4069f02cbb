// The paints of an aircraft beside its model. A click on one that the player has puts it on; any other is tried on, and a button
// says what it costs. Who leaves finds his aircraft as it was.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/economy/hangar/paints.h"

namespace game {

class UIElement_Aircraft_Skin : public UIElementBase {
public:
    void SetData(const std::string& i_AircraftId, const PTD_AircraftsSkin::Skin& i_Skin, bool i_bChosen);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layers "availability" (equipped, owned, purchasable, locked) and "chosen"
    Ref<UIElement_ABSprite> m_Picture;
    Ref<TextLabel> m_Name, m_Line, m_Price;
    Ref<AtlasImage> m_Sign;
    Ref<SceneObject> m_New;
};

class UIContent_Aircraft_Skins : public UIContent_Screen {
public:
    static std::vector<PTD_AircraftsSkin::Skin> PaintsOf(const std::string& i_AircraftId); // that he has, or can see
    static std::vector<Currency> Currencies(const std::string& i_AircraftId); // that they cost, beside silver and gold
    void SetAircraft(const std::string& i_AircraftId);
    EventPort<const std::string&>& onBuyEvent() { return m_OnBuyEvent.port(); }
    void PutOn(const std::string& i_SkinId); // one that the player has

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

private:
    void Choose(int i_Index);
    void Refresh();
    const PTD_AircraftsSkin::Skin* FindChosen() const;
    std::string m_AircraftId, m_ChosenId;
    std::vector<PTD_AircraftsSkin::Skin> m_Skins; // that he has, or can see
    Ref<ListView> m_List;
    Ref<ZoNGUIButtonHandle> m_BuyButton;
    Ref<TextLabel> m_Price;
    Ref<AtlasImage> m_PriceSign;
    Event<const std::string&> m_OnBuyEvent;
};

} // namespace game
