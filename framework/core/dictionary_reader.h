// Texts as key=value lines, the form in which the languages come.
#pragma once

#include "framework/core/namespace.h"

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace framework {

// "//" begins a comment; the two characters \n in a value are a line break; the last of two equal keys counts.
class QDictionaryByteReader {
public:
    explicit QDictionaryByteReader(std::string_view i_Bytes) : mBuffer(i_Bytes) {}
    bool CanRead() const { return mOffset < mBuffer.size(); }
    std::optional<std::string> ReadLine();
    std::unordered_map<std::string, std::string> ReadDictionary();

private:
    std::string_view mBuffer;
    size_t mOffset = 0;
};

} // namespace framework
