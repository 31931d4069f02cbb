/*
 * Stores small values for one player in the preferences of the machine, by putting his id before
 * each key. Everything is kept as text, numbers and lists of ids too, and the setters save at
 * once. TakeOverFromMachine moves values from keys without a player to the current one. All of it
 * needs the user of the application context, since KeyOf asks him for his id.
 */
#include "game/player/account_preferences.h"

#include "engine/files/preferences.h"
#include "engine/text/text.h"
#include "game/common/game_definitions.h"
#include "game/player/application_context.h"
#include "game/records/consumables.h"

#include <algorithm>

namespace game {

static constexpr std::string_view c_AnyPlayer = "player_";
// For id "A1" and key "last_land" this gives "player_A1_last_land".
static std::string KeyOf(std::string_view i_Key) {
    return std::string(c_AnyPlayer) + ApplicationContext::userMain()->playerPlayFabId() + "_" + std::string(i_Key);
}

bool AccountPreferences::Has(std::string_view i_Key) {
    return Preferences::Has(KeyOf(i_Key));
}
std::string AccountPreferences::Get(std::string_view i_Key, std::string_view i_Default) {
    return Preferences::GetText(KeyOf(i_Key), i_Default);
}
int64_t AccountPreferences::GetInt(std::string_view i_Key, int64_t i_Default) {
    int64_t value = i_Default;
    return ReadNumber(Get(i_Key), value) ? value : i_Default;
}
void AccountPreferences::Set(std::string_view i_Key, std::string_view i_Value) {
    Preferences::SetText(KeyOf(i_Key), i_Value);
    Preferences::Save();
}
void AccountPreferences::SetInt(std::string_view i_Key, int64_t i_Value) {
    Set(i_Key, std::to_string(i_Value));
}
void AccountPreferences::Delete(std::string_view i_Key) {
    Preferences::Delete(KeyOf(i_Key));
    Preferences::Save();
}

std::vector<std::string> AccountPreferences::GetMarked(std::string_view i_Key) {
    const std::string marked = Get(i_Key);
    // Nothing stored means an empty list, not a list with one empty id.
    return marked.empty() ? std::vector<std::string>() : Split(marked, '\n');
}
bool AccountPreferences::IsMarked(std::string_view i_Key, std::string_view i_Id) {
    const std::vector<std::string> marked = GetMarked(i_Key);
    return std::find(marked.begin(), marked.end(), i_Id) != marked.end();
}
// Ids are joined by line breaks, so an id must not contain one. An id that is there already keeps
// its place and nothing is written.
void AccountPreferences::Mark(std::string_view i_Key, std::string_view i_Id) {
    constexpr size_t c_Kept = 200; // events and offers come for years
    std::vector<std::string> marked = GetMarked(i_Key);
    if (i_Id.empty() || std::find(marked.begin(), marked.end(), i_Id) != marked.end()) return;
    // The 201st id pushes out the first, which IsMarked then no longer knows.
    if (marked.size() >= c_Kept) marked.erase(marked.begin());
    marked.emplace_back(i_Id);
    Set(i_Key, Join(marked, "\n"));
}

// Somebody who is here for the first time, while others have played here, has left none of it.
static bool IsNewcomerAmongOthers() {
    bool bOthers = false;
    for (const std::string& key : Preferences::Keys()) {
        // One key of his own is enough to make him known here, whatever others have left. So this
        // has to be asked before anything is stored for him at the login.
        if (key.starts_with(KeyOf(""))) return false;
        bOthers = bOthers || key.starts_with(c_AnyPlayer);
    }
    return bOthers;
}
void AccountPreferences::TakeOverFromMachine() {
    std::vector<std::string> keys{"known_aircrafts",
                                  "new_aircrafts",
                                  "new_unlocked_aircrafts",
                                  "seen_paints",
                                  "pp_gamemode_seen",
                                  "films_seen",
                                  "last_land",
                                  "TechTree_InfoPopupAlreadyOpened",
                                  "input_mode_times_seen",
                                  PlayerPrefsKey::inputModeSet,
                                  PlayerPrefsKey::hadTroubleLastMatch,
                                  PlayerPrefsKey::firstBattleDone};
    for (const ConsumableKind& kind : ConsumableKind::All()) keys.push_back(kind.key + std::string("_was_active"));
    // The old keys stay where they are, for a player who was here before.
    if (IsNewcomerAmongOthers()) return;
    for (const std::string& key : keys) {
        if (!Preferences::Has(key)) continue;
        const int32_t number = Preferences::GetInt(key, -1); // of a text: -1
        // A value that he has already wins over the old one. SetText is used directly, so that one
        // Save at the end is enough for all keys.
        if (!Has(key))
            Preferences::SetText(KeyOf(key), number < 0 ? Preferences::GetText(key) : std::to_string(number));
        // Deleted even if it was not copied, so that the next player to log in does not inherit
        // it.
        Preferences::Delete(key);
    }
    Preferences::Save();
}

} // namespace game
