/*
 * Runs the life of scene objects and their components: making, waking, frame hooks, disabling,
 * destroying and copying. A component goes from Silent to Created in Wake or Add, and while it is
 * live it stands in one list for each frame hook its class overrides, which RunHook walks. Hooks
 * may change the world while it is being walked, so the work is first collected as Refs and each
 * one is checked again before its turn. Destroy only queues; DestroyQueued does the deleting.
 * Copies and templates stay silent until something wakes them.
 */
#include "engine/objects/world.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"

#include <algorithm>
#include <unordered_map>

namespace engine {

World& World::Get() {
    static World* world = new World; // components in static storage may outlive everything else
    return *world;
}

// A std::exception ends this one call and is logged, so the loops that call hooks go on with the
// next component. Anything else that is thrown passes through.
template <class F>
bool World::Guard(const Component& i_Component, F i_Call) {
    try {
        i_Call();
        return true;
    } catch (const std::exception& error) {
        const ClassInfo* info = Classes::Find(typeid(i_Component));
        Log::Exception(error, info ? info->name : typeid(i_Component).name());
        return false;
    }
}

// --- which frame hooks a class overrides: asked once a class, from its table of virtual functions ---

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wpmf-conversions"
void World::Enrol(Component& i_Component) {
    static std::unordered_map<std::type_index, uint32_t> s_Known;
    // The entry starts as 0 and is filled by the first component of the class; later ones reuse
    // it. A class that overrides OnUpdate and OnGuiPass gets bits 1 and 3, which make 10.
    auto [it, bNew] = s_Known.try_emplace(typeid(i_Component), 0u);
    if (bNew) {
        Component* c = &i_Component;
        // Converting a bound method to a plain pointer is a GCC extension that looks the virtual
        // function up in the object. An address other than the base's means that the class
        // overrides it.
        auto overrides = [c](void (Component::*i_Hook)(), void* i_Base) { return (void*)(c->*i_Hook) != i_Base; };
        if (overrides(&Component::OnFixedTick, (void*)&Component::OnFixedTick)) it->second |= 1u << FixedTick;
        if (overrides(&Component::OnUpdate, (void*)&Component::OnUpdate)) it->second |= 1u << Update;
        if (overrides(&Component::OnLateUpdate, (void*)&Component::OnLateUpdate)) it->second |= 1u << LateUpdate;
        if (overrides(&Component::OnGuiPass, (void*)&Component::OnGuiPass)) it->second |= 1u << GuiPass;
    }
    // Disable reads this mask to know which lists to search.
    i_Component.m_Hooks = it->second;
    for (int hook = 0; hook < HookCount; ++hook)
        if (i_Component.m_Hooks & 1u << hook) m_Hooks[size_t(hook)].push_back(&i_Component);
}
#pragma GCC diagnostic pop

void World::RunHook(Hook i_Hook) {
    auto& list = m_Hooks[i_Hook];
    size_t at = 0, count = list.size(); // those that come meanwhile wait for the next round
    auto call = [&](auto i_Method) {
        // The try sits inside a loop of its own so that a throwing component costs only its own
        // turn: at has already moved past it, and the outer loop carries on with the next. Access
        // is by index because a hook may enable components, and the list may then move in memory.
        while (at < count) try {
                while (at < count)
                    if (Component* c = list[at++]; c && c->m_bStarted) (c->*i_Method)();
            } catch (const std::exception& error) {
                // The hook may have disabled its own component before it threw, which leaves a
                // null here.
                Component* c = list[at - 1];
                const ClassInfo* info = c ? Classes::Find(typeid(*c)) : nullptr;
                Log::Exception(error, info ? info->name : "a component that is gone");
            }
    };
    switch (i_Hook) {
        case FixedTick:
            call(&Component::OnFixedTick);
            break;
        case Update:
            call(&Component::OnUpdate);
            break;
        case LateUpdate:
            call(&Component::OnLateUpdate);
            break;
        default:
            call(&Component::OnGuiPass);
            break;
    }
    // Holes are closed only after the round, when no index into the list is in use.
    if (std::exchange(m_bHoles[i_Hook], false)) std::erase(list, nullptr);
}

void World::RunStarts() {
    // OnStart may enable further components; they land in the fresh m_Starting and are started in
    // this same call.
    while (!m_Starting.empty()) {
        auto starting = std::exchange(m_Starting, {});
        for (const auto& ref : starting) {
            Component* c = ref.get();
            if (!c || c->m_bStarted || !c->m_bLive || c->m_bDestroying) continue; // a disabled one starts when enabled
            // Set before the hook, so that OnStart is not tried again after an exception. It also
            // covers a component that was enabled twice before its start and therefore stands in
            // the queue twice.
            c->m_bStarted = true;
            Guard(*c, [c] { c->OnStart(); });
        }
    }
}

// --- life ---

void World::Enable(Component& i_Component) {
    i_Component.m_bLive = true;
    Enrol(i_Component);
    if (!i_Component.m_bStarted) m_Starting.push_back(&i_Component);
    Guard(i_Component, [&] { i_Component.OnEnabled(); });
}

// Does nothing for a component that is not live, so callers need not check. The flag falls before
// OnDisabled runs, which keeps a nested call from running the hook twice.
void World::Disable(Component& i_Component) {
    if (!i_Component.m_bLive) return;
    i_Component.m_bLive = false;
    for (size_t hook = 0; hook < HookCount; ++hook)
        if (i_Component.m_Hooks & 1u << hook) {
            auto& list = m_Hooks[hook];
            auto it = std::find(list.begin(), list.end(), &i_Component);
            if (it == list.end()) continue;
            *it = nullptr; // the list may be running
            m_bHoles[hook] = true;
        }
    Guard(i_Component, [&] { i_Component.OnDisabled(); });
    RoutineList::Stop(i_Component, false);
}

// Calls no hooks: it sets the flags and collects the components, parents before children. An
// object that is switched off itself ends the walk, and its whole subtree stays as it was. The
// caller makes sure that the parent is active.
void World::Activate(SceneObject& i_Object, std::vector<Ref<Component>>& o_Found) {
    if (!i_Object.m_bActive) return;
    i_Object.m_bActiveInHierarchy = true;
    for (Component* c : i_Object.m_Components) o_Found.push_back(c);
    for (SceneObject* child : i_Object.m_Children) Activate(*child, o_Found);
}

void World::Deactivate(SceneObject& i_Object, std::vector<Ref<Component>>& o_Found) {
    if (!i_Object.m_bActiveInHierarchy) return;
    i_Object.m_bActiveInHierarchy = false;
    for (Component* c : i_Object.m_Components) o_Found.push_back(c);
    for (SceneObject* child : i_Object.m_Children) Deactivate(*child, o_Found);
}

// Roots below an inactive parent and template roots are passed over. OnCreated runs once in a
// component's life, because only Silent ones get it; OnEnabled comes again with each reactivation.
void World::Wake(const std::vector<SceneObject*>& i_Roots) {
    std::vector<Ref<Component>> found;
    for (SceneObject* root : i_Roots)
        if (root->m_Parent ? root->m_Parent->m_bActiveInHierarchy : root->m_Scene != c_Template) Activate(*root, found);
    for (const auto& ref : found) // a hook may deactivate or destroy what is still to come
        if (Component* c = ref.get(); c && c->m_State == Component::Silent && c->m_Object->m_bActiveInHierarchy) {
            c->m_State = Component::Created;
            Guard(*c, [c] { c->OnCreated(); });
        }
    // An OnCreated above may already have enabled a component through SetEnabled, hence the look
    // at m_bLive.
    for (const auto& ref : found)
        if (Component* c = ref.get();
            c && c->m_State == Component::Created && c->m_bEnabled && !c->m_bLive && c->m_Object->m_bActiveInHierarchy)
            Enable(*c);
}

void World::SetActive(SceneObject& i_Object, bool i_bActive) {
    if (i_Object.m_bActive == i_bActive) return;
    // The object's own wish is kept even below an inactive parent, where Wake does nothing; it
    // takes effect once the parent is woken.
    i_Object.m_bActive = i_bActive;
    if (i_bActive) {
        Wake({&i_Object});
        return;
    }
    std::vector<Ref<Component>> found;
    Deactivate(i_Object, found);
    // An OnDisabled hook may have switched the object on again. Its components that are still live
    // then simply stay so.
    for (const auto& ref : found)
        if (Component* c = ref.get(); c && !c->m_Object->m_bActiveInHierarchy) Disable(*c);
}

void World::SetEnabled(Component& i_Component, bool i_bEnabled) {
    if (i_Component.m_bEnabled == i_bEnabled) return;
    i_Component.m_bEnabled = i_bEnabled;
    // Before OnCreated, or in an inactive object, only the wish is noted; Wake reads m_bEnabled
    // later.
    if (i_Component.m_State != Component::Created || !i_Component.m_Object->m_bActiveInHierarchy) return;
    if (!i_bEnabled)
        Disable(i_Component);
    else if (!i_Component.m_bLive)
        Enable(i_Component);
}

SceneObject* World::Make(std::string i_Name, SceneObject* i_Parent, bool i_bTemplate) {
    auto* made = new SceneObject;
    made->m_Name = std::move(i_Name);
    made->m_Scene = i_bTemplate ? c_Template : activeScene;
    auto* transform = new Transform;
    transform->m_Object = made;
    made->m_Transform = transform;
    // The transform is the first component of an object. Copy relies on this place.
    made->m_Components.push_back(transform);
    if (i_bTemplate) {
        if (i_Parent) {
            made->m_Parent = i_Parent;
            i_Parent->m_Children.push_back(made);
        }
        return made;
    }
    Place(*made, i_Parent);
    Wake({made});
    return made;
}

// The object must not stand in any list of children or roots yet, as nothing is removed here. The
// scene comes from the top of the parent's tree, because moving an object sets m_Scene on it alone
// and not on its children.
void World::Place(SceneObject& i_Object, SceneObject* i_Parent) {
    i_Object.m_Parent = i_Parent;
    i_Object.m_Scene = i_Parent ? i_Parent->top().m_Scene : activeScene;
    (i_Parent ? i_Parent->m_Children : roots).push_back(&i_Object);
    i_Object.m_Transform->m_bDirty = false;
    i_Object.m_Transform->MarkDirty();
    if (i_Parent) NotifyChildrenChanged(i_Parent);
}

Component* World::Add(SceneObject& i_Object, const ClassInfo& i_Class) {
    Tracked* made = i_Class.make ? i_Class.make() : nullptr;
    auto* component = dynamic_cast<Component*>(made);
    if (!component) {
        // The class may have made something that is no component; it is deleted here since nobody
        // else holds it.
        delete made;
        Log::Error("{} cannot be added to '{}': it is no component that can be made", i_Class.name, i_Object.m_Name);
        return nullptr;
    }
    component->m_Object = &i_Object;
    i_Object.m_Components.push_back(component);
    if (i_Object.m_bActiveInHierarchy) {
        component->m_State = Component::Created;
        Guard(*component, [component] { component->OnCreated(); });
        // Everything is asked again because OnCreated may have disabled or enabled the component
        // or deactivated its object. In an inactive object the new component stays Silent until
        // Wake.
        if (component->m_bEnabled && !component->m_bLive && i_Object.m_bActiveInHierarchy) Enable(*component);
    }
    return component;
}

std::vector<SceneObject*>& World::SiblingsOf(SceneObject& i_Object) {
    return i_Object.m_Parent ? i_Object.m_Parent->m_Children : roots;
}

bool World::SetParent(SceneObject& i_Object, SceneObject* i_Parent) {
    // Walking up from the new parent finds the object itself if it is the parent or one of its
    // ancestors; linking them would close a ring.
    for (SceneObject* up = i_Parent; up; up = up->m_Parent)
        if (up == &i_Object) {
            Log::Error("'{}' cannot become a child of itself", i_Object.m_Name);
            return false;
        }
    if (i_Object.m_Parent == i_Parent) return true;
    SceneObject* old = i_Object.m_Parent;
    // SiblingsOf goes by m_Parent, so the object has to leave the old list before m_Parent changes
    // and join the new one after. The scene is also read before the change: an object that becomes
    // a root keeps that of its old tree.
    std::erase(SiblingsOf(i_Object), &i_Object);
    int scene = i_Parent ? i_Parent->top().m_Scene : i_Object.top().m_Scene;
    i_Object.m_Parent = i_Parent;
    i_Object.m_Scene = scene;
    SiblingsOf(i_Object).push_back(&i_Object);
    if (old) NotifyChildrenChanged(old);
    if (i_Parent) NotifyChildrenChanged(i_Parent);
    bool bActive = i_Object.m_bActive && (i_Parent ? i_Parent->m_bActiveInHierarchy : scene != c_Template);
    if (bActive && i_Object.m_bActiveInHierarchy) {
        std::vector<Ref<Component>> found;
        // The object was active and stays so; Activate serves here only to collect the components.
        Activate(i_Object, found);
        for (const auto& ref : found)
            if (Component* c = ref.get(); c && c->m_bLive) Guard(*c, [c] { c->OnParentChanged(); });
    }
    if (bActive && !i_Object.m_bActiveInHierarchy)
        Wake({&i_Object});
    else if (!bActive && i_Object.m_bActiveInHierarchy) {
        std::vector<Ref<Component>> found;
        Deactivate(i_Object, found);
        for (const auto& ref : found)
            if (Component* c = ref.get(); c && !c->m_Object->m_bActiveInHierarchy) Disable(*c);
    }
    return true;
}

void World::NotifyChildrenChanged(SceneObject* i_Parent) {
    if (!i_Parent->m_bActiveInHierarchy) return;
    // By index, because OnChildrenChanged may add components to the parent.
    for (size_t i = 0; i < i_Parent->m_Components.size(); ++i) {
        Component* c = i_Parent->m_Components[i];
        if (c->m_bLive) Guard(*c, [c] { c->OnChildrenChanged(); });
    }
}

void World::ReleaseChildren(SceneObject& i_Holder) {
    // Emptying the list first keeps Delete from taking the children along with the holder.
    for (SceneObject* child : std::exchange(i_Holder.m_Children, {})) Place(*child, nullptr);
    Delete(&i_Holder);
}

// --- destruction ---

void World::Destroy(SceneObject* i_Object) {
    if (!i_Object || i_Object->m_bDestroying) return;
    i_Object->m_bDestroying = true;
    m_DyingObjects.push_back(i_Object);
}

void World::Destroy(Component* i_Component) {
    // An object cannot lose its transform; it goes with the object.
    if (!i_Component || i_Component->m_bDestroying || i_Component == i_Component->m_Object->m_Transform) return;
    i_Component->m_bDestroying = true;
    m_DyingComponents.push_back(i_Component);
}

// Runs the last hooks but frees nothing; the caller takes the component out of its object and
// deletes it. One that never got OnCreated gets no OnDestroyed either.
void World::DeleteComponent(Component* i_Component) {
    Disable(*i_Component);
    if (std::exchange(i_Component->m_State, Component::Gone) == Component::Created)
        Guard(*i_Component, [&] { i_Component->OnDestroyed(); });
    RoutineList::Stop(*i_Component, true);
    i_Component->Expire(); // what it owns must not find it half gone
}

void World::DestroyNow(SceneObject& i_Object) {
    std::vector<Ref<Component>> found;
    Deactivate(i_Object, found);
    for (const auto& ref : found)
        if (Component* c = ref.get()) Disable(*c);
    // Everything is disabled before anything is destroyed; a hook may still look at its neighbours.
    std::vector<SceneObject*> objects{&i_Object};
    // The list grows while it is walked, until it holds the whole tree, parents first. Inactive
    // children are in it too, which Deactivate passed over.
    for (size_t i = 0; i < objects.size(); ++i)
        objects.insert(objects.end(), objects[i]->m_Children.begin(), objects[i]->m_Children.end());
    for (SceneObject* object : objects)
        for (size_t i = 0; i < object->m_Components.size(); ++i) {
            Component* c = object->m_Components[i];
            if (std::exchange(c->m_State, Component::Gone) == Component::Created) Guard(*c, [c] { c->OnDestroyed(); });
            RoutineList::Stop(*c, true);
        }
    // The object is unlinked before its parent is told, so the hooks there no longer find it among
    // the children. A parent that is to be destroyed itself is not told.
    if (SceneObject* parent = i_Object.m_Parent) {
        std::erase(parent->m_Children, &i_Object);
        i_Object.m_Parent = nullptr;
        if (!parent->m_bDestroying) NotifyChildrenChanged(parent);
    } else if (i_Object.m_Scene != c_Template)
        std::erase(roots, &i_Object);
    Delete(&i_Object);
}

// Calls no component hooks; DestroyNow has run them before. All Refs to the object and its
// components expire before the first of them is deleted, and components go in reverse order, the
// transform last.
void World::Delete(SceneObject* i_Object) {
    i_Object->Expire();
    for (Component* c : i_Object->m_Components) c->Expire();
    for (SceneObject* child : std::exchange(i_Object->m_Children, {})) Delete(child);
    auto components = std::exchange(i_Object->m_Components, {});
    for (auto it = components.rbegin(); it != components.rend(); ++it) delete *it;
    delete i_Object;
}

void World::DestroyQueued() {
    // Hooks that run here may queue more, so it repeats until both queues are empty. When a parent
    // and its child are both queued, the child's Ref is empty after the parent's turn and is
    // skipped.
    while (!m_DyingComponents.empty() || !m_DyingObjects.empty()) {
        for (const auto& ref : std::exchange(m_DyingComponents, {})) {
            Component* c = ref.get();
            if (!c) continue;
            SceneObject* object = c->m_Object;
            DeleteComponent(c);
            std::erase(object->m_Components, c);
            delete c;
        }
        for (const auto& ref : std::exchange(m_DyingObjects, {}))
            if (SceneObject* object = ref.get()) DestroyNow(*object);
    }
}

// --- copies ---

namespace {

// Reads all fields of a component into a flat list, then writes them into its copy in the same order.
class FieldTape : public Fields {
public:
    using Map = std::unordered_map<const Tracked*, Tracked*>;
    explicit FieldTape(const Map& i_Map) : m_Map(i_Map) {}

