// The language in which the game speaks, and its texts by key. A key without text shows as itself.
#pragma once

#include "engine/text/enum.h"
#include "engine/text/player_culture.h"
#include "framework/runtime/singleton.h"

#include <functional>
#include <map>
#include <string>
#include <unordered_map>

namespace framework {

enum class SystemLanguage : int32_t { // what devices speak; the game knows thirteen
    Chinese,
    English,
    French,
    German,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Polish,
    Portuguese,
    Russian,
    Spanish,
    Turkish,
    ChineseSimplified,
    ChineseTraditional,
    Dutch,
    Swedish,
    Unknown
};
ENUM_NAMES(SystemLanguage)

// The player's choice, else the device's language. ApplicationUtils of the game offers the same.
struct ApplicationLanguage {
    static constexpr const char* s_ppKey_GameLanguage = "gameLanguage";
    static SystemLanguage MapGameLanguage(
        SystemLanguage i_Language); // to one of the thirteen; English when there is none
    static SystemLanguage GetSystemLanguage();
    static SystemLanguage GetOriginalLanguage() { return MapGameLanguage(GetSystemLanguage()); }
    static SystemLanguage GetCurrentLanguage();
    static bool TryGetSelectedGameLanguage(SystemLanguage& o_Language);
    static bool IsGameLanguageAlreadySelected(SystemLanguage i_Language);
    static bool SetGameLanguage(SystemLanguage i_Language); // false when it is chosen already
};

class QLocalization : public ZoSingleton<QLocalization> {
public:
    using Callback = std::function<void()>;
    void Initialize(); // the texts that came with the game
    // Newer ones. One of the two is called, unless another download takes this one's place.
    void DownloadFromRemote(Callback i_OnSuccess, Callback i_OnFailed);
    // Texts that came with the host's documents, by language: they stand above all others. What a language lacks is said in
    // English. Those of a further document join them, until somebody forgets them all.
    using Texts = std::unordered_map<std::string, std::string>;
    void AddOfHost(const std::map<SystemLanguage, Texts>& i_Texts);
    void ForgetThoseOfHost();
    SystemLanguage currSelectedLanguage() const { return m_CurrSelectedLanguage; }
    std::string GetText(const std::string& i_Id) const;
    bool TryGetText(const std::string& i_Id, std::string& o_Text) const;

    static constexpr Main<&QLocalization::Initialize> InitializeMain{};
    static constexpr Main<&QLocalization::DownloadFromRemote> DownloadFromRemoteMain{};
    static constexpr Main<&QLocalization::AddOfHost> AddOfHostMain{};
    static constexpr Main<&QLocalization::ForgetThoseOfHost> ForgetThoseOfHostMain{};
    static constexpr Main<&QLocalization::GetText> GetTextMain{};
    static std::string Get(const std::string& i_Id) { return GetTextMain(i_Id); }
    static bool TryGet(const std::string& i_Id, std::string& o_Text);
    static bool TryGetTextMain(const std::string& i_Id, std::string& o_Text) { return TryGet(i_Id, o_Text); }
    static SystemLanguage currentSelectedLanguageMain();
    // A text with places for values. One whose places do not fit shows as it is written, never as an error.
    template <class... A>
    static std::string Format(const std::string& i_Id, const A&... args) {
        return PlayerCulture::Current().Format(Get(i_Id), args...);
    }

private:
    Routine Download(Callback i_OnSuccess, Callback i_OnFailed);
    void Adopt(Texts i_Texts, SystemLanguage i_Language);
    SystemLanguage m_CurrSelectedLanguage = SystemLanguage::English;
    bool m_bHasValidLanguageDownloaded = false;
    SystemLanguage m_DownloadedLanguage = SystemLanguage::English; // of the texts that were adopted last
    Texts m_TranslationsDict;
    Texts m_OfHost;                              // in the player's language
    std::map<SystemLanguage, Texts> m_AllOfHost; // in all that they came in
    RoutineHandle m_DownloadRoutine;
};

} // namespace framework
