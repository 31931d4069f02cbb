/*
 * Turns classes into the text that settings store and back, and lists derived classes. A reference
 * keeps text and class side by side, so the text outlives a failed search.
 */
#include "framework/core/class_reference.h"

#include "engine/text/log.h"
#include "engine/text/text.h"

namespace framework {

std::string ZoClassTypeReference::GetClassRef(const ClassInfo* i_Type) {
    // "Game::Entry" becomes "Game.Entry, Main"; no class gives empty text.
    return i_Type ? Replace(i_Type->name, "::", ".") + ", Main" : std::string();
}

bool FromText(std::string_view i_Text, ZoClassTypeReference& o_Reference) {
    // Kept even if no class is found, so that ToText writes it back unchanged.
    o_Reference.m_ClassRef = i_Text;
    o_Reference.m_Type = i_Text.empty() ? nullptr : Classes::Find(i_Text);
    if (!i_Text.empty() && !o_Reference.m_Type)
        Log::Warning("'{}' was referenced but class type was not found.", i_Text);
    return true;
}

std::vector<const ClassInfo*> ZoTypeFunctionLibrary::GetAllDerivedTypeFrom(const std::type_info& i_Type) {
    auto all = Classes::DerivedFrom(i_Type);
    // The type itself is taken out of the list.
    std::erase_if(all, [&](const ClassInfo* info) { return *info->type == i_Type; });
    return all;
}

} // namespace framework
