// Classes by name: settings, templates and data name the classes they want made.
//
//   template struct engine::Class<game::Hangar>;     // in the class's own .cpp, outside all namespaces
//
// Names are accepted as "Hangar", "game::Hangar", "Game.Hangar" and "Game.Outer+Inner, Module". The table is complete
// before main and never changes while the game runs, so workers may read it.
#pragma once

#include "engine/objects/ref.h"

#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

struct ClassInfo {
    std::string name;   // "game::Hangar"
    std::string simple; // "Hangar"
    const std::type_info* type;
    Tracked* (*make)(); // none when the class is abstract

    bool IsAbstract() const { return !make; }
    bool DerivesFrom(const std::type_info& i_Base) const; // true for the class itself
};

class Classes {
public:
    static const ClassInfo* Find(std::string_view i_Name);
    static const ClassInfo* Find(const std::type_info& i_Type);
    static std::vector<const ClassInfo*> DerivedFrom(const std::type_info& i_Base); // by name, abstract ones too
    static std::string Nearest(std::string_view i_Name); // the registered name most like a misspelt one
    static size_t count();

    static const ClassInfo& Register(std::string_view i_PrettyName, const std::type_info& i_Type, Tracked* (*i_Make)(),
                                     bool i_bByName);
};

std::string NearestName(std::string_view i_Name, const std::vector<std::string>& i_Known);

template <class T>
std::string_view PrettyNameOf() {
    return __PRETTY_FUNCTION__;
}

// The record of a class that may not be registered: copies of live objects need no name.
template <class T>
const ClassInfo& ClassOf() {
    static const ClassInfo& info = [&]() -> const ClassInfo& {
        if (const ClassInfo* known = Classes::Find(typeid(T))) return *known;
        Tracked* (*make)() = nullptr;
        if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
            make = [] { return static_cast<Tracked*>(new T); };
        return Classes::Register(PrettyNameOf<T>(), typeid(T), make, false);
    }();
    return info;
}

template <class T>
struct Class {
    static const ClassInfo& info;
};
template <class T>
const ClassInfo& Class<T>::info = []() -> const ClassInfo& {
    Tracked* (*make)() = nullptr;
    if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
        make = [] { return static_cast<Tracked*>(new T); };
    return Classes::Register(PrettyNameOf<T>(), typeid(T), make, true);
}();

} // namespace engine
