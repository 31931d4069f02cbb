/*
 * Splits a byte buffer into lines and gathers them into a map of keys and values. The reader only
 * views the bytes, so they must outlive it, and it only moves forward: a second ReadDictionary
 * finds nothing.
 */
#include "framework/core/dictionary_reader.h"

#include "engine/text/text.h"

namespace framework {

// The cast keeps bytes above 127 from counting as negative and being skipped as control
// characters.
std::optional<std::string> QDictionaryByteReader::ReadLine() {
    while (CanRead() && uint8_t(mBuffer[mOffset]) < 32) ++mOffset; // empty lines, and tabs before a key
    if (!CanRead()) return std::nullopt;
    size_t end = std::min(mBuffer.find_first_of("\r\n", mOffset), mBuffer.size());
    std::string_view line = mBuffer.substr(mOffset, end - mOffset);
    mOffset = end + 1;
    std::string text;
    text.reserve(line.size());
    while (!line.empty()) AppendUtf8(text, NextCharacter(line)); // broken bytes become replacement characters
    return text;
}

std::unordered_map<std::string, std::string> QDictionaryByteReader::ReadDictionary() {
    std::unordered_map<std::string, std::string> entries;
    while (auto line = ReadLine()) {
        std::string_view text = *line;
        if (text.starts_with("//")) continue;
        while (text.starts_with('=')) text.remove_prefix(1);
        // "=a==b" gives key a and value b; a line without '=' gives its key an empty value.
        size_t equals = std::min(text.find('='), text.size());
        std::string key(Trim(text.substr(0, equals)));
        if (key.empty()) continue;
        std::string_view value = text.substr(equals);
        while (value.starts_with('=')) value.remove_prefix(1); // empty parts do not count
        value = Trim(value);
        entries[key] = Replace(std::string(value), "\\n", "\n");
    }
    return entries;
}

} // namespace framework
