// Tables of texts: CSV and XML files, ini files, and the texts of each language.
#pragma once

#include "framework/core/name.h"
#include "framework/runtime/singleton.h"

#include <map>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

namespace pugi {
class xml_document;
}

namespace framework {

namespace ZoCSVReader {
using Row = std::map<std::string, std::string>; // by column name; a short line lacks the last ones
// Commas inside double quotes separate nothing; quotes around a value and every backslash go. Lines without a first value
// are left out.
std::vector<Row> Read(const std::string& fileContent);
std::vector<Row> LoadAndRead(const std::string& filePath); // a built-in text
std::vector<Row> ReadFromFile(const std::string& i_FilePath);
} // namespace ZoCSVReader

namespace ZoXMLReader {
using Document = std::shared_ptr<pugi::xml_document>; // parse errors throw FormatError
Document Read(const std::string& i_String);
Document LoadAndRead(const std::string& i_ResourceFilePath);
Document ReadFromFile(const std::string& i_FilePath);
} // namespace ZoXMLReader

bool ReadBuiltInText(const std::string& i_Path, std::string& o_Text); // content/<path>, with one of the endings of texts

enum class ZoAppLanguage : int32_t { English, Italian, French, German, Spanish, Japanese };
namespace ZoAppLanguageUtils {
inline constexpr int appLanguageCodeCount = 6;
std::string GetAppLanguageCodeByIndex(int i_Index);
inline std::string GetAppLanguageCodeByAppLanguage(ZoAppLanguage i_AppLanguage) { return GetAppLanguageCodeByIndex(int(i_AppLanguage)); }
inline int32_t GetAppLanguageCodeHashByIndex(int i_Index) { return ZoHashFunctionLibrary::Hash(GetAppLanguageCodeByIndex(i_Index)); }
inline int32_t GetAppLanguageCodeHashByAppLanguage(ZoAppLanguage i_AppLanguage) { return GetAppLanguageCodeHashByIndex(int(i_AppLanguage)); }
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
    void AddSupportedLanguage(ZoName i_LanguageCode, std::shared_ptr<Texts> i_Dictionary); // shared with the caller when new
    int32_t GetSupportedLanguageCode(int i_Index) const;
    bool IsLanguageSupported(ZoName i_LanguageCode) const { return m_Languages.count(i_LanguageCode) > 0; }
    void SetMainLanguage(ZoName i_LanguageCode);
    std::string GetLocalizedText(ZoName i_LabelId) const;
    std::string GetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId) const;
    bool TryGetLocalizedText(ZoName i_LabelId, std::string& o_LocalizedText) const;
    bool TryGetLocalizedText(ZoName i_LanguageCode, ZoName i_LabelId, std::string& o_LocalizedText) const;

    static constexpr Main<&ZoTextManager::Initialize> InitializeMain{};
    static constexpr Main<&ZoTextManager::initialized> initializedMain{};
    static constexpr Main<&ZoTextManager::supportedLanguageCount> supportedLanguageCountMain{};
    static constexpr Main<&ZoTextManager::mainLanguageCode> mainLanguageCodeMain{};
    static constexpr Main<&ZoTextManager::LoadCSVFile> LoadCSVFileMain{};
    static constexpr Main<&ZoTextManager::LoadXMLFile> LoadXMLFileMain{};
    static constexpr Main<&ZoTextManager::AddSupportedLanguage> AddSupportedLanguageMain{};
    static constexpr Main<&ZoTextManager::IsLanguageSupported> IsLanguageSupportedMain{};
    static constexpr Main<&ZoTextManager::SetMainLanguage> SetMainLanguageMain{};
    template <class... A>
    static std::string GetLocalizedTextMain(const A&... args) { return instance() ? instance()->GetLocalizedText(args...) : std::string(); }

private:
    static bool Find(const Texts* i_Texts, ZoName i_Key, std::string& o_Value);
    bool m_Initialized = false;
    std::vector<int32_t> m_SupportedLanguagesCode;
    std::unordered_map<int32_t, std::shared_ptr<Texts>> m_Languages;
    int32_t m_MainLanguageCode = 0;
    std::shared_ptr<Texts> m_MainLanguage;
};

// Reads and writes ini text. Comments, blank lines and the order of lines survive a change. The first section of a name and
// the first key in it count. Safe from several threads.
class ZoIniParser {
public:
    void Open(const std::string& i_Path); // a missing file is made empty
    void OpenFromString(const std::string& i_Text);
    void OpenResource(const std::string& i_Name, const std::string* i_Text); // the player's copy of it, else the text itself
    void Initialize(const std::string& iniString, bool AutoFlush);
    void Close();
    void Refresh();
    bool error() const { return m_bError; }
    const std::string& FileName() const { return m_FileName; }
    const std::string& iniString() const { return m_IniString; }

