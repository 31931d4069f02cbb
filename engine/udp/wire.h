// Binary messages: numbers little-endian at their own width, texts with their length in front.
//
//   NetDataWriter writer;
//   writer.Put(int32_t(7));
//   writer.Put("abc");
//   ...
//   NetDataReader reader(writer.bytes());
//   auto number = reader.Get<int32_t>();
//
// A record lists its fields once for both ways; what it has just read may decide what follows:
//
//   struct Answer {
//       template <class Wire, class Self>
//       static void Travel(Wire& w, Self& s) {
//           w(s.m_PlayerId, s.m_bAccepted);
//           if (!s.m_bAccepted) w(s.m_Reason);
//       }
//   };
//
// What arrives comes from strangers: the reader believes no length before it has compared it with the bytes that are
// left, and throws WireError for anything that cannot be: also for a number that is none or infinite, for a place or a speed
// that nothing in the game can have, and for a rotation that would stretch what it turns. So nobody behind it has to ask.
// Whoever handles a message lets that pass, and so drops the whole message. Free values (lists, dictionaries, arguments of
// events) are in wire_values.h.
#pragma once

#include "engine/math/quaternion.h"
#include "engine/text/date_time.h"

#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

static_assert(std::endian::native == std::endian::little);

struct WireError : std::runtime_error {
    using runtime_error::runtime_error;
};

class Boxed;
class NetDataWriter;
class NetDataReader;

// Written at its own width. `char` and `long long` are none: say int8_t, char16_t or int64_t.
template <class T>
concept WireNumber = (std::is_integral_v<T> && !std::is_same_v<T, char> && !std::is_same_v<T, wchar_t> &&
                      !std::is_same_v<T, char32_t>) ||
                     std::is_same_v<T, float> || std::is_same_v<T, double>;
template <class T>
concept WireVector = std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3> || std::is_same_v<T, Vector4> ||
    std::is_same_v<T, Quaternion>;
template <class T>
concept TravellingRecord = requires(const T& c, T& t, NetDataWriter& w, NetDataReader& r) {
    T::Travel(w, c);
    T::Travel(r, t);
};
template <class T>
concept SerializedRecord = requires(const T& c, T& t, NetDataWriter& w, NetDataReader& r) {
    c.Serialize(w);
    t.Deserialize(r);
};
template <class T>
concept WireRecord = TravellingRecord<T> || SerializedRecord<T>;

class NetDataWriter {
public:
    void Reset() { m_Bytes.clear(); } // keeps its room: one writer serves many messages
    std::span<const uint8_t> bytes() const { return m_Bytes; }
    size_t size() const { return m_Bytes.size(); }

    template <class T>
    requires(WireNumber<T> || WireVector<T>) void Put(T i_Value) { PutBytes(&i_Value, sizeof i_Value); }
    template <class E>
    requires std::is_enum_v<E>
    void Put(E i_Value) { Put(std::underlying_type_t<E>(i_Value)); }
    void Put(std::string_view i_Text); // at most 65534 bytes: longer ones throw
    void Put(DateTime i_Date) { Put(i_Date.ToBinary()); }
    template <WireRecord T>
    void Put(const T& i_Record) {
        if constexpr (SerializedRecord<T>)
            i_Record.Serialize(*this);
        else
            T::Travel(*this, i_Record);
    }
    template <WireRecord T>
    void Put(const std::shared_ptr<T>& i_Record) {
        Put(i_Record ? *i_Record : T());
    }
    void Put(const std::vector<Boxed>& i_Values); // each with its type, see wire_values.h

    template <class... T>
    void operator()(const T&... i_Fields) {
        (Put(i_Fields), ...);
    }

    // Vectors, rotations, dates and records: their number in 32 bits.
    template <class T>
    requires(!WireNumber<T> && !std::is_same_v<T, std::string>) void Put(const std::vector<T>& i_List) {
        PutCount(i_List.size());
        for (const T& element : i_List) Put(element);
    }
    // Numbers too, where peers expect the count in 32 bits: w.LongList(s.m_Reductions) in a Travel.
    template <WireNumber T>
    void LongList(const std::vector<T>& i_List) {
        PutCount(i_List.size());
        for (T element : i_List) Put(element);
    }
    // Numbers, characters and texts: their number in 16 bits, so at most 65535.
    template <WireNumber T>
    void PutArray(std::span<const T> i_List) {
        PutShortCount(i_List.size());
        PutBytes(i_List.data(), i_List.size_bytes());
    }
    template <WireNumber T>
    void PutArray(const std::vector<T>& i_List) {
        PutShortCount(i_List.size());
        for (T element : i_List) Put(element);
    }
    void PutArray(std::u16string_view i_Text) { PutArray(std::span<const char16_t>(i_Text)); }
    void PutArray(const std::vector<std::string>& i_Texts);

    void PutCount(size_t i_Count);
    void PutBytes(const void* i_Data, size_t i_Size); // as they are, without a length

private:
    void PutShortCount(size_t i_Count);
    std::vector<uint8_t> m_Bytes;
};

