// NeedCurrency speaks up when the player has too little of something: it tells how much is missing, and where it comes
// from. Whoever wants to take a price asks first:
//
//   if (NeedCurrency::ShowIfMissing(price)) return;
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"
#include "game/records/prices.h"

namespace game {

class UIContent_Popup_NeedCurrency : public UIContent_Popup_Message {
public:
    void Visit(Fields& v) override;

private:
    friend struct NeedCurrency;
    Ref<AtlasImage> m_Sign;
    Ref<TextLabel> m_Amount;
};

struct NeedCurrency {
    static bool ShowIfMissing(const Price& i_Price); // true: there was not enough
    static void ShowCards(int64_t i_Missing);        // of an aircraft
    static void ShowTokens(int64_t i_Missing);       // for any aircraft

private:
    struct Shortage {
        std::string what, title, message, sign, page; // the page of the market that sells it, or none
        int64_t missing;
    };
    static void Show(const Shortage& i_Shortage);
    static void ShowForAircraft(const char* i_What, const char* i_Sign, int64_t i_Missing, const std::string& i_Page);
};

} // namespace game
