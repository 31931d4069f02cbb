// In this popup the player types a gift code. Letters and digits remain of what is typed; a good code is the player's
// at once, and what it brings is shown when the popup has gone.
//
//   UIContent_GiftCodes_Popup::Ask();
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/menu/base/purchase.h"

namespace game {

class UIContent_GiftCodes_Popup : public UIContent_Popup {
public:
    static void Ask();
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    void Clear();
    void OnTyped();
    void Redeem();
    static void Claim(UIContent_GiftCodes_Popup* i_Popup, std::weak_ptr<const void> i_Page); // the page may be gone
    Ref<ZoNGUIInputFieldHandle> m_InputField;
    Ref<TextLabel> m_ErrorLabel;
    Ref<ZoNGUIButtonHandle> m_CancelButton, m_RedeemButton;
    PurchasePage m_Page;
};

} // namespace game
