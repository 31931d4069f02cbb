#include "game/menu/settings/settings_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/app/audio_system.h"
#include "game/app/common_popups.h"
#include "game/app/quality.h"
#include "game/common/game_options.h"
#include "game/startup/restarter.h"

namespace game {

void UIContent_Settings::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("language", m_Language);
    v("quality", m_Quality);
    v("volumeMaster", m_VolumeMaster);
    v("volumeAircrafts", m_VolumeAircrafts);
    v("volumeSfx", m_VolumeSFX);
    v("volumeMusic", m_VolumeMusic);
}

void UIContent_Settings::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    auto show = [](const Ref<ZoNGUISliderHandle>& i_Slider, float i_Volume) {
        if (i_Slider && i_Slider->handledSlider()) i_Slider->handledSlider()->Set(i_Volume, false);
    };
    show(m_VolumeMaster, GameOptions::option_VolumeMasterMain());
    show(m_VolumeAircrafts, GameOptions::option_VolumeAircraftsMain());
    show(m_VolumeSFX, GameOptions::option_VolumeSFXMain());
    show(m_VolumeMusic, GameOptions::option_VolumeMusicMain());
}

void UIContent_Settings::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    if (m_Language) { // those that the game has texts for
        m_Language->SetEntries({{"English", "English", {}}, {"German", "Deutsch", {}}});
        m_Language->SetSelectedOption(std::string(NameOf(ApplicationLanguage::GetCurrentLanguage())));
        m_WhileShown.To(m_Language->onChange(), this, &UIContent_Settings::OnLanguage);
    }
    const Quality* quality = QualityController::qualityMain();
    if (m_Quality && quality) {
        std::vector<ButtonDropdownEntry> levels;
        for (int i = 0; i < quality->numQualityLevels(); ++i)
            levels.push_back({std::to_string(i), QLocalization::Get("quality_" + std::to_string(i)), {}});
        m_Quality->SetEntries(std::move(levels));
        m_Quality->SetSelectedOption(std::to_string(quality->qualityLevelIndex()));
        m_WhileShown.To(m_Quality->onChange(), this, &UIContent_Settings::OnQuality);
    }
    auto heard = [this](const Ref<ZoNGUISliderHandle>& i_Slider, auto i_Set) {
        m_WhileShown.To(i_Slider, &ZoNGUISliderHandle::onNormalizedValueChangedEvent, [i_Set](float i_Volume) {
            i_Set(i_Volume);
            AudioSystem::SetVolumesFromOptionsMain();
        });
    };
    heard(m_VolumeMaster, [](float i_Volume) { GameOptions::Set_VolumeMasterMain(i_Volume); });
    heard(m_VolumeAircrafts, [](float i_Volume) { GameOptions::Set_VolumeAircraftsMain(i_Volume); });
    heard(m_VolumeSFX, [](float i_Volume) { GameOptions::Set_VolumeSFXMain(i_Volume); });
    heard(m_VolumeMusic, [](float i_Volume) { GameOptions::Set_VolumeMusicMain(i_Volume); });
}
void UIContent_Settings::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    GameOptions::SaveMain();
}

void UIContent_Settings::OnLanguage(const ButtonDropdownEntry* i_Entry) {
    SystemLanguage language = SystemLanguage::English;
    if (!i_Entry || !FromName(i_Entry->id(), language) || !ApplicationLanguage::SetGameLanguage(language)) return;
    GameOptions::SaveMain();
    CommonPopups::ShowInformationPopupKeysProceed("popup_ui_language_changed_popup_title",
                                                  "popup_ui_language_changed_popup_message",
                                                  [] { ApplicationUtils::RestartApp(); });
}
void UIContent_Settings::OnQuality(const ButtonDropdownEntry* i_Entry) {
    Quality* quality = QualityController::qualityMain();
    if (!i_Entry || !quality || i_Entry->id() == std::to_string(quality->qualityLevelIndex())) return;
    quality->SetQualityLevelByIndex(std::stoi(i_Entry->id()));
    quality->ApplyAll(true, true);
}

} // namespace game

template struct engine::Class<game::UIContent_Settings>;
