/*
 * Walks the scene tree to find, count, list, attach and measure objects. The object functions
 * mostly hand over to the transform ones, where one depth-first search serves the lookups by name
 * and tag, and one level-by-level listing serves the counts. The bounds functions grow a box step
 * by step from a known first point.
 */
#include "framework/core/scene_helpers.h"

#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "engine/text/errors.h"
#include "framework/core/tags.h"
#include "framework/core/vector_libraries.h"

namespace framework {

namespace ZoGameObjectFunctionLibrary {

void SetLayer(SceneObject* i_Object, int i_Layer, bool i_ChangeHierarchy) {
    if (!i_Object) return;
    i_Object->SetLayer(i_Layer);
    if (i_ChangeHierarchy)
        for (SceneObject* child : i_Object->children()) SetLayer(child, i_Layer, true);
}
int GetComponentCount(const SceneObject* go, bool includeTransform) {
    // The flag is subtracted as 0 or 1, which relies on components() holding the transform exactly
    // once.
    return go ? int(go->components().size()) - !includeTransform : 0;
}
SceneObject* FindChildWithTag(SceneObject* go, std::string_view tag) {
    // The search begins with go itself, so go is returned when it carries the tag.
    Transform* found = ZoTransformFunctionLibrary::SearchByTag(go ? &go->transform() : nullptr, tag);
    return found ? &found->object() : nullptr;
}
SceneObject* GetChild(SceneObject* go, int index) {
    if (!go) return nullptr;
    // Tested before the cast below, where a negative index would turn into a huge one.
    if (index < 0 || index >= GetChildCount(go))
        throw RangeError(go->name() + " has no child " + std::to_string(index));
    return go->children()[size_t(index)];
}
void SetParent(SceneObject* go, SceneObject* parent, bool worldPositionStays) {
    if (go) go->transform().SetParent(parent ? &parent->transform() : nullptr, worldPositionStays);
}
std::vector<SceneObject*> GetHierarchy(SceneObject* go, bool i_TopDown) {
    std::vector<SceneObject*> all;
    for (; go; go = go->parent()) all.push_back(go);
    // Collected from the object upwards, so the list has to be turned for the root to come first.
    if (i_TopDown) std::reverse(all.begin(), all.end());
    return all;
}
int GetGameObjectInHierarchyCount(const SceneObject* go, bool considerRoot) {
    return go ? ZoTransformFunctionLibrary::GetTransformInHierarchyCount(&go->transform(), considerRoot) : 0;
}
// These tags live in a ZoTagComponent and are separate from the object's own tag(), which the tag
// searches compare.
static ZoTagComponent* TagsOf(const SceneObject* go) {
    return go ? go->GetComponent<ZoTagComponent>() : nullptr;
}
int GetTagCount(const SceneObject* go) {
    return TagsOf(go) ? TagsOf(go)->tagCount() : 0;
}
std::string GetTag(const SceneObject* go, int i_Index) {
    return TagsOf(go) ? TagsOf(go)->GetTag(i_Index) : std::string();
}
int32_t GetTagHash(const SceneObject* go, int i_Index) {
    return TagsOf(go) ? TagsOf(go)->GetTagHash(i_Index) : ZoTagSystem::s_InvalidTagHash;
}
bool HasTag(const SceneObject* go, ZoName i_Tag) {
    return TagsOf(go) && TagsOf(go)->HasTag(i_Tag);
}

} // namespace ZoGameObjectFunctionLibrary

namespace ZoTransformFunctionLibrary {

std::vector<Transform*> GetChildTransformList(const Transform* target) {
    std::vector<Transform*> list;
    if (target)
        for (SceneObject* child : target->object().children()) list.push_back(&child->transform());
    return list;
}
std::vector<Transform*> GetAllTransforms(Transform* i_Root, bool i_bIncludeRoot) {
    std::vector<Transform*> all;
    if (!i_Root) return all;
    all.push_back(i_Root);
    // The list is its own queue and grows while it is read, hence the index: push_back can
    // invalidate iterators. A with children B and C, and D under B, gives A, B, C, D.
    for (size_t i = 0; i < all.size(); ++i)
        for (SceneObject* child : all[i]->object().children()) all.push_back(&child->transform());
    // The root goes only now, because the walk had to start from it.
    if (!i_bIncludeRoot) all.erase(all.begin());
    return all;
}
template <class F>
static Transform* Search(Transform* i_From, F i_Fits) {
    // The null test comes first, so i_Fits can rely on an object. A match deep under the first
    // child wins over the second child itself.
    if (!i_From || i_Fits(i_From->object())) return i_From;
    for (SceneObject* child : i_From->object().children())
        if (Transform* found = Search(&child->transform(), i_Fits)) return found;
    return nullptr;
}
Transform* SearchByName(Transform* target, std::string_view name) {
    return Search(target, [&](const SceneObject& o) { return o.name() == name; });
}
Transform* SearchByTag(Transform* target, std::string_view tag) {
    return Search(target, [&](const SceneObject& o) { return o.tag() == tag; });
}
std::vector<Transform*> SearchObjectsByTag(SceneObject* go, std::string_view tag) {
    std::vector<Transform*> found;
    Search(go ? &go->transform() : nullptr, [&](const SceneObject& o) {
        if (o.tag() == tag) found.push_back(&o.transform());
        // Never a match, so the search runs through the whole branch and the list gathers every
        // hit.
        return false;
    });
    return found;
}
bool HasChild(const Transform* target, const SceneObject* go) {
    // Climbing from go needs only its ancestors, not the whole branch of target. Any depth counts,
    // and so does target itself.
    for (; target && go; go = go->parent())
        if (go == &target->object()) return true;
    return false;
}
void AttachTo(Transform* target, Transform* parent) {
    if (!target) return;
    // Read before the change of parent, which rewrites the local values to hold the world ones.
    // Putting back place and turn leaves only the scale adjusted.
    Vector3 position = target->localPosition();
    Quaternion rotation = target->localRotation();
    target->SetParent(parent, true);
    target->SetLocalPosition(position);
    target->SetLocalRotation(rotation);
}
bool HasUniformScale(const Transform* target) {
    Vector3 s = target ? target->localScale() : Vector3::One();
    // Signs are ignored, so a mirrored (-2, 2, 2) is uniform; the comparison is otherwise exact.
    return std::abs(s.x) == std::abs(s.y) && std::abs(s.y) == std::abs(s.z);
}
std::string GetHierarchyPath(const Transform* target) {
    std::string path;
    for (const SceneObject* o = target ? &target->object() : nullptr; o; o = o->parent())
        path = o->name() + (path.empty() ? "" : "/") + path;
    return path;
}
std::vector<Transform*> GetHierarchy(Transform* target, bool i_TopDown) {
    std::vector<Transform*> all;
    for (SceneObject* o : ZoGameObjectFunctionLibrary::GetHierarchy(target ? &target->object() : nullptr, i_TopDown))
        all.push_back(&o->transform());
    return all;
}
Bounds TransformBounds(const Transform* t, const Bounds& i_Bounds) {
    if (!t) return i_Bounds;
    Bounds box;
    bool bFirst = true;
    // A turn can make any corner the outermost, so all eight are needed. A cube with side 2 turned
    // by 45 degrees about y comes out about 2.83 wide in x and z.
    for (const Vector3& corner : ZoBoundsFunctionLibrary::ExtractBoundsPoints(i_Bounds)) {
        Vector3 point = t->TransformPoint(corner);
        // The first corner replaces the box, or the place of the default one would be drawn into
        // the result.
        if (std::exchange(bFirst, false))
            box = {point, {}};
        else
            box.Encapsulate(point);
    }
    return box;
}
Bounds ComputeColliderBounds(const Transform* t) {
    // Starts as a point at the transform, so the result contains that position even when the
    // colliders lie elsewhere, and has no size without colliders.
    Bounds box{t ? t->position() : Vector3(), {}};
    if (t)
        for (Collider* collider : t->object().GetComponentsInChildren<Collider>())
            box.Encapsulate(collider->worldBounds());
    return box;
}
static void Turn(Transform* t, bool i_bGlobal, Quaternion (*i_Change)(const Quaternion&)) {
    if (!t) return;
    // Read and written in the same space; mixing world and local would add or lose the parent's
    // turn.
    if (i_bGlobal)
        t->SetRotation(i_Change(t->rotation()));
    else
        t->SetLocalRotation(i_Change(t->localRotation()));
}
void RemovePitch(Transform* t, bool i_bGlobal) {
    Turn(t, i_bGlobal, ZoQuaternionFunctionLibrary::RemovePitch);
}
void RemoveYaw(Transform* t, bool i_bGlobal) {
    Turn(t, i_bGlobal, ZoQuaternionFunctionLibrary::RemoveYaw);
}
void RemoveRoll(Transform* t, bool i_bGlobal) {
    Turn(t, i_bGlobal, ZoQuaternionFunctionLibrary::RemoveRoll);
}

} // namespace ZoTransformFunctionLibrary

namespace ZoSceneFunctionLibrary {

std::vector<SceneObject*> BuildGameObjectList(bool i_IncludeInactive, bool i_IncludeHidden) {
    constexpr uint32_t c_Hidden = 61;
    std::vector<SceneObject*> list;
    for (SceneObject* root : RootObjects()) {
        std::vector<SceneObject*> queue{root};
        for (size_t i = 0; i < queue.size(); ++i) {
            SceneObject* object = queue[i];
            // Leaves before the children are queued, so an inactive object takes its whole branch
            // with it.
            if (!i_IncludeInactive && !object->activeInHierarchy()) continue;
            // Queued before the hidden test: a hidden object is left out, but its children are
            // still looked at.
            queue.insert(queue.end(), object->children().begin(), object->children().end());
            if (i_IncludeHidden || !(object->hideFlags & c_Hidden)) list.push_back(object);
        }
    }
    return list;
}
int GetGameObjectCountInScene() {
    int count = 0;
    // Inactive and hidden objects count too, so this can exceed the size of a filtered list.
    for (SceneObject* root : RootObjects())
        count += ZoGameObjectFunctionLibrary::GetGameObjectInHierarchyCount(root, true);
    return count;
}

} // namespace ZoSceneFunctionLibrary

Bounds ZoRendererFunctionLibrary::ComputeBounds(const SceneObject* i_GameObject) {
    if (!i_GameObject) return {};
    Bounds box{i_GameObject->transform().position(), {}};
    for (Renderer* renderer : i_GameObject->GetComponentsInChildren<Renderer>()) box.Encapsulate(renderer->bounds());
    return box;
}
std::vector<Vector3> ZoBoundsFunctionLibrary::ExtractBoundsPoints(const Bounds& i_Bounds) {
    Vector3 ends[2] = {i_Bounds.min(), i_Bounds.max()};
    std::vector<Vector3> points;
    // The bits of i choose min or max for x, y and z: 5 is 101 and gives max x, min y, max z.
    for (int i = 0; i < 8; ++i) points.push_back({ends[i >> 2].x, ends[i >> 1 & 1].y, ends[i & 1].z});
    return points;
}

} // namespace framework
