/*
 * Gives components and scene objects their outward calls, most of which hand over to the World:
 * making, activating, adding components, copying and destroying. A copy comes about in two steps,
 * Copy and then Wake, and what is done between them is already in place when the first hooks run.
 * Walks along parents and children, by path or by active state, are answered here without the
 * World's help. Routines go to RoutineList with the component as their owner.
 */
#include "engine/objects/scene_object.h"

#include "engine/objects/fields.h"
#include "engine/objects/world.h"

namespace engine {

// The defaults of all hooks do nothing; a class that keeps one is never called for it.
void Component::OnTemplateSetup() {}
void Component::OnCreated() {}
void Component::OnEnabled() {}
void Component::OnStart() {}
void Component::OnFixedTick() {}
void Component::OnUpdate() {}
void Component::OnLateUpdate() {}
void Component::OnGuiPass() {}
void Component::OnDisabled() {}
void Component::OnDestroyed() {}
void Component::OnChildrenChanged() {}
void Component::OnParentChanged() {}
void Component::OnAppPaused(bool) {}
void Component::OnAppQuit() {}
void Component::OnCollisionEnter(const Contact&) {}
void Component::OnCollisionStay(const Contact&) {}
void Component::OnCollisionExit(const Contact&) {}
void Component::OnTriggerEnter(Collider&) {}
void Component::OnTriggerStay(Collider&) {}
void Component::OnTriggerExit(Collider&) {}

Transform& Component::transform() const {
    return m_Object->transform();
}
const std::string& Component::name() const {
    return m_Object->name();
}
void Component::SetEnabled(bool i_bEnabled) {
    World::Get().SetEnabled(*this, i_bEnabled);
}

RoutineHandle Component::StartRoutine(Routine i_Routine, RoutineLife i_Life) {
    RoutineHandle handle;
    RoutineList::Start(*this, std::move(i_Routine), handle, i_Life);
    return handle;
}
void Component::StartRoutine(Routine i_Routine, RoutineHandle& o_Handle, RoutineLife i_Life) {
    RoutineList::Start(*this, std::move(i_Routine), o_Handle, i_Life);
}
void Component::StopAllRoutines() {
    RoutineList::Stop(*this, true);
}

SceneObject* SceneObject::Make(std::string i_Name, SceneObject* i_Parent) {
    return World::Get().Make(std::move(i_Name), i_Parent);
}

void SceneObject::SetActive(bool i_bActive) {
    World::Get().SetActive(*this, i_bActive);
}

SceneObject& SceneObject::top() {
    SceneObject* object = this;
    while (object->m_Parent) object = object->m_Parent;
    return *object;
}

// Takes one part of the path per level: for "a/b" a child "a" is asked for "b". Where several
// children share a name they are tried in turn, so a first "a" without a "b" does not hide a
// second one that has it. Inactive objects are found as well.
SceneObject* SceneObject::Find(std::string_view i_Path) {
    std::string_view first = i_Path.substr(0, i_Path.find('/'));
    for (SceneObject* child : m_Children)
        if (child->m_Name == first) {
            // Past this return a slash follows the first part, so the cut at its size + 1 stays
            // inside the path.
            if (first.size() == i_Path.size()) return child;
            if (SceneObject* found = child->Find(i_Path.substr(first.size() + 1))) return found;
        }
    return nullptr;
}

void SceneObject::SurviveSceneLoads() {
    // Does nothing for a child, and the root of a template keeps its mark.
    if (!m_Parent && m_Scene != World::c_Template) m_Scene = World::c_Surviving;
}

Component* SceneObject::AddComponent(const ClassInfo& i_Class) {
    return World::Get().Add(*this, i_Class);
}

// A wanted SceneObject is the object itself. Otherwise the components are offered in their order
// until i_Take accepts one; false means that none did.
bool PointToComponent(SceneObject& i_Object, const std::type_info& i_Type, bool (*i_Take)(void*, Tracked*),
                      void* i_Ref) {
    if (i_Type == typeid(SceneObject)) return i_Take(i_Ref, &i_Object);
    for (Component* c : i_Object.components())
        if (i_Take(i_Ref, c)) return true;
    return false;
}

void Destroy(SceneObject* i_Object) {
    World::Get().Destroy(i_Object);
}
void Destroy(Component* i_Component) {
    World::Get().Destroy(i_Component);
}

SceneObject* Instantiate(const SceneObject& i_Original, SceneObject* i_Parent) {
    SceneObject* made = World::Get().Copy(i_Original, i_Parent);
    World::Get().Wake({made});
    return made;
}
SceneObject* Instantiate(const SceneObject& i_Original, const Vector3& i_Position, const Quaternion& i_Rotation,
                         SceneObject* i_Parent) {
    SceneObject* made = World::Get().Copy(i_Original, i_Parent);
    // Set before Wake, so the created and enabled hooks see the final pose.
    made->transform().SetPose(i_Position, i_Rotation);
    World::Get().Wake({made});
    return made;
}
SceneObject* InstantiateInactive(const SceneObject& i_Original, SceneObject* i_Parent) {
    SceneObject* made = World::Get().Copy(i_Original, i_Parent);
    made->SetActive(false); // it is not awake yet, so no hook runs
    return made;
}

static SceneObject* FindActive(const std::vector<SceneObject*>& i_Objects, auto i_Matches) {
    for (SceneObject* object : i_Objects) {
        // An inactive object is left out together with all that is below it. The rest is walked
        // parent first, so a match higher up in a branch wins over its own children.
        if (!object->activeInHierarchy()) continue;
        if (i_Matches(*object)) return object;
        if (SceneObject* found = FindActive(object->children(), i_Matches)) return found;
    }
    return nullptr;
}
SceneObject* FindObject(std::string_view i_Name) {
    return FindActive(World::Get().roots, [&](const SceneObject& o) { return o.name() == i_Name; });
}
SceneObject* FindObjectWithTag(std::string_view i_Tag) {
    return FindActive(World::Get().roots, [&](const SceneObject& o) { return o.tag() == i_Tag; });
}
std::vector<SceneObject*> RootObjects() {
    // A copy of the list, so a caller may make or destroy roots while it loops.
    return World::Get().roots;
}

} // namespace engine
