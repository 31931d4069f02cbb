/*
 * Stores two small notes in the account's preferences and reads them back.
 */
#include "game/menu/matchmaking/menu_keys.h"

#include "game/common/game_definitions.h"
#include "game/player/account_preferences.h"

namespace game {

void MenuCommon::SetHadTroubleLastMatchPlayerPrefs(bool i_bHadTrouble) {
    AccountPreferences::SetInt(PlayerPrefsKey::hadTroubleLastMatch, i_bHadTrouble);
}
bool MenuCommon::TryGetHadTroubleLastMatchPlayerPrefs(bool& o_bHadTrouble) {
    // The output is written in either case; only the returned value tells a stored "no trouble"
    // from a note never made.
    o_bHadTrouble = AccountPreferences::GetInt(PlayerPrefsKey::hadTroubleLastMatch) != 0;
    return AccountPreferences::Has(PlayerPrefsKey::hadTroubleLastMatch);
}
bool MenuCommon::IsInputModeSet() {
    // Presence alone counts; the stored 1 is not read.
    return AccountPreferences::Has(PlayerPrefsKey::inputModeSet);
}
void MenuCommon::NotifyInputModeSet() {
    AccountPreferences::SetInt(PlayerPrefsKey::inputModeSet, 1);
}

} // namespace game
