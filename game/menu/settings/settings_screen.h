// What the player sets for the whole game: language, picture and sound. Everything counts at once and is kept.
#pragma once

#include "framework/ui/dropdown.h"
#include "framework/ui/screen.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_Settings : public UIContent_Screen {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

private:
    void OnLanguage(const ButtonDropdownEntry* i_Entry);
    void OnQuality(const ButtonDropdownEntry* i_Entry);
    Ref<UIElement_Button_Dropdown> m_Language, m_Quality;
    Ref<ZoNGUISliderHandle> m_VolumeMaster, m_VolumeAircrafts, m_VolumeSFX, m_VolumeMusic;
};

} // namespace game
