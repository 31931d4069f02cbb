// These limits say how fast the game may call the backend's functions, and how long it holds back after a failure.
// Numbers stand in the document as texts.
#pragma once

#include "framework/backend/documents.h"

namespace framework {

struct ZoGameTDCloudScriptGroup {
    std::string groupName;
    std::vector<float> backoff; // seconds after the first failure, the second, ...
};
struct ZoGameTDCloudScriptMethodDetail {
    std::string methodName, group;
};

class ZoGameTDCloudScriptConfig : public ZoGamePlayFabTitleDataEntry {
public:
    static constexpr const char* c_Key = "CloudScriptConfig";
    static constexpr int32_t c_DefaultMaxRequests = 5;
    bool resetAllBackoffOnSuccess = false;
    float waitTimeBetweenRequests = 0, maxTime = 10; // seconds
    int32_t maxRequests = c_DefaultMaxRequests;      // within maxTime; never below 1, or nothing would ever be sent
    std::vector<float> commonBackoff;
    std::vector<ZoGameTDCloudScriptGroup> groups;
    std::vector<ZoGameTDCloudScriptMethodDetail> methodDetails;

    std::string GroupOf(const std::string& i_MethodName, const std::string& i_Default) const;
    float GetBackoff(const std::string& i_GroupName, int i_Index) const; // the last one for higher failures
    void Clear() override;

private:
    void ParseValue(const Json& i_Value) override;
};

} // namespace framework
