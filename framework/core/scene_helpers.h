// Objects and transforms of the scene, where any of them may be absent: then the answer is none, 0 or an empty list.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/scene_object.h"
#include "framework/core/name.h"

namespace framework {

// A layer as a field of settings.
struct ZoLayer {
    int32_t m_LayerIndex = 0;
    // A negative index gives an empty mask, and others wrap at 32: 5 gives 32, and 33 gives 2 just
    // as 1 does.
    uint32_t GetMask() const { return m_LayerIndex < 0 ? 0 : 1u << (m_LayerIndex % 32); }
    operator int32_t() const { return m_LayerIndex; }
    static constexpr bool IsValidLayer(int32_t i_Layer) { return i_Layer >= 0 && i_Layer <= 31; }
    static constexpr bool IsLayerInMask(int32_t i_Layer, uint32_t i_Mask) {
        // Bit 31 alone turns negative in the signed cast and so fails the test. A layer of -1
        // wraps to that same bit and is in no mask either.
        return int32_t(i_Mask & (1u << (uint32_t(i_Layer) % 32))) > 0; // never 31
    }
    static bool IsGameObjectInLayerMask(const SceneObject* i_Object, uint32_t i_Mask) {
        return i_Object && IsLayerInMask(i_Object->layer(), i_Mask);
    }
};

namespace ZoGameObjectFunctionLibrary {

inline void DestroyAsap(SceneObject* i_Object) {
    Destroy(i_Object);
}
void SetLayer(SceneObject* i_Object, int i_Layer, bool i_ChangeHierarchy);
int GetComponentCount(const SceneObject* go, bool includeTransform);
template <class T>
int GetComponentCount(const SceneObject* go) {
    // Counts on the object alone, nothing below it.
    return go ? int(go->GetComponents<T>().size()) : 0;
}
inline SceneObject* FindChild(SceneObject* go, std::string_view name) {
    return go ? go->Find(name) : nullptr;
}
inline SceneObject* Find(SceneObject* go, std::string_view name) {
    return FindChild(go, name);
}
SceneObject* FindChildWithTag(SceneObject* go, std::string_view tag);
SceneObject* GetChild(SceneObject* go, int index); // out of range throws RangeError
inline int GetChildCount(const SceneObject* go) {
    return go ? int(go->children().size()) : 0;
}
// Null stands both for an absent object and for one without a parent.
inline SceneObject* GetParent(const SceneObject* go) {
    return go ? go->parent() : nullptr;
}
void SetParent(SceneObject* go, SceneObject* parent, bool worldPositionStays);
inline bool CheckLayerMask(const SceneObject* go, uint32_t layerMask) {
    return ZoLayer::IsGameObjectInLayerMask(go, layerMask);
}
std::vector<SceneObject*> GetHierarchy(SceneObject* go, bool i_TopDown); // it and all above it
// Inactive objects count as well, since the number is the size of GetAllTransforms.
int GetGameObjectInHierarchyCount(const SceneObject* go, bool considerRoot);
int GetTagCount(const SceneObject* go);
std::string GetTag(const SceneObject* go, int i_Index);
// Without a ZoTagComponent this gives ZoTagSystem::s_InvalidTagHash, where GetTag gives an empty
// text.
int32_t GetTagHash(const SceneObject* go, int i_Index);
bool HasTag(const SceneObject* go, ZoName i_Tag);

template <class T>
T* FindObjectWithTag(std::string_view i_Tag) {
    // The engine's function has to be named in full, as this template hides it. Just the one
    // object it returns is asked: if that lacks a T, the answer is null even when another object
    // with the tag has one.
    SceneObject* object = engine::FindObjectWithTag(i_Tag);
    return object ? object->GetComponent<T>() : nullptr;
}
template <class T>
T* GetOrAddComponent(SceneObject* i_Object, bool* o_Added = nullptr) {
    T* found = i_Object ? i_Object->GetComponent<T>() : nullptr;
    // Written on every path, so the caller need not set it beforehand; an absent object gives
    // false and a null result.
    if (o_Added) *o_Added = i_Object && !found;
    return found || !i_Object ? found : i_Object->AddComponent<T>();
}
template <class T>
bool HasComponent(const SceneObject* go) {
    return go && go->GetComponent<T>();
}
template <class T>
std::vector<T*> GetComponentsOnlyInParent(const SceneObject* go) {
    std::vector<T*> found;
    // Starts at the parent to leave out the object's own components. The nearest come first, and
    // an inactive ancestor is passed over without ending the climb.
    for (const SceneObject* o = go ? go->parent() : nullptr; o; o = o->parent())
        if (o->activeInHierarchy())
            for (T* t : o->GetComponents<T>()) found.push_back(t);
    return found;
}
template <class T>
T* GetComponentOnlyInParent(const SceneObject* go) {
    // The first entry belongs to the nearest active ancestor that has a T.
    auto all = GetComponentsOnlyInParent<T>(go);
    return all.empty() ? nullptr : all[0];
}
template <class T>
std::vector<T*> GetComponentsOnlyInChildren(const SceneObject* go, bool includeInactive = false) {
    std::vector<T*> found;
    // Asks each child for its branch instead of asking go, which would bring in go's own
    // components. The result is grouped by child.
    if (go)
        for (const SceneObject* child : go->children())
            for (T* t : child->GetComponentsInChildren<T>(includeInactive)) found.push_back(t);
    return found;
}
template <class T>
T* GetComponentOnlyInChildren(const SceneObject* go) {
    // includeInactive stays false here, so a T that is only on inactive objects gives null;
    // SearchByType passes true instead.
    auto all = GetComponentsOnlyInChildren<T>(go);
    return all.empty() ? nullptr : all[0];
}

} // namespace ZoGameObjectFunctionLibrary

namespace ZoTransformFunctionLibrary {

std::vector<Transform*> GetChildTransformList(const Transform* target);
std::vector<Transform*> GetAllTransforms(Transform* i_Root, bool i_bIncludeRoot); // level by level, inactive ones too
inline int GetTransformInHierarchyCount(Transform* root, bool considerRoot) {
    // Builds the whole list to count it, so keep the number rather than ask again in a loop.
    return int(GetAllTransforms(root, considerRoot).size());
}
inline std::vector<Transform*> Children(const Transform* t) {
    return GetChildTransformList(t);
}
inline std::vector<Transform*> Hierarchy(Transform* t) {
    return GetAllTransforms(t, true);
}
Transform* SearchByName(Transform* target, std::string_view name); // itself first, then each child's branch
Transform* SearchByTag(Transform* target, std::string_view tag);
// In the order of SearchByTag, whose answer is the first entry here; go itself can be among them.
std::vector<Transform*> SearchObjectsByTag(SceneObject* go, std::string_view tag);
template <class T>
T* SearchByType(const Transform* target) {
    return target ? target->object().template GetComponentInChildren<T>(true) : nullptr;
}
template <class T>
T* SearchByTypeInParents(const Transform* target) {
    return target ? target->object().template GetComponentInParent<T>(true) : nullptr;
}
template <class T>
std::vector<T*> SearchObjectsByType(const Transform* target) {
    return target ? target->object().template GetComponentsInChildren<T>(true) : std::vector<T*>();
}
// True for target itself and at any depth below it.
bool HasChild(const Transform* target, const SceneObject* go);
void AttachTo(Transform* target, Transform* parent); // keeps its local place and turn, and its size in the world
bool HasUniformScale(const Transform* target);
inline Vector2 GetPositionXY(const Transform* t) {
    // World position; an absent transform gives the same answer as one that stands at the origin.
    return t ? t->position().xy() : Vector2();
}
inline Vector2 GetPositionXZ(const Transform* t) {
    return t ? t->position().xz() : Vector2();
}
inline Vector2 GetPositionYZ(const Transform* t) {
    // y moves into x and z into y: (1, 2, 3) gives (2, 3).
    return t ? Vector2(t->position().y, t->position().z) : Vector2();
}
inline Vector2 GetLocalPositionXY(const Transform* t) {
    // Relative to the parent, unlike GetPositionXY.
    return t ? t->localPosition().xy() : Vector2();
}
inline Vector2 GetLocalPositionXZ(const Transform* t) {
    return t ? t->localPosition().xz() : Vector2();
}
inline Vector2 GetLocalPositionYZ(const Transform* t) {
    return t ? Vector2(t->localPosition().y, t->localPosition().z) : Vector2();
}
std::string GetHierarchyPath(const Transform* target); // "Root/Wing/Gun"
std::vector<Transform*> GetHierarchy(Transform* target, bool i_TopDown);
// Takes a box in the space of t and gives the world box around it, aligned to the axes and so
// often larger than the turned shape. Without t the box comes back unchanged.
Bounds TransformBounds(const Transform* t, const Bounds& i_Bounds);
Bounds ComputeColliderBounds(const Transform* t);
// i_bGlobal chooses whether the turn in the world or the one relative to the parent is changed.
void RemovePitch(Transform* t, bool i_bGlobal);
void RemoveYaw(Transform* t, bool i_bGlobal);
void RemoveRoll(Transform* t, bool i_bGlobal);

} // namespace ZoTransformFunctionLibrary

namespace ZoSceneFunctionLibrary { // over all loaded scenes
// The two flags work differently: an inactive object is skipped with all below it, a hidden one
// alone.
std::vector<SceneObject*> BuildGameObjectList(bool i_IncludeInactive, bool i_IncludeHidden);
int GetGameObjectCountInScene();
} // namespace ZoSceneFunctionLibrary

namespace ZoRendererFunctionLibrary {
Bounds ComputeBounds(const SceneObject* i_GameObject); // its place and every renderer on and below it
}
namespace ZoBoundsFunctionLibrary {
// The eight corners from min to max, with z changing fastest and x slowest.
std::vector<Vector3> ExtractBoundsPoints(const Bounds& i_Bounds);
}

} // namespace framework