    bool IsSectionExists(const std::string& SectionName) const { return m_Sections.count(SectionName) > 0; }
    bool IsKeyExists(const std::string& SectionName, const std::string& Key) const;
    std::string ReadValue(const std::string& SectionName, const std::string& Key, const std::string& DefaultValue) const;
    int32_t ReadIntValue(const std::string& SectionName, const std::string& Key, int32_t DefaultValue) const;
    int64_t ReadLongValue(const std::string& SectionName, const std::string& Key, int64_t DefaultValue) const;
    double ReadDoubleValue(const std::string& SectionName, const std::string& Key, double DefaultValue) const;
    float ReadFloatValue(const std::string& s, const std::string& k, float d) const { return float(ReadDoubleValue(s, k, d)); }
    bool ReadBoolValue(const std::string& SectionName, const std::string& Key, bool DefaultValue) const;
    std::vector<uint8_t> ReadBytes(const std::string& SectionName, const std::string& Key, const std::vector<uint8_t>& DefaultValue) const;

    // A line break in any of the three throws ArgumentError: it would become other keys.
    void WriteValue(const std::string& SectionName, const std::string& Key, const std::string& Value);
    void WriteValue(const std::string& s, const std::string& k, const char* v) { WriteValue(s, k, std::string(v)); }
    void WriteValue(const std::string& s, const std::string& k, bool v) { WriteValue(s, k, std::string(v ? "True" : "False")); }
    void WriteValue(const std::string& s, const std::string& k, int64_t v) { WriteValue(s, k, std::to_string(v)); }
    void WriteValue(const std::string& s, const std::string& k, double v);
    void WriteValue(const std::string& s, const std::string& k, const std::vector<uint8_t>& v) { WriteValue(s, k, EncodeByteArray(v)); }
    void SectionDelete(const std::string& SectionName);
    void KeyDelete(const std::string& SectionName, const std::string& Key);

    static std::string EncodeByteArray(const std::vector<uint8_t>& i_Bytes);
    static std::vector<uint8_t> DecodeByteArray(const std::string& i_Text); // throws FormatError
    static bool ParseSectionName(const std::string& line, std::string& o_Name);
    static bool ParseKeyValuePair(const std::string& line, std::string& Key, std::string& Value);
    static bool isComment(const std::string& line);

private:
    using Section = std::map<std::string, std::string>;
    void PerformFlush();
    void Changed();
    mutable std::recursive_mutex m_Lock;
    bool m_bError = false, m_AutoFlush = false, m_CacheModified = false;
    std::string m_FileName, m_IniString;
    std::map<std::string, Section> m_Sections, m_Modified;
};

// Values that a build or a machine overrides at the start without being built again.
class ZoIniParams : public ZoSingleton<ZoIniParams> {
public:
    void Initialize(const std::string& i_IniFilePath);
    bool isInitialized() const { return bool(m_IniParser); }
    std::string GetData(const std::string& i_Section, const std::string& i_Key, const std::string& i_DefaultValue) const;
    float GetFloatData(const std::string& i_Section, const std::string& i_Key, float i_DefaultValue) const;
    int32_t GetIntData(const std::string& i_Section, const std::string& i_Key, int32_t i_DefaultValue) const;
    bool GetBoolData(const std::string& i_Section, const std::string& i_Key, bool i_DefaultValue) const;

    static constexpr Main<&ZoIniParams::Initialize> InitializeMain{};
    static constexpr Main<&ZoIniParams::isInitialized> isInitializedMain{};
    static std::string GetDataMain(const std::string& s, const std::string& k, const std::string& d) { return instance() ? instance()->GetData(s, k, d) : d; }
    static float GetFloatDataMain(const std::string& s, const std::string& k, float d) { return instance() ? instance()->GetFloatData(s, k, d) : d; }
    static int32_t GetIntDataMain(const std::string& s, const std::string& k, int32_t d) { return instance() ? instance()->GetIntData(s, k, d) : d; }
    static bool GetBoolDataMain(const std::string& s, const std::string& k, bool d) { return instance() ? instance()->GetBoolData(s, k, d) : d; }

private:
    std::unique_ptr<ZoIniParser> m_IniParser;
};

} // namespace framework
