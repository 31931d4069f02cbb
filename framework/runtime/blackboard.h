// A flow's notes: typed values under names. Six tables that know nothing of each other; enumerations share the integers.
//
//   board.SetInt(MenuKeys::Slot, 2);      board.GetInt(MenuKeys::Slot, -1);
//   board.SetObject(MenuKeys::Offer, offer);      board.Get<std::shared_ptr<Offer>>(MenuKeys::Offer);
//
// Objects of the scene go in and come out as Ref<T> or T*; asking for a class that the object is not throws CastError.
#pragma once

#include "engine/objects/ref.h"
#include "engine/text/errors.h"
#include "framework/core/name.h"

#include <any>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace framework {

// One table from names to values, the storage behind each kind on the board. A missing key is no
// error: reads fall back on the caller's default.
template <class V>
class ZoBlackboardTable {
public:
    bool Has(const ZoName& i_Key) const { return Find(i_Key) != nullptr; }
    // Writes o_Value in either case, so what it held before is lost even when the key is missing.
    // The result tells a stored value from a default that happens to equal it.
    bool TryGet(const ZoName& i_Key, V& o_Value, V i_Default = {}) const {
        const V* found = Find(i_Key);
        o_Value = found ? *found : std::move(i_Default);
        return found != nullptr;
    }
    V Get(const ZoName& i_Key, V i_Default = {}) const {
        const V* found = Find(i_Key);
        return found ? *found : i_Default;
    }
    // Replaces an earlier value. An empty name is ignored without notice, so nothing can be found
    // under one.
    void Set(const ZoName& i_Key, V i_Value) {
        if (!i_Key.IsEmpty()) m_Values[i_Key] = std::move(i_Value);
    }
    // Null when the key is missing. The pointer outlives later calls of Set, since an
    // unordered_map does not move its elements when it grows, but not Clear.
    const V* Find(const ZoName& i_Key) const {
        auto it = m_Values.find(i_Key);
        return it == m_Values.end() ? nullptr : &it->second;
    }
    int count() const { return int(m_Values.size()); }
    // In no particular order, as the map has none; sort them where the order matters.
    std::vector<ZoName> keys() const {
        std::vector<ZoName> keys;
        for (const auto& entry : m_Values) keys.push_back(entry.first);
        return keys;
    }
    void Clear() { m_Values.clear(); }

private:
    std::unordered_map<ZoName, V> m_Values;
};

class ZoBlackboard {
public:
// The same family of operations for each table; written once so that the six cannot drift apart.
#define ZO_BLACKBOARD_FAMILY(Kind, V, Table, counted, listed)  \
    bool Has##Kind(const ZoName& k) const {                    \
        return Table.Has(k);                                   \
    }                                                          \
    bool TryGet##Kind(const ZoName& k, V& o, V d = {}) const { \
        return Table.TryGet(k, o, d);                          \
    }                                                          \
    V Get##Kind(const ZoName& k, V d = {}) const {             \
        return Table.Get(k, std::move(d));                     \
    }                                                          \
    void Set##Kind(const ZoName& k, V v) {                     \
        Table.Set(k, std::move(v));                            \
    }                                                          \
    int counted() const {                                      \
        return Table.count();                                  \
    }                                                          \
    std::vector<ZoName> listed() const {                       \
        return Table.keys();                                   \
    }                                                          \
    void Clear##Kind##s() {                                    \
        Table.Clear();                                         \
    }

    // The Int line, for example, makes HasInt, TryGetInt, GetInt, SetInt, intCount, intKeys and
    // ClearInts. Objects are written out below, because their type is chosen anew in each call.
    ZO_BLACKBOARD_FAMILY(Bool, bool, m_Booleans, booleanCount, booleanKeys)
    ZO_BLACKBOARD_FAMILY(Int, int32_t, m_Ints, intCount, intKeys)
    ZO_BLACKBOARD_FAMILY(Float, float, m_Floats, floatCount, floatKeys)
    ZO_BLACKBOARD_FAMILY(Double, double, m_Doubles, doubleCount, doubleKeys)
    ZO_BLACKBOARD_FAMILY(String, std::string, m_Strings, stringCount, stringKeys)
