// The pages elsewhere on which people talk about the game, as a tab of the settings. Who visits one for the first time has his reward.
#pragma once

#include "engine/ui/scroll.h"
#include "game/menu/base/purchase.h"
#include "game/menu/settings/settings_page.h"
#include "game/titledata/profile/socials.h"

namespace game {

// A row for one of the pages.
class UIElement_Newsfeed_Social : public UIElementBase {
public:
    void SetSocial(const PTD_Social& i_Social);
    void Visit(Fields& v) override;

private:
    Ref<AtlasImage> m_Icon;
    Ref<TextLabel> m_Name, m_Description;
};

class UIElement_Settings_Social : public SettingsPage {
public:
    bool HasContent() const override;
    bool HasNews() const override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Fill();
    void Go(const PTD_Social& i_Social);
    std::vector<std::shared_ptr<const PTD_Social>> m_Socials;
    Ref<ListView> m_List;
    PurchasePage m_Page;
    Listening m_WhileEnabled;
};

} // namespace game
