#include "backend/tasks/tasks.h"

#include <algorithm>

namespace backend {

using namespace game;

static std::map<std::string, TaskBook::Count>& Books() { // by name: the order of the sources decides nothing
    static std::map<std::string, TaskBook::Count> s_Books;
    return s_Books;
}
TaskBook::TaskBook(const char* i_Name, Count i_Count) {
    Books()[i_Name] = i_Count;
}
void Tasks::Count(const Deeds& i_Deeds, Call& call) {
    for (const auto& [name, count] : Books()) count(i_Deeds, call);
}

// In words: for each kind of condition that the task names, one of its values must have been true.
static bool Holds(const PlayerTask& i_Task, const Deed& i_Deed) {
    return std::all_of(i_Task.conditions.begin(), i_Task.conditions.end(), [&](const PlayerTask::Condition& i_Asked) {
        if (i_Asked.type == "OneMatch") return true; // is about the sum
        return std::any_of(i_Deed.facts.begin(), i_Deed.facts.end(), [&](const PlayerTask::Condition& i_Fact) {
            const auto& asked = i_Task.conditions;
            return i_Fact.type == i_Asked.type && std::find(asked.begin(), asked.end(), i_Fact) != asked.end();
        });
    });
}
int64_t Deeds::AmountFor(const PlayerTask& i_Task) const {
    int64_t amount = 0;
    for (const Deed& deed : list)
        if (deed.word == i_Task.type && Holds(i_Task, deed)) amount += deed.amount;
    return amount;
}

} // namespace backend
