/*
 * Writes and reads values whose type is known only at run time, by putting a type code in front of
 * each. Plain values and lists of them go through one table that holds a writing and a reading
 * function for each type; containers and records are handled by the switches in PutObj and GetObj,
 * which call themselves again for what lies inside. Records are made by name from a table that is
 * filled through Register, so a kind must be registered before a message with it is read. Both
 * switches must stay mirror images, field by field.
 */
#include "engine/udp/wire_values.h"

#include "engine/text/log.h"

#include <map>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace NetworkRecords {

// Built at the first call, because Register runs while static objects of other source files are
// being set up, and their order among each other is not fixed.
static std::map<std::string, Make, std::less<>>& Table() {
    static std::map<std::string, Make, std::less<>> table;
    return table;
}
// The first record under a name stays; a second one with the same name is left out and gives
// false.
bool Register(const char* i_TypeName, Make i_Make) {
    return Table().emplace(i_TypeName, i_Make).second;
}
std::shared_ptr<NetworkRecord> New(const std::string& i_TypeName) {
    auto found = Table().find(i_TypeName);
    if (found == Table().end()) throw WireError("a record of an unknown kind");
    return found->second();
}

} // namespace NetworkRecords

namespace {

// How one type travels. put looks for exactly the type that it was made for, so it may only be
// called with a value whose own type led to this code, as PutObj does.
struct ValueKind {
    NetworkTypeCode code;
    void (*put)(NetDataWriter&, const Boxed&);
    Boxed (*get)(NetDataReader&);
};

template <class T>
ValueKind Single(NetworkTypeCode i_Code) {
    return {i_Code, [](NetDataWriter& w, const Boxed& v) { w.Put(*std::any_cast<T>(&v.any())); },
            [](NetDataReader& r) { return Boxed(r.Get<T>()); }};
}
template <class T>
ValueKind Many(NetworkTypeCode i_Code) { // numbers and texts count in 16 bits, vectors in 32
    if constexpr (WireVector<T>)
        return {i_Code, [](NetDataWriter& w, const Boxed& v) { w.Put(*std::any_cast<std::vector<T>>(&v.any())); },
                [](NetDataReader& r) { return Boxed(r.Get<std::vector<T>>()); }};
    else
        return {i_Code, [](NetDataWriter& w, const Boxed& v) { w.PutArray(*std::any_cast<std::vector<T>>(&v.any())); },
                [](NetDataReader& r) { return Boxed(r.GetArray<T>()); }};
}

using Kinds = std::unordered_map<std::type_index, ValueKind>;
template <class T>
void Add(Kinds& o_Kinds, NetworkTypeCode i_Code) {
    o_Kinds.emplace(typeid(T), Single<T>(i_Code));
    // Relies on the order of NetworkTypeCode: a list's code lies 20 behind that of its element, as
    // Boolean 1 and BooleanArray 21, or Quaternion 16 and QuaternionArray 36. A code inserted
    // between them breaks this as well as the format.
    auto many = NetworkTypeCode(int(i_Code) + 20);
    o_Kinds.emplace(typeid(std::vector<T>), Many<T>(many));
}
const Kinds& PlainKinds() {
    static const Kinds kinds = [] {
        using enum NetworkTypeCode;
        Kinds k;
        Add<bool>(k, Boolean);
        Add<char16_t>(k, Char);
        Add<uint8_t>(k, Byte);
        Add<int8_t>(k, SByte);
        Add<int16_t>(k, Short);
        Add<uint16_t>(k, UShort);
        Add<int32_t>(k, Int);
        Add<uint32_t>(k, UInt);
        Add<int64_t>(k, Long);
        Add<uint64_t>(k, ULong);
        Add<float>(k, Float);
        Add<double>(k, Double);
        Add<std::string>(k, String);
        // Here the plain name means the code, because of the using enum above, so the type needs
        // its namespace.
        Add<engine::Vector2>(k, NetworkTypeCode::Vector2);
        Add<engine::Vector3>(k, NetworkTypeCode::Vector3);
        Add<engine::Quaternion>(k, NetworkTypeCode::Quaternion);
        return k;
    }();
    return kinds;
}
// Null for codes outside the plain table, which the callers then handle in their switch. The
// pointers stay valid because the table they point into is never changed once it is built.
const ValueKind* KindOf(NetworkTypeCode i_Code) {
    static const std::map<NetworkTypeCode, const ValueKind*> byCode = [] {
        std::map<NetworkTypeCode, const ValueKind*> m;
        for (const auto& entry : PlainKinds()) m[entry.second.code] = &entry.second;
        return m;
    }();
    auto found = byCode.find(i_Code);
    return found == byCode.end() ? nullptr : found->second;
}

} // namespace

