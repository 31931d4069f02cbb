/*
 * Reads tables of texts and keeps them by language and id. A file is read, freed of its byte order
 * mark and split into rows or XML entries; the loaders gather these per language in a local list
 * and hand them to AddSupportedLanguage only at the end, so a bad entry leaves the manager as it
 * was. Initialize has to come first, as additions before it are ignored. Lookups go either to a
 * named language or to the main one, whose table is shared with the map of languages.
 */
#include "framework/runtime/text_tables.h"

#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/byte_order_mark.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"
#include "engine/text/xml.h"

#include <algorithm>

namespace framework {

static bool ReadText(const std::string& i_Path, std::string& o_Text) {
    if (!Files::Read(i_Path, o_Text)) return false;
    // A mark left in place would become part of the first column's name, and a search for that
    // column would fail.
    o_Text = std::string(WithoutMark(o_Text));
    return true;
}
bool ReadBuiltInText(const std::string& i_Path, std::string& o_Text) {
    // Two dots are refused anywhere in the path, even inside a name such as "a..b", so that it
    // cannot climb out of the content folder.
    if (i_Path.empty() || i_Path.find("..") != i_Path.npos) return false;
    // The path as given comes first, then each ending in this order, and the first file that can
    // be read wins: for "menu", a menu.txt hides a menu.csv.
    for (const char* ending : {"", ".txt", ".csv", ".xml", ".json"})
        if (ReadText(Files::Join(Assets::root(), i_Path + ending), o_Text)) return true;
    return false;
}

namespace ZoCSVReader {

static std::vector<std::string> Lines(const std::string& i_Text) { // CR LF, LF CR, LF or CR
    // Starts with one empty line, so even an empty text has the lines[0] that Read takes its names
    // from.
    std::vector<std::string> lines(1);
    for (size_t i = 0; i < i_Text.size(); ++i) {
        char c = i_Text[i];
        if (c != '\r' && c != '\n') {
            lines.back() += c;
            continue;
        }
        // Two different break characters in a row are one break, two equal ones are two: "\n\n"
        // leaves an empty line between. Quotes play no part here, so a value cannot run over
        // several lines.
        if (i + 1 < i_Text.size() && i_Text[i + 1] == (c == '\r' ? '\n' : '\r')) ++i;
        lines.emplace_back();
    }
    return lines;
}
// With an odd number of quotes the line starts as if inside: a,5",b has one quote, so its first
// comma is kept and the second one separates, which gives a,5" and b.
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
Row::const_iterator Row::find(std::string_view i_Column) const {
    return std::find_if(begin(), end(), [&](const auto& value) { return value.first == i_Column; });
}
const std::string& Row::operator[](std::string_view i_Column) const {
    // Static, so that the reference returned for a missing column stays valid. Use find or count
    // to tell a missing value from an empty one.
    static const std::string s_Missing;
    auto found = find(i_Column);
    return found == end() ? s_Missing : found->second;
}

std::vector<Row> Read(const std::string& fileContent) {
    std::vector<Row> rows;
    auto lines = Lines(fileContent);
    auto names = Cells(lines[0]);
    for (size_t i = 1; i < lines.size(); ++i) {
        auto cells = Cells(lines[i]);
        // Looks at the raw cell, before quotes are removed: a blank line is skipped, but a line
        // whose first value is "" keeps its row.
        if (cells[0].empty()) continue;
        Row& row = rows.emplace_back();
        // Ends with the shorter of the two: cells beyond the named columns are dropped. Names are
        // taken as they stand, so the first line should have them without quotes.
        for (size_t j = 0; j < names.size() && j < cells.size(); ++j) {
            std::string_view value = cells[j];
            while (value.starts_with('"')) value.remove_prefix(1);
            while (value.ends_with('"')) value.remove_suffix(1);
            const std::string text = Replace(std::string(value), "\\", "");
            const auto same = std::find_if(row.begin(), row.end(), [&](const auto& v) { return v.first == names[j]; });
            if (same == row.end())
                row.emplace_back(names[j], text);
            else
                same->second = text; // of two columns with one name the later counts
        }
    }
    return rows;
}
// A file that cannot be read gives no rows and no message, just like one with only its line of
// names.
std::vector<Row> LoadAndRead(const std::string& filePath) {
    std::string text;
    return ReadBuiltInText(filePath, text) ? Read(text) : std::vector<Row>();
}
// Takes the path as it is, without the content folder or a guessed ending.
std::vector<Row> ReadFromFile(const std::string& i_FilePath) {
    std::string text;
    if (ReadText(i_FilePath, text)) return Read(text);
    Log::Warning("File '{}' does not exists.", i_FilePath);
    return {};
}

} // namespace ZoCSVReader

std::string ZoAppLanguageUtils::GetAppLanguageCodeByIndex(int i_Index) {
    // The order must follow ZoAppLanguage and the length appLanguageCodeCount, since the enum's
    // value is the index: Spanish is 4 and gives "es".
    static constexpr const char* s_AppLanguageCodes[] = {"en", "it", "fr", "de", "es", "ja"};
    return i_Index < 0 || i_Index >= appLanguageCodeCount ? "" : s_AppLanguageCodes[i_Index];
}

// ---------------------------------------------------------------------------------------------------------- text manager

void ZoTextManager::Initialize() {
    m_SupportedLanguagesCode.clear();
    m_Languages.clear();
    m_Initialized = true;
}
// What a file holds is added when all of it was read: all or nothing.
using Languages = std::vector<std::pair<std::string, std::shared_ptr<ZoTextManager::Texts>>>;
// Finds or creates the table. The reference stays good when the list grows, because the table
// itself lives behind a shared pointer.
static ZoTextManager::Texts& TextsOf(Languages& io_Languages, const std::string& i_Code) {
    for (auto& [code, texts] : io_Languages)
        if (code == i_Code) return *texts;
    return *io_Languages.emplace_back(i_Code, std::make_shared<ZoTextManager::Texts>()).second;
}
void ZoTextManager::LoadCSVFile(const std::string& i_ResourcePath) {
    Languages languages;
    for (const auto& row : ZoCSVReader::LoadAndRead(i_ResourcePath)) {
        auto tag = row.find(s_CSV_TextId);
        // Throws before anything is handed over, for example when a line is too short to reach the
        // TAG column.
        if (tag == row.end()) throw MissingKeyError(i_ResourcePath + ": a row without " + s_CSV_TextId);
        // Every column but TAG is a language, except those starting with "#". With the columns
        // TAG, en, #note, it, a row fills only en and it. An empty cell is stored as an empty text
        // and so counts as found.
        for (const auto& [column, text] : row)
            if (column != s_CSV_TextId && !column.starts_with('#'))
                TextsOf(languages, column)[ZoName(tag->second)] = text;
    }
    for (const auto& [code, texts] : languages) AddSupportedLanguage(code, texts);
}
void ZoTextManager::LoadXMLFile(const std::string& i_ResourcePath) {
    std::string source;
    if (!ReadBuiltInText(i_ResourcePath, source))
        return Log::Error("{}: Failed to load. Missing file or directory.", i_ResourcePath);
    XmlNode document = XmlNode::Parse(source);
    Languages languages;
    for (const XmlNode* entry : document.FindAll("TextEntry")) {
        const std::string* id = entry->Attribute("ID");
        if (!id) return Log::Error("{}: a TextEntry without ID, so nothing of the file is taken", i_ResourcePath);
        // Each named child is a language and its inner text the translation; children without a
        // name are no languages and are passed over.
        for (const XmlNode& text : entry->children)
            if (!text.name.empty()) TextsOf(languages, text.name)[ZoName(*id)] = text.InnerText();
    }
    for (const auto& [code, texts] : languages) AddSupportedLanguage(code, texts);
}
// A new language takes the given table itself, so later changes to it show on both sides. For a
// known one the texts are copied over the old ones, and the later text wins.
void ZoTextManager::AddSupportedLanguage(ZoName i_LanguageCode, std::shared_ptr<Texts> i_Dictionary) {
    if (!i_Dictionary || !m_Initialized) return;
    auto [entry, bNew] = m_Languages.emplace(i_LanguageCode, i_Dictionary);
    if (bNew)
        m_SupportedLanguagesCode.push_back(i_LanguageCode);
    else
        for (const auto& [id, text] : *i_Dictionary) (*entry->second)[id] = text;
}
int32_t ZoTextManager::GetSupportedLanguageCode(int i_Index) const {
    return i_Index < 0 || i_Index >= supportedLanguageCount() ? ZoHashFunctionLibrary::s_INVALID
                                                              : m_SupportedLanguagesCode[size_t(i_Index)];
}
void ZoTextManager::SetMainLanguage(ZoName i_LanguageCode) {
    if (!m_Initialized) return;
    // An unknown language gets an empty table, so the main table is never null after this. It then
    // also counts as supported.
    if (!IsLanguageSupported(i_LanguageCode)) AddSupportedLanguage(i_LanguageCode, std::make_shared<Texts>());
    // Shares the table instead of copying it, so texts loaded for this language later are found
    // without another call.
    m_MainLanguage = m_Languages[i_LanguageCode];
    m_MainLanguageCode = i_LanguageCode;
}
// Clears the value first, so a failed search never leaves an old text in it. True with an empty
// value means that the text exists and is empty.
bool ZoTextManager::Find(const Texts* i_Texts, ZoName i_Key, std::string& o_Value) {
    o_Value.clear();
    if (!i_Texts) return false;
    auto found = i_Texts->find(i_Key);
    if (found != i_Texts->end()) o_Value = found->second;
    return found != i_Texts->end();
}
bool ZoTextManager::TryGetLocalizedText(ZoName i_LabelId, std::string& o_Text) const {
    return Find(m_Initialized ? m_MainLanguage.get() : nullptr, i_LabelId, o_Text);
}
bool ZoTextManager::TryGetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId, std::string& o_Text) const {
    auto language = m_Languages.find(i_LanguageCode);
    return Find(language == m_Languages.end() ? nullptr : language->second.get(), i_LabelId, o_Text);
}
// A missing text and an empty one look the same here; TryGetLocalizedText tells them apart.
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

} // namespace framework
