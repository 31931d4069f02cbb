/*
 * Turns snapshots back into live objects in two passes. The first finds or makes each object and
 * applies its own state; the second applies dependencies, which may point at objects that come
 * later in the list. Each step is guarded by itself, so an exception costs one object that step
 * only.
 */
#include "game/match/network/network_snapshot.h"

#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_prefabs.h"

namespace game {

// An index outside the list, such as -1 or the list's size, gives a shared empty record, so the
// returned reference stays valid.
const ResyncableData& NetworkObjectSnapshot::GetResyncableData(int i_Index) const {
    static const ResyncableData s_Nothing;
    return i_Index < 0 || i_Index >= int(m_ResyncableDataList.size()) ? s_Nothing
                                                                      : m_ResyncableDataList[size_t(i_Index)];
}

static NetworkObject* CreateNetworkObjectFromSnapshot(float i_Timestamp, const NetworkObjectSnapshot& i_Snapshot) {
    // A live object skips the making, the pre-awake state and the network awake; the caller still
    // applies its post-awake state and dependencies.
    if (NetworkObject* live = NetworkObject::Find(i_Snapshot.m_NetworkObjectId)) return live;
    SceneObject* made = NetworkUtility::LoadAndInstantiatePrefab(i_Snapshot.m_PrefabResourcePath, i_Snapshot.m_Position,
                                                                 i_Snapshot.m_Rotation);
    auto* object = made ? made->GetComponentInChildren<NetworkObject>(true) : nullptr;
    if (!object) return nullptr;
    object->object().SetName(i_Snapshot.m_GameObjectName);
    // Goes in before SetActive and CallNetworkAwake, so that both already meet the state from the
    // snapshot.
    object->ApplySnapshot_State_PreAwake(i_Timestamp, i_Snapshot);
    made->SetActive(true);
    object->CallNetworkAwake(i_Snapshot.m_NetworkInstantiateParams);
    return object;
}

void RecreateNetworkObjects(float i_Timestamp, const std::vector<const NetworkObjectSnapshot*>& i_Snapshots) {
    // What one object cannot read is no reason to lose the others.
    auto guarded = [](const NetworkObjectSnapshot& i_Snapshot, auto i_Step) {
        try {
            i_Step();
        } catch (const std::exception& error) {
            NetworkDebug::LogWarning("[NetworkObjectManager] The snapshot of '{}' ({}) cannot be applied: {}",
                                     i_Snapshot.m_GameObjectName, i_Snapshot.m_NetworkObjectId, error.what());
        }
    };
    std::vector<std::pair<Ref<NetworkObject>, const NetworkObjectSnapshot*>> made;
    for (const NetworkObjectSnapshot* snapshot : i_Snapshots)
        if (snapshot)
            guarded(*snapshot, [&] {
                NetworkObject* object = CreateNetworkObjectFromSnapshot(i_Timestamp, *snapshot);
                if (!object) return;
                // Noted before the post-awake state is applied: if that throws, the object still
                // gets its dependencies in the second pass.
                made.emplace_back(object, snapshot);
                object->ApplySnapshot_State_PostAwake(i_Timestamp, *snapshot);
            });
    for (const auto& [object, snapshot] : made)
        if (object)
            guarded(*snapshot, [&object = object, snapshot = snapshot, i_Timestamp] {
                object->ApplySnapshot_Dependencies(i_Timestamp, *snapshot);
            });
}

} // namespace game
