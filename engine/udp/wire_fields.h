// Records on the wire, over the field list that they have anyway: every field in its order, numbers at their own width,
// enumerations in 32 bits, lists with their number in 32 bits in front.
//
//   template <class Wire, class Self>
//   static void Travel(Wire& w, Self& s) {
//       TravelFields(w, s);
//   }
#pragma once

#include "engine/objects/fields.h"
#include "engine/udp/wire.h"

namespace engine {

class WireFields final : public Fields {
public:
    explicit WireFields(NetDataWriter& i_Writer) : m_Writer(&i_Writer) {}
    explicit WireFields(NetDataReader& i_Reader) : m_Reader(&i_Reader) {}
    bool IsReading() const override { return m_Reader; }

protected:
    bool HasOptional(const char*, bool i_bHeld) override {
        Pass(i_bHeld);
        return i_bHeld;
    }
    void Value(const char*, bool& v) override { Pass(v); }
    void Value(const char*, int32_t& v) override { Pass(v); }
    void Value(const char*, int64_t& v) override { Pass(v); }
    void Value(const char*, float& v) override { Pass(v); }
    void Value(const char*, double& v) override { Pass(v); }
    void Value(const char*, std::string& v) override { Pass(v); }
    void Enum(const char*, EnumRef& v) override;
    void Text(const char*, TextRef v) override;
    void List(const char*, ListRef i_List) override;
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) override { i_Visit(i_Record, *this); }

private:
    template <class T>
    void Pass(T& v) {
        m_Reader ? m_Reader->GetInto(v) : m_Writer->Put(v);
    }
    NetDataWriter* m_Writer = nullptr;
    NetDataReader* m_Reader = nullptr;
};

template <class T>
void TravelFields(NetDataWriter& io_Writer, const T& i_Record) {
    WireFields fields(io_Writer);
    const_cast<T&>(i_Record).Visit(fields); // writing changes no field
}
template <class T>
void TravelFields(NetDataReader& io_Reader, T& o_Record) {
    WireFields fields(io_Reader);
    o_Record.Visit(fields);
}

} // namespace engine
