// Bots that carry out one mission together. A temporary squad keeps those busy that no mission asked for: any other may take
// them.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

#include <optional>
#include <vector>

namespace game {

class BotAi;
class MissionAi;

class SquadAi {
public:
    struct Member {
        BotAi* bot = nullptr;
        // For who gives the orders (squad_executor.h): where it flies for a moment instead of attacking, or flees to.
        std::optional<Vector3> place;
        float time = 0; // s on the way there; or until then, how long it has been too near the others
    };

    const MissionAi* mission() const { return m_Mission; }
    bool bIsTemporary() const { return m_bIsTemporary; }
    void Begin(const MissionAi& i_Mission, bool i_bTemporary);
    void Clear(); // frees its bots

    std::vector<Member>& members() { return m_Members; } // in the order in which they joined
    int botCount() const { return int(m_Members.size()); }
    BotAi* GetBotByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= botCount() ? nullptr : m_Members[size_t(i_Index)].bot;
    }
    void AddBot(BotAi& i_Bot); // its orders begin anew, as when it leaves
    void RemoveBot(BotAi& i_Bot);
    bool IsReadyForMission() const; // it needs nobody else

private:
    const MissionAi* m_Mission = nullptr;
    bool m_bIsTemporary = false;
    std::vector<Member> m_Members;
};

} // namespace game
