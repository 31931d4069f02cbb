// Enumerations and their names. Each has one table, used for JSON, logs, keys and parsing:
//
//   enum class Role : int32_t { Fighter, Bomber };
//   ENUM_NAMES(Role, {Role::Fighter, "Fighter"}, {Role::Bomber, "Bomber"})       // at namespace scope, in the header
//
// A value without a name shows its digits. Reading takes an exact name, a decimal number, or several with commas between,
// whose bits are joined.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

struct EnumName {
    int64_t value;
    const char* name;
    template <class E>
    constexpr EnumName(E i_Value, const char* i_Name) : value(int64_t(i_Value)), name(i_Name) {}
};

std::string EnumNameOf(std::span<const EnumName> i_Names, int64_t i_Value);
bool EnumFromName(std::span<const EnumName> i_Names, std::string_view i_Text, int64_t& o_Value);

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    EnumNames(e);
};

template <NamedEnum E>
std::string NameOf(E i_Value) {
    return EnumNameOf(EnumNames(i_Value), int64_t(i_Value));
}
template <NamedEnum E>
bool FromName(std::string_view i_Text, E& o_Value) {
    int64_t value = 0;
    if (!EnumFromName(EnumNames(o_Value), i_Text, value) || int64_t(E(value)) != value) return false;
    o_Value = E(value);
    return true;
}

// The table's function is found through the enumeration's own namespace. For one nested in a class use
// ENUM_NAMES_FRIEND inside that class.
#define ENUM_NAMES(E, ...)                                         \
    inline std::span<const engine::EnumName> EnumNames(E) {        \
        static constexpr engine::EnumName names[] = {__VA_ARGS__}; \
        return names;                                              \
    }
#define ENUM_NAMES_FRIEND(E, ...)                                  \
    friend std::span<const engine::EnumName> EnumNames(E) {        \
        static constexpr engine::EnumName names[] = {__VA_ARGS__}; \
        return names;                                              \
    }

} // namespace engine
