// Bots that carry out one mission together. The squad knows for each whether it has to leave, and lets the executor of its
// mission's kind give the orders. A temporary squad keeps bots busy that no mission asked for; any other may take them.
#pragma once

#include "engine/objects/ref.h"
#include "game/common/namespace.h"

#include <map>
#include <memory>
#include <vector>

namespace game {

class BotAi;
class BotState;
class BotStatePool;
class MatchTeamAi;
class MissionAi;
class SquadAiExecutor;
enum class MissionType : int32_t;

class SquadAi : public Tracked {
public:
    explicit SquadAi(MatchTeamAi* i_TeamAi);
    ~SquadAi() override;
    MatchTeamAi* teamAi() const { return m_TeamAi; }
    MissionAi* mission() const { return m_Mission; }
    bool bIsTemporary() const { return m_bIsTemporary; }
    void SetTemporary() { m_bIsTemporary = true; } // until Clear
    int botCount() const { return int(m_BotStates.size()); }
    BotAi* GetBotByIndex(int i_Index) const;
    bool HasBot(const BotAi* i_Bot) const;

    void AddBot(BotAi* i_Bot); // its orders begin anew, as when it leaves
    void RemoveBot(BotAi* i_Bot);
    void SetMission(MissionAi* i_Mission);
    bool IsReadyForMission() const { return IsReadyForMission(m_Mission); } // it needs nobody else
    bool IsReadyForMission(const MissionAi* i_Mission) const;
    bool TryEvaluateExitConditions(int i_BotIndex, bool& o_bMustLeave) const; // false for a bot that is not there
    void OnPhyStep(float i_DeltaTime);
    void Clear();

private:
    MatchTeamAi* m_TeamAi;
    MissionAi* m_Mission = nullptr;
    std::unique_ptr<BotStatePool> m_BotStatePool;
    std::vector<BotState*> m_BotStates; // in the order in which the bots joined
    std::map<MissionType, std::unique_ptr<SquadAiExecutor>> m_Executors;
    bool m_bIsTemporary = false;
};

} // namespace game
