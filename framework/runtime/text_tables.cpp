#include "framework/runtime/text_tables.h"

#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <pugixml.hpp>

namespace framework {

bool ReadBuiltInText(const std::string& i_Path, std::string& o_Text) {
    if (i_Path.empty() || i_Path.find("..") != i_Path.npos) return false;
    for (const char* ending : {"", ".txt", ".csv", ".xml", ".json"})
        if (Files::Read(Files::Join(Assets::root(), i_Path + ending), o_Text)) return true;
    return false;
}
static bool ReadGivenFile(const std::string& i_FilePath, std::string& o_Text) {
    bool bGood = Files::Read(i_FilePath, o_Text);
    if (!bGood) Log::Warning("File '{}' does not exists.", i_FilePath);
    return bGood;
}

namespace ZoCSVReader {

static std::vector<std::string> Lines(const std::string& i_Text) { // CR LF, LF CR, LF or CR
    std::vector<std::string> lines(1);
    for (size_t i = 0; i < i_Text.size(); ++i) {
        char c = i_Text[i];
        if (c != '\r' && c != '\n') {
            lines.back() += c;
            continue;
        }
        if (i + 1 < i_Text.size() && i_Text[i + 1] == (c == '\r' ? '\n' : '\r')) ++i;
        lines.emplace_back();
    }
    return lines;
}
static std::vector<std::string> Cells(const std::string& i_Line) {
    // A comma counts when an even number of quotes follows; counted once for the line instead of anew for each comma.
    bool bInside = std::count(i_Line.begin(), i_Line.end(), '"') % 2;
    std::vector<std::string> cells(1);
    for (char c : i_Line) {
        if (c == '"') bInside = !bInside;
        if (c == ',' && !bInside)
            cells.emplace_back();
        else
            cells.back() += c;
    }
    return cells;
}
std::vector<Row> Read(const std::string& fileContent) {
    std::vector<Row> rows;
    auto lines = Lines(fileContent);
    auto names = Cells(lines[0]);
    for (size_t i = 1; i < lines.size(); ++i) {
        auto cells = Cells(lines[i]);
        if (cells[0].empty()) continue;
        Row& row = rows.emplace_back();
        for (size_t j = 0; j < names.size() && j < cells.size(); ++j) {
            std::string_view value = cells[j];
            while (value.starts_with('"')) value.remove_prefix(1);
            while (value.ends_with('"')) value.remove_suffix(1);
            row[names[j]] = Replace(std::string(value), "\\", "");
        }
    }
    return rows;
}
std::vector<Row> LoadAndRead(const std::string& filePath) {
    std::string text;
    return ReadBuiltInText(filePath, text) ? Read(text) : std::vector<Row>();
}
std::vector<Row> ReadFromFile(const std::string& i_FilePath) {
    std::string text;
    return ReadGivenFile(i_FilePath, text) ? Read(text) : std::vector<Row>();
}

} // namespace ZoCSVReader

namespace ZoXMLReader {

Document Read(const std::string& i_String) {
    auto document = std::make_shared<pugi::xml_document>();
    if (i_String.empty()) return document;
    auto result = document->load_buffer(i_String.data(), i_String.size());
    if (!result) throw FormatError(fmt::format("XML, character {}: {}", result.offset, result.description()));
    return document;
}
Document LoadAndRead(const std::string& i_ResourceFilePath) {
    std::string text;
    ReadBuiltInText(i_ResourceFilePath, text);
    return Read(text);
}
Document ReadFromFile(const std::string& i_FilePath) {
    std::string text;
    ReadGivenFile(i_FilePath, text);
    return Read(text);
}

} // namespace ZoXMLReader

std::string ZoAppLanguageUtils::GetAppLanguageCodeByIndex(int i_Index) {
    static constexpr const char* s_AppLanguageCodes[] = {"en", "it", "fr", "de", "es", "ja"};
    return i_Index < 0 || i_Index >= appLanguageCodeCount ? "" : s_AppLanguageCodes[i_Index];
}

// ---------------------------------------------------------------------------------------------------------- text manager

void ZoTextManager::Initialize() {
    m_SupportedLanguagesCode.clear();
    m_Languages.clear();
    m_Initialized = true;
}
void ZoTextManager::LoadCSVFile(const std::string& i_ResourcePath) {
    std::vector<std::pair<std::string, std::shared_ptr<Texts>>> languages; // all or none
    for (const auto& row : ZoCSVReader::LoadAndRead(i_ResourcePath)) {
        auto tag = row.find(s_CSV_TextId);
        if (tag == row.end()) throw MissingKeyError(i_ResourcePath + ": a row without " + s_CSV_TextId);
        for (const auto& [column, text] : row) {
            if (column == s_CSV_TextId || column.starts_with('#')) continue;
            auto known = std::find_if(languages.begin(), languages.end(), [&](const auto& l) { return l.first == column; });
            if (known == languages.end()) known = languages.insert(languages.end(), {column, std::make_shared<Texts>()});
            (*known->second)[ZoName(tag->second)] = text;
        }
    }
    for (const auto& [code, texts] : languages) AddSupportedLanguage(code, texts);
}
void ZoTextManager::LoadXMLFile(const std::string& i_ResourcePath) {
    std::string source;
    if (!ReadBuiltInText(i_ResourcePath, source)) return Log::Error("{}: Failed to load. Missing file or directory.", i_ResourcePath);
    auto document = ZoXMLReader::Read(source);
    std::vector<std::pair<std::string, std::shared_ptr<Texts>>> languages;
    for (const auto& found : document->select_nodes("//TextEntry")) {
        auto id = found.node().attribute("ID");
        if (!id) return;
        for (pugi::xml_node text : found.node().children()) {
            auto known = std::find_if(languages.begin(), languages.end(), [&](const auto& l) { return l.first == text.name(); });
            if (known == languages.end()) known = languages.insert(languages.end(), {text.name(), std::make_shared<Texts>()});
            (*known->second)[ZoName(id.value())] = text.text().get();
        }
    }
    for (const auto& [code, texts] : languages) AddSupportedLanguage(code, texts);
}
void ZoTextManager::AddSupportedLanguage(ZoName i_LanguageCode, std::shared_ptr<Texts> i_Dictionary) {
    if (!i_Dictionary || !m_Initialized) return;
    auto [entry, bNew] = m_Languages.emplace(i_LanguageCode, i_Dictionary);
    if (bNew)
        m_SupportedLanguagesCode.push_back(i_LanguageCode);
    else
        for (const auto& [id, text] : *i_Dictionary) (*entry->second)[id] = text;
}
int32_t ZoTextManager::GetSupportedLanguageCode(int i_Index) const {
    return i_Index < 0 || i_Index >= supportedLanguageCount() ? ZoHashFunctionLibrary::s_INVALID : m_SupportedLanguagesCode[size_t(i_Index)];
}
void ZoTextManager::SetMainLanguage(ZoName i_LanguageCode) {
    if (!m_Initialized) return;
    if (!IsLanguageSupported(i_LanguageCode)) AddSupportedLanguage(i_LanguageCode, std::make_shared<Texts>());
    m_MainLanguage = m_Languages[i_LanguageCode];
    m_MainLanguageCode = i_LanguageCode;
}
bool ZoTextManager::Find(const Texts* i_Texts, ZoName i_Key, std::string& o_Value) {
    o_Value.clear();
    if (!i_Texts) return false;
    auto found = i_Texts->find(i_Key);
    if (found != i_Texts->end()) o_Value = found->second;
    return found != i_Texts->end();
}
bool ZoTextManager::TryGetLocalizedText(ZoName i_LabelId, std::string& o_Text) const { return Find(m_Initialized ? m_MainLanguage.get() : nullptr, i_LabelId, o_Text); }
bool ZoTextManager::TryGetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId, std::string& o_Text) const {
    auto language = m_Languages.find(i_LanguageCode);
    return Find(language == m_Languages.end() ? nullptr : language->second.get(), i_LabelId, o_Text);
}
std::string ZoTextManager::GetLocalizedText(ZoName i_LabelId) const {
    std::string text;
    TryGetLocalizedText(i_LabelId, text);
    return text;
}
std::string ZoTextManager::GetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId) const {
    std::string text;
    TryGetLocalizedText(i_LanguageCode, i_LabelId, text);
    return text;
}

