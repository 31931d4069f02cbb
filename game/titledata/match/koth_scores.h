// This document says what it is worth to hold control points: a score a second by the number of points that a team
// holds, and the score that wins, a multiple of the match's duration, by the number of points on the map.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_KothScoreConfigEntry {
    int32_t numObjectives = 0;
    float scorePerSecond = 0;
    std::string GetIdentifier() const { return std::to_string(numObjectives); }
    void Visit(Fields& v);
};
struct PTD_KothTotalScoreConfigEntry {
    int32_t numObjectives = 0;
    float multiplier = 0;
    std::string GetIdentifier() const { return std::to_string(numObjectives); }
    void Visit(Fields& v);
};

// For exactly that many; for more than any the last one.
template <class T>
class ObjectivesList : public TitleList<T> {
public:
    typename TitleList<T>::Record GetEntryByNumObjectives(int i_Count) const {
        const int last = this->entriesCount() - 1;
        if (i_Count < 1 || last < 0) return nullptr;
        const int found = this->FindEntryIndexById(std::to_string(i_Count));
        if (found >= 0) return this->GetEntryByIndex(found);
        return this->GetEntryByIndex(last)->numObjectives < i_Count ? this->GetEntryByIndex(last) : nullptr;
    }
};
struct PTD_KothScoreConfig final : ObjectivesList<PTD_KothScoreConfigEntry> {
    static constexpr const char* c_Key = "KothScoreConfig";
};
struct PTD_KothTotalScoreConfig final : ObjectivesList<PTD_KothTotalScoreConfigEntry> {
    static constexpr const char* c_Key = "KothTotalScoreConfig";
};

} // namespace game
