// LoadTimes keeps how long the parts of a start have taken, until somebody who counts them takes them.
//
//   LoadTimes::Detail playerData(100);          // to the end of the block
#pragma once

#include "engine/time/clock.h"
#include "game/common/namespace.h"

#include <utility>
#include <vector>

namespace game::LoadTimes {

struct Time {
    bool bDetail = false; // of a step
    int step = 0;         // as the publisher numbers them
    double seconds = 0;
};
// Steps of the login have numbers of their own from 0 on.
inline constexpr int c_WarmUp = -1, c_MainScreen = 8192;
inline constexpr int c_LoadTitleData = 4, c_PatchTitleData = 5, c_JoinTitleData = 6, c_Player = 100, c_Activities = 200,
                     c_Consent = 1002, c_Survey = 1005, c_News = 1006;

inline std::vector<Time> s_Times;
inline void Add(Time i_Time) {
    s_Times.push_back(i_Time);
}
inline std::vector<Time> Take() {
    return std::exchange(s_Times, {});
}

class Detail {
public:
    explicit Detail(int i_Step) : m_Step(i_Step) {}
    ~Detail() { Add({true, m_Step, Clock::realtime() - m_Begin}); }
    Detail(const Detail&) = delete;

private:
    int m_Step;
    double m_Begin = Clock::realtime();
};

} // namespace game::LoadTimes
