/*
 * Reads the limits document into plain fields and answers which group a method belongs to and how
 * long that group waits after a failure. ParseValue resets everything to defaults and then fills
 * in what the document holds; GroupOf and GetBackoff only read the result. A caller finds the
 * group first and passes its name to GetBackoff.
 */
#include "framework/backend/call_limits.h"

#include "framework/backend/document_values.h"

namespace framework {

// These values repeat the defaults in the class, so both must be changed together.
void ZoGameTDCloudScriptConfig::Clear() {
    resetAllBackoffOnSuccess = false;
    waitTimeBetweenRequests = 0;
    maxTime = 10;
    maxRequests = c_DefaultMaxRequests;
    commonBackoff.clear();
    groups.clear();
    methodDetails.clear();
}

static std::vector<float> Delays(const Json& i_Array) {
    std::vector<float> delays;
    for (const Json& element : i_Array.elements()) {
        double seconds = 0;
        // An unreadable text becomes a delay of 0 but keeps its place, so later delays still match
        // their failure count.
        if (!ReadNumber(element.AsText(), seconds, true)) seconds = 0;
        delays.push_back(float(seconds));
    }
    return delays;
}
void ZoGameTDCloudScriptConfig::ParseValue(const Json& i_Value) {
    using namespace ZoPlayFabUtils;
    // The lists below are only appended to, so without this a second document would add to the
    // first.
    Clear();
    if (const Json& common = i_Value["common"]; common.IsObject()) {
        resetAllBackoffOnSuccess = ReadBool(common, "reset_all_backoff_on_success");
        waitTimeBetweenRequests = ReadFloat(common, "wait_between_requests");
        maxTime = ReadFloat(common, "max_time");
        maxRequests = ReadInt(common, "max_requests");
        if (maxRequests < 1) maxRequests = c_DefaultMaxRequests;
        commonBackoff = Delays(common["backoff"]);
    }
    for (const Json& group : i_Value["groups"].elements())
        if (group.IsObject()) groups.push_back({GetString(group, "group_name"), Delays(group["backoff"])});
    for (const Json& detail : i_Value["method_details"].elements())
        if (detail.IsObject()) methodDetails.push_back({GetString(detail, "method_name"), GetString(detail, "group")});
}

std::string ZoGameTDCloudScriptConfig::GroupOf(const std::string& i_MethodName, const std::string& i_Default) const {
    // The first entry for a method decides. If its group is empty, the caller's default applies.
    for (const auto& detail : methodDetails)
        if (detail.methodName == i_MethodName) return detail.group.empty() ? i_Default : detail.group;
    return i_Default;
}
float ZoGameTDCloudScriptConfig::GetBackoff(const std::string& i_GroupName, int i_Index) const {
    const std::vector<float>* delays = &commonBackoff;
    for (const auto& group : groups)
        if (group.groupName == i_GroupName) {
            delays = &group.backoff;
            break;
        }
    // With delays 1, 5, 30, index 0 gives 1 and index 7 gives 30. A known group without delays
    // gives 0, not the common delay.
    return delays->empty() ? 0 : (*delays)[size_t(std::clamp(i_Index, 0, int(delays->size()) - 1))];
}

} // namespace framework

template struct framework::Document<framework::ZoGameTDCloudScriptConfig>;
