// A record names its fields once; every job that goes over them is one class derived from Fields: reading and writing
// JSON, the wire, binding a template, copying an object of the scene, a debug page.
//
//   void Price::Visit(Fields& v) {                 // in the .cpp: the header only says class Fields;
//       v("currency", m_Currency);
//       v("amount", m_Amount, 1);                  // a missing key means 1
//       v("discount", m_Discount, Percent{});      // stored 0..100, held 0..1
//       v("tierRange", m_TierRange);               // a std::optional: absent when its key is
//   }
//
// A record whose format has rules of its own has Parse(const Json&) and ToJson() instead, and the list calls them.
// A value type that is written as one text (vectors, colours, curves) has ToText and FromText beside it.
#pragma once

#include "engine/math/text_forms.h"
#include "engine/objects/ref.h"
#include "engine/text/enum.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

class Asset;
class Component;
class Fields;
class Json;
class SceneObject;

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {};

// A place for an object of the scene, one of its components, or an asset: what it takes is known by the class.
struct Slot {
    void* ref;
    bool bAsset;                      // takes an asset: authored as the asset's path
    const std::type_info* type;       // of what it takes
    bool (*set)(void*, SceneObject&); // takes the object, or its first component that fits
    Tracked* (*get)(void*);
    void (*point)(void*, Tracked*);
};
struct ListRef {
    void* list;
    size_t (*size)(void*);
    void (*clear)(void*);
    void (*visit)(void*, size_t, Fields&); // appends when the index is the size
    bool bRecords = false;                 // its elements are records: in a document what is no object is none of them
};
struct EnumRef {
    int64_t value;
    std::string (*name)(int64_t);
    bool (*find)(std::string_view, int64_t&);
};
struct TextRef { // a value with ToText and FromText
    void* value;
    std::string (*write)(const void*);
    bool (*read)(std::string_view, void*);
};

template <class T>
concept HasTextForm = requires(const T& c, T& t) {
    { ToText(c) } -> std::convertible_to<std::string>;
    { FromText(std::string_view(), t) } -> std::same_as<bool>;
};

template <class T>
inline constexpr bool IsRecord =
    std::is_class_v<T> && !HasTextForm<T> && !std::is_same_v<T, std::string> && !IsList<T>::value && !requires {
    T::c_bTakesAnyJson;
};

// Finds a component on an object by its C++ type; defined with the objects.
bool PointToComponent(SceneObject& i_Object, const std::type_info& i_Type, bool (*i_Take)(void*, Tracked*),
                      void* i_Ref);

class Fields {
public:
    virtual ~Fields() = default;
    virtual bool IsReading() const = 0;