// ------------------------------------------------------------------------------------------------------------------ ini

static std::vector<std::string> TrimmedLines(const std::string& i_Text) {
    auto lines = Split(Replace(Replace(i_Text, "\r\n", "\n"), "\r", "\n"), '\n');
    if (lines.back().empty()) lines.pop_back();
    for (std::string& line : lines) line = std::string(Trim(line));
    return lines;
}
bool ZoIniParser::ParseSectionName(const std::string& line, std::string& o_Name) {
    if (line.size() <= 2 || line.front() != '[' || line.back() != ']') return false;
    o_Name = line.substr(1, line.size() - 2);
    return true;
}
bool ZoIniParser::ParseKeyValuePair(const std::string& line, std::string& Key, std::string& Value) {
    size_t equals = line.find('=');
    if (equals == line.npos || equals == 0) return false;
    Key = Trim(std::string_view(line).substr(0, equals));
    Value = Trim(std::string_view(line).substr(equals + 1));
    return !Key.empty();
}
bool ZoIniParser::isComment(const std::string& line) {
    std::string key, value;
    return !ParseSectionName(line, key) && !ParseKeyValuePair(line, key, value);
}

void ZoIniParser::Open(const std::string& i_Path) {
    m_FileName = i_Path;
    m_IniString.clear();
    if (!Files::Read(i_Path, m_IniString)) Files::Write(i_Path, "");
    m_AutoFlush = false;
    Refresh();
}
void ZoIniParser::OpenFromString(const std::string& i_Text) {
    m_FileName.clear();
    Initialize(i_Text, false);
}
void ZoIniParser::OpenResource(const std::string& i_Name, const std::string* i_Text) {
    m_bError = !i_Text;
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
    PerformFlush();
    m_FileName.clear(), m_IniString.clear();
}
void ZoIniParser::Refresh() {
    std::lock_guard lock(m_Lock);
    m_Sections.clear(), m_Modified.clear();
    Section* current = nullptr;
    std::string name, value;
    for (const std::string& line : TrimmedLines(m_IniString)) {
        if (ParseSectionName(line, name)) {
            auto [section, bNew] = m_Sections.try_emplace(name);
            current = bNew ? &section->second : nullptr;
        } else if (current && ParseKeyValuePair(line, name, value))
            current->emplace(name, value);
    }
}

