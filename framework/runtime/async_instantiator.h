// Copies of templates, made in a later frame, so that opening a screen does not hold one up.
#pragma once

#include "framework/runtime/singleton.h"

#include <map>

namespace framework {

class QAsyncObjectInstantiator : public QSingleton<QAsyncObjectInstantiator> {
public:
    static constexpr int s_InvalidRequestId = -1, s_MaxRequestId = 1 << 30;
    using OnComplete = std::function<void(SceneObject*)>;

    void Initialize();
    void Uninitialize();
    bool bInitialized() const { return m_bInitialized; }
    int requestCount() const { return int(m_Requests.size()); }
    static bool IsValidRequestId(int i_RequestId) { return i_RequestId >= 0; }

    // Answers the request's id. Without a template or before Initialize: -1, and the callback hears nothing at once.
    int Make(const SceneObject* i_Original, OnComplete i_OnComplete) {
        return Make(i_Original, Vector3(), Quaternion(), std::move(i_OnComplete));
    }
    int Make(const SceneObject* i_Original, Transform* i_Parent, OnComplete i_OnComplete);
    int Make(const SceneObject* i_Original, const Vector3& i_Position, const Quaternion& i_Rotation,
             OnComplete i_OnComplete);
    void CancelRequest(int i_RequestId) { m_Requests.erase(i_RequestId); } // its callback is never called

    static constexpr Main<&QAsyncObjectInstantiator::CancelRequest> CancelRequestMain{};
    template <class... A>
    static int MakeMain(const SceneObject* i_Original, A... args) {
        if (auto* self = instance()) return self->Make(i_Original, std::move(args)...);
        std::get<sizeof...(A) - 1>(std::tuple<A...>(std::move(args)...))(nullptr);
        return s_InvalidRequestId;
    }

protected:
    void OnCreated() override { Initialize(); }
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    struct Request {
        Ref<const SceneObject> original;
        Ref<Transform> parent;
        bool bParent;
        Vector3 position;
        Quaternion rotation;
        OnComplete onComplete;
        int64_t frame; // made later than in this one
    };
    int Add(Request i_Request);
    bool m_bInitialized = false;
    int m_NextRequestId = 0;
    std::map<int, Request> m_Requests;
};

} // namespace framework
