#include "game/player/account_preferences.h"

#include "engine/files/preferences.h"
#include "engine/text/text.h"
#include "game/player/application_context.h"

#include <algorithm>

namespace game {

static std::string KeyOf(std::string_view i_Key) {
    return "player_" + ApplicationContext::userMain()->playerPlayFabId() + "_" + std::string(i_Key);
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
    return marked.empty() ? std::vector<std::string>() : Split(marked, '\n');
}
bool AccountPreferences::IsMarked(std::string_view i_Key, std::string_view i_Id) {
    const std::vector<std::string> marked = GetMarked(i_Key);
    return std::find(marked.begin(), marked.end(), i_Id) != marked.end();
}
void AccountPreferences::Mark(std::string_view i_Key, std::string_view i_Id) {
    constexpr size_t c_Kept = 200; // events and offers come for years
    std::vector<std::string> marked = GetMarked(i_Key);
    if (i_Id.empty() || std::find(marked.begin(), marked.end(), i_Id) != marked.end()) return;
    if (marked.size() >= c_Kept) marked.erase(marked.begin());
    marked.emplace_back(i_Id);
    Set(i_Key, Join(marked, "\n"));
}

} // namespace game