    // The tape keeps addresses of the original's values, not the values, so the original must stay
    // unchanged between the two visits. Both must name the same fields in the same order, since
    // steps are matched by position alone.
    void Copy(Component& i_From, Component& i_To) {
        m_Steps.clear();
        m_At = 0;
        m_bWriting = false;
        i_From.Visit(*this);
        m_bWriting = true;
        i_To.Visit(*this);
    }
    bool IsReading() const override { return m_bWriting; } // the copy reads what the original wrote

protected:
    struct Step {
        void* from;
        Tracked* target;
        size_t size;
    };
    Step* Next() { return m_At < m_Steps.size() ? &m_Steps[m_At++] : nullptr; }

    bool Whole(void* i_Value, void (*i_Copy)(void*, const void*)) override {
        if (!m_bWriting)
            m_Steps.push_back({i_Value, nullptr, 0});
        else if (Step* step = Next())
            i_Copy(i_Value, step->from);
        return true;
    }
    void Object(const char*, Slot i_Slot) override {
        if (!m_bWriting) {
            m_Steps.push_back({nullptr, i_Slot.get(i_Slot.ref), 0});
        } else if (Step* step = Next()) {
            // A reference to something inside the copied tree is turned to its copy; one that
            // leads outside keeps its target.
            auto it = m_Map.find(step->target);
            i_Slot.point(i_Slot.ref, it != m_Map.end() ? it->second : step->target);
        }
    }
    bool HasOptional(const char*, bool i_bHeld) override {
        // The size serves as a flag here. Both visits get the original's answer, so both go into
        // the optional value or both pass it by.
        if (!m_bWriting) m_Steps.push_back({nullptr, nullptr, i_bHeld});
        Step* step = m_bWriting ? Next() : &m_Steps.back();
        return step && step->size > 0;
    }
    // A list of two references becomes three steps: the count 2, then each target. The copy reads
    // the 2, empties its own list and visits indexes 0 and 1, which take the two targets.
    void List(const char*, ListRef i_List) override {
        size_t count = i_List.size(i_List.list);
        if (!m_bWriting) {
            m_Steps.push_back({nullptr, nullptr, count});
        } else if (Step* step = Next()) {
            count = step->size;
            i_List.clear(i_List.list);
        }
        for (size_t i = 0; i < count; ++i) i_List.visit(i_List.list, i, *this);
    }
    void Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) override { i_Visit(i_Record, *this); }

