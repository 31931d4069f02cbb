// The engine's own bookkeeping behind objects, hooks and routines. The game uses scene_object.h, component.h and loop.h.
#pragma once

#include "engine/objects/scene_object.h"

#include <array>
#include <typeindex>

namespace engine {

class RoutineList {
public:
    static void Start(Component& i_Host, Routine i_Routine, RoutineHandle& o_Handle, RoutineLife i_Life);
    static void Stop(const Component& i_Host, bool i_bAll); // else only those that end with the disable hook
    static void Run(bool i_bEndOfFrame);
    static void Clear();
};

class World {
public:
    enum Hook { FixedTick, Update, LateUpdate, GuiPass, HookCount };

    static World& Get();

    SceneObject* Make(std::string i_Name, SceneObject* i_Parent, bool i_bTemplate = false);
    Component* Add(SceneObject& i_Object, const ClassInfo& i_Class);
    // Live objects are woken by this: every created hook, then every enabled hook, in hierarchy order.
    void Wake(const std::vector<SceneObject*>& i_Roots);
    void SetActive(SceneObject& i_Object, bool i_bActive);
    void SetEnabled(Component& i_Component, bool i_bEnabled);
    bool SetParent(SceneObject& i_Object, SceneObject* i_Parent); // false when it would become its own parent
    std::vector<SceneObject*>& SiblingsOf(SceneObject& i_Object);
    void Destroy(SceneObject* i_Object);
    void Destroy(Component* i_Component);
    void DestroyNow(SceneObject& i_Object);
    void DestroyQueued();

    SceneObject* Copy(const SceneObject& i_Original, SceneObject* i_Parent, bool i_bTemplate = false);
    void Place(SceneObject& i_Object, SceneObject* i_Parent); // a silent object joins the scene without waking

    bool IsOfScene(const SceneObject& i_Root) const { return i_Root.m_Scene != c_Surviving; }
    void ReleaseChildren(SceneObject& i_Holder); // they become roots of the active scene, still silent; the holder goes

    void RunStarts();
    void RunHook(Hook i_Hook);
    // Scenes: 0 is what survives loads.
    static constexpr int c_Surviving = 0, c_Template = -1;
    int activeScene = 1;
    std::vector<SceneObject*> roots;

    template <class F>
    static bool Guard(const Component& i_Component, F i_Call);

private:
    void Activate(SceneObject& i_Object, std::vector<Ref<Component>>& o_Found);
    void Deactivate(SceneObject& i_Object, std::vector<Ref<Component>>& o_Found);
    void Enable(Component& i_Component);
    void Disable(Component& i_Component);
    void Enrol(Component& i_Component);
    void DeleteComponent(Component* i_Component);
    void Delete(SceneObject* i_Object);
    void NotifyChildrenChanged(SceneObject* i_Parent);

    std::array<std::vector<Component*>, HookCount> m_Hooks;
    std::array<bool, HookCount> m_bHoles{};
    std::vector<Ref<Component>> m_Starting;
    std::vector<Ref<SceneObject>> m_DyingObjects;
    std::vector<Ref<Component>> m_DyingComponents;
};

} // namespace engine
