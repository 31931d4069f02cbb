// A value with its exact type, for what is passed on without being known: parameters of events and script calls, match
// configuration, results. An int32 is not a float: asking for another type gives the default, or throws CastError.
//
//   std::vector<Boxed> parameters{7, 2.5f, "abc", Vector3::Up()};
//   parameters[0].Get<int32_t>();            // 7; throws for another type
//   parameters[9 - 7].Get<std::string>("-"); // the default when the box is empty
//   parameters[1].GetIf<int32_t>(-1);        // the default for another type as well
//
// Records travel as std::shared_ptr<T>; a box that holds a derived one gives its base too.
#pragma once

#include "engine/text/errors.h"

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

class Json;

// What boxed records have in common: a name that peers agree on. How they travel is said in engine/udp/wire_values.h.
class BoxedRecord {
public:
    virtual ~BoxedRecord() = default;
};

class Boxed {
public:
    Boxed() = default;
    Boxed(const char* i_Text) : m_Value(std::string(i_Text)) {}
    Boxed(std::string_view i_Text) : m_Value(std::string(i_Text)) {}
    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, Boxed> && std::is_copy_constructible_v<std::remove_cvref_t<T>>)
        Boxed(T&& i_Value) {
        using V = std::remove_cvref_t<T>;
        if constexpr (requires { std::shared_ptr<BoxedRecord>(i_Value); }) {
            if (std::shared_ptr<BoxedRecord> record(std::forward<T>(i_Value)); record)
                m_Value = std::move(record); // else nothing
        } else
            m_Value = V(std::forward<T>(i_Value));
    }

    bool IsEmpty() const { return !m_Value.has_value(); }
    const std::type_info& type() const { return m_Value.type(); }
    const std::any& any() const { return m_Value; }

    template <class T>
    bool Holds() const {
        if constexpr (requires(T t) { std::shared_ptr<BoxedRecord>(t); }) {
            auto* record = std::any_cast<std::shared_ptr<BoxedRecord>>(&m_Value);
            return record && std::dynamic_pointer_cast<typename T::element_type>(*record);
        } else
            return std::any_cast<T>(&m_Value) != nullptr;
    }
    template <class T>
    T Get(T i_Default = {}) const {
        if (IsEmpty()) return i_Default;
        if (!Holds<T>()) throw CastError("the boxed value is of another type");
        if constexpr (requires(T t) { std::shared_ptr<BoxedRecord>(t); })
            return std::dynamic_pointer_cast<typename T::element_type>(
                *std::any_cast<std::shared_ptr<BoxedRecord>>(&m_Value));
        else
            return *std::any_cast<T>(&m_Value);
    }
    template <class T>
    T GetIf(T i_Default = {}) const {
        return Holds<T>() ? Get<T>() : i_Default;
    }
    template <class T>
    T* Edit() {
        return std::any_cast<T>(&m_Value); // in place; none for another type
    }

    // Numbers, texts, dates, vectors, lists and maps; null when empty. Throws ArgumentError for a record or unknown type.
    Json ToJson() const;

private:
    std::any m_Value;
};

// A list or map whose element types are named, as some peers expect them; maps keep the order of insertion.
struct BoxedList {
    std::string elementType;
    std::vector<Boxed> elements;
};
struct BoxedMap {
    std::string keyType, valueType;
    std::vector<std::pair<Boxed, Boxed>> entries;
};

} // namespace engine
