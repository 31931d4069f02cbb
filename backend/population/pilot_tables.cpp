/*
 * Keeps what tables show of the pilots for one step of the population's clock: sorted rows by
 * name, whole tables with people, and the info of single pilots. Each access goes through Renew
 * first, which empties all three stores together when the step changes, so they never mix two
 * steps. Returned references point into these stores and must not be held until a later step.
 */
#include "backend/population/pilot_tables.h"

#include "game/records/player_info.h"

#include <algorithm>
#include <tuple>

namespace backend {

bool PilotTables::ComesBefore(const PilotRow& a, const PilotRow& b) {
    // The higher score first, hence the minus, then the earlier moment; the number settles what is
    // left, so the order is the same each time.
    return std::tuple(-a.score, a.reached, a.number) < std::tuple(-b.score, b.reached, b.number);
}
void PilotTables::Renew(DateTime i_Now) {
    if (const DateTime step = Population::StepOf(i_Now); step != m_Step) {
        m_Step = step;
        m_Tables.clear();
        m_Wholes.clear();
        m_Infos.clear();
    }
}
const std::vector<PilotRow>& PilotTables::Get(const std::string& i_Name, DateTime i_Now,
                                              const std::function<std::vector<PilotRow>()>& i_Compute) {
    Renew(i_Now);
    auto [table, bNew] = m_Tables.Get(i_Name);
    if (bNew) {
        table = i_Compute();
        std::sort(table.begin(), table.end(), &ComesBefore);
    }
    return table;
}
PilotTables::Whole& PilotTables::GetWhole(const std::string& i_Name, DateTime i_Now) {
    Renew(i_Now);
    // A new entry starts with revision -1, by which the caller can tell that it has yet to be
    // filled.
    return m_Wholes[i_Name];
}
const Json& PilotTables::InfoOf(int64_t i_Number, DateTime i_Now) {
    Renew(i_Now);
    auto [info, bNew] = m_Infos.Get(i_Number);
    if (bNew) {
        // Numbers that end in 3, such as 13 or 23, hide their profile.
        const Pilot pilot = m_Population.At(i_Number, i_Now);
        // Not when he was here last: of people only their comrades read that, so it would tell the two apart.
        const game::PlayerInfo shown{.playerId = pilot.publisherId,
                                     .playFabPlayerId = pilot.id,
                                     .playerName = pilot.name,
                                     .countryCode = pilot.countryCode,
                                     .trophies = pilot.trophies,
                                     .avatarId = pilot.avatarId,
                                     .bIsProfilePublic = i_Number % 10 != 3};
        info = shown.ToJson();
    }
    return info;
}

} // namespace backend