bool ZoIniParser::IsKeyExists(const std::string& SectionName, const std::string& Key) const {
    auto section = m_Sections.find(SectionName);
    return section != m_Sections.end() && section->second.count(Key);
}
std::string ZoIniParser::ReadValue(const std::string& SectionName, const std::string& Key, const std::string& DefaultValue) const {
    std::lock_guard lock(m_Lock);
    return IsKeyExists(SectionName, Key) ? m_Sections.at(SectionName).at(Key) : DefaultValue;
}
template <class T>
static T ReadAny(const std::string& i_Text, T i_Default) {
    T value{};
    return ReadNumber(i_Text, value, true) ? value : i_Default;
}
int32_t ZoIniParser::ReadIntValue(const std::string& s, const std::string& k, int32_t d) const { return ReadAny(ReadValue(s, k, ""), d); }
int64_t ZoIniParser::ReadLongValue(const std::string& s, const std::string& k, int64_t d) const { return ReadAny(ReadValue(s, k, ""), d); }
double ZoIniParser::ReadDoubleValue(const std::string& s, const std::string& k, double d) const { return ReadAny(ReadValue(s, k, ""), d); }
bool ZoIniParser::ReadBoolValue(const std::string& s, const std::string& k, bool d) const {
    bool value = d;
    return ReadBool(ReadValue(s, k, ""), value) ? value : d;
}
std::vector<uint8_t> ZoIniParser::ReadBytes(const std::string& s, const std::string& k, const std::vector<uint8_t>& d) const {
    try {
        return IsKeyExists(s, k) ? DecodeByteArray(ReadValue(s, k, "")) : d;
    } catch (const FormatError&) {
        return d;
    }
}

