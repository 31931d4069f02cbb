// Too little of something: tells how much is missing, and where it comes from. Whoever wants to take a price asks first:
//
//   if (NeedCurrency::ShowIfMissing(price)) return;
#pragma once

#include "framework/ui/screens/popups.h"
#include "framework/ui/widgets/ui_switch.h"
#include "game/common/namespace.h"
#include "game/records/prices.h"

namespace game {

class UIContent_Popup_NeedCurrency : public UIContent_Popup_Message {
public:
    void Visit(Fields& v) override;
    const std::string& currency() const { return m_Currency; } // one of the kinds below

private:
    friend struct NeedCurrency;
    std::string m_Currency;
    Ref<UISwitchController> m_Switch; // layer "default": the kinds below
    Ref<TextLabel> m_Amount;
};

struct NeedCurrency {
    // "silver", "gold", "cards", "tokens", "coins", "fame", "skilltokens", "custom"
    static void Show(const std::string& i_Kind, int64_t i_Missing);
    static bool ShowIfMissing(const Price& i_Price); // true: there was not enough
};

} // namespace game
