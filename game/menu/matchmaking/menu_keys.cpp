#include "game/menu/matchmaking/menu_keys.h"

#include "engine/files/preferences.h"
#include "game/common/game_definitions.h"

namespace game {

static void Keep(const char* i_Key, int i_Value) {
    Preferences::SetInt(i_Key, i_Value);
    Preferences::Save();
}
void MenuCommon::SetHadTroubleLastMatchPlayerPrefs(bool i_bHadTrouble) {
    Keep(PlayerPrefsKey::hadTroubleLastMatch, i_bHadTrouble);
}
bool MenuCommon::TryGetHadTroubleLastMatchPlayerPrefs(bool& o_bHadTrouble) {
    o_bHadTrouble = Preferences::GetInt(PlayerPrefsKey::hadTroubleLastMatch, 0) != 0;
    return Preferences::Has(PlayerPrefsKey::hadTroubleLastMatch);
}
bool MenuCommon::IsInputModeSet() {
    return Preferences::Has(PlayerPrefsKey::inputModeSet);
}
void MenuCommon::NotifyInputModeSet() {
    Keep(PlayerPrefsKey::inputModeSet, 1);
}

} // namespace game
