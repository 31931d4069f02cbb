// Boxed values in messages: one byte says what follows. Records that may travel are registered under the name that peers
// know them by; a name from the wire is looked up in that table and nowhere else.
//
//   class AircraftSpawnData : public NetworkRecord {
//   public:
//       static constexpr const char* c_TypeName = "AircraftSpawnData";
//       const char* typeName() const override { return c_TypeName; }
//       void Serialize(NetDataWriter&) const override;
//       void Deserialize(NetDataReader&) override;
//   };
//   template struct engine::NetworkRecordType<game::AircraftSpawnData>;     // in the .cpp, outside all namespaces
#pragma once

#include "engine/json/boxed.h"
#include "engine/udp/wire.h"

namespace engine {

enum class NetworkTypeCode : uint8_t {
    Unknown, Boolean, Char, Byte, SByte, Short, UShort, Int, UInt, Long, ULong, Float, Double, String, Vector2, Vector3,
    Quaternion, Dictionary, List, GenericSerializable, Object, BooleanArray, CharArray, ByteArray, SByteArray, ShortArray,
    UShortArray, IntArray, UIntArray, LongArray, ULongArray, FloatArray, DoubleArray, StringArray, Vector2Array,
    Vector3Array, QuaternionArray, DictionaryArray, ListArray, GenericSerializableArray, ObjectArray,
};

class NetworkRecord : public BoxedRecord {
public:
    virtual const char* typeName() const = 0;
    virtual void Serialize(NetDataWriter& io_Writer) const = 0;
    virtual void Deserialize(NetDataReader& io_Reader) = 0;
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
Boxed GetObj(NetDataReader& io_Reader); // throws WireError when the rest of the message cannot be read
void PutObjArray(NetDataWriter& io_Writer, const std::vector<Boxed>& i_Values);
std::vector<Boxed> GetObjArray(NetDataReader& io_Reader);

} // namespace NetworkSerializationUtility

} // namespace engine
