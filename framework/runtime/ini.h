// Ini files: values that a build or a machine overrides at the start without being built again.
#pragma once

#include "engine/text/errors.h"
#include "framework/runtime/singleton.h"

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace framework {

// Reads and writes ini text. Comments, blank lines and the order of lines survive a change. The first section of a name and
// the first key in it count. Safe from several threads.
class ZoIniParser {
public:
    void Open(const std::string& i_Path); // a missing file is made empty
    void OpenFromString(const std::string& i_Text);
    void OpenResource(const std::string& i_Name,
                      const std::string* i_Text); // the player's copy of it, else the text itself
    void Initialize(const std::string& iniString, bool AutoFlush);
    void Close();
    void Refresh();
    bool error() const { return m_bError; }
    const std::string& FileName() const { return m_FileName; }
    const std::string& iniString() const { return m_IniString; }

    bool IsSectionExists(const std::string& SectionName) const;
    bool IsKeyExists(const std::string& SectionName, const std::string& Key) const;
    std::string ReadValue(const std::string& SectionName, const std::string& Key,
                          const std::string& DefaultValue) const;
    int32_t ReadIntValue(const std::string& SectionName, const std::string& Key, int32_t DefaultValue) const;
    int64_t ReadLongValue(const std::string& SectionName, const std::string& Key, int64_t DefaultValue) const;
    double ReadDoubleValue(const std::string& SectionName, const std::string& Key, double DefaultValue) const;
    float ReadFloatValue(const std::string& s, const std::string& k, float d) const {
        return float(ReadDoubleValue(s, k, d));
    }
    bool ReadBoolValue(const std::string& SectionName, const std::string& Key, bool DefaultValue) const;
    std::vector<uint8_t> ReadBytes(const std::string& SectionName, const std::string& Key,
                                   const std::vector<uint8_t>& DefaultValue) const;

    // A line break in any of the three throws ArgumentError: it would become other keys.
    void WriteValue(const std::string& SectionName, const std::string& Key, const std::string& Value);
    void WriteValue(const std::string& s, const std::string& k, const char* v) { WriteValue(s, k, std::string(v)); }
    void WriteValue(const std::string& s, const std::string& k, bool v) {
        WriteValue(s, k, std::string(v ? "True" : "False"));
    }
    void WriteValue(const std::string& s, const std::string& k, int32_t v) { WriteValue(s, k, std::to_string(v)); }
    void WriteValue(const std::string& s, const std::string& k, int64_t v) { WriteValue(s, k, std::to_string(v)); }
    void WriteValue(const std::string& s, const std::string& k, double v);
    void WriteValue(const std::string& s, const std::string& k, const std::vector<uint8_t>& v) {
        WriteValue(s, k, EncodeByteArray(v));
    }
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

// The file of this build or machine, read once at the start.
class ZoIniParams : public ZoSingleton<ZoIniParams> {
public:
    void Initialize(const std::string& i_IniFilePath);
    bool isInitialized() const { return bool(m_IniParser); }
    std::string GetData(const std::string& i_Section, const std::string& i_Key,
                        const std::string& i_DefaultValue) const;
    float GetFloatData(const std::string& i_Section, const std::string& i_Key, float i_DefaultValue) const;
    int32_t GetIntData(const std::string& i_Section, const std::string& i_Key, int32_t i_DefaultValue) const;
    bool GetBoolData(const std::string& i_Section, const std::string& i_Key, bool i_DefaultValue) const;

    static std::string GetDataMain(const std::string& s, const std::string& k, const std::string& d) {
        return instance() ? instance()->GetData(s, k, d) : d;
    }
    static int32_t GetIntDataMain(const std::string& s, const std::string& k, int32_t d) {
        return instance() ? instance()->GetIntData(s, k, d) : d;
    }
    static bool GetBoolDataMain(const std::string& s, const std::string& k, bool d) {
        return instance() ? instance()->GetBoolData(s, k, d) : d;
    }

private:
    std::unique_ptr<ZoIniParser> m_IniParser;
};

} // namespace framework
