#include "game/common/analytics.h"

#include "engine/text/characters.h"
#include "engine/text/log.h"
#include "framework/core/strings.h"

namespace game {

static std::shared_ptr<AnalyticsService> s_Service;
static std::string s_UserId;

void GA::SetService(std::shared_ptr<AnalyticsService> i_Service) {
    s_Service = std::move(i_Service);
    if (s_Service) s_Service->SetExternalUserId(s_UserId);
}
void GA::SetExternalUserIdMain(const std::string& i_Id) {
    s_UserId = i_Id;
    if (s_Service) s_Service->SetExternalUserId(i_Id);
}

std::string GA::BuildDesignEvent(const std::vector<std::string>& i_Parts) {
    constexpr size_t c_MaxParts = 5, c_MaxLength = 64; // more than that no service takes
    if (i_Parts.size() > c_MaxParts)
        Log::Warning("[GA] Design event with more than {} sequences. Truncated.", c_MaxParts);
    std::string event;
    for (size_t i = 0; i < std::min(i_Parts.size(), c_MaxParts); ++i) {
        std::string part = i_Parts[i];
        if (size_t length = Utf16Length(part); length > c_MaxLength) {
            Log::Warning("[GA] Design event sequence clamped. Original was: {} ({})", part, length);
            part = QStringFunctionLibrary::Truncate(part, c_MaxLength);
        }
        if (!part.empty()) event += (event.empty() ? "" : ":") + part;
    }
    return event;
}
void GA::NewDesignEventMain(const std::vector<std::string>& i_Parts) {
    std::string event = BuildDesignEvent(i_Parts);
    if (event.empty()) return;
    Log::Info("[GA] Design: {}", event);
    if (s_Service) s_Service->SendDesignEvent(event);
}

} // namespace game