// Reads bytes that somebody else holds: those of an arriving message last as long as its callback.
class NetDataReader {
public:
    NetDataReader() = default;
    explicit NetDataReader(std::span<const uint8_t> i_Bytes) : m_Bytes(i_Bytes) {}
    size_t remaining() const { return m_Bytes.size(); }
    std::span<const uint8_t> rest() const { return m_Bytes; }

    template <class T>
    T Get() {
        T value{};
        GetInto(value);
        return value;
    }
    template <class T>
    requires(WireNumber<T> || WireVector<T>) void GetInto(T& o_Value) {
        if constexpr (std::is_same_v<T, bool>)
            o_Value = *Take(1) == 1;
        else
            std::memcpy(static_cast<void*>(&o_Value), Take(sizeof(T)), sizeof(T));
        if constexpr (!std::is_integral_v<T>) Check(o_Value);
    }
    template <class E>
    requires std::is_enum_v<E>
    void GetInto(E& o_Value) { o_Value = E(Get<std::underlying_type_t<E>>()); } // may be one that has no name
    void GetInto(std::string& o_Text);
    void GetInto(DateTime& o_Date) { o_Date = DateTime::FromBinary(Get<int64_t>()); }
    template <WireRecord T>
    void GetInto(T& o_Record) {
        if constexpr (SerializedRecord<T>)
            o_Record.Deserialize(*this);
        else
            T::Travel(*this, o_Record);
    }
    template <WireRecord T>
    void GetInto(std::shared_ptr<T>& o_Record) {
        o_Record = std::make_shared<T>();
        GetInto(*o_Record);
    }
    void GetInto(std::vector<Boxed>& o_Values);
    template <class T>
    requires(!WireNumber<T> && !std::is_same_v<T, std::string>) void GetInto(std::vector<T>& o_List) {
        size_t count = GetCount(WireVector<T> ? sizeof(T) : std::is_same_v<T, DateTime> ? 8 : 1);
        o_List.clear();
        if constexpr (WireVector<T>) o_List.reserve(count); // a record may be far larger than its bytes
        while (count-- > 0) GetInto(o_List.emplace_back());
    }

    template <class... T>
    void operator()(T&... o_Fields) {
        (GetInto(o_Fields), ...);
    }

    template <WireNumber T>
    void LongList(std::vector<T>& o_List) {
        o_List.resize(GetCount(sizeof(T)));
        for (T& element : o_List) GetInto(element);
    }

    template <class T>
    requires(WireNumber<T> || std::is_same_v<T, std::string>) std::vector<T> GetArray() {
        size_t count = GetShortCount(std::is_same_v<T, std::string> ? 2 : sizeof(T));
        std::vector<T> list(count);
        for (size_t i = 0; i < count; ++i) list[i] = Get<T>();
        return list;
    }
    std::u16string GetCharArray();

    // A number of elements that follow, of at least so many bytes each: more than can follow is refused.
    size_t GetCount(size_t i_MinimumBytes = 1);
    const uint8_t* Take(size_t i_Size); // these bytes, as they are

    // Held while a value inside a value is read: they may not nest without end.
    class Nesting {
    public:
        explicit Nesting(NetDataReader& i_Reader);
        ~Nesting() { --m_Reader.m_Depth; }
        Nesting(const Nesting&) = delete;

    private:
        NetDataReader& m_Reader;
    };

    bool TellOnce() { return !std::exchange(m_bTold, true); } // one message fills no log

private:
    size_t GetShortCount(size_t i_MinimumBytes);
    static void Check(double i_Number);
    static void Check(const Vector4& i_Vector);
    static void Check(const Vector3& v) { Check(Vector4(v, 0)); }
    static void Check(const Vector2& v) { Check(Vector4(v, 0)); }
    static void Check(const Quaternion& i_Rotation);
    std::span<const uint8_t> m_Bytes;
    int m_Depth = 0;
    bool m_bTold = false;
};

// In a Travel, for a text or a list that is mostly empty: one byte says whether it follows.
template <class Wire, class T>
void TravelIfAny(Wire& w, T& io_Field) {
    bool bAny = !io_Field.empty();
    w(bAny);
    if (bAny)
        w(io_Field);
    else if constexpr (!std::is_const_v<T>)
        io_Field.clear();
}

// For records that are known by a base class with Serialize and Deserialize: both go over the record's one list. One that
// has to look at what has arrived does so in OnArrived().
template <class Record, class Base>
class Travelling : public Base {
public:
    void Serialize(NetDataWriter& io_Writer) const override {
        Record::Travel(io_Writer, static_cast<const Record&>(*this));
    }
    void Deserialize(NetDataReader& io_Reader) override {
        auto& record = static_cast<Record&>(*this);
        record = Record(); // nothing of an earlier message stays
        Record::Travel(io_Reader, record);
        if constexpr (requires { record.OnArrived(); }) record.OnArrived();
    }
};

} // namespace engine
