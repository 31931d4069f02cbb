/*
 * Parses ini text into sections of keys, answers typed reads from them and merges changes back
 * into the text. Opening ends in Refresh, which builds m_Sections from m_IniString. A write
 * changes m_Sections at once and is also noted in m_Modified, while a deletion takes the entry out
 * of both. PerformFlush compares the old text with these two maps line by line, either after each
 * change when m_AutoFlush is set or at Close. ZoIniParams reads one file this way and gives the
 * caller's default for what it lacks.
 */
#include "framework/runtime/ini.h"

#include "engine/files/files.h"
#include "engine/text/byte_order_mark.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

namespace framework {

static std::vector<std::string> TrimmedLines(const std::string& i_Text) {
    // The pair "\r\n" has to go first: replacing "\r" alone would turn it into two breaks and add
    // a blank line after every line.
    auto lines = Split(Replace(Replace(std::string(WithoutMark(i_Text)), "\r\n", "\n"), "\r", "\n"), '\n');
    // Text that ends in a line break leaves an empty last piece. Kept, it would add one more blank
    // line at every flush.
    if (lines.back().empty()) lines.pop_back();
    for (std::string& line : lines) line = std::string(Trim(line));
    return lines;
}
bool ZoIniParser::ParseSectionName(const std::string& line, std::string& o_Name) {
    // The brackets need something between them: "[]" is no section, "[a]" gives "a".
    if (line.size() <= 2 || line.front() != '[' || line.back() != ']') return false;
    o_Name = line.substr(1, line.size() - 2);
    return true;
}
bool ZoIniParser::ParseKeyValuePair(const std::string& line, std::string& Key, std::string& Value) {
    size_t equals = line.find('=');
    // The first equals sign divides the line, so "a=b=c" gives key "a" and value "b=c". "a=" is a
    // key with an empty value, while "=a" is no pair.
    if (equals == line.npos || equals == 0) return false;
    Key = Trim(std::string_view(line).substr(0, equals));
    Value = Trim(std::string_view(line).substr(equals + 1));
    return !Key.empty();
}
bool ZoIniParser::isComment(const std::string& line) {
    std::string key, value;
    // No comment sign is looked for: whatever is neither a section nor a pair counts, blank lines
    // included, whereas ";a=1" is a pair with the key ";a".
    return !ParseSectionName(line, key) && !ParseKeyValuePair(line, key, value);
}

void ZoIniParser::Open(const std::string& i_Path) {
    m_FileName = i_Path;
    m_IniString.clear();
    // A missing file is no error; only one that exists and cannot be read is.
    m_bError = !Files::Read(i_Path, m_IniString) && Files::Exists(i_Path);
    if (m_bError) {
        Log::Error("{} cannot be read, and stays as it is", i_Path);
        m_FileName.clear(); // nothing is written there either
    } else if (!Files::Exists(i_Path))
        Files::Write(i_Path, "");
    m_AutoFlush = false;
    Refresh();
}
void ZoIniParser::OpenFromString(const std::string& i_Text) {
    m_FileName.clear();
    Initialize(i_Text, false);
}
void ZoIniParser::OpenResource(const std::string& i_Name, const std::string* i_Text) {
    m_bError = !i_Text;
    // The name is set even when the player has no copy yet, so the first flush creates that copy.
    // Without a text there is no name, and nothing is written.
    m_FileName = i_Text ? Files::Join(Files::persistentData(), i_Name) : "";
    std::string text;
    if (!i_Text || !Files::Read(m_FileName, text)) text = i_Text ? *i_Text : "";
    Initialize(text, false);
}
void ZoIniParser::Initialize(const std::string& iniString, bool AutoFlush) {
    m_IniString = iniString;
    m_AutoFlush = AutoFlush;
    Refresh();
}
void ZoIniParser::Close() {
    std::lock_guard lock(m_Lock);
    // Must come before the clearing, because it needs both the old text and the file name. The
    // parsed sections are left alone, so values can still be read after closing.
    PerformFlush();
    m_FileName.clear();
    m_IniString.clear();
}
void ZoIniParser::Refresh() {
    std::lock_guard lock(m_Lock);
    m_Sections.clear();
    // Changes that were not flushed are forgotten here.
    m_Modified.clear();
    Section* current = nullptr;
    std::string name, value;
    for (const std::string& line : TrimmedLines(m_IniString)) {
        if (ParseSectionName(line, name)) {
            auto [section, bNew] = m_Sections.try_emplace(name);
            // A repeated section gets no current, so its keys are skipped, like those above the
            // first section. Within a section emplace keeps the first of two equal keys.
            current = bNew ? &section->second : nullptr;
        } else if (current && ParseKeyValuePair(line, name, value))
            current->emplace(name, value);
    }
}

bool ZoIniParser::IsSectionExists(const std::string& SectionName) const {
    std::lock_guard lock(m_Lock);
    return m_Sections.count(SectionName) > 0;
}
bool ZoIniParser::IsKeyExists(const std::string& SectionName, const std::string& Key) const {
    std::lock_guard lock(m_Lock);
    auto section = m_Sections.find(SectionName);
    return section != m_Sections.end() && section->second.count(Key);
}
std::string ZoIniParser::ReadValue(const std::string& SectionName, const std::string& Key,
                                   const std::string& DefaultValue) const {
    // IsKeyExists takes the same lock again, which is why the mutex is recursive.
    std::lock_guard lock(m_Lock);
    return IsKeyExists(SectionName, Key) ? m_Sections.at(SectionName).at(Key) : DefaultValue;
}
template <class T>
static T ReadAny(const std::string& i_Text, T i_Default) {
    T value{};
    // A missing key arrives as empty text. Whatever does not read as a number gives the default,
    // not a partly read value.
    return ReadNumber(i_Text, value, true) ? value : i_Default;
}
int32_t ZoIniParser::ReadIntValue(const std::string& s, const std::string& k, int32_t d) const {
    return ReadAny(ReadValue(s, k, ""), d);
}
int64_t ZoIniParser::ReadLongValue(const std::string& s, const std::string& k, int64_t d) const {
    return ReadAny(ReadValue(s, k, ""), d);
}
double ZoIniParser::ReadDoubleValue(const std::string& s, const std::string& k, double d) const {
    return ReadAny(ReadValue(s, k, ""), d);
}
bool ZoIniParser::ReadBoolValue(const std::string& s, const std::string& k, bool d) const {
    bool value = d;
    return ReadBool(ReadValue(s, k, ""), value) ? value : d;
}
std::vector<uint8_t> ZoIniParser::ReadBytes(const std::string& s, const std::string& k,
                                            const std::vector<uint8_t>& d) const {
    try {
        // A key with an empty value gives no bytes, not the default; the default is for a missing
        // key or a text that is not hexadecimal.
        return IsKeyExists(s, k) ? DecodeByteArray(ReadValue(s, k, "")) : d;
    } catch (const FormatError&) {
        return d;
    }
}

void ZoIniParser::Changed() {
    // Set before the flush, which returns at once without it. Callers hold the lock.
    m_CacheModified = true;
    if (m_AutoFlush) PerformFlush();
}
void ZoIniParser::WriteValue(const std::string& SectionName, const std::string& Key, const std::string& Value) {
    if ((SectionName + Key + Value).find_first_of("\r\n") != std::string::npos)
        throw ArgumentError("an ini entry holds no line breaks");
    std::lock_guard lock(m_Lock);
    // The first map answers reads from now on, the second tells the flush what to write. A section
    // that is missing is created in both.
    m_Sections[SectionName][Key] = m_Modified[SectionName][Key] = Value;
    Changed();
}
void ZoIniParser::WriteValue(const std::string& s, const std::string& k, double v) {
    WriteValue(s, k, NumberText(v));
}
void ZoIniParser::SectionDelete(const std::string& SectionName) {
    std::lock_guard lock(m_Lock);
    if (!m_Sections.erase(SectionName)) return;
    // A pending write left behind would bring the section back at the next flush.
    m_Modified.erase(SectionName);
    Changed();
}
void ZoIniParser::KeyDelete(const std::string& SectionName, const std::string& Key) {
    std::lock_guard lock(m_Lock);
    if (!IsKeyExists(SectionName, Key)) return;
    m_Sections[SectionName].erase(Key);
    if (auto pending = m_Modified.find(SectionName); pending != m_Modified.end()) pending->second.erase(Key);
    Changed();
}

// Rebuilds the text from its old lines. With "[a]", "x=1", "y=2", after writing x=5 and z=3 and
// deleting y, the x line is replaced where it stands, the y line is left out and "z=3" is put
// after the last line of the section.
void ZoIniParser::PerformFlush() {
    if (!std::exchange(m_CacheModified, false)) return;
    std::string text, name, value;
    Section *pending = nullptr, *live = nullptr;
    bool bDropping = false;
    auto finish = [&] { // new keys go to the end of their section
        if (!pending || pending->empty()) return;
        while (text.ends_with('\n')) text.pop_back();
        text += '\n';
        for (const auto& [key, v] : *pending) text += key + "=" + v + "\n";
        text += '\n';
        // Emptied so that neither a second section of this name nor the loop at the end writes
        // them again.
        pending->clear();
    };
    for (const std::string& line : TrimmedLines(m_IniString)) {
        if (ParseSectionName(line, name)) {
            finish();
            auto modified = m_Modified.find(name);
            pending = modified == m_Modified.end() ? nullptr : &modified->second;
            auto section = m_Sections.find(name);
            live = section == m_Sections.end() ? nullptr : &section->second;
            // A section that is in the text but no longer in m_Sections was deleted, so its header
            // and keys are left out. Its comments and blank lines are still copied.
            bDropping = !live;
            if (!bDropping) text += line + "\n";
        } else if (!ParseKeyValuePair(line, name, value)) {
            text += line + "\n";
        } else if (pending && pending->count(name)) {
            text += name + "=" + (*pending)[name] + "\n";
            // What remains in pending when the section ends are the keys that its text did not
            // have.
            pending->erase(name);
        } else {
            // In a section that lives, each key is judged by itself. Otherwise the flag keeps its
            // value: true in a deleted section, false above the first one, whose lines are copied
            // unchanged.
            if (live) bDropping = !live->count(name);
            if (!bDropping) text += line + "\n";
        }
    }
    finish();
    for (const auto& [section, entries] : m_Modified) {
        // Sections already served during the walk are empty by now; the others are new to the
        // text.
        if (entries.empty()) continue;
        text += "\n[" + section + "]\n";
        for (const auto& [key, v] : entries) text += key + "=" + v + "\n";
    }
    m_Modified.clear();
    m_IniString = std::move(text);
    if (!m_FileName.empty()) Files::Write(m_FileName, m_IniString);
}

std::string ZoIniParser::EncodeByteArray(const std::vector<uint8_t>& i_Bytes) {
    std::string text;
    // Two digits for each byte, with a leading zero, so that decoding can go by pairs: 10 and 255
    // give "0aff".
    for (uint8_t byte : i_Bytes) text += fmt::format("{:02x}", byte);
    return text;
}
std::vector<uint8_t> ZoIniParser::DecodeByteArray(const std::string& i_Text) {
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i + 1 < i_Text.size(); i += 2) {
        // Both characters are tested because stoi alone would read "1g" as 1 and accept a sign or
        // a space.
        if (!isxdigit(uint8_t(i_Text[i])) || !isxdigit(uint8_t(i_Text[i + 1])))
            throw FormatError("'" + i_Text + "' is not hexadecimal");
        bytes.push_back(uint8_t(std::stoi(i_Text.substr(i, 2), nullptr, 16)));
    }
    return bytes;
}

void ZoIniParams::Initialize(const std::string& i_IniFilePath) {
    // Without a path there is no parser, and every getter returns its default.
    if (i_IniFilePath.empty()) return;
    m_IniParser = std::make_unique<ZoIniParser>();
    m_IniParser->Open(i_IniFilePath);
    // Closes the text and the file name only; the getters below read the sections that stay in the
    // parser.
    m_IniParser->Close();
}
std::string ZoIniParams::GetData(const std::string& s, const std::string& k, const std::string& d) const {
    return m_IniParser ? m_IniParser->ReadValue(s, k, d) : d;
}
float ZoIniParams::GetFloatData(const std::string& s, const std::string& k, float d) const {
    return m_IniParser ? m_IniParser->ReadFloatValue(s, k, d) : d;
}
int32_t ZoIniParams::GetIntData(const std::string& s, const std::string& k, int32_t d) const {
    return m_IniParser ? m_IniParser->ReadIntValue(s, k, d) : d;
}
bool ZoIniParams::GetBoolData(const std::string& s, const std::string& k, bool d) const {
    return m_IniParser ? m_IniParser->ReadBoolValue(s, k, d) : d;
}

} // namespace framework
