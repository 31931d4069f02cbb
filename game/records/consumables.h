// The consumables of the game, one row for each kind, and what somebody has of each: how many, or which are in use.
//
//   ActiveConsumables active;
//   active[ConsumableType::Turbo] = true;
//   for (const ConsumableKind& kind : ConsumableKind::All())
//       if (active[kind.type]) Show(kind.sign);
//
// A new kind is a name in the enum, before Count, and a row in the source; what it does to an aircraft says Aircraft::TakeConsumables.
#pragma once

#include "engine/objects/fields.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <array>
#include <span>

namespace game {

enum class ConsumableType : int32_t { None, Wep, EvasiveManeuver, Shield, Turbo, Dexterity, Ammo, Count };
ENUM_NAMES(ConsumableType, {ConsumableType::None, "None"}, {ConsumableType::Wep, "Wep"},
           {ConsumableType::EvasiveManeuver, "EvasiveManeuver"}, {ConsumableType::Shield, "Shield"},
           {ConsumableType::Turbo, "Turbo"}, {ConsumableType::Dexterity, "Dexterity"}, {ConsumableType::Ammo, "Ammo"})

struct ConsumableKind {
    ConsumableType type;
    const char* key;  // of its texts, as in "em_info"
    const char* sign; // among the icons
    // What documents, calls and results write: its own name, whether one is in use, and how many a pack holds.
    const char *stored, *active, *inResults, *inPack;

    static std::span<const ConsumableKind> All(); // in the order in which they are always shown, and travel
};

template <class T>
class ForEachConsumable {
public:
    T& operator[](ConsumableType i_Type) { return m_Values[size_t(i_Type)]; }
    const T& operator[](ConsumableType i_Type) const { return m_Values[size_t(i_Type)]; }
    void Visit(Fields& v, const char* ConsumableKind::*i_Key) {
        for (const ConsumableKind& kind : ConsumableKind::All()) v(kind.*i_Key, (*this)[kind.type]);
    }
    bool operator==(const ForEachConsumable&) const = default;

private:
    std::array<T, size_t(ConsumableType::Count)> m_Values{};
};

// Which kinds are switched on for the next match, or in effect in this one.
struct ActiveConsumables : ForEachConsumable<bool> {
    using ForEachConsumable::Visit;
    void Visit(Fields& v) { Visit(v, &ConsumableKind::active); }
    bool operator==(const ActiveConsumables&) const = default;
};

} // namespace game
