// The characters of UTF-8 texts: lengths, upper and lower case, and their order.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

// Lengths and hashes count UTF-16 units, as stored data and peers do.
std::u16string ToUtf16(std::string_view i_Text);
std::string FromUtf16(std::u16string_view i_Text);
size_t Utf16Length(std::string_view i_Text);
std::string CutUtf16(std::string_view i_Text, size_t i_Units); // never splits a character
char32_t NextCharacter(std::string_view& io_Text);             // takes it off; U+FFFD for broken bytes
void AppendUtf8(std::string& io_Text, char32_t i_Character);

// Letters of all scripts that have case. Keys and ids never follow Turkish rules, texts for a Turkish player do.
std::string ToUpper(std::string_view i_Text, bool i_bTurkish = false);
std::string ToLower(std::string_view i_Text, bool i_bTurkish = false);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Signs, digits, letters: "a_b" before "a1" before "ab". Accents count where the letters are equal, then case, small
// letters first. i_OwnLetters names letters that a language sorts on their own, each behind the first of its group:
// "aą cć" puts ą behind every a. See PlayerCulture::Compare.
int CompareInvariant(std::string_view a, std::string_view b, std::u32string_view i_OwnLetters = {});

} // namespace engine
