// Networked objects as they are at one moment, for a client that joins a running match or comes back to it.
#pragma once

#include "engine/math/quaternion.h"
#include "game/match/network/network.h"
#include "game/match/network/resyncable_data.h"

namespace game {

class NetworkObjectSnapshot {
public:
    std::string m_GameObjectName;
    std::string m_PrefabResourcePath; // empty for an object of the scene
    int32_t m_NetworkObjectId = 0;
    bool m_bIsRuntimeInstantiated = false;
    Vector3 m_Position; // local, as the other two
    Quaternion m_Rotation;
    Vector3 m_Scale{1, 1, 1};
    NetworkValues m_NetworkInstantiateParams;
    std::vector<ResyncableData> m_ResyncableDataList; // one for each component that takes part, in the object's order

    void SetNetworkObjectId(int i_Id) { m_NetworkObjectId = i_Id > 0 ? i_Id : 0; }
    const ResyncableData& GetResyncableData(int i_Index) const; // an empty one where there is none
    void Clear() { *this = {}; }
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_GameObjectName, s.m_PrefabResourcePath, s.m_NetworkObjectId, s.m_bIsRuntimeInstantiated, s.m_Position,
          s.m_Rotation, s.m_Scale, s.m_NetworkInstantiateParams, s.m_ResyncableDataList);
    }
};
using NetworkObjectSnapshotPtr = std::shared_ptr<NetworkObjectSnapshot>;

class NetworkObjectManagerSnapshot {
public:
    float timestamp() const { return m_Timestamp; }
    void SetTimestamp(float i_Time) { m_Timestamp = i_Time > 0 ? i_Time : 0; }
    int objectSnapshotCount() const { return int(m_ObjectSnapshots.size()); }
    const NetworkObjectSnapshot* GetObjectSnapshotByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= objectSnapshotCount() ? nullptr : m_ObjectSnapshots[size_t(i_Index)].get();
    }
    void AddObjectSnapshot(NetworkObjectSnapshotPtr i_Snapshot) {
        if (i_Snapshot) m_ObjectSnapshots.push_back(std::move(i_Snapshot));
    }
    void Clear() { *this = {}; }
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_Timestamp, s.m_ObjectSnapshots);
    }

private:
    float m_Timestamp = 0;
    std::vector<NetworkObjectSnapshotPtr> m_ObjectSnapshots;
};

// Makes the objects of these snapshots: first all of them with their own state, then what they know of each other. One
// that is live already, as the game mode that was made first, only takes over the state.
void RecreateNetworkObjects(float i_Timestamp, const std::vector<const NetworkObjectSnapshot*>& i_Snapshots);

} // namespace game
