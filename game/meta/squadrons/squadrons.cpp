/*
 * Puts together what pages show of the player's squadron. Which one he is in comes from
 * PUD_CurrentSquadron, its chat and chest from the local squadron of the application context, and
 * the levels of chests from the title documents. What he has seen is kept in AccountPreferences,
 * one value for the chat and one for the chest. The last known squadron is kept there, too:
 * RememberSquadron writes it, ForgetSquadron deletes it, and TakeLostSquadron hands out its name
 * when the player is in none.
 */
#include "game/meta/squadrons/squadrons.h"

#include "engine/text/characters.h"
#include "engine/ui/icons.h"
#include "framework/runtime/localization.h"
#include "game/economy/features.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"

namespace game {

static const SquadronLocal& Local() {
    return ApplicationContext::userMain()->squadron();
}
bool SquadronsUtility::AreSquadronsAccessible() {
    return FeaturesFlagsUtility::IsEnabled(Feature::Squadrons);
}
int32_t SquadronsUtility::GetMySquadronId() {
    return GamePlayFab::Get<PUD_CurrentSquadron>()->squadronId;
}
bool SquadronsUtility::AlreadyInASquadron() {
    return SquadronId::IsValid(GetMySquadronId());
}

bool SquadronsUtility::IsPerson(int64_t i_PlayerId) {
    constexpr int64_t c_FirstPilot = 1'000'000'000'000; // people have lower numbers
    return i_PlayerId < c_FirstPilot;
}
std::string SquadronsUtility::GetRoleName(SquadronRole i_Role) {
    return i_Role == SquadronRole::None ? "" : QLocalization::Get("squadrons_member_role_" + ToLower(NameOf(i_Role)));
}
std::string SquadronsUtility::GetAccessTypeName(SquadronAccessType i_Type) {
    return QLocalization::Get("squadrons_type_" + ToLower(NameOf(i_Type)));
}
std::string SquadronsUtility::GetMembersAmount(int i_Members) {
    return std::to_string(i_Members) + "/" + std::to_string(GamePlayFab::Get<PTD_SquadronsConfig>()->membersLimit);
}
std::string SquadronsUtility::GetChestLevelName(int32_t i_Level) {
    return QLocalization::Format("squadrons_chest_level", i_Level);
}

std::string SquadronsUtility::GetChestSign(const std::string& i_ChestId) {
    const auto chest = GamePlayFab::Get<PTD_SquadronsChests>()->GetChestById(i_ChestId);
    float distance = 0;
    // IconDistance is asked only whether it knows the image; the distance itself is dropped.
    return chest && IconDistance(chest->image, 0, 0, distance) ? chest->image : "chest"; // nobody has drawn all names
}
std::string SquadronsUtility::GetChestRewardTitle(const std::string& i_ChestId) {
    const auto chest = GamePlayFab::Get<PTD_SquadronsChests>()->GetChestById(i_ChestId);
    std::string name;
    // The text is looked up only to see that there is one; the caller gets the key.
    const bool bNamed = chest && !chest->translationKey.empty() && QLocalization::TryGet(chest->translationKey, name);
    return bNamed ? chest->translationKey : "squadrons_chest_reward";
}

SquadronsUtility::ChestProgress SquadronsUtility::GetChestProgress(const SquadronChestBasicInfo& i_Chest) {
    // Starts as full and stays so for an unknown chest, one without levels and one at its last
    // level.
    ChestProgress progress{.points = i_Chest.points, .share = 1};
    const auto chest = GamePlayFab::Get<PTD_SquadronsChests>()->GetChestById(i_Chest.id);
    if (!chest || chest->levels.empty()) return progress;
    const PTD_SquadronsChest::Level* next = chest->GetLevel(i_Chest.level + 1);
    progress.required = (next ? *next : chest->levels.back()).requiredPoints;
    // Points count from 0, not from the level already reached: 150 points with 200 required for
    // the next level fill 0.75 of the bar.
    if (next && progress.required > 0)
        progress.share = std::clamp(float(progress.points) / float(progress.required), 0.f, 1.f);
    return progress;
}

// A word that is longer than a line would make all letters of its message small. So it may end in its middle.
static std::string BreakLongWords(const std::string& i_Text) {
    constexpr int c_Longest = 32;
    std::string text;
    int length = 0;
    for (std::string_view rest = i_Text; !rest.empty();) {
        const char32_t character = NextCharacter(rest);
        // Only a space ends a word. Whole characters are counted, not bytes, so a letter of
        // several bytes is not cut apart.
        length = character == ' ' ? 0 : length + 1;
        if (length > c_Longest) {
            text += ' ';
            // The character that did not fit is the first of the next piece: 70 letters become 32,
            // 32 and 6.
            length = 1;
        }
        AppendUtf8(text, character);
    }
    return text;
}
std::string SquadronsUtility::GetMessageText(const SquadronChatMessage& i_Message) {
    return IsPerson(i_Message.playerId) ? BreakLongWords(i_Message.message) : QLocalization::Get(i_Message.message);
}

// --- marks

static constexpr const char *c_ChatSeen = "squadron_chat_seen", *c_ChestSeen = "squadron_chest_seen",
                            *c_Squadron = "squadron", *c_SquadronName = "squadron_name";

int SquadronsUtility::CountUnreadMessages() {
    const int64_t seen = AccountPreferences::GetInt(c_ChatSeen);
    // The mark is in Unix milliseconds, as MarkChatRead writes it; both must keep the same unit.
    return Local().CountMessagesSince(DateTime::Epoch() + TimeSpan{seen * TimeSpan::c_PerMillisecond});
}
void SquadronsUtility::MarkChatRead() {
    // Begins with the old mark, so it can only move forward, and an empty chat leaves it as it is.
    int64_t newest = AccountPreferences::GetInt(c_ChatSeen);
    const int64_t before = newest;
    for (const SquadronChatMessage& message : Local().chat().messages)
        newest = std::max(newest, message.timestamp.unixMilliseconds());
    if (newest != before) AccountPreferences::SetInt(c_ChatSeen, newest);
}
bool SquadronsUtility::IsChestSeen(const std::string& i_ChestId) {
    // Only the last id is kept. No chest at all counts as seen, so nothing is announced for it.
    return i_ChestId.empty() || AccountPreferences::Get(c_ChestSeen) == i_ChestId;
}
void SquadronsUtility::MarkChestSeen() {
    const auto& chest = Local().info().chestInfo;
    if (chest && chest->basicInfo && !IsChestSeen(chest->basicInfo->id))
        AccountPreferences::Set(c_ChestSeen, chest->basicInfo->id);
}

void SquadronsUtility::RememberSquadron() {
    const int32_t id = GetMySquadronId();
    const SquadronInfo& info = Local().info();
    // The two sources may name different squadrons. Then nothing is written, or the name of the
    // one would be kept with the id of the other.
    if (!SquadronId::IsValid(id) || info.id() != id) return;
    if (AccountPreferences::GetInt(c_Squadron, SquadronId::invalidId) != id) AccountPreferences::SetInt(c_Squadron, id);
    if (AccountPreferences::Get(c_SquadronName) != info.basicInfo->name)
        AccountPreferences::Set(c_SquadronName, info.basicInfo->name);
}
void SquadronsUtility::ForgetSquadron() {
    AccountPreferences::Delete(c_Squadron);
    AccountPreferences::Delete(c_SquadronName);
}
std::optional<std::string> SquadronsUtility::TakeLostSquadron() {
    if (AlreadyInASquadron() || !AccountPreferences::Has(c_Squadron)) return std::nullopt;
    // Must be read before ForgetSquadron deletes it. As both entries go, a second call gives
    // nothing.
    const std::string name = AccountPreferences::Get(c_SquadronName);
    ForgetSquadron();
    return name;
}

} // namespace game
