// These documents size the reward of a match, for each mode and player level.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_GameModeRewardConfig {
    int32_t level = 0;
    int32_t vcsMax = 0;  // the most silver that a match brings
    bool bGrows = false; // it rises with prices: Shops::GrownPay
    float deathMalusMultiplier = 0, defeatMultiplier = 0, expPerCurrencyMultiplier = 0;
    std::vector<int32_t> victoryPremiumCurrencyRewards;
    // Of single modes: for each kill, for each ground target.
    float bonusKill = 0, bonusTarget = 0;
    std::string GetIdentifier() const { return std::to_string(level); }
    void Visit(Fields& v);
};
template <class T>
class RewardsByLevel : public TitleList<T> {
public:
    using Record = typename TitleList<T>::Record;
    Record GetRewardConfigByLevel(int32_t i_Level) const { // the last that the player has reached, else the first
        Record reached = this->GetEntryByIndex(0);
        for (const Record config : *this)
            if (config->level <= i_Level) reached = config;
        return reached;
    }
};
class PTD_GameModeRewardConfigs : public RewardsByLevel<PTD_GameModeRewardConfig> {
public:
    Record GetBaseEntry(int i_Level) const { return GetEntryByIndex(FindEntryIndexById(std::to_string(i_Level))); }
};
// Rewards of annihilation, and of total defense.
struct PTD_AnnihilationGameModeRewardConfigs final : PTD_GameModeRewardConfigs {
    static constexpr const char* c_Key = "AnnihilationGameModeRewardConfigs";
};
struct PTD_DogfightGameModeRewardConfigs final : PTD_GameModeRewardConfigs {
    static constexpr const char* c_Key = "DogfightGameModeRewardConfigs";
};
struct PTD_KothGameModeRewardConfigs final : PTD_GameModeRewardConfigs {
    static constexpr const char* c_Key = "KothGameModeRewardConfigs";
};
struct PTD_KothAceGameModeRewardConfigs final : PTD_GameModeRewardConfigs {
    static constexpr const char* c_Key = "KothAceGameModeRewardConfigs";
};

// What counts for the rewards of all modes alike.
struct PTD_RewardConfig : PTD_GameModeRewardConfig {
    float killVcs = 0, targetVcs = 0; // silver for each
    float damageAircraftVcs = 0;
    void Visit(Fields& v);
};
struct PTD_RewardConfigs final : RewardsByLevel<PTD_RewardConfig> {
    static constexpr const char* c_Key = "RewardConfigs";
};

} // namespace game
