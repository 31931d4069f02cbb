/*
 * Holds all documents as texts and keeps those already read up to date. The constructor fills
 * m_Texts from tables and folders, saves that state as m_Files, and lets Renew put the rows of the
 * day on top; Renew always starts from m_Files, because the computed rows no longer contain the
 * patterns. For gives accounts in experiments a variant with some texts exchanged. Variants are
 * dropped whenever their source changes, so a reference from For is good only until then.
 */
#include "backend/content/content.h"

#include "backend/content/experiments.h"
#include "backend/content/table_document.h"
#include "backend/content/tables.h"
#include "engine/files/files.h"
#include "engine/text/errors.h"
#include "framework/core/name.h"

#include <filesystem>
#include <set>

namespace backend {

static std::string ReadFile(const std::string& i_Path) {
    std::string text;
    if (!Files::Read(i_Path, text)) throw FormatError("cannot read " + i_Path);
    return text;
}
static Json ReadJsonFile(const std::string& i_Path) {
    Json json;
    std::string error;
    if (!Json::TryParse(ReadFile(i_Path), json, &error)) throw FormatError(i_Path + ": " + error);
    return json;
}

Content::Content(const std::string& i_Folder, const std::string& i_MoreFolder) {
    auto table = [&](const char* i_Name) {
        return Table::Parse(ReadFile(Files::Join(i_Folder, std::string("tables/") + i_Name + ".txt")), i_Name);
    };
    const Table aircraft = table("aircraft");
    for (auto& [key, document] : ComputeLevelRows({aircraft, table("tiers"), table("guns"), table("armaments")}))
        m_Texts[key] = document.Write();
    for (const TableDocument* document : TableDocument::All())
        m_Texts[document->key] = document->Rows(table(document->table), aircraft).Write();
    // The tables come first, so that a file with the name of a computed document is noticed and
    // refused. The second folder may replace what is there.
    ReadFolder(i_Folder, false);
    if (!i_MoreFolder.empty()) ReadFolder(i_MoreFolder, true);
    if (!m_NewAccount.IsObject())
        throw FormatError("new_account.json is missing: whoever comes would begin with nothing, for good");
    // Games keep their copy until the version changes, so whatever changes here gets a version of its own.
    Json server = Json::Parse(m_Texts["ServerConfigs"])[0];
    // The hash covers the texts before the calendar adds its rows, so a new day does not change
    // it, but an edited document does. The mask clears the top bit, so the number is never
    // negative.
    server.Set("TDVersion", framework::ZoHashFunctionLibrary::Hash(TitleDataFile(), false) & 0x7fffffff);
    m_Texts["ServerConfigs"] = Json::Array({server}).Write();
    m_Calendar = Calendar(table("calendar"));
    // At throws if the calendar has no such line, which stops the start; its result is not needed.
    m_Calendar.At("chest", DateTime::UtcNow()); // it has no document, so only a paid match would miss its line
    // Saved before the first Renew, while the patterns are still in the texts.
    m_Files = m_Texts;
    Renew(DateTime::UtcNow());
}
bool Content::Renew(DateTime i_Now) {
    const DateTime today = Calendar::DayOf(i_Now);
    // Any other day counts, also an earlier one, so a clock that is set back renews too.
    if (today == m_Today) return false;
    m_Today = today;
    m_Variants.clear();
    std::map<std::string, std::string> renewed = CalendarRows::Compute(m_Calendar, today, m_Files);
    // Only the game's cache looks at the minor version. Nobody is refused or started anew because midnight has passed.
    Json server = Json::Parse(m_Files["ServerConfigs"])[0];
    // The days since 1970. The configuration is taken from m_Files, so it carries the main version
    // set by the constructor.
    server.Set("TDVersionMinor", today.unixSeconds() / 86400);
    renewed["ServerConfigs"] = Json::Array({server}).Write();
    for (auto& [key, text] : renewed) {
        m_Texts[key] = std::move(text);
        // The text must be in m_Texts first, as Document reads it from there. The entry is parsed
        // in place, so references to it stay good. Documents not read yet have no entry and need
        // nothing.
        if (auto read = m_Entries.find(key); read != m_Entries.end()) read->second->Parse(Document(key));
    }
    return true;
}
void Content::ReadFolder(const std::string& i_Folder, bool i_bReplace) {
    std::set<std::string> read;
    for (const std::string& path :
         Files::ListTree(i_Folder)) { // folders sort them for people: the name alone is the key
        if (!path.ends_with(".json")) continue;
        Json document = ReadJsonFile(Files::Join(i_Folder, path));
        std::string key = std::filesystem::path(path).stem();
        // These six names are kept apart from m_Texts, so they are not in TitleDataFile.
        if (key == "new_account")
            m_NewAccount = document;
        else if (key == "service")
            m_Service = document;
        else if (key == "chest_cycles")
            m_ChestCycles = document;
        else if (key == "gift_codes")
            m_GiftCodes = document;
        else if (key == "letters")
            m_Letters = document;
        else if (key == "experiments")
            m_Experiments = document;
        else if (!read.insert(key).second || (!i_bReplace && m_Texts.contains(key)))
            throw FormatError(path + ": there is another document of this name, or the tables make it");
        else
            m_Texts[key] = document.Write();
    }
}
std::string Content::TitleDataFile() const {
    Json all = Json::Object();
    // Each document goes in as a text, not as parsed JSON. The map is sorted by key, so equal
    // documents give equal bytes, and the hash over them stays the same from start to start.
    for (const auto& [key, text] : m_Texts) all.Set(key, text);
    return all.Write();
}
void Content::ChangeDocument(const std::string& i_Key, const Json& i_Document) {
    // m_Files is not touched, so Try takes this change back, and so does the next Renew for a
    // document of the calendar.
    m_Texts[i_Key] = i_Document.Write();
    // The entry is removed, not parsed anew as in Renew, so what was read before does not follow
    // the change.
    m_Entries.erase(i_Key);
    m_Variants.clear();
}
void Content::SetExperiments(const Json& i_Experiments) {
    m_Experiments = i_Experiments;
    m_Variants.clear();
}
const Content& Content::For(const std::string& i_Account) const {
    const std::vector<std::string> names = Experiments::Of(i_Account, *this);
    if (names.empty()) return *this;
    // The key is the list of experiments, so all accounts in the same ones share a variant.
    std::unique_ptr<Content>& variant = m_Variants[names];
    if (variant) return *variant;
    variant.reset(new Content);
    // m_Files is not copied: a variant is not renewed itself, but made anew from this content
    // after the day has changed.
    variant->m_OfMost = this;
    variant->m_Texts = m_Texts;
    for (auto& [key, text] : Experiments::ChangedDocuments(names, *this)) variant->m_Texts[key] = std::move(text);
    variant->m_NewAccount = m_NewAccount;
    variant->m_Service = m_Service;
    variant->m_ChestCycles = m_ChestCycles;
    variant->m_GiftCodes = m_GiftCodes;
    variant->m_Letters = m_Letters;
    variant->m_Experiments = m_Experiments;
    variant->m_Calendar = m_Calendar;
    variant->m_Today = m_Today;
    return *variant;
}
void Content::Try(const std::map<std::string, std::string>& i_Others) {
    // Only the first call saves the state. Each later one begins from it again, so what an earlier
    // trial replaced does not linger.
    if (m_Shipped.empty()) m_Shipped = m_Files;
    m_Files = m_Shipped;
    const auto ofCalendar = CalendarRows::Compute(m_Calendar, m_Today, m_Shipped);
    // The configuration and the documents of the calendar keep their shipped form, so versions and
    // patterns stay right whatever i_Others brings.
    for (const auto& [key, text] : i_Others)
        if (key != "ServerConfigs" && !ofCalendar.contains(key)) m_Files[key] = text;
    m_Texts = m_Files;
    // All entries are parsed, not just those in i_Others, since a document from an earlier trial
    // may have gone back to its shipped text.
    for (auto& [key, entry] : m_Entries) entry->Parse(Document(key));
    // Clearing m_Today makes Renew run although the day is the same; without that the rows of the
    // calendar would be missing. The old value is the beginning of a day, which DayOf maps to
    // itself.
    Renew(std::exchange(m_Today, {}));
}
Json Content::Document(const std::string& i_Key) const {
    auto found = m_Texts.find(i_Key);
    // An unknown key gives a null value rather than an error.
    return found == m_Texts.end() ? Json() : Json(found->second);
}

} // namespace backend
