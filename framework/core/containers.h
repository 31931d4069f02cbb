// Containers with habits of their own: order kept beside the keys, two keys at once, one list that is searched.
#pragma once

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/errors.h"
#include "framework/core/namespace.h"

#include <algorithm>
#include <map>
#include <unordered_map>
#include <vector>

namespace framework {

// A dictionary that can also be walked by position, in the order in which keys were added.
template <class TKey, class TValue>
class ZoDictionaryList {
public:
    int count() const { return int(m_List.size()); }
    bool Add(const TKey& i_Key, TValue i_Value) {
        // emplace leaves an existing entry as it was, so a second Add of a key returns false
        // before the list is touched. That keeps each key in m_List exactly once.
        if (!m_Dictionary.emplace(i_Key, std::move(i_Value)).second) return false;
        m_List.push_back(i_Key);
        return true;
    }
    void Set(const TKey& i_Key, TValue i_Value) { // an old key keeps its place
        // The flag is true only for a new key; appending without that test would list a replaced
        // key twice, and Remove would then leave one behind.
        if (m_Dictionary.insert_or_assign(i_Key, std::move(i_Value)).second) m_List.push_back(i_Key);
    }
    bool Remove(const TKey& i_Key) {
        if (!m_Dictionary.erase(i_Key)) return false;
        // The key was in the map, so find is sure to hit. The search is linear in the number of
        // keys, and later keys move down one position.
        m_List.erase(std::find(m_List.begin(), m_List.end(), i_Key));
        return true;
    }
    void Clear() {
        m_Dictionary.clear();
        m_List.clear();
    }
    // An absent key gives a default TValue and is not inserted, unlike with operator[] of the
    // standard maps.
    TValue GetValue(const TKey& i_Key) const {
        auto found = m_Dictionary.find(i_Key);
        return found == m_Dictionary.end() ? TValue() : found->second;
    }
    TValue operator[](const TKey& i_Key) const { return GetValue(i_Key); }
    bool TryGetValue(const TKey& i_Key, TValue& o_Value) const {
        // The output is overwritten on a miss too, with TValue(), so a caller can't keep a
        // fallback in it.
        o_Value = GetValue(i_Key);
        return ContainsKey(i_Key);
    }
    TValue GetItem(int i_Index) const { return IsValid(i_Index) ? GetValue(m_List[size_t(i_Index)]) : TValue(); }
    TKey GetKey(int i_Index) const { return IsValid(i_Index) ? m_List[size_t(i_Index)] : TKey(); }
    bool ContainsKey(const TKey& i_Key) const { return m_Dictionary.count(i_Key) > 0; }
    bool ContainsValue(const TValue& i_Value) const {
        return std::any_of(m_Dictionary.begin(), m_Dictionary.end(),
                           [&](const auto& entry) { return entry.second == i_Value; });
    }
    const std::vector<TKey>& keys() const { return m_List; }

private:
    bool IsValid(int i_Index) const { return i_Index >= 0 && i_Index < count(); }
    // Both members hold the same set of keys: the map gives the value, the list the order. Each
    // change of the key set has to be made in both.
    std::unordered_map<TKey, TValue> m_Dictionary;
    std::vector<TKey> m_List;
};

// One value per pair of keys. The pairs sit in a sorted map, so both key types need operator< but
// no hash.
template <class TKey1, class TKey2, class TValue>
class ZoMultiKeyDictionary {
public:
    void Add(const TKey1& i_Key1, const TKey2& i_Key2, TValue i_Value) {
        // A duplicate pair throws and the stored value stays; to replace it, Remove must come
        // first.
        if (!m_Dictionary.emplace(std::pair(i_Key1, i_Key2), std::move(i_Value)).second)
            throw ArgumentError("this pair of keys is there already");
    }
    bool Remove(const TKey1& i_Key1, const TKey2& i_Key2) { return m_Dictionary.erase({i_Key1, i_Key2}) > 0; }
    bool TryGetValue(const TKey1& i_Key1, const TKey2& i_Key2, TValue& o_Value) const {
        auto found = m_Dictionary.find({i_Key1, i_Key2});
        o_Value = found == m_Dictionary.end() ? TValue() : found->second;
        return found != m_Dictionary.end();
    }
    void Clear() { m_Dictionary.clear(); }

private:
    std::map<std::pair<TKey1, TKey2>, TValue> m_Dictionary;
};

// A component that is looked up again only when the object changes or the component is gone.
template <class T>
class ZoComponentRef {
public:
    ZoComponentRef() = default;
    explicit ZoComponentRef(T* i_Comp) : m_Comp(i_Comp) {}
    T* comp() const { return m_Comp.get(); }
    operator T*() const { return comp(); }
    bool Ensure(const SceneObject* i_Object) {
        // The null test comes first because object() is called through the pointer. With another
        // object, or none, the old reference is replaced, by null if nothing is found, so a failed
        // lookup is repeated on the next call.
        if (m_Comp && &m_Comp->object() == i_Object) return true;
        m_Comp = i_Object ? i_Object->GetComponent<T>() : nullptr;
        return bool(m_Comp);
    }
    bool Ensure(const Component* i_Comp) { return Ensure(i_Comp ? &i_Comp->object() : nullptr); }
    bool operator==(const ZoComponentRef&) const = default;

private:
    Ref<T> m_Comp;
};

namespace ZoComponentFunctionLibrary {
template <class T>
T* AddComponent(const Component* i_Component) {
    return i_Component ? i_Component->object().AddComponent<T>() : nullptr;
}
template <class T>
T* GetOrAddComponent(const Component* i_Component, bool* o_Added = nullptr) {
    T* found = i_Component ? i_Component->object().GetComponent<T>() : nullptr;
    // Decided from the lookup, before AddComponent runs; a null component reports false and the
    // method returns null.
    if (o_Added) *o_Added = i_Component && !found;
    return found ? found : AddComponent<T>(i_Component);
}
} // namespace ZoComponentFunctionLibrary

namespace ZoCSharpFunctionLibrary {
using std::swap;
template <class T>
void Swap(T& i_A, T& i_B) {
    // Unqualified, so a swap declared beside T can be found by argument-dependent lookup, with
    // std::swap as the fallback.
    swap(i_A, i_B);
}
template <class T>
T* Cast(Tracked* i_Object) {
    return dynamic_cast<T*>(i_Object);
}
template <class T>
bool TryCast(Tracked* i_Object, T*& o_CastedObj) {
    return (o_CastedObj = Cast<T>(i_Object)) != nullptr;
}
} // namespace ZoCSharpFunctionLibrary

// Authored data under keys: one list, searched from the front. The first record of a key counts.
template <class K, class V>
class SerializableDictionary {
public:
    struct Tuple {
        K key{};
        V value{};
        void Visit(Fields& v) {
            v("key", key);
            v("value", value);
        }
    };
    int count() const { return int(m_Data.size()); }
    int FindIndex(const K& i_Key) const {
        // Stops at the first match: with keys {a, b, a}, asking for a gives 0, and the record at 2
        // is reached only by index or iteration.
        for (int i = 0; i < count(); ++i)
            if (m_Data[size_t(i)].key == i_Key) return i;
        return -1;
    }
    bool ContainsKey(const K& i_Key) const { return FindIndex(i_Key) >= 0; }
    void Set(const K& i_Key, V i_Value) {
        int index = FindIndex(i_Key);
        if (index < 0)
            m_Data.push_back({i_Key, std::move(i_Value)});
        else
            m_Data[size_t(index)].value = std::move(i_Value);
    }
    int RemoveKey(const K& i_Key) {
        // Erases every record of the key, since removing just the first would let a later
        // duplicate take its place. Returns how many went.
        return int(std::erase_if(m_Data, [&](const Tuple& t) { return t.key == i_Key; }));
    }
    V GetValueByIndex(int i_Index, V i_DefaultValue = {}) const {
        return i_Index >= 0 && i_Index < count() ? m_Data[size_t(i_Index)].value : i_DefaultValue;
    }
    V GetValue(const K& i_Key, V i_DefaultValue = {}) const {
        // FindIndex gives -1 for a missing key, which the range test in GetValueByIndex turns into
        // the default.
        return GetValueByIndex(FindIndex(i_Key), std::move(i_DefaultValue));
    }
    K GetKeyByIndex(int i_Index, K i_DefaultValue = {}) const {
        return i_Index >= 0 && i_Index < count() ? m_Data[size_t(i_Index)].key : i_DefaultValue;
    }
    std::vector<K> GetKeys() const {
        std::vector<K> keys;
        for (const Tuple& t : m_Data) keys.push_back(t.key);
        return keys;
    }
    auto begin() { return m_Data.begin(); }
    auto end() { return m_Data.end(); }
    auto begin() const { return m_Data.begin(); }
    auto end() const { return m_Data.end(); }
    void Visit(Fields& v) { v("data", m_Data); }

private:
    std::vector<Tuple> m_Data;
};

} // namespace framework