void ZoIniParser::Changed() {
    m_CacheModified = true;
    if (m_AutoFlush) PerformFlush();
}
void ZoIniParser::WriteValue(const std::string& SectionName, const std::string& Key, const std::string& Value) {
    if ((SectionName + Key + Value).find_first_of("\r\n") != std::string::npos) throw ArgumentError("an ini entry holds no line breaks");
    std::lock_guard lock(m_Lock);
    m_Sections[SectionName][Key] = m_Modified[SectionName][Key] = Value;
    Changed();
}
void ZoIniParser::WriteValue(const std::string& s, const std::string& k, double v) { WriteValue(s, k, NumberText(v)); }
void ZoIniParser::SectionDelete(const std::string& SectionName) {
    std::lock_guard lock(m_Lock);
    if (!m_Sections.erase(SectionName)) return;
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
        pending->clear();
    };
    for (const std::string& line : TrimmedLines(m_IniString)) {
        if (ParseSectionName(line, name)) {
            finish();
            auto modified = m_Modified.find(name);
            pending = modified == m_Modified.end() ? nullptr : &modified->second;
            auto section = m_Sections.find(name);
            live = section == m_Sections.end() ? nullptr : &section->second;
            bDropping = !live;
            if (!bDropping) text += line + "\n";
        } else if (!ParseKeyValuePair(line, name, value)) {
            text += line + "\n";
        } else if (pending && pending->count(name)) {
            text += name + "=" + (*pending)[name] + "\n";
            pending->erase(name);
        } else {
            if (live) bDropping = !live->count(name);
            if (!bDropping) text += line + "\n";
        }
    }
    finish();
    for (const auto& [section, entries] : m_Modified) {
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
    for (uint8_t byte : i_Bytes) text += fmt::format("{:02x}", byte);
    return text;
}
std::vector<uint8_t> ZoIniParser::DecodeByteArray(const std::string& i_Text) {
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i + 1 < i_Text.size(); i += 2) {
        if (!isxdigit(uint8_t(i_Text[i])) || !isxdigit(uint8_t(i_Text[i + 1]))) throw FormatError("'" + i_Text + "' is not hexadecimal");
        bytes.push_back(uint8_t(std::stoi(i_Text.substr(i, 2), nullptr, 16)));
    }
    return bytes;
}

void ZoIniParams::Initialize(const std::string& i_IniFilePath) {
    if (i_IniFilePath.empty()) return;
    m_IniParser = std::make_unique<ZoIniParser>();
    m_IniParser->Open(i_IniFilePath);
    m_IniParser->Close();
}
std::string ZoIniParams::GetData(const std::string& s, const std::string& k, const std::string& d) const { return m_IniParser ? m_IniParser->ReadValue(s, k, d) : d; }
float ZoIniParams::GetFloatData(const std::string& s, const std::string& k, float d) const { return m_IniParser ? m_IniParser->ReadFloatValue(s, k, d) : d; }
int32_t ZoIniParams::GetIntData(const std::string& s, const std::string& k, int32_t d) const { return m_IniParser ? m_IniParser->ReadIntValue(s, k, d) : d; }
bool ZoIniParams::GetBoolData(const std::string& s, const std::string& k, bool d) const { return m_IniParser ? m_IniParser->ReadBoolValue(s, k, d) : d; }

} // namespace framework