    // All plain values are taken whole.
    void Value(const char*, bool&) override {}
    void Value(const char*, int32_t&) override {}
    void Value(const char*, int64_t&) override {}
    void Value(const char*, float&) override {}
    void Value(const char*, double&) override {}
    void Value(const char*, std::string&) override {}
    void Enum(const char*, EnumRef&) override {}
    void Text(const char*, TextRef) override {}
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override {}

private:
    // Only a reference, so the map has to outlive the tape.
    const Map& m_Map;
    std::vector<Step> m_Steps;
    size_t m_At = 0;
    bool m_bWriting = false;
};

} // namespace

SceneObject* World::Copy(const SceneObject& i_Original, SceneObject* i_Parent, bool i_bTemplate) {
    FieldTape::Map map;
    std::vector<std::pair<Component*, Component*>> pairs;
    // The whole tree is made before any field is copied, so that the map also knows the objects a
    // field points forward to.
    auto copy = [&](auto& self, const SceneObject& from, SceneObject* parent) -> SceneObject* {
        auto* to = new SceneObject;
        to->m_Name = from.m_Name;
        to->m_Tag = from.m_Tag;
        to->m_Layer = from.m_Layer;
        to->hideFlags = from.hideFlags;
        to->m_bActive = from.m_bActive;
        to->m_Scene = i_bTemplate ? c_Template : activeScene;
        to->m_Parent = parent;
        map[&from] = to;
        for (Component* c : from.m_Components) {
            const ClassInfo* info = Classes::Find(typeid(*c));
            auto* made = info && info->make ? dynamic_cast<Component*>(info->make()) : nullptr;
            if (!made) {
                Log::Error("'{}': a component of class {} cannot be copied", from.m_Name, typeid(*c).name());
                continue;
            }
            made->m_Object = to;
            made->m_bEnabled = c->m_bEnabled;
            to->m_Components.push_back(made);
            // The first component is taken for the transform without a check, in line with the
            // order that Make sets up.
            if (!to->m_Transform) to->m_Transform = static_cast<Transform*>(made);
            map[c] = made;
            pairs.emplace_back(c, made);
        }
        for (const SceneObject* child : from.m_Children)
            if (!child->m_bDestroying) to->m_Children.push_back(self(self, *child, to));
        return to;
    };
    SceneObject* made = copy(copy, i_Original, nullptr);
    FieldTape tape(map);
    for (auto [from, to] : pairs) tape.Copy(*from, *to);
    // No hook of the copy runs here. A template is only linked to its parent and never enters
    // roots; a live copy is placed in the scene and still needs Wake.
    if (i_bTemplate)
        made->m_Parent = i_Parent;
    else
        Place(*made, i_Parent);
    if (i_bTemplate && i_Parent) i_Parent->m_Children.push_back(made);
    return made;
}

} // namespace engine
