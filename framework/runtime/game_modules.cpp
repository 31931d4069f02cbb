/*
 * Keeps one module per exact class in an owning list: adding looks the class up first and makes an
 * instance only when none is there, while a restart clears the modules in place and leaves them
 * listed.
 */
#include "framework/runtime/game_modules.h"

namespace framework {

void ZoGameModulesManager::Restart() {
    for (auto& module : m_Modules) module->Clear();
}

ZoGameModule* ZoGameModulesManager::AddModule(const ClassInfo* i_Type) {
    // A class that cannot be made, or is no module, adds nothing.
    if (!i_Type || !i_Type->make || !i_Type->DerivesFrom(typeid(ZoGameModule))) return nullptr;
    if (ZoGameModule* known = GetModule(i_Type)) return known;
    m_Modules.emplace_back(dynamic_cast<ZoGameModule*>(i_Type->make()));
    return m_Modules.back().get();
}

ZoGameModule* ZoGameModulesManager::GetModule(const ClassInfo* i_Type) {
    for (auto& module : m_Modules)
        if (i_Type && typeid(*module) == *i_Type->type) return module.get();
    return nullptr;
}

ZoGameModule* ZoGameModulesManager::GetAt(int i_Index) {
    return i_Index >= 0 && i_Index < moduleCount() ? m_Modules[size_t(i_Index)].get() : nullptr;
}

} // namespace framework

template struct engine::Class<framework::ZoGameModulesManager>;
