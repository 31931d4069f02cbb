// This part of the top bar shows what the player has of one currency, and a plus where more of it is to be had: a click
// leads to that page of the market.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/currency.h"

namespace game {

enum class UiClickWindow : int32_t;

class UIElement_TopBarCurrency : public UIElementBase {
public:
    void Show(const Currency& i_Currency);
    void ShowCards(int32_t i_Amount);  // of an aircraft. The plus leads to where the market has more.
    void ShowTokens(int32_t i_Amount); // that stand in for them
    void Rest();                       // leads nowhere until it is shown anew
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void ShowParts(int32_t i_Amount, const std::string& i_Page, UiClickWindow i_Why);
    void LeadTo(const std::string& i_Page);
    Ref<TextLabel> m_Amount;
    Ref<AtlasImage> m_Icon;
    Ref<SceneObject> m_Plus;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<HoverTip> m_Tip;
    std::string m_Page;       // of the market; empty: none
    UiClickWindow m_Why = {}; // as the publisher counts who comes from here
    Listening m_WhileEnabled;
};

} // namespace game
