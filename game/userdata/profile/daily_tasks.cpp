/*
 * Reads and writes the daily tasks through one Visit for each type, which names the stored fields
 * for both directions. Two small forms convert on the way, with In for what is read and Out for
 * what is written.
 */
#include "game/userdata/profile/daily_tasks.h"

#include "game/records/stored_forms.h"

namespace game {

namespace {
// A piece that is left out moves the later ones forward: "5|x|2" is logged once and becomes 5, 2.
struct Progress { // "5|2"; what is no number is left out
    std::vector<int32_t> In(const std::string& i_Text) const {
        std::vector<int32_t> values;
        for (const std::string& piece : Split(i_Text, '|', true)) {
            int32_t value = 0;
            if (ReadNumber(piece, value))
                values.push_back(value);
            else
                Log::Error("'{}' is no progress of a daily task", piece);
        }
        return values;
    }
    std::string Out(const std::vector<int32_t>& i_Values) const { return Piped{}.Out(i_Values); }
};
// Clamps on reading alone: a stored 1.7 is held as 1, but Out writes the held value unchanged.
struct Fraction {
    float In(float i_Stored) const { return std::clamp(i_Stored, 0.f, 1.f); }
    float Out(float i_Held) const { return i_Held; }
};
} // namespace
void PUD_DailyTask::Visit(Fields& v) {
    v("id", id);
    v("levelFactor", levelFactor, Fraction{});
    v("progress", progress, Progress{});
    v("refreshTS", refreshTimestamp);
    v("dealtTS", dealtTimestamp);
}
void DailyTaskList::Visit(Fields& v) {
    v("dailyTaskList", tasks);
}

} // namespace game

template struct framework::Document<game::PUD_DailyTasks>;
