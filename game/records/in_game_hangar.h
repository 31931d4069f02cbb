// InGameHangar is what a participant brings into a match: the aircraft with their equipment, and the bonuses of the
// account. Filled before the match, carried to everybody, and read from then on.
#pragma once

#include "engine/text/date_time.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

struct InGameAircraft {
    struct Part { // engine, fuselage, armor
        std::string id;
        int32_t level = 1;
        void Visit(Fields& v);
        bool operator==(const Part&) const = default;
    };
    struct Gun {
        std::string gunId, socketId;
        int32_t level = 1;
        void Visit(Fields& v);
        bool operator==(const Gun&) const = default;
    };
    struct Armament {
        std::string armamentId, socketId;
        int32_t level = 1;
        void Visit(Fields& v);
        bool operator==(const Armament&) const = default;
    };
    struct Trait { // and tier skill
        std::string id;
        float value = 0; // in percent
        void Visit(Fields& v);
        bool operator==(const Trait&) const = default;
    };

    std::string aircraftId, skinId = "default";
    int32_t availability = 0; // how many of it may be flown in the match
    Part engine, fuselage, armor;
    std::vector<Gun> guns;
    std::vector<Armament> armaments;
    std::vector<Trait> traits, tierSkills;
    float progressEquip = 0, progressTraits = 0, progressTierSkills = 0; // 0 to 1
    float powerScore = 0;

    void Visit(Fields& v);
    bool operator==(const InGameAircraft&) const = default;
};

// The aircraft of a participant. The place in the list is the hangar slot.
struct InGameHangar {
    std::vector<InGameAircraft> aircrafts;
    const InGameAircraft* GetAircraftByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= int(aircrafts.size()) ? nullptr : &aircrafts[size_t(i_Index)];
    }
    void Visit(Fields& v);
    bool operator==(const InGameHangar&) const = default;
};

struct InGameActiveModifier {
    enum class Source : int32_t { Unknown, VIP };
    ENUM_NAMES_FRIEND(Source)

    std::string modifierId;
    DateTime startDateTimeUtc, endDateTimeUtc;
    Source source = Source::Unknown;
    std::string sourceVipId;
    void Visit(Fields& v);
    bool operator==(const InGameActiveModifier&) const = default;
};

} // namespace game
