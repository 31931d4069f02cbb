/*
 * Turns text into a 32-bit id and remembers which text an id came from. Hash feeds UTF-16 units by
 * turns into two running values, joins them and by default stores the text in a table that the
 * reverse lookups read under the same lock.
 */
#include "framework/core/name.h"

#include "engine/text/text.h"

#include <mutex>
#include <unordered_map>

namespace framework::ZoHashFunctionLibrary {

namespace {
struct ReverseTable {
    std::mutex mutex; // documents are read on workers too
    std::unordered_map<int32_t, std::string> texts;
};
ReverseTable& Reverse() {
    static ReverseTable* table = new ReverseTable; // names are made before main and after it
    return *table;
}
} // namespace

int32_t Hash(std::string_view i_String, bool i_CacheReverse) {
    uint32_t h1 = 5381, h2 = 5381;
    bool bEven = true;
    auto take = [&](uint32_t unit) {
        uint32_t& h = bEven ? h1 : h2;
        h = h * 33 ^ unit;
        bEven = !bEven;
    };
    for (std::string_view rest = i_String; !rest.empty();) {
        char32_t c = (unsigned char)rest[0] < 0x80 ? char32_t(rest[0]) : NextCharacter(rest);
        if (c < 0x80) rest.remove_prefix(1);
        if (c == 0) break; // a zero ends the text
        if (c < 0x10000) {
            take(c);
        } else {
            // Beyond 0xffff a character counts as its two UTF-16 surrogates: 0x1f600 gives 0xd83d
            // and 0xde00.
            take(0xd7c0 + (c >> 10));
            take(0xdc00 | (c & 0x3ff));
        }
    }
    int32_t id = int32_t(h1 + h2 * 1566083941u);
    if (i_CacheReverse) CacheReverseHash(id, i_String);
    return id;
}

void CacheReverseHash(int32_t i_Id, std::string_view i_Text) {
    ReverseTable& table = Reverse();
    std::lock_guard lock(table.mutex);
    table.texts.try_emplace(i_Id, i_Text);
}

bool TryReverseHash(int32_t i_Id, std::string& o_Text) {
    ReverseTable& table = Reverse();
    std::lock_guard lock(table.mutex);
    auto it = table.texts.find(i_Id);
    if (it == table.texts.end()) return false;
    o_Text = it->second;
    return true;
}

std::string ReverseHash(int32_t i_Id) {
    std::string text;
    TryReverseHash(i_Id, text);
    return text;
}

} // namespace framework::ZoHashFunctionLibrary

namespace framework {

bool FromText(std::string_view i_Text, ZoName& o_Name) {
    int32_t id = 0;
    // Text that reads as a number is taken as a finished id, so "42" becomes id 42 and is neither
    // hashed nor added to the reverse table.
    o_Name = ReadNumber(i_Text, id) ? ZoName::FromId(id) : ZoName(i_Text);
    return true;
}

} // namespace framework
