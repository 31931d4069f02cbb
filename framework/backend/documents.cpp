/*
 * Hands arriving title and player documents to the entries that hold them. Title documents go to a
 * known entry or to a new one of a matching family, except the localization tables, which are
 * regrouped by language and passed to the text managers. Player documents pass through
 * ZoPlayFabData first, so its copy is up to date before the entries parse. Renew updates player
 * entries directly and notifies only after all of them have been handled.
 */
#include "framework/backend/documents.h"

#include "engine/objects/fields.h"
#include "engine/services/device.h"
#include "engine/text/text.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/data_version.h"
#include "framework/backend/document_family.h"
#include "framework/backend/document_values.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/text_tables.h"

namespace framework {

void DocumentEntry::Parse(const Json& i_Document) {
    // Moved before parsing, so the version has changed even if ParseValue throws.
    DataVersion::Move();
    ParseValue(ZoPlayFabUtils::ConvertObject(i_Document));
}

void PlayFabDataConfig::Row::Visit(Fields& v) {
    v("id", entryId);
    v("type", entryType);
}
void PlayFabDataConfig::Visit(Fields& v) {
    v("entries", m_Entries);
}

// A static inside a function, because DocumentFamily registers during static initialisation, whose
// order between source files is not fixed. The map is built on the first call, whichever file
// makes it.
static std::map<std::string, const ClassInfo*>& Families() {
    static std::map<std::string, const ClassInfo*> s_Families;
    return s_Families;
}
bool AddDocumentFamily(const char* i_KeyBegin, const ClassInfo& i_Class) {
    // The first registration of a beginning wins; a second one returns false and changes nothing.
    // Only the address of i_Class is kept, so it must live as long as the map.
    return Families().emplace(i_KeyBegin, &i_Class).second;
}
const ClassInfo* FindDocumentFamily(const std::string& i_Key) {
    // The map is sorted, so a shorter beginning is met first: with "Event_" and "Event_Night_"
    // registered, "Event_Night_1" gets the class of "Event_". No beginning should start with
    // another.
    for (const auto& [begin, type] : Families())
        if (i_Key.starts_with(begin)) return type;
    return nullptr;
}

void ZoGamePlayFabTitleData::Initialize() {
    Register(Assets::Load<ZoGamePlayFabTitleDataConfig>(s_ResourcePath_Config).get());
}
bool ZoGamePlayFabTitleData::LoadDataFrom(const Json& i_KeysAndDocuments) {
    std::vector<ZoPlayFabEntry> entries;
    Json all = ZoPlayFabUtils::ConvertObject(i_KeysAndDocuments);
    for (const auto& [key, value] : all.members()) entries.push_back({key, value});
    ParseTitleData(entries);
    // True means that the document named at least one key, not that the entries could read their
    // values.
    return !entries.empty();
}
void ZoGamePlayFabTitleData::ParseTitleData(const std::vector<ZoPlayFabEntry>& i_Data) {
    for (const ZoPlayFabEntry& entry : i_Data)
        if (entry.name.starts_with("Localization"))
            ParseLocalizations(entry.value);
        else {
            // The entry is looked up before the family, so a family document that arrives again
            // reuses the entry added the first time.
            auto* known = GetEntry(ZoName(entry.name));
            ParseInto(known ? known : AddEntry(entry.name, FindDocumentFamily(entry.name)), entry.name, entry.value);
        }
}
// Turns rows of one id with a text per language code into one table per language.
void ZoGamePlayFabTitleData::ParseLocalizations(const Json& i_Data) {
    std::vector<std::pair<std::string, std::shared_ptr<ZoTextManager::Texts>>> languages;
    std::map<SystemLanguage, QLocalization::Texts> shown;
    const Json rows = ZoPlayFabUtils::ConvertObject(i_Data);
    for (const Json& element : rows.elements()) {
        const std::string& id = element["id"].AsText();
        if (ZoStringFunctionLibrary::IsInvalidOrEmpty(id)) continue;
        for (const auto& [code, text] : element.members()) {
            if (code == "id" || code == "#note" || !text.IsText()) continue;
            auto known =
                std::find_if(languages.begin(), languages.end(), [&](const auto& l) { return l.first == code; });
            // The iterator from insert replaces the old one, since growing the vector may
            // invalidate it.
            if (known == languages.end())
                known = languages.insert(languages.end(), {code, std::make_shared<ZoTextManager::Texts>()});
            const std::string plain = Replace(Replace(text.AsText(), "&apos;", "'"), "&dot;", ".");
            (*known->second)[ZoName(id)] = plain;
            SystemLanguage language{};
            // A code that matches no SystemLanguage is still in the table by code, but not in the
            // one for QLocalization.
            if (FromName(Device::NameOfLanguage(code), language)) shown[language][id] = plain;
        }
    }
    // Handed over only after the last row, so each table is complete when its manager gets it.
    for (const auto& [code, texts] : languages) ZoTextManager::AddSupportedLanguageMain(code, texts);
    QLocalization::AddOfHostMain(shown);
}

void ZoGamePlayFabPlayerData::Initialize() {
    Register(Assets::Load<ZoGamePlayFabPlayerDataConfig>(s_ResourcePath_Config).get());
}
void ZoGamePlayFabPlayerData::ParseData(const Json& i_Data) {
    ZoPlayFabData::ParsePlayerDataMain(
        i_Data, [this](const std::vector<ZoPlayFabEntry>& i_Entries) { ParsePlayerData(i_Entries); });
}
void ZoGamePlayFabPlayerData::ParsePlayerData(const std::vector<ZoPlayFabEntry>& i_Data) {
    for (const ZoPlayFabEntry& entry : i_Data) {
        int32_t id;
        // A key that reads as a number is taken as an id: "12" becomes ZoName::FromId(12), while
        // "Profile" is looked up by name.
        ParseInto(GetEntry(ReadNumber(entry.name, id, true) ? ZoName::FromId(id) : ZoName(entry.name)), entry.name,
                  entry.value);
    }
}
void ZoGamePlayFabPlayerData::Renew(const Json& i_Data) {
    DataVersion::Move();
    // Notifications are collected and run after the loop, so a listener that looks at another
    // document finds it renewed too.
    std::vector<std::function<void()>> told;
    // The try stands inside the loop: a document that throws is logged and gets no notification,
    // and the rest are still renewed. Keys without an entry are skipped.
    for (const auto& [key, text] : i_Data.members())
        if (auto* entry = GetEntry(ZoName(key))) try {
                told.push_back(entry->Renew(text));
            } catch (const std::exception& error) {
                Log::Error("The document '{}' could not be read: {}", key, error.what());
            }
    for (const auto& tell : told)
        if (tell) tell();
}

} // namespace framework

// Stands outside framework because an explicit instantiation must appear in a namespace that
// encloses its template, here engine::Class.
template struct engine::Class<framework::ZoGamePlayFabTitleDataConfig>;
template struct engine::Class<framework::ZoGamePlayFabPlayerDataConfig>;
