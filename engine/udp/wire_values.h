// Boxed values in messages: one byte says what follows. Records that may travel are registered under the name that peers
// know them by; a name from the wire is looked up in that table and nowhere else.
//
//   struct Order : NetworkRecordOf<Order> {
//       static constexpr const char* c_TypeName = "Game.Order";
//       int32_t target = 0;
//       template <class Wire, class Self>
//       static void Travel(Wire& w, Self& s) {
//           w(s.target);
//       }
//   };
//   template struct engine::NetworkRecordType<game::Order>;     // in the .cpp, outside all namespaces
#pragma once

#include "engine/json/boxed.h"
#include "engine/udp/wire.h"

#include <map>

namespace engine {

enum class NetworkTypeCode : uint8_t {
    Unknown,
    Boolean,
    Char,
    Byte,
    SByte,
    Short,
    UShort,
    Int,
    UInt,
    Long,
    ULong,
    Float,
    Double,
    String,
    Vector2,
    Vector3,
    Quaternion,
    Dictionary,
    List,
    GenericSerializable,
    Object,
    BooleanArray,
    CharArray,
    ByteArray,
    SByteArray,
    ShortArray,
    UShortArray,
    IntArray,
    UIntArray,
    LongArray,
    ULongArray,
    FloatArray,
    DoubleArray,
    StringArray,
    Vector2Array,
    Vector3Array,
    QuaternionArray,
    DictionaryArray,
    ListArray,
    GenericSerializableArray,
    ObjectArray,
};

class NetworkRecord : public BoxedRecord {
public:
    virtual const char* typeName() const = 0;
    virtual void Serialize(NetDataWriter& io_Writer) const = 0;
    virtual void Deserialize(NetDataReader& io_Reader) = 0;
};

template <class Record>
class NetworkRecordOf : public Travelling<Record, NetworkRecord> {
public:
    const char* typeName() const override { return Record::c_TypeName; }
};

namespace NetworkRecords {
using Make = std::shared_ptr<NetworkRecord> (*)();
bool Register(const char* i_TypeName, Make i_Make);
std::shared_ptr<NetworkRecord> New(const std::string& i_TypeName); // throws WireError for a name nobody registered
} // namespace NetworkRecords

template <class T>
struct NetworkRecordType {
    static const bool s_bRegistered;
};
template <class T>
const bool NetworkRecordType<T>::s_bRegistered =
    NetworkRecords::Register(T::c_TypeName, []() -> std::shared_ptr<NetworkRecord> { return std::make_shared<T>(); });

namespace NetworkSerializationUtility {

NetworkTypeCode GetNetworkTypeCode(const Boxed& i_Value);
// What cannot travel (nothing, dates, enumerations, unknown classes) leaves no bytes and a warning.
void PutObj(NetDataWriter& io_Writer, const Boxed& i_Value);
// Inside a counted list it leaves a byte that reads as nothing, so that what follows keeps its place.
void PutElement(NetDataWriter& io_Writer, const Boxed& i_Value);
Boxed GetObj(NetDataReader& io_Reader); // throws WireError when the rest of the message cannot be read
void PutObjArray(NetDataWriter& io_Writer, const std::vector<Boxed>& i_Values);
std::vector<Boxed> GetObjArray(NetDataReader& io_Reader);

// Lists and maps whose types both sides know: only the number of elements goes ahead. One of another type ends the message.
template <class T>
void PutList(NetDataWriter& io_Writer, const std::vector<T>& i_List) {
    io_Writer.PutCount(i_List.size());
    for (const T& element : i_List) PutElement(io_Writer, element);
}
template <class Map>
void PutDictionary(NetDataWriter& io_Writer, const Map& i_Map) {
    io_Writer.PutCount(i_Map.size());
    for (const auto& [key, value] : i_Map) {
        PutElement(io_Writer, key);
        PutElement(io_Writer, value);
    }
}
template <class T>
T GetAs(NetDataReader& io_Reader) {
    Boxed value = GetObj(io_Reader);
    if (!value.Holds<T>()) throw WireError("a value of another type than the message should have here");
    return value.Get<T>();
}
template <class T>
std::vector<T> GetList(NetDataReader& io_Reader) {
    std::vector<T> list;
    for (size_t count = io_Reader.GetCount(); count > 0; --count) list.push_back(GetAs<T>(io_Reader));
    return list;
}
template <class Key, class Value>
std::map<Key, Value> GetDictionary(NetDataReader& io_Reader) { // the last of two equal keys counts
    std::map<Key, Value> map;
    for (size_t count = io_Reader.GetCount(2); count > 0; --count) {
        Key key = GetAs<Key>(io_Reader);
        map.insert_or_assign(std::move(key), GetAs<Value>(io_Reader));
    }
    return map;
}

} // namespace NetworkSerializationUtility

} // namespace engine
