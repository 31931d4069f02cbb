// SquadronsUtility answers what pages ask about the player's own squadron, and has the words for what they show.
#pragma once

#include "game/player/squadron_local.h"
#include "game/titledata/squadrons/squadrons.h"

namespace game::SquadronsUtility {

bool AreSquadronsAccessible();
bool AlreadyInASquadron(); // as the last answer of the backend says
int32_t GetMySquadronId(); // -1: none

bool IsPerson(int64_t i_PlayerId); // false for a pilot of the game

std::string GetRoleName(SquadronRole i_Role); // empty for none
std::string GetAccessTypeName(SquadronAccessType i_Type);
std::string GetMembersAmount(int i_Members); // "12/20"
std::string GetChestLevelName(int32_t i_Level);
// Each chest of the host's documents may have a sign and a name of its own.
std::string GetChestSign(const std::string& i_ChestId);
std::string GetChestRewardTitle(const std::string& i_ChestId); // the key of a text
// How full the bar of a chest is: towards the level that comes next. At the last one it is full.
struct ChestProgress {
    int32_t points = 0, required = 0;
    float share = 0;
};
ChestProgress GetChestProgress(const SquadronChestBasicInfo& i_Chest);

// A sentence of a pilot of the game is the key of a text; people's are as they wrote them.
std::string GetMessageText(const SquadronChatMessage& i_Message);

// What the player has looked at, for each of his accounts.
int CountUnreadMessages();
void MarkChatRead();
bool IsChestSeen(const std::string& i_ChestId);
void MarkChestSeen();

// His squadron, as this machine last knew it. It tells him later that he was thrown out while he was away; who leaves by himself
// forgets it first.
void RememberSquadron();
void ForgetSquadron();
std::optional<std::string> TakeLostSquadron(); // its name, once

} // namespace game::SquadronsUtility
