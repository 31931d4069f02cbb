/*
 * Decides which language the game speaks and finds its texts by key. The language is the player's
 * stored choice or else the device's, with English in place of one that has no built-in texts.
 * Initialize loads the built-in tables, and DownloadFromRemote later lays a newer table over them.
 * Texts of the host are kept apart and are asked first; their selection is worked out again
 * whenever a table is adopted, because it depends on the language and on the keys the table has.
 */
#include "framework/runtime/localization.h"

#include "engine/files/preferences.h"
#include "engine/services/device.h"
#include "engine/text/characters.h"
#include "engine/text/player_culture.h"
#include "engine/web/web.h"
#include "framework/core/dictionary_reader.h"
#include "framework/runtime/static_configuration.h"
#include "framework/runtime/text_tables.h"

namespace framework {

// --- which language ---

SystemLanguage ApplicationLanguage::MapGameLanguage(SystemLanguage i_Language) {
    // Relies on the order of the enum: everything up to Turkish is a language of the game. Dutch
    // lies beyond it and becomes English.
    if (i_Language <= SystemLanguage::Turkish) return i_Language;
    bool bChinese = i_Language == SystemLanguage::ChineseSimplified || i_Language == SystemLanguage::ChineseTraditional;
    return bChinese ? SystemLanguage::Chinese : SystemLanguage::English;
}
SystemLanguage ApplicationLanguage::GetSystemLanguage() {
    SystemLanguage language = SystemLanguage::Unknown;
    FromName(Device::language(), language);
    bool bChinese = language == SystemLanguage::ChineseSimplified || language == SystemLanguage::ChineseTraditional;
    return bChinese ? SystemLanguage::Chinese : language;
}
bool ApplicationLanguage::TryGetSelectedGameLanguage(SystemLanguage& o_Language) {
    // English is the output whenever the result is false.
    o_Language = SystemLanguage::English;
    std::string name = Preferences::GetText(s_ppKey_GameLanguage);
    SystemLanguage language{};
    if (name.empty() || !FromName(name, language) || NameOf(language) != name) return false; // a number is no name
    o_Language = language;
    return true;
}
SystemLanguage ApplicationLanguage::GetCurrentLanguage() {
    SystemLanguage selected{};
    const SystemLanguage language =
        TryGetSelectedGameLanguage(selected) ? MapGameLanguage(selected) : GetOriginalLanguage();
    std::string texts; // the game is not translated into all that a machine may speak
    // Reading the table is the test whether it exists; its content is not used here.
    return ReadBuiltInText(LocalizStaticConf::LocalizationAssetsPath + std::string(NameOf(language)), texts)
               ? language
               : SystemLanguage::English;
}
bool ApplicationLanguage::IsGameLanguageAlreadySelected(SystemLanguage i_Language) {
    SystemLanguage selected{};
    return TryGetSelectedGameLanguage(selected) && selected == i_Language;
}
bool ApplicationLanguage::SetGameLanguage(SystemLanguage i_Language) {
    if (IsGameLanguageAlreadySelected(i_Language)) return false;
    // Only the choice is stored. The texts in use change with the next Initialize or
    // DownloadFromRemote.
    Preferences::SetText(s_ppKey_GameLanguage, NameOf(i_Language));
    Preferences::Save();
    return true;
}

// --- its texts ---

// A host may know fewer texts than this game, and what answers in its place may know none.
void QLocalization::Adopt(Texts i_Texts, SystemLanguage i_Language) {
    m_TranslationsDict = std::move(i_Texts);
    // The order matters, because merge never replaces a key that is present: the given texts win
    // over the built-in ones of the language, and those over the fallback language.
    for (const std::string& below : {std::string(NameOf(i_Language)), std::string(LocalizStaticConf::FallbackLanguage)})
        if (std::string texts; ReadBuiltInText(LocalizStaticConf::LocalizationAssetsPath + below, texts))
            m_TranslationsDict.merge(QDictionaryByteReader(texts).ReadDictionary());
    PlayerCulture::SetLanguage(NameOf(i_Language));
    // Adds nothing, but rebuilds m_OfHost against the new table.
    AddOfHost({});
}

void QLocalization::AddOfHost(const std::map<SystemLanguage, Texts>& i_Texts) {
    // Keys are stored in lower case because TryGetText searches that way. A later text for the
    // same key replaces the earlier one.
    for (const auto& [language, texts] : i_Texts)
        for (const auto& [key, text] : texts) m_AllOfHost[language][ToLower(key)] = text;
    m_OfHost = m_AllOfHost[m_CurrSelectedLanguage];
    // English fills a gap only when neither the host's texts in the player's language nor the
    // game's own table has the key.
    for (const auto& [key, text] : m_AllOfHost[SystemLanguage::English])
        if (!m_TranslationsDict.contains(key)) m_OfHost.emplace(key, text);
}
void QLocalization::ForgetThoseOfHost() {
    m_AllOfHost.clear();
    m_OfHost.clear();
}

void QLocalization::Initialize() {
    // Has to be set before Adopt, which picks the host's texts by it.
    m_CurrSelectedLanguage = ApplicationLanguage::GetCurrentLanguage();
    // Adopt is about to replace any downloaded table. Were the flag left set, the next download
    // would report success without fetching anything.
    m_bHasValidLanguageDownloaded = false;
    Log::Info("[QLocalization] Texts in {}", NameOf(m_CurrSelectedLanguage));
    Adopt({}, m_CurrSelectedLanguage);
}

void QLocalization::DownloadFromRemote(Callback i_OnSuccess, Callback i_OnFailed) {
    SystemLanguage language = ApplicationLanguage::GetCurrentLanguage();
    // The table for this language is in use already, so success is reported at once and without a
    // request.
    if (m_bHasValidLanguageDownloaded && language == m_DownloadedLanguage) {
        if (i_OnSuccess) i_OnSuccess();
        return;
    }
    m_CurrSelectedLanguage = language;
    // Only one download runs at a time; otherwise an older one could finish last and put its
    // language back.
    m_DownloadRoutine.Stop();
    StartRoutine(Download(std::move(i_OnSuccess), std::move(i_OnFailed)), m_DownloadRoutine);
}

Routine QLocalization::Download(Callback i_OnSuccess, Callback i_OnFailed) {
    // Copied because the member may change during the frames spent waiting.
    SystemLanguage language = m_CurrSelectedLanguage;
    std::string url = RemoteStaticConf::LocalizationsBaseUrl() + std::string(NameOf(language)) + ".txt";
    auto request = Web::Get(url, {{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}}, 20);
    while (!request->bDone) co_await NextFrame{};
    // Stays empty after a request error, a bad status, an empty body or a table without entries,
    // so one test below covers them all. The texts in use are then left as they were.
    std::unordered_map<std::string, std::string> texts;
    if (!request->error.empty())
        Log::Warning("[QLocalization] Failed to download {}: {} [{}]", url, request->error, request->status);
    else if (request->IsGood() && !request->bytes().empty()) {
        Log::Info("[QLocalization] Localizations downloaded from {}", url);
        texts = QDictionaryByteReader(request->bytes()).ReadDictionary();
    }
    bool bGood = !texts.empty();
    if (bGood) {
        Adopt(std::move(texts), language);
        m_bHasValidLanguageDownloaded = true;
        m_DownloadedLanguage = language;
    }
    // Called last, so that a success callback already finds the new texts. Either callback may be
    // unset.
    if (Callback& call = bGood ? i_OnSuccess : i_OnFailed) call();
}

bool QLocalization::TryGetText(const std::string& i_Id, std::string& o_Text) const {
    o_Text.clear();
    const std::string key = ToLower(i_Id);
    // The host's texts come first. An empty key finds nothing in either table.
    for (const Texts* texts : {&m_OfHost, &m_TranslationsDict})
        if (auto found = texts->find(key); !key.empty() && found != texts->end()) {
            o_Text = found->second;
            return true;
        }
    return false;
}
std::string QLocalization::GetText(const std::string& i_Id) const {
    std::string text;
    // A missing text shows the key as the caller spelled it, not in lower case.
    return TryGetText(i_Id, text) ? text : i_Id;
}
bool QLocalization::TryGet(const std::string& i_Id, std::string& o_Text) {
    o_Text.clear();
    QLocalization* self = instance();
    return self && self->TryGetText(i_Id, o_Text);
}
SystemLanguage QLocalization::currentSelectedLanguageMain() {
    return instance() ? instance()->currSelectedLanguage() : SystemLanguage::English;
}

} // namespace framework

template struct engine::Class<framework::QLocalization>;
