/*
 * Queues requests to copy a template and carries out at most one per update, the oldest first and
 * not in the frame it was made. Both Make forms go through Add, which gives out the id; OnUpdate
 * takes the request out, makes the copy and calls back with it, or with null if the template or
 * the parent is gone.
 */
#include "framework/runtime/async_instantiator.h"

namespace framework {

void QAsyncObjectInstantiator::Initialize() {
    // A repeated call must not drop the requests that wait.
    if (m_bInitialized) return;
    m_Requests.clear();
    m_NextRequestId = 0;
    m_bInitialized = true;
}
void QAsyncObjectInstantiator::Uninitialize() {
    m_Requests.clear();
    m_NextRequestId = 0;
    m_bInitialized = false;
}
void QAsyncObjectInstantiator::OnDestroyed() {
    Uninitialize();
    QSingleton::OnDestroyed();
}

int QAsyncObjectInstantiator::Make(const SceneObject* i_Original, Transform* i_Parent, OnComplete i_OnComplete) {
    // The flag remembers that a parent was asked for, so OnUpdate can tell a parent that has gone
    // from none at all.
    return Add({i_Original, i_Parent, i_Parent != nullptr, {}, {}, std::move(i_OnComplete), Clock::frame});
}
int QAsyncObjectInstantiator::Make(const SceneObject* i_Original, const Vector3& i_Position,
                                   const Quaternion& i_Rotation, OnComplete i_OnComplete) {
    return Add({i_Original, nullptr, false, i_Position, i_Rotation, std::move(i_OnComplete), Clock::frame});
}
int QAsyncObjectInstantiator::Add(Request i_Request) {
    if (!m_bInitialized || !i_Request.original) {
        if (i_Request.onComplete) i_Request.onComplete(nullptr);
        return s_InvalidRequestId;
    }
    int id = m_NextRequestId;
    // After 1073741823 comes 0 again, so an id is never negative.
    m_NextRequestId = (id + 1) % s_MaxRequestId;
    m_Requests.insert_or_assign(id, std::move(i_Request));
    return id;
}

// One a frame costs the least at a time, and they arrive in order.
void QAsyncObjectInstantiator::OnUpdate() {
    auto next = m_Requests.begin();
    // Ids wrap, so the frame decides the age; within one frame the strict comparison keeps the
    // lowest id.
    for (auto it = m_Requests.begin(); it != m_Requests.end(); ++it)
        if (it->second.frame < next->second.frame) next = it;
    if (next == m_Requests.end() || next->second.frame >= Clock::frame) return;
    Request request = std::move(next->second);
    // Removed before the callback, which may itself call Make or CancelRequest.
    m_Requests.erase(next);
    SceneObject* made = nullptr;
    if (request.original && (!request.bParent || request.parent))
        made = request.bParent ? Instantiate(*request.original, &request.parent->object())
                               : Instantiate(*request.original, request.position, request.rotation);
    if (request.onComplete) request.onComplete(made);
}

} // namespace framework
