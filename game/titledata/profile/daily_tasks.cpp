#include "game/titledata/profile/daily_tasks.h"

#include "game/records/stored_forms.h"

namespace game {

template <class E>
struct ExactName {
    E In(const std::string& i_Text) const {
        E value{};
        FromExactName(i_Text, value);
        return value;
    }
    std::string Out(E i_Value) const { return NameOf(i_Value); }
};
void PTD_DailyTask::Visit(Fields& v) {
    auto between = [&v](const char* i_Min, const char* i_Max, Between& io_Between) {
        v(i_Min, io_Between.min);
        v(i_Max, io_Between.max);
    };
    v("id", id);
    between("mnl", "Mxl", level);
    between("mnCS", "MxCS", vcs);
    between("mnCP", "MxCP", vcp);
    between("mnCh", "MxCh", vcpChangeCost);
    between("mnAC", "MxAC", adsCost);
    between("mnRV", "MxRV", refValue);
    v("t", type, ExactName<DailyTaskType>{});
    v("sN", streakNumber);
    v("con", constraint, ExactName<DailyTaskConstraint>{});
}

} // namespace game

template struct framework::Document<game::PTD_DailyTasks>;
