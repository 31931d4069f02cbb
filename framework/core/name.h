// Names: texts that are compared often (blackboard keys, tags, asset ids) as one 32-bit number. The number is stored in
// data and must never change for a text.
//
//   struct MenuKeys { static inline const ZoName Offer{"offer"}; };
#pragma once

#include "framework/core/namespace.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace framework {

namespace ZoHashFunctionLibrary {

inline constexpr int32_t s_INVALID = 207740370; // of no text at all
inline constexpr int32_t s_EMPTY = 371857150;

int32_t Hash(std::string_view i_String, bool i_CacheReverse = true);
void CacheReverseHash(int32_t i_Id, std::string_view i_Text); // the first text of an id stays
bool TryReverseHash(int32_t i_Id, std::string& o_Text);
std::string ReverseHash(int32_t i_Id); // empty when nobody hashed it
constexpr bool IsInvalidOrEmpty(int32_t i_Id) {
    return i_Id == s_INVALID || i_Id == s_EMPTY;
}

} // namespace ZoHashFunctionLibrary

class ZoName {
public:
    constexpr ZoName() = default; // id 0: not the empty name, but the one that nothing was said about
    ZoName(std::string_view i_Text) : m_HashId(ZoHashFunctionLibrary::Hash(i_Text)) {}
    ZoName(const std::string& i_Text) : ZoName(std::string_view(i_Text)) {}
    ZoName(const char* i_Text) : ZoName(std::string_view(i_Text)) {}
    static constexpr ZoName FromId(int32_t i_Id) {
        ZoName name;
        name.m_HashId = i_Id;
        return name;
    }
    static const ZoName s_EmptyName;

    constexpr int32_t hashId() const { return m_HashId; }
    constexpr operator int32_t() const { return m_HashId; }
    constexpr bool IsEmpty() const { return m_HashId == ZoHashFunctionLibrary::s_EMPTY; }
    constexpr bool operator==(const ZoName&) const = default;
    std::string ToString() const { return std::to_string(m_HashId); }

    // In templates and documents a name is its text or its number; it is written as its number.
    friend std::string ToText(const ZoName& i_Name) { return i_Name.ToString(); }
    friend bool FromText(std::string_view i_Text, ZoName& o_Name);

private:
    int32_t m_HashId = 0;
};

inline constexpr ZoName ZoName::s_EmptyName = ZoName::FromId(ZoHashFunctionLibrary::s_EMPTY);

} // namespace framework

template <>
struct std::hash<framework::ZoName> {
    size_t operator()(const framework::ZoName& i_Name) const { return uint32_t(i_Name.hashId()); }
};
