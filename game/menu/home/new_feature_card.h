// One card for one new thing: its sign, its name, a sentence, and a button that leads there. Who has several at once, because the
// game has grown since he played last, gets one card with their names.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "game/economy/features.h"
#include "game/menu/base/home_button.h"

namespace game {

class UIElement_Sticker;

class UIContent_NewFeature : public UIContent {
public:
    // The open ones that the player was not told of yet. One without a sentence ("feature_opened_...") is nothing to tell.
    static std::vector<Feature> Untold();
    static Routine Celebrate(Menu_MainMenu& io_Menu); // ends when the player goes on, perhaps to where the card leads
    // Whoever has opened its page need not be told of it any more.
    static void KnowPageOf(const HomeButton& i_Button);
    // The same card for something else that has begun: its words, the button that leads there, and perhaps its picture.
    struct Offer { // and what can be bought there
        std::string lines, sticker;
    };
    static Routine Announce(Menu_MainMenu& io_Menu, std::string i_Name, std::string i_Text, const HomeButton* i_Way,
                            std::string i_Picture = "", Offer i_Offer = {});

    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    void Set(const std::vector<Feature>& i_Features);
    void Set(const std::string& i_Name, const std::string& i_Text, const HomeButton* i_Button,
             const std::string& i_Picture = "", const Offer& i_Offer = {});
    static Routine ShowUntilClosed(Ref<UIContent_NewFeature> i_Card, Ref<Menu_MainMenu> i_Menu);
    const HomeButton* m_Way = nullptr; // there; none: it has no page of its own
    std::string m_MarketPage;          // where the way leads to, when the new thing is sold there
    bool m_bOpen = false, m_bGoes = false;
    Ref<Visual> m_Card;
    Ref<AtlasImage> m_Icon;
    Ref<TextureImage> m_Picture;
    Ref<TextLabel> m_Name, m_Text, m_Lines;
    Ref<UIElement_Sticker> m_Sticker;
    Ref<ZoNGUIButtonHandle> m_GoButton, m_CloseButton;
    Ref<TextLabel> m_GoLabel;
    Ref<FlowTable> m_Buttons;
};

} // namespace game
