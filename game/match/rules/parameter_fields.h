// The rules of a match in its configuration: each field of a record is a parameter under the field's key. One that the
// configuration does not have keeps the record's own value.
//
//   WriteRules(config, map);               // what is played where: the map's entry in the mode's document
//   ReadRules(config, m_Rules);            // in the mode
#pragma once

#include "engine/objects/fields.h"
#include "game/match/network/match_commands.h"

namespace game {

class ParameterFields final : public Fields {
public:
    ParameterFields(MatchParameters& i_Parameters, bool i_bReading)
        : m_Parameters(i_Parameters), m_bReading(i_bReading) {}
    bool IsReading() const override { return m_bReading; }

protected:
    void Value(const char* i_Key, bool& v) override { Pass(i_Key, v); }
    void Value(const char* i_Key, int32_t& v) override { Pass(i_Key, v); }
    void Value(const char* i_Key, int64_t& v) override { Pass(i_Key, v); }
    void Value(const char* i_Key, float& v) override { Pass(i_Key, v); }
    void Value(const char* i_Key, double& v) override { Pass(i_Key, v); }
    void Value(const char* i_Key, std::string& v) override; // also one of a list
    void Enum(const char* i_Key, EnumRef& v) override;
    void Text(const char* i_Key, TextRef v) override;
    void List(const char* i_Key, ListRef i_List) override; // of texts, and of what has a text form
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) override { i_Visit(i_Record, *this); }

private:
    template <class T>
    void Pass(const char* i_Key, T& v) {
        if (m_bReading)
            v = m_Parameters.GetParameter<T>(i_Key, v);
        else
            m_Parameters.SetParameter(i_Key, v);
    }
    MatchParameters& m_Parameters;
    bool m_bReading;
    std::vector<std::string> m_List; // the one that is being passed
    size_t m_Next = 0;
};

template <class T>
void WriteRules(MatchParameters& io_Parameters, const T& i_Map) {
    ParameterFields fields(io_Parameters, false);
    const_cast<T&>(i_Map).VisitRules(fields); // writing changes no field
}
template <class T>
void ReadRules(const MatchParameters& i_Parameters, T& o_Rules) {
    ParameterFields fields(const_cast<MatchParameters&>(i_Parameters), true); // and reading no parameter
    o_Rules.Visit(fields);
}

} // namespace game
