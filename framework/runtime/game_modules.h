// Data that crosses from one scene to another: a module is written in one and read in the next. Classes match exactly.
#pragma once

#include "framework/runtime/singleton.h"

#include <memory>

namespace framework {

class ZoGameModule : public Tracked {
public:
    // A restart ends here for each module; a class that does not override OnClear keeps its data.
    void Clear() { OnClear(); }
    void Dump() { OnDump(); }

protected:
    virtual void OnClear() {}
    virtual void OnDump() {} // writes its content to a log
};

class ZoGameModulesManager : public ZoSingleton<ZoGameModulesManager> {
public:
    void Initialize() { m_bInitialized = true; }
    void Restart();
    ZoGameModule* AddModule(const ClassInfo* i_Type); // or the one that is there
    ZoGameModule* GetModule(const ClassInfo* i_Type);
    int moduleCount() const { return int(m_Modules.size()); }
    ZoGameModule* GetAt(int i_Index);

    template <class T>
    T* AddModule() {
        return static_cast<T*>(AddModule(&ClassOf<T>()));
    }
    template <class T>
    T* GetOrAddModule() {
        // The same call, since AddModule already returns a module that is there.
        return AddModule<T>();
    }
    template <class T>
    T* GetModule() {
        // The lookup compares exact types, so a module that is found is a T and the cast needs no
        // check; null stays null.
        return static_cast<T*>(GetModule(&ClassOf<T>()));
    }
    template <class T>
    T* GetModuleByIndex(int i_Index) {
        // An index says nothing about the class, so this cast is checked: a module of another
        // class gives null, as does an index out of range.
        return dynamic_cast<T*>(GetAt(i_Index));
    }

    static constexpr Main<&ZoGameModulesManager::Restart> RestartMain{};
    static constexpr Main<&ZoGameModulesManager::moduleCount> moduleCountMain{};
    // Null means either that there is no instance or that the class was refused.
    static ZoGameModule* AddModuleMain(const ClassInfo* i_Type) {
        return instance() ? instance()->AddModule(i_Type) : nullptr;
    }
    static ZoGameModule* GetModuleMain(const ClassInfo* i_Type) {
        return instance() ? instance()->GetModule(i_Type) : nullptr;
    }
    template <class T>
    static T* AddModuleMain() {
        return instance() ? instance()->AddModule<T>() : nullptr;
    }
    template <class T>
    static T* GetOrAddModuleMain() {
        return AddModuleMain<T>();
    }
    template <class T>
    static T* GetModuleMain() {
        return instance() ? instance()->GetModule<T>() : nullptr;
    }

private:
    bool m_bInitialized = false;
    // Each module has its own allocation, so pointers handed out stay valid when the vector grows.
    // Modules stand in the order they were added, which is the order GetAt counts in.
    std::vector<std::unique_ptr<ZoGameModule>> m_Modules;
};

} // namespace framework
