// Changes to the title data for some players only: what a campaign or a trial of two ways wants otherwise. They last until
// the title data is read again.
#pragma once

#include "game/records/feature_conditions.h"
#include "game/titledata/entry.h"
#include "game/titledata/store/ads.h"

#include <optional>

namespace game {

struct PTD_ClientPatch {
    std::string id;
    std::optional<int32_t> autoRetryLimit;
    struct FeaturePatch {
        std::string name;
        std::optional<FeatureConditions> visible, access; // an empty one leaves the conditions as they are
    };
    std::vector<FeaturePatch> features;
    std::vector<AdUnitPatch> adUnits;
    void Parse(const Json& i_Json);
    void Apply() const;
};
struct PTD_ClientPatches final : TitleList<PTD_ClientPatch> {
    static constexpr const char* c_Key = "ClientPatches";
    void Apply(const std::vector<std::string>& i_Ids) const; // in this order; unknown ones do nothing
};

} // namespace game
