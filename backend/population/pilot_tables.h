// The pilots of the game as tables show them, sorted once for each step of ten minutes and kept until the next for all who ask.
#pragma once

#include "backend/population/population.h"
#include "backend/storage/kept.h"

#include <functional>
#include <map>

namespace backend {

struct PilotRow {
    int64_t number = 0;
    int32_t score = 0;
    DateTime reached; // of equal scores the earlier one is ahead
};

class PilotTables {
public:
    explicit PilotTables(const Population& i_Population) : m_Population(i_Population) {}

    // Under this name, computed when nobody has asked since the last step. Of two tables with one name it is the same.
    const std::vector<PilotRow>& Get(const std::string& i_Name, DateTime i_Now,
                                     const std::function<std::vector<PilotRow>()>& i_Compute);
    const Json& InfoOf(int64_t i_Number, DateTime i_Now); // a PlayerInfo

    // A whole table with people in it, kept as long as its revision is the same, and no longer than to the next step.
    struct Whole {
        int64_t revision = -1;
        Json entries;
        std::map<std::string, Json> people; // their entries, by account
    };
    Whole& GetWhole(const std::string& i_Name, DateTime i_Now);

    static bool ComesBefore(const PilotRow& a, const PilotRow& b);

private:
    void Renew(DateTime i_Now);
    const Population& m_Population;
    DateTime m_Step;
    Kept<std::string, std::vector<PilotRow>, 300> m_Tables;
    Kept<std::string, Whole, 500> m_Wholes;
    Kept<int64_t, Json, 5000> m_Infos;
};

} // namespace backend