#undef ZO_BLACKBOARD_FAMILY

    bool HasEnum(const ZoName& k) const {
        // The integers' own table: after SetInt(k, 2) this is true, GetEnum gives E(2), and
        // ClearInts removes enumerations too.
        return m_Ints.Has(k);
    }
    template <class E>
    bool TryGetEnum(const ZoName& k, E& o_Value, E i_Default = {}) const {
        // The integer is cast as it stands, without a look at whether E has a name for it.
        const int32_t* found = m_Ints.Find(k);
        o_Value = found ? E(*found) : i_Default;
        return found != nullptr;
    }
    template <class E>
    E GetEnum(const ZoName& k, E i_Default = {}) const {
        // i_Default serves as default and as output. That works because TryGetEnum takes its
        // default by value.
        TryGetEnum(k, i_Default, i_Default);
        return i_Default;
    }
    template <class E>
    void SetEnum(const ZoName& k, E i_Value) {
        // The table holds 32 bits, so the values of E have to fit into them.
        m_Ints.Set(k, int32_t(i_Value));
    }

    bool HasObject(const ZoName& k) const {
        return m_Objects.Has(k);
    }
    template <class T>
    void SetObject(const ZoName& k, T i_Value) {
        // Types that cannot be compared with nullptr skip this step. For the others a null is kept
        // as an empty std::any, so HasObject is true and TryGet returns true with the default.
        if constexpr (requires { i_Value == nullptr; })
            if (i_Value == nullptr) return m_Objects.Set(k, {}); // there, but nothing: reads give their default
        // Whatever converts to this Ref is stored under that one type, so an object put in as T*
        // can be read as Ref<T>. Other values keep exactly their own type: one stored as int32_t
        // and asked for as int64_t throws CastError.
        if constexpr (requires { Ref<const Tracked>(i_Value); })
            m_Objects.Set(k, std::any(Ref<const Tracked>(i_Value)));
        else
            m_Objects.Set(k, std::any(std::move(i_Value)));
    }
    // The result says whether the key is there, not whether a value came out: a stored null and an
    // object that has gone both give true with the default. False means a missing key, and a value
    // of the wrong type throws.
    template <class T>
    bool TryGet(const ZoName& k, T& o_Value, T i_Default = {}) const {
        // Written first, so that each way out below, a throw included, leaves the default in
        // o_Value.
        o_Value = i_Default;
        const std::any* found = m_Objects.Find(k);
        if (!found) return false;
        if (!found->has_value()) return true;
        if constexpr (requires { Ref<const Tracked>(i_Default); }) {
            auto* ref = std::any_cast<Ref<const Tracked>>(found);
            // The class behind T, whether T is U* or Ref<U>. Inside decltype nothing is evaluated,
            // so it does not matter that o_Value may be null.
            if (!ref) throw CastError("the stored value is no object of the scene");
            using U = std::remove_pointer_t<decltype(&*o_Value)>;
            if (!ref->get()) return true; // it is gone: the default
            // Tests the object's real class, so a base class can be asked for as well as the class
            // it was stored as.
            auto* object = dynamic_cast<U*>(const_cast<Tracked*>(ref->get()));
            if (!object) throw CastError("the stored object is of another class");
            o_Value = object;
        } else if (auto* value = std::any_cast<T>(found))
            o_Value = *value;
        else
            throw CastError("the stored value is of another type");
        return true;
    }
    // Cannot tell a missing key from a stored null, since both give the default. A wrong type
    // throws here too.
    template <class T>
    T Get(const ZoName& k, T i_Default = {}) const {
        T value{};
        TryGet(k, value, i_Default);
        return value;
    }
    int objectCount() const {
        return m_Objects.count();
    }
    std::vector<ZoName> objectKeys() const {
        return m_Objects.keys();
    }
    void ClearObjects() {
        m_Objects.Clear();
    }

    void Clear() {
        m_Booleans.Clear();
        m_Ints.Clear();
        m_Floats.Clear();
        m_Doubles.Clear();
        m_Strings.Clear();
        m_Objects.Clear();
    }

private:
    ZoBlackboardTable<bool> m_Booleans;
    ZoBlackboardTable<int32_t> m_Ints;
    ZoBlackboardTable<float> m_Floats;
    ZoBlackboardTable<double> m_Doubles;
    ZoBlackboardTable<std::string> m_Strings;
    // Each entry holds a Ref<const Tracked>, a value of its own type, or nothing for a stored
    // null.
    ZoBlackboardTable<std::any> m_Objects;
};

} // namespace framework
