// Wraps PCRE2 for text in bytes, hence the width of 8, which must be set before pcre2.h is
// included. The constructor compiles a pattern once; FindAll goes through a text match by match,
// and Replace and Split build on it. Searches run over the text as Sound has mended it, but the
// groups they give point into the caller's text, which must outlive them.
#define PCRE2_CODE_UNIT_WIDTH 8

#include "engine/text/regex.h"

#include "engine/text/characters.h"
#include "engine/text/errors.h"
#include "engine/text/log.h"

#include <pcre2.h>

namespace engine {

Regex::Regex(std::string_view i_Pattern, bool i_bIgnoreCase) {
    // UTF and UCP make \w, \s and case follow Unicode. \C, which matches a single byte, is
    // forbidden because it could end a match inside a character.
    uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_NEVER_BACKSLASH_C;
    if (i_bIgnoreCase) options |= PCRE2_CASELESS;
    int error = 0;
    size_t place = 0;
    pcre2_code* code = pcre2_compile(PCRE2_SPTR(i_Pattern.data()), i_Pattern.size(), options, &error, &place, nullptr);
    if (!code) {
        char reason[200];
        pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(reason), sizeof reason);
        throw FormatError(fmt::format("bad expression '{}' at {}: {}", i_Pattern, place, reason));
    }
    // The pointer keeps its deleter, so the header does without pcre2.h and the last copy frees
    // the code.
    m_Code = std::shared_ptr<const void>(code, [](const void* c) { pcre2_code_free((pcre2_code*)c); });
}

// The same text, with zeros for broken bytes. Looked through once: a search that did so itself would do it for each match, and
// a long text of many matches would take half a minute.
class Regex::Sound {
public:
    explicit Sound(std::string_view i_Text) : text(i_Text) {
        for (std::string_view rest = i_Text; !rest.empty();) {
            const size_t before = rest.size();
            // A real U+FFFD takes three bytes, so only what took a single byte counts as broken.
            // The copy is made at the first such byte.
            if (NextCharacter(rest) != 0xfffd || before - rest.size() > 1) continue;
            if (m_Mended.empty()) m_Mended = i_Text;
            // One byte for one byte, so places found in the mended text hold for the caller's text
            // too.
            m_Mended[i_Text.size() - before] = 0;
        }
        if (!m_Mended.empty()) text = m_Mended;
    }
    // The text of a copy could point into the string of the object it was copied from.
    Sound(const Sound&) = delete;
    std::string_view text;

private:
    std::string m_Mended;
};

std::optional<Regex::Match> Regex::Find(std::string_view i_Text) const {
    return Find(i_Text, Sound(i_Text), 0);
}
std::optional<Regex::Match> Regex::Find(std::string_view i_Text, const Sound& i_Sound, size_t i_From) const {
    // Ends FindAll: after an empty match at the very end, the next start lies one behind the text.
    if (i_From > i_Text.size()) return {};
    struct Limits {
        pcre2_match_context* context = pcre2_match_context_create(nullptr);
        Limits() {
            pcre2_set_match_limit(context, 500'000);
            pcre2_set_heap_limit(context, 10'000); // some 10 ms, 10 MB
        }
    };
    static const Limits limits;
    auto* code = static_cast<const pcre2_code*>(m_Code.get());
    std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> data(
        pcre2_match_data_create_from_pattern(code, nullptr), &pcre2_match_data_free);
    // A default string_view has a null pointer; an empty string stands in for it, so that x* can
    // match there too.
    const char* text = i_Text.data() ? i_Sound.text.data() : "";
    // The whole text goes in with a start, not just its rest, so ^ and \b still see what stands
    // before. PCRE2 may skip its own check because Sound has left no broken bytes; with them the
    // outcome would be undefined.
    int count =
        pcre2_match(code, PCRE2_SPTR(text), i_Text.size(), i_From, PCRE2_NO_UTF_CHECK, data.get(), limits.context);
    if (count < 0) {
        if (count != PCRE2_ERROR_NOMATCH)
            Log::Warning("[Regex] A search in {} bytes was given up (error {})", i_Text.size(), count);
        return {};
    }
    const size_t* ends = pcre2_get_ovector_pointer(data.get());
    Match match{ends[0], ends[1] > ends[0] ? ends[1] - ends[0] : 0, {}};
    // One entry for each group of the pattern, while count ends at the last that took part:
    // ([0-9]+)([A-Za-z])(x)? on "12h" gives a count of 3 and four entries, the last empty.
    match.groups.resize(pcre2_get_ovector_count(data.get()));
    for (int i = 0; i < count; ++i)
        if (ends[2 * i] != PCRE2_UNSET && ends[2 * i] <= ends[2 * i + 1])
            match.groups[size_t(i)] = i_Text.substr(ends[2 * i], ends[2 * i + 1] - ends[2 * i]);
    return match;
}

std::vector<Regex::Match> Regex::FindAll(std::string_view i_Text) const {
    std::vector<Match> all;
    const Sound sound(i_Text);
    for (size_t from = 0; auto match = Find(i_Text, sound, from);) {
        from = match->at + match->length;
        // Without this step the same place would be found for ever. In "aéb", x* matches at bytes
        // 0, 1, 3 and 4; byte 2, the second of é, is skipped.
        if (match->length == 0) // an empty match: go on behind the next character
            do ++from;
            while (from < i_Text.size() && (sound.text[from] & 0xc0) == 0x80);
        all.push_back(std::move(*match));
    }
    return all;
}

std::string Regex::Replace(std::string_view i_Text, const std::function<std::string(const Match&)>& i_With) const {
    std::string text;
    size_t done = 0;
    // All searches are done before i_With is first called. What lies between matches is copied
    // from i_Text, broken bytes included.
    for (const Match& match : FindAll(i_Text)) {
        text += i_Text.substr(done, match.at - done);
        text += i_With(match);
        done = match.at + match.length;
    }
    return text += i_Text.substr(done);
}
std::string Regex::Replace(std::string_view i_Text, std::string_view i_With) const {
    return Replace(i_Text, [&](const Match&) { return std::string(i_With); });
}

std::vector<std::string> Regex::Split(std::string_view i_Text) const {
    std::vector<std::string> parts;
    size_t done = 0;
    // Each match closes a part and the rest makes one more, so n matches give n + 1 parts, empty
    // ones included.
    for (const Match& match : FindAll(i_Text)) {
        parts.emplace_back(i_Text.substr(done, match.at - done));
        done = match.at + match.length;
    }
    parts.emplace_back(i_Text.substr(done));
    return parts;
}

} // namespace engine
