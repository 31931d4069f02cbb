#include "game/titledata/events/retention_calendar.h"

#include "framework/backend/document_values.h"

namespace game {

namespace {
struct TimeSpanText { // "1d 2h"
    int32_t In(const std::string& i_Text) const {
        return ZoPlayFabUtils::ReadTimeSpan(Json::Object({{"span", i_Text}}), "span");
    }
    std::string Out(int32_t i_Seconds) const { return std::to_string(i_Seconds) + "s"; }
};
} // namespace
void RetentionCalendar::StepReward::Visit(Fields& v) {
    v("step", step);
    v("reward", reward);
}
void RetentionCalendar::Visit(Fields& v) {
    v("stepRewards", stepRewards);
    v("claimStepAfter", secondsToNextClaim, TimeSpanText{});
    v("maxCompletions", maxCompletions);
    v("disableConditions", disableConditions);
}

} // namespace game

template struct framework::Document<game::PTD_RetentionCalendar>;