namespace NetworkSerializationUtility {

NetworkTypeCode GetNetworkTypeCode(const Boxed& i_Value) {
    if (i_Value.IsEmpty()) return NetworkTypeCode::Unknown;
    if (auto found = PlainKinds().find(i_Value.type()); found != PlainKinds().end()) return found->second.code;
    if (i_Value.Holds<std::shared_ptr<NetworkRecord>>()) return NetworkTypeCode::GenericSerializable;
    if (i_Value.Holds<BoxedMap>()) return NetworkTypeCode::Dictionary;
    if (i_Value.Holds<BoxedList>()) return NetworkTypeCode::List;
    if (i_Value.Holds<std::vector<BoxedMap>>()) return NetworkTypeCode::DictionaryArray;
    if (i_Value.Holds<std::vector<BoxedList>>()) return NetworkTypeCode::ListArray;
    if (i_Value.Holds<std::vector<std::shared_ptr<NetworkRecord>>>()) return NetworkTypeCode::GenericSerializableArray;
    if (i_Value.Holds<std::vector<Boxed>>()) return NetworkTypeCode::ObjectArray;
    return NetworkTypeCode::Unknown;
}

static void PutMap(NetDataWriter& w, const BoxedMap& m) {
    w.Put(m.keyType);
    w.Put(m.valueType);
    w.PutCount(m.entries.size());
    // Each half of a pair takes at least one byte, which the reader counts on when it checks the
    // number of pairs.
    for (const auto& [key, value] : m.entries) {
        PutElement(w, key);
        PutElement(w, value);
    }
}
static void PutList(NetDataWriter& w, const BoxedList& l) {
    w.Put(l.elementType);
    w.PutCount(l.elements.size());
    for (const Boxed& element : l.elements) PutElement(w, element);
}

void PutObj(NetDataWriter& w, const Boxed& v) {
    if (v.IsEmpty()) {
        Log::Warning(
            "[NetDataWriter] Trying to write a null object in NetDataWriter. This is not supported and will probably "
            "cause a problem during deserialization.");
        return;
    }
    auto code = GetNetworkTypeCode(v);
    if (code == NetworkTypeCode::Unknown) {
        Log::Warning(
            "[NetDataWriter] Trying to write an object with an unknown network type in NetDataWriter (Type: {}). This "
            "is "
            "not supported and will probably cause a problem during deserialization.",
            v.type().name());
        return;
    }
    // Nothing is written before this line, so a value that cannot travel leaves the size
    // unchanged; PutElement recognises it by that.
    w.Put(code);
    if (const ValueKind* kind = KindOf(code)) return kind->put(w, v);
    switch (code) {
        case NetworkTypeCode::Dictionary:
            return PutMap(w, v.Get<BoxedMap>());
        case NetworkTypeCode::List:
            return PutList(w, v.Get<BoxedList>());
        case NetworkTypeCode::GenericSerializable: {
            auto record = v.Get<std::shared_ptr<NetworkRecord>>();
            w.Put(std::string_view(record->typeName()));
            return record->Serialize(w);
        }
        case NetworkTypeCode::GenericSerializableArray: {
            auto records = v.Get<std::vector<std::shared_ptr<NetworkRecord>>>();
            std::string type = records.empty() ? "" : records[0]->typeName();
            w.Put(type + "[]");
            // One name serves for the whole list and the reader makes each record from it, so all
            // must be of the same kind. With a count of zero the reader never looks the name up.
            w.Put(type);
            w.PutCount(records.size());
            for (const auto& record : records) record->Serialize(w);
            return;
        }
        case NetworkTypeCode::DictionaryArray: {
            auto maps = v.Get<std::vector<BoxedMap>>();
            w.PutCount(maps.size());
            for (const auto& map : maps) {
                // Each map carries its code again, since GetSame reads the elements with GetObj.
                w.Put(NetworkTypeCode::Dictionary);
                PutMap(w, map);
            }
            return;
        }
        case NetworkTypeCode::ListArray: {
            auto lists = v.Get<std::vector<BoxedList>>();
            w.PutCount(lists.size());
            for (const auto& list : lists) {
                w.Put(NetworkTypeCode::List);
                PutList(w, list);
            }
            return;
        }
        // Only ObjectArray is left: Unknown has returned above, and GetNetworkTypeCode never gives
        // Object.
        default:
            return PutObjArray(w, v.Get<std::vector<Boxed>>());
    }
}

// A value that wrote nothing is replaced by the single byte 0, which GetObj turns into an empty
// Boxed. Without it the count in front would be one too high and the reader would take the next
// field for an element.
void PutElement(NetDataWriter& w, const Boxed& v) {
    size_t before = w.size();
    PutObj(w, v);
    if (w.size() == before) w.Put(NetworkTypeCode::Unknown);
}

template <class T>
static std::vector<T> GetSame(NetDataReader& r) {
    std::vector<T> list;
    for (size_t count = r.GetCount(); count > 0; --count) {
        Boxed element = GetObj(r);
        if (!element.Holds<T>()) throw WireError("a list holds a value of another kind");
        list.push_back(element.Get<T>());
    }
    return list;
}

Boxed GetObj(NetDataReader& r) {
    // Containers and records come back here for their contents, so this limits how deep a message
    // can nest before it exhausts the stack.
    NetDataReader::Nesting nesting(r);
    auto code = r.Get<NetworkTypeCode>();
    if (code == NetworkTypeCode::Object) {
        if (r.TellOnce())
            Log::Warning(
                "[NetDataReader] Trying to read an item with type 'object' with NetDataReader. This is not supported.");
        return {};
    }
    // Also what PutElement leaves for a missing value: only the code byte is used up, and reading
    // goes on behind it. Codes from 41 upwards end here too.
    if (code == NetworkTypeCode::Unknown || code > NetworkTypeCode::ObjectArray) {
        if (r.TellOnce())
            Log::Warning(
                "[NetDataReader] Trying to read an object with an unknown network type with NetDataReader. This is "
                "not supported.");
        return {};
    }
    if (const ValueKind* kind = KindOf(code)) return kind->get(r);
    switch (code) {
        case NetworkTypeCode::Dictionary: {
            BoxedMap map{r.Get<std::string>(), r.Get<std::string>(), {}};
            // A pair needs at least two code bytes, so with ten bytes left a count of 6 is
            // refused.
            for (size_t count = r.GetCount(2); count > 0; --count) {
                // Read in a statement of its own: C++ does not fix the order in which arguments
                // are evaluated, and the value could otherwise be read before its key.
                Boxed key = GetObj(r);
                map.entries.emplace_back(std::move(key), GetObj(r));
            }
            return map;
        }
        case NetworkTypeCode::List: {
            BoxedList list{r.Get<std::string>(), {}};
            for (size_t count = r.GetCount(); count > 0; --count) list.elements.push_back(GetObj(r));
            return list;
        }
        case NetworkTypeCode::GenericSerializable: {
            auto record = NetworkRecords::New(r.Get<std::string>());
            record->Deserialize(r);
            return record;
        }
        case NetworkTypeCode::GenericSerializableArray: {
            // Still has to be read, so that the reader stands at the type name.
            r.Get<std::string>(); // the list's own name says nothing new
            auto type = r.Get<std::string>();
            std::vector<std::shared_ptr<NetworkRecord>> records;
            for (size_t count = r.GetCount(); count > 0; --count) {
                records.push_back(NetworkRecords::New(type));
                records.back()->Deserialize(r);
            }
            return records;
        }
        case NetworkTypeCode::DictionaryArray:
            return GetSame<BoxedMap>(r);
        case NetworkTypeCode::ListArray:
            return GetSame<BoxedList>(r);
        default:
            return GetObjArray(r);
    }
}

void PutObjArray(NetDataWriter& w, const std::vector<Boxed>& i_Values) {
    w.PutCount(i_Values.size());
    for (const Boxed& value : i_Values) PutElement(w, value);
}
std::vector<Boxed> GetObjArray(NetDataReader& r) {
    std::vector<Boxed> values;
    for (size_t count = r.GetCount(); count > 0; --count) values.push_back(GetObj(r));
    return values;
}

} // namespace NetworkSerializationUtility

// No type code goes in front here, unlike a list that is boxed itself and written with PutObj, so
// it must be read back by GetInto and not by GetObj.
void NetDataWriter::Put(const std::vector<Boxed>& i_Values) {
    NetworkSerializationUtility::PutObjArray(*this, i_Values);
}
void NetDataReader::GetInto(std::vector<Boxed>& o_Values) {
    // Assigned only after the whole list was read: if that throws, the old values stay.
    o_Values = NetworkSerializationUtility::GetObjArray(*this);
}

} // namespace engine
