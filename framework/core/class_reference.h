// A class named in settings, found again when they are loaded, and lists of the classes derived from another.
#pragma once

#include "engine/objects/class.h"
#include "framework/core/namespace.h"

namespace framework {

class ZoClassTypeReference {
public:
    ZoClassTypeReference() = default;
    explicit ZoClassTypeReference(std::string_view i_AssemblyQualifiedClassName) {
        SetType(Classes::Find(i_AssemblyQualifiedClassName));
    }
    explicit ZoClassTypeReference(const ClassInfo* i_Type) { SetType(i_Type); }
    const ClassInfo* type() const { return m_Type; }
    void SetType(const ClassInfo* i_Type) {
        m_Type = i_Type;
        m_ClassRef = GetClassRef(i_Type);
    }
    const std::string& classRef() const { return m_ClassRef; }
    static std::string GetClassRef(const ClassInfo* i_Type); // "Game.Settings+Entry, Main" as stored data has it
    std::string ToString() const { return m_Type ? m_Type->name : "(None)"; }

    friend std::string ToText(const ZoClassTypeReference& i_Reference) { return i_Reference.m_ClassRef; }
    friend bool FromText(std::string_view i_Text,
                         ZoClassTypeReference& o_Reference); // an unknown class is kept by name, with a warning

private:
    std::string m_ClassRef;
    const ClassInfo* m_Type = nullptr;
};

namespace ZoTypeFunctionLibrary {
std::vector<const ClassInfo*> GetAllDerivedTypeFrom(const std::type_info& i_Type); // abstract ones too, never itself
template <class T>
std::vector<const ClassInfo*> GetAllDerivedType() {
    return GetAllDerivedTypeFrom(typeid(T));
}
} // namespace ZoTypeFunctionLibrary

} // namespace framework
