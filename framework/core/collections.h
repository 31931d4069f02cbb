// Lists, maps and boxed values read without surprises: an index out of range or a missing key gives a default. A container
// given by pointer may be absent.
#pragma once

#include "engine/json/boxed.h"
#include "engine/math/smoothing.h"
#include "engine/random/random.h"
#include "engine/text/enum.h"
#include "framework/core/namespace.h"

#include <deque>
#include <functional>
#include <map>

namespace framework {

namespace ZoListFunctionLibrary {

// Gives small templates for lists, maps, queues and boxed values, so that callers need no checks
// of their own for most reads. Reads by index rest on one range check and return copies, with a
// default-made value when nothing is there; removals go through the same check. Map functions take
// a pointer and treat null as an empty map. The second kit mostly forwards to the first under
// other names, and adds searching, adding without duplicates and moving between queues.
template <class T>
bool IsValidIndex(const std::vector<T>& list, int i_Index) {
    // The size becomes an int so that the comparison stays signed.
    return i_Index >= 0 && i_Index < int(list.size());
}
template <class T>
bool IsEmpty(const std::vector<T>& list) {
    return list.empty();
}
template <class T>
bool TryGetAt(const std::vector<T>& list, int i_Index, T& o_Value) {
    bool bThere = IsValidIndex(list, i_Index);
    // Written in either case: on failure the caller's old value is replaced by T().
    o_Value = bThere ? list[size_t(i_Index)] : T();
    return bThere;
}
template <class T>
T GetAt(const std::vector<T>& list, int i_Index) {
    return IsValidIndex(list, i_Index) ? list[size_t(i_Index)] : T();
}
template <class T>
bool TryGetFirst(const std::vector<T>& list, T& o_Element) {
    return TryGetAt(list, 0, o_Element);
}
template <class T>
T GetFirst(const std::vector<T>& list) {
    return GetAt(list, 0);
}
template <class T>
bool TryGetLast(const std::vector<T>& list, T& o_Element) {
    // An empty list gives index -1, which the range check refuses.
    return TryGetAt(list, int(list.size()) - 1, o_Element);
}
template <class T>
T GetLast(const std::vector<T>& list) {
    return GetAt(list, int(list.size()) - 1);
}
template <class T>
bool TryRemoveAt(std::vector<T>& list, int i_Index, T& o_Value) {
    // The value is copied out before erase destroys it; on failure the list stays untouched.
    if (!TryGetAt(list, i_Index, o_Value)) return false;
    list.erase(list.begin() + i_Index);
    return true;
}
template <class T>
bool TryRemoveLast(std::vector<T>& list, T& o_Value) {
    return TryRemoveAt(list, int(list.size()) - 1, o_Value);
}
template <class T>
bool TryRemoveFirst(std::vector<T>& list, T& o_Value) {
    // All that follows moves up one place, so the cost grows with the list, unlike removing the
    // last.
    return TryRemoveAt(list, 0, o_Value);
}
template <class T>
T RemoveLast(std::vector<T>& list) {
    // An empty list gives this default value; use TryRemoveLast where that must be told from a
    // stored one.
    T value{};
    TryRemoveLast(list, value);
    return value;
}
template <class T>
T RemoveFirst(std::vector<T>& list) {
    T value{};
    TryRemoveFirst(list, value);
    return value;
}
template <class T>
T Pop(std::vector<T>& list) {
    // Takes from the end, so together with AddLast the list works as a stack.
    return RemoveLast(list);
}
template <class T>
void AddFirst(std::vector<T>& list, T i_Item) {
    list.insert(list.begin(), std::move(i_Item));
}
template <class T>
void AddLast(std::vector<T>& list, T i_Item) {
    list.push_back(std::move(i_Item));
}

// Parameters of events and calls. A value of another type throws CastError, or gives the default when types are checked.
template <class T>
T GetAtWithDefault(const std::vector<Boxed>& i_List, int i_Index, T i_Default, bool i_bCheckType = false) {
    if (!IsValidIndex(i_List, i_Index)) return i_Default;
    const Boxed& value = i_List[size_t(i_Index)];
    return i_bCheckType ? value.GetIf<T>(i_Default) : value.Get<T>(i_Default);
}
// Boxed itself is shut out, so that asking for it takes the general GetAt and returns the box
// unopened.
template <class T>
requires(!std::is_same_v<T, Boxed>) T GetAt(const std::vector<Boxed>& i_List, int i_Index, bool i_bCheckType = false) {
    return GetAtWithDefault<T>(i_List, i_Index, {}, i_bCheckType);
}

} // namespace ZoListFunctionLibrary

namespace ZoArrayFunctionLibrary {

using ZoListFunctionLibrary::GetAt;
using ZoListFunctionLibrary::GetAtWithDefault;
inline float Sum(const std::vector<float>& i_Array) {
    float sum = 0;
    for (float f : i_Array) sum += f;
    return sum;
}
inline int32_t Sum(const std::vector<int32_t>& i_Array) {
    int32_t sum = 0;
    // Not a plain +, because overflow of a signed integer is undefined in C++.
    for (int32_t i : i_Array) sum = WrapAdd(sum, i);
    return sum;
}
inline int32_t CountFlags(const std::vector<bool>& i_Array) {
    return int32_t(std::count(i_Array.begin(), i_Array.end(), true));
}
template <class T>
void Zero(std::vector<T>& io_Array) {
    std::fill(io_Array.begin(), io_Array.end(), T());
}
// Entries are made when first asked for, but the array is never lengthened: an index outside it
// gives null. The array owns the entry, and since each lies on the heap by itself, the pointer
// stays good when the array grows.
template <class T>
T* GetOrCreateEntry(std::vector<std::unique_ptr<T>>& io_Array, int i_Index) {
    if (!ZoListFunctionLibrary::IsValidIndex(io_Array, i_Index)) return nullptr;
    auto& slot = io_Array[size_t(i_Index)];
    if (!slot) slot = std::make_unique<T>();
    return slot.get();
}

} // namespace ZoArrayFunctionLibrary

namespace ZoCollectionFunctionLibrary {

// Needs only size() and an index, so it serves deques as well as vectors.
template <class List, class F>
bool Contains(const List& list, F i_Predicate) {
    for (size_t i = 0; i < list.size(); ++i)
        if (i_Predicate(list[i])) return true;
    return false;
}
inline Random& DefaultRandom() { // apart from the dice of the match, and another order at each start
    // Only the seed is drawn from the shared dice, once, at the first call.
    static Random s_DefaultRandom(int32_t(Random::Shared().Next()));
    return s_DefaultRandom;
}
template <class List>
void Shuffle(List& list) {
    DefaultRandom().Shuffle(list);
}
template <class List>
void Shuffle(List& list, int32_t i_Seed) {
    // A generator of its own for this one call, so DefaultRandom() is not moved on.
    Random(i_Seed).Shuffle(list);
}

} // namespace ZoCollectionFunctionLibrary

namespace ZoCollectionsUtils {

// Equal elements keep their order; quick for lists that are nearly sorted.
template <class List, class F>
void InsertionSort(List& io_List, F i_Comparison) {
    // Everything before i is already sorted. With 3, 1, 2: the 1 is lifted out, 3 moves right,
    // giving 1, 3, 2; then 2 is lifted out, 3 moves right again, and the list is 1, 2, 3.
    for (size_t i = 1; i < io_List.size(); ++i) {
        auto key = std::move(io_List[i]);
        size_t j = i;
        // The comparison gives a number, above 0 when its first argument belongs behind the
        // second. Stopping at 0 is what keeps equal elements in order; with >= they would change
        // places.
        for (; j > 0 && i_Comparison(io_List[j - 1], key) > 0; --j) io_List[j] = std::move(io_List[j - 1]);
        io_List[j] = std::move(key);
    }
}

} // namespace ZoCollectionsUtils

// With std::less<> a key can be looked up by another type that compares with it, without making a
// K first.
template <class K>
using DataDictionary = std::map<K, Boxed, std::less<>>;

namespace ZoDictionaryFunctionLibrary {

template <class Map, class K, class V = typename Map::mapped_type>
V GetValueSafeWithDefault(const Map* i_Dic, const K& i_Key, V i_DefaultValue) {
    // The value found is returned as a copy, so changing it does not change the map.
    if (!i_Dic) return i_DefaultValue;
    auto found = i_Dic->find(i_Key);
    return found == i_Dic->end() ? i_DefaultValue : found->second;
}
template <class Map, class K>
typename Map::mapped_type GetValueSafe(const Map* i_Dic, const K& i_Key) {
    return GetValueSafeWithDefault(i_Dic, i_Key, typename Map::mapped_type());
}
template <class K, class Key>
Boxed GetGenericObj(const DataDictionary<K>* i_Dic, const Key& i_Key) {
    return GetValueSafe(i_Dic, i_Key);
}
// A missing key or map arrives here as an empty Boxed, and Get is given the default to answer
// with.
template <class V, class K, class Key>
V GetGeneric(const DataDictionary<K>* i_Dic, const Key& i_Key, V i_DefaultValue = {}) {
    return GetGenericObj(i_Dic, i_Key).template Get<V>(i_DefaultValue);
}
// The value in its place, made anew when there is none of this type.
template <class V, class K>
V* GetOrAddObj(DataDictionary<K>* io_Dic, const K& i_Key) {
    if (!io_Dic) return nullptr;
    Boxed& slot = (*io_Dic)[i_Key];
    // A value of another type is overwritten and lost. The slot itself stays where it is when
    // further keys are added, since std::map does not move its entries.
    if (!slot.Holds<V>()) slot = V();
    return slot.Edit<V>();
}
template <class V, class K>
std::vector<V>* GetOrAddObjArray(DataDictionary<K>* io_Dic, const K& i_Key, int i_NewSize) {
    if (!io_Dic) return nullptr;
    Boxed& slot = (*io_Dic)[i_Key];
    // The size counts only when the array is made: one that is already there keeps its length,
    // whatever is asked. A negative size gives an empty array.
    if (!slot.Holds<std::vector<V>>()) slot = std::vector<V>(size_t(std::max(i_NewSize, 0)));
    return slot.Edit<std::vector<V>>();
}
// The first dictionary whose entry equals the value, or a new empty one at the end: the caller fills it.
template <class T>
DataDictionary<std::string>& FindOrAddWhere(std::deque<DataDictionary<std::string>>& io_List, const std::string& i_Key,
                                            const T& i_Value) {
    for (auto& dictionary : io_List)
        if (GetGeneric<T>(&dictionary, i_Key) == i_Value) return dictionary;
    // The caller has to write i_Key into it, or the next search may not find it and add another.
    // Adding at the end of a deque leaves references to the earlier dictionaries valid.
    return io_List.emplace_back();
}

} // namespace ZoDictionaryFunctionLibrary

namespace ZoEnumFunctionLibrary {

// Text that names no value throws ArgumentError, default or not.
template <NamedEnum T>
T Internal_Parse(std::string_view i_Str) {
    T value{};
    if (!FromName(i_Str, value)) throw ArgumentError("'" + std::string(i_Str) + "' names no value");
    return value;
}
// The default stands for empty text only, not for an unknown name.
template <NamedEnum T>
T Parse(std::string_view i_Str, T i_Default = {}) {
    return i_Str.empty() ? i_Default : Internal_Parse<T>(i_Str);
}

} // namespace ZoEnumFunctionLibrary

// The same once more for lists, maps and queues, with the names of the second kit.
namespace QListFunctionLibrary {

using ZoListFunctionLibrary::GetAt;
using ZoListFunctionLibrary::IsValidIndex;
template <class T>
T First(const std::vector<T>& i_List) {
    return ZoListFunctionLibrary::GetFirst(i_List);
}
template <class T>
T Last(const std::vector<T>& i_List) {
    return ZoListFunctionLibrary::GetLast(i_List);
}
template <class T>
T PopFirst(std::vector<T>& i_List) {
    return ZoListFunctionLibrary::RemoveFirst(i_List);
}
template <class T>
T PopLast(std::vector<T>& i_List) {
    return ZoListFunctionLibrary::RemoveLast(i_List);
}

template <class T>
bool IsNothing(const T& i_Item) { // of things that can be absent
    // Decided when compiled: a type that cannot be compared with nullptr, such as int, is never
    // nothing.
    if constexpr (requires { i_Item == nullptr; })
        return i_Item == nullptr;
    else
        return false;
}
template <class T>
bool Contains(const std::vector<T>& i_List, const T& i_Value) {
    return std::find(i_List.begin(), i_List.end(), i_Value) != i_List.end();
}
template <class T>
bool AddIfNew(std::vector<T>& i_List, T i_Item) {
    // Null items skip the search for duplicates, so each one is added, however many are there
    // already.
    if (!IsNothing(i_Item) && Contains(i_List, i_Item)) return false;
    i_List.push_back(std::move(i_Item));
    return true;
}
template <class T>
bool AddIfNotNull(std::vector<T>& i_List, T i_Item) {
    if (IsNothing(i_Item)) return false;
    i_List.push_back(std::move(i_Item));
    return true;
}
// Only the first equal element is replaced, in its place. This matters where == compares just a
// part, such as an id, and the rest may differ.
template <class T>
void AddOrReplace(std::vector<T>& i_List, T i_Item) {
    auto found = std::find(i_List.begin(), i_List.end(), i_Item);
    if (found == i_List.end())
        i_List.push_back(std::move(i_Item));
    else
        *found = std::move(i_Item);
}
template <class T>
int AddRangeIfNew(std::vector<T>& i_List, const std::vector<T>& i_Collection) {
    int added = 0;
    // Each item is checked against the list as it has grown so far, so repeats within i_Collection
    // are added once: 1, 2 with 2, 3, 3 becomes 1, 2, 3, and the result is 1.
    for (const T& item : i_Collection) added += AddIfNew(i_List, item);
    return added;
}
template <class T, class F>
T Find(const std::vector<T>& i_List, F i_Predicate) {
    auto found = std::find_if(i_List.begin(), i_List.end(), i_Predicate);
    // A copy, or T() when nothing fits, which looks the same as a stored T().
    return found == i_List.end() ? T() : *found;
}
// Takes out the first match only; the others stay, in their order.
template <class T, class F>
bool RemoveSingle(std::vector<T>& i_List, F i_Predicate) {
    auto found = std::find_if(i_List.begin(), i_List.end(), i_Predicate);
    if (found == i_List.end()) return false;
    i_List.erase(found);
    return true;
}
template <class T, class F>
int RemoveAll(std::vector<T>& i_List, F i_Predicate) {
    // The result is how many were removed.
    return int(std::erase_if(i_List, i_Predicate));
}
template <class T>
void Init(std::vector<T>& i_List, int i_Count, T i_DefaultValue) {
    // Whatever was in the list is replaced, and a count below 0 empties it.
    i_List.assign(size_t(std::max(i_Count, 0)), i_DefaultValue);
}
// Both ends are included and i_Pass is the step: from 0 to 4 by 2 gives the elements 0, 2 and 4.
// An end beyond the list is cut off, while a negative start gives nothing.
template <class T>
std::vector<T> GetRangeSkipping(const std::vector<T>& i_List, int i_FromIndex, int i_ToIndex, int i_Pass) {
    std::vector<T> some;
    if (i_FromIndex >= 0)
        for (int i = i_FromIndex; i <= i_ToIndex && i < int(i_List.size()); i += std::max(i_Pass, 1))
            some.push_back(i_List[size_t(i)]);
    return some;
}
template <class T>
void Shuffle(std::vector<T>& i_List) {
    ZoCollectionFunctionLibrary::Shuffle(i_List);
}
template <class T>
void Shuffle(std::vector<T>& i_List, int32_t i_Seed) {
    ZoCollectionFunctionLibrary::Shuffle(i_List, i_Seed);
}
template <class T>
void Shuffle(std::vector<T>& i_List, Random& io_Random) {
    // Draws from the caller's generator, which moves on by it.
    io_Random.Shuffle(i_List);
}
template <class T>
bool Swap(std::vector<T>& i_List, int i_First, int i_Second) {
    // Both are checked before anything moves, so a refused swap leaves the list as it was.
    if (!IsValidIndex(i_List, i_First) || !IsValidIndex(i_List, i_Second)) return false;
    std::swap(i_List[size_t(i_First)], i_List[size_t(i_Second)]);
    return true;
}

} // namespace QListFunctionLibrary

namespace QDictionaryFunctionLibrary {

template <class Map, class K, class V = typename Map::mapped_type>
V Get(const Map* i_Instance, const K& i_Key, V i_DefaultValue = {}) {
    return ZoDictionaryFunctionLibrary::GetValueSafeWithDefault(i_Instance, i_Key, i_DefaultValue);
}
template <class Map>
bool AddOrReplace(Map* i_Dictionary, const typename Map::key_type& i_Key,
                  typename Map::mapped_type i_Value) { // was it there?
    // insert_or_assign reports true for a new key, hence the negation: true means an old value was
    // replaced. A null map gives false as well.
    return i_Dictionary && !i_Dictionary->insert_or_assign(i_Key, std::move(i_Value)).second;
}
template <class Map>
void Set(Map* i_Instance, const typename Map::key_type& i_Key, typename Map::mapped_type i_Value) {
    AddOrReplace(i_Instance, i_Key, std::move(i_Value));
}
template <class Map>
void AddRange(Map* i_Dictionary, const Map* i_Values) {
    // insert passes over keys that are already there, so the old values win, unlike with Set.
    if (i_Dictionary && i_Values) i_Dictionary->insert(i_Values->begin(), i_Values->end());
}

} // namespace QDictionaryFunctionLibrary

namespace QQueueFunctionLibrary {

template <class T>
void Transfer(std::deque<T>& i_Instance, std::deque<T>& i_Src) {
    // Appends in the same order and leaves i_Src empty. The two must be different queues, or the
    // loop would not end.
    for (; !i_Src.empty(); i_Src.pop_front()) i_Instance.push_back(std::move(i_Src.front()));
}
template <class T>
void InsertAt(std::deque<T>& i_Instance, int i_Index, T i_Element) {
    // There is no range check here: i_Index has to lie between 0 and the size, where the size
    // itself means the end.
    i_Instance.insert(i_Instance.begin() + i_Index, std::move(i_Element));
}

} // namespace QQueueFunctionLibrary

namespace QActionFunctionLibrary {

template <class F, class... A>
void InvokeSafe(const F& i_Action, A&&... args) {
    // An empty std::function would throw when called, so it is passed over.
    if (i_Action) i_Action(std::forward<A>(args)...);
}

} // namespace QActionFunctionLibrary

} // namespace framework