    template <class T>
    void operator()(const char* key, T& value) {
        if (TakenWhole(value)) return;
        if constexpr (IsOptional<T>::value) {
            if (KeepsOptional(key, value)) (*this)(key, *value);
        } else if constexpr (std::is_enum_v<T>) {
            static_assert(NamedEnum<T>, "the enumeration needs ENUM_NAMES");
            EnumRef e{int64_t(value), [](int64_t i) { return NameOf(T(i)); },
                      [](std::string_view s, int64_t& o) {
                          T t{};
                          if (!FromName(s, t)) return false;
                          o = int64_t(t);
                          return true;
                      }};
            Enum(key, e);
            if (IsReading()) value = T(e.value);
        } else if constexpr (IsRef<T>::value) {
            using U = typename IsRef<T>::Target;
            Object(key, {&value, std::is_base_of_v<Asset, U>, &typeid(U),
                         [](void* r, SceneObject& o) {
                             return PointToComponent(
                                 o, typeid(U),
                                 [](void* r2, Tracked* t) {
                                     U* u = dynamic_cast<U*>(t);
                                     if (u) *static_cast<T*>(r2) = u;
                                     return u != nullptr;
                                 },
                                 r);
                         },
                         [](void* r) -> Tracked* { return dynamic_cast<Tracked*>(static_cast<T*>(r)->get()); },
                         [](void* r, Tracked* t) { *static_cast<T*>(r) = dynamic_cast<U*>(t); }});
        } else if constexpr (IsList<T>::value) {
            List(key, {&value, [](void* l) { return static_cast<T*>(l)->size(); },
                       [](void* l) { static_cast<T*>(l)->clear(); },
                       [](void* l, size_t i, Fields& v) {
                           auto& t = *static_cast<T*>(l);
                           if (i == t.size()) t.emplace_back();
                           if constexpr (std::is_same_v<T, std::vector<bool>>) {
                               bool b = t[i];
                               v(nullptr, b);
                               t[i] = b;
                           } else
                               v(nullptr, t[i]);
                       },
                       IsRecord<typename T::value_type>});
        } else if constexpr (requires(const Json& j) {
                                 value.Parse(j);
                                 value.ToJson();
                             }) { // its rules are its own
            Own(
                key, &value, [](void* r, const Json& j) { static_cast<T*>(r)->Parse(j); },
                [](const void* r, Json& j) { WriteOwn(*static_cast<const T*>(r), j); });
        } else if constexpr (HasTextForm<T>) {
            Text(key, {&value, [](const void* t) { return std::string(ToText(*static_cast<const T*>(t))); },
                       [](std::string_view s, void* t) { return FromText(s, *static_cast<T*>(t)); }});
        } else if constexpr (requires { value.Visit(*this); }) {
            Record(key, &value, [](void* r, Fields& v) { static_cast<T*>(r)->Visit(v); });
        } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, int32_t> &&
                             !std::is_same_v<T, int64_t>) { // narrower or unsigned: travels as int64
            int64_t wide = int64_t(value);
            Value(key, wide);
            if (IsReading()) value = T(wide);
        } else
            Value(key, value);
    }
    // The third word is what a missing key means, or how the stored form differs from the held one: a conversion has
    // In(stored) and Out(held).
    template <class T, class Third>
    void operator()(const char* key, T& value, Third third) {
        if (TakenWhole(value)) return;
        if constexpr (IsOptional<T>::value) {
            if (KeepsOptional(key, value)) (*this)(key, *value, third);
        } else if constexpr (requires { third.In(third.Out(value)); }) {
            auto raw = third.Out(value); // a reader that finds no such field leaves it as it is
            (*this)(key, raw);
            if (IsReading()) value = third.In(raw); // a const record is written too: never assign to it then
        } else if (IsReading() && !Has(key))
            value = T(third);
        else
            (*this)(key, value);
    }

protected:
    virtual bool Has(const char*) const { return true; }
    virtual bool HasOptional(const char* i_Key, bool i_bHeld) { return IsReading() ? Has(i_Key) : i_bHeld; }
    virtual bool Whole(void*, void (*)(void*, const void*)) { return false; } // copies a field without looking into it
    virtual void Object(const char*, Slot) {}                                 // only templates know objects
    virtual void Value(const char*, bool&) = 0;
    virtual void Value(const char*, int32_t&) = 0;
    virtual void Value(const char*, int64_t&) = 0;
    virtual void Value(const char*, float&) = 0;
    virtual void Value(const char*, double&) = 0;
    virtual void Value(const char*, std::string&) = 0;
    virtual void Enum(const char*, EnumRef&) = 0;
    virtual void Text(const char*, TextRef) = 0;
    virtual void List(const char*, ListRef) = 0;
    virtual void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) = 0;
    virtual void Record(const char*, void*, void (*)(void*, Fields&)) = 0;

private:
    // An optional field has a value or is absent, in every form: true when there is one to read or write.
    template <class T>
    bool KeepsOptional(const char* key, T& value) {
        bool bHas = HasOptional(key, value.has_value());
        if (IsReading() && !bHas) value.reset();
        if (IsReading() && bHas && !value) value.emplace();
        return bHas;
    }
    // Values without references inside are copied as they are. Records and lists may hold some: they are walked.
    template <class T>
    bool TakenWhole(T& value) {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> ||
                      HasTextForm<T> || requires(const Json& j) {
                          value.Parse(j);
                          value.ToJson();
                      })
            return Whole(&value,
                         [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); });
        return false;
    }
    template <class T, class J>
    static void WriteOwn(const T& value, J& j) {
        j = value.ToJson(); // Json is complete where a record is visited
    }
};

} // namespace engine
