// Enumerations and their names, for JSON, logs, keys and parsing. Texts call a value as the code does:
//
//   enum class Role : int32_t { Fighter, Bomber };
//   ENUM_NAMES(Role)                                                     // at namespace scope, in the header
//
// Only where they call it something else, the names are listed:
//
//   ENUM_NAMES(Device, {Device::Keys, "keys"}, {Device::Pad, "pad"})
//
// A value without a name shows its digits. Reading takes an exact name, a decimal number, or several with commas between,
// whose bits are joined.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

struct EnumName {
    int64_t value = 0;
    std::string_view name;
    constexpr EnumName() = default;
    template <class E>
    constexpr EnumName(E i_Value, std::string_view i_Name) : value(int64_t(i_Value)), name(i_Name) {}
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

// How the compiler writes values: "... Values = {(game::Role)-1, game::Role::Fighter, game::Role::Bomber, (game::Role)2}".
template <auto... Values>
constexpr std::string_view ValuesInCode() {
    return __PRETTY_FUNCTION__;
}
// The names of an enumeration: those that are listed, else those that it has in the code, so that none can be forgotten. Then its
// values lie between -1 and 61.
template <class E>
class EnumTable {
public:
    constexpr EnumTable() : EnumTable(std::make_integer_sequence<int, c_Most>()) {}
    constexpr EnumTable(std::initializer_list<EnumName> i_Names) {
        for (const EnumName& name : i_Names) m_Names[m_Count++] = name;
    }
    constexpr std::span<const EnumName> all() const { return {m_Names.data(), m_Count}; }

private:
    static constexpr int c_Most = 64;
    template <int... Index>
    constexpr explicit EnumTable(std::integer_sequence<int, Index...>) {
        std::string_view rest = ValuesInCode<E(Index - 1)...>();
        rest.remove_prefix(rest.find("Values = ") + std::string_view("Values = {").size());
        for (const int value : {(Index - 1)...}) {
            const std::string_view text = rest.substr(0, rest.find_first_of(",}"));
            if (text.front() != '(') m_Names[m_Count++] = EnumName(value, text.substr(text.rfind(':') + 1));
            rest.remove_prefix(std::min(text.size() + 2, rest.size())); // with the comma and the blank behind it
        }
        if (m_Count > 0 && m_Names[m_Count - 1].value == c_Most - 2) throw "there may be more values: list the names";
    }
    std::array<EnumName, c_Most> m_Names;
    size_t m_Count = 0;
};

// The table's function is found through the enumeration's own namespace. For one nested in a class use ENUM_NAMES_FRIEND inside
// that class.
#define ENUM_NAMES(E, ...) inline ENUM_NAMES_FUNCTION(E, __VA_ARGS__)
#define ENUM_NAMES_FRIEND(E, ...) friend ENUM_NAMES_FUNCTION(E, __VA_ARGS__)
#define ENUM_NAMES_FUNCTION(E, ...)                               \
    std::span<const engine::EnumName> EnumNames(E) {              \
        static constexpr engine::EnumTable<E> names{__VA_ARGS__}; \
        return names.all();                                       \
    }

} // namespace engine
