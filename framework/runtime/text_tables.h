// Tables of texts in CSV and XML files, and the texts of each language.
#pragma once

#include "framework/core/name.h"
#include "framework/runtime/singleton.h"

#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace framework {

namespace ZoCSVReader {
// Values by column name, in the order of the columns; a short line lacks the last ones.
class Row : public std::vector<std::pair<std::string, std::string>> {
public:
    const_iterator find(std::string_view i_Column) const;
    size_t count(std::string_view i_Column) const { return find(i_Column) != end(); }
    const std::string& operator[](std::string_view i_Column) const; // empty when it is missing
};
// Commas inside double quotes separate nothing; quotes around a value and every backslash go. Lines without a first value
// are left out.
std::vector<Row> Read(const std::string& fileContent);
std::vector<Row> LoadAndRead(const std::string& filePath); // a built-in text
std::vector<Row> ReadFromFile(const std::string& i_FilePath);
} // namespace ZoCSVReader

bool ReadBuiltInText(const std::string& i_Path,
                     std::string& o_Text); // content/<path>, with one of the endings of texts

enum class ZoAppLanguage : int32_t { English, Italian, French, German, Spanish, Japanese };
namespace ZoAppLanguageUtils {
inline constexpr int appLanguageCodeCount = 6;
std::string GetAppLanguageCodeByIndex(int i_Index);
inline std::string GetAppLanguageCodeByAppLanguage(ZoAppLanguage i_AppLanguage) {
    return GetAppLanguageCodeByIndex(int(i_AppLanguage));
}
inline int32_t GetAppLanguageCodeHashByIndex(int i_Index) {
    return ZoHashFunctionLibrary::Hash(GetAppLanguageCodeByIndex(i_Index));
}
inline int32_t GetAppLanguageCodeHashByAppLanguage(ZoAppLanguage i_AppLanguage) {
    return GetAppLanguageCodeHashByIndex(int(i_AppLanguage));
}
} // namespace ZoAppLanguageUtils

// Texts by language and id; both may be given as text or as name id. A text that a language lacks is missing: no other
// language stands in.
class ZoTextManager : public ZoSingleton<ZoTextManager> {
public:
    using Texts = std::unordered_map<int32_t, std::string>;
    static constexpr const char* s_CSV_TextId = "TAG";

    void Initialize();
    bool initialized() const { return m_Initialized; }
    int supportedLanguageCount() const { return int(m_SupportedLanguagesCode.size()); }
    int32_t mainLanguageCode() const { return m_MainLanguageCode; }
    void LoadCSVFile(const std::string& i_ResourcePath);
    void LoadXMLFile(const std::string& i_ResourcePath);
    void AddSupportedLanguage(ZoName i_LanguageCode,
                              std::shared_ptr<Texts> i_Dictionary); // shared with the caller when new
    int32_t GetSupportedLanguageCode(int i_Index) const;
    bool IsLanguageSupported(ZoName i_LanguageCode) const { return m_Languages.count(i_LanguageCode) > 0; }
    void SetMainLanguage(ZoName i_LanguageCode);
    std::string GetLocalizedText(ZoName i_LabelId) const;
    std::string GetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId) const;
    bool TryGetLocalizedText(ZoName i_LabelId, std::string& o_LocalizedText) const;
    bool TryGetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId, std::string& o_LocalizedText) const;

    static constexpr Main<&ZoTextManager::AddSupportedLanguage> AddSupportedLanguageMain{};
    static bool TryGetLocalizedTextMain(ZoName i_LabelId, std::string& o_LocalizedText) {
        o_LocalizedText.clear();
        return instance() && instance()->TryGetLocalizedText(i_LabelId, o_LocalizedText);
    }

private:
    static bool Find(const Texts* i_Texts, ZoName i_Key, std::string& o_Value);
    bool m_Initialized = false;
    std::vector<int32_t> m_SupportedLanguagesCode;
    std::unordered_map<int32_t, std::shared_ptr<Texts>> m_Languages;
    int32_t m_MainLanguageCode = 0;
    std::shared_ptr<Texts> m_MainLanguage;
};

} // namespace framework
