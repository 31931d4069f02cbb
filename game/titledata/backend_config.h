// The kinds of title data that developers share: a folder of VirtualEnvs for each, and the revision of the backend's functions that
// goes with it. No title data itself: it is read before one of them is chosen.
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

struct BackEndConfig {
    struct NamedRevision {
        std::string name;
        int32_t revision = 0; // 0: the one that is live
        void Visit(Fields& v);
    };
    struct KnownConfiguration {
        std::string id, virtualEnvironment, namedRevision;
        void Visit(Fields& v);
    };
    std::vector<NamedRevision> namedRevisions;
    std::vector<KnownConfiguration> knownConfigurations;

    static BackEndConfig Read(const std::string& i_Text); // empty for what is no such file
    // The first of that name; none for an empty one.
    const NamedRevision* GetNamedRevisionByName(std::string_view i_Name) const;
    const KnownConfiguration* GetKnownConfigurationById(std::string_view i_Id) const;
};

} // namespace game
