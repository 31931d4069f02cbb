// Explosions, hits, sparks, smoke: short-lived things that are seen or heard, taken from a pool, placed once or on an
// anchor, and given back.
//
//   ZoEffectFunctionLibrary::PlayEffect(m_WaterHit.get(), point, rotation);       // gives itself back when it has ended
//   m_Smoke = ZoEffectFunctionLibrary::PlayEffect(m_SmokeTemplate.get(), anchor); // ... RecycleEffect(m_Smoke)
#pragma once

#include "framework/runtime/asset_ref.h"
#include "framework/runtime/object_pool.h"
#include "game/common/namespace.h"

namespace game {

class ZoEffect : public Component {
public:
    void Play();
    void Stop();
    bool isPlaying() const { return m_IsPlaying; }
    // With an anchor the offset stays in world axes, while the rotation turns with the anchor.
    void SetTargetTransform(const Vector3& i_Position, const Quaternion& i_Rotation, Transform* i_Anchor = nullptr);
    void UpdatePosition();

protected:
    virtual void OnPlay() {}
    virtual void OnStop() {}
    virtual void OnPlaying() {} // every frame while it plays; calls Stop when its content has ended
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    void Follow();
    bool m_IsPlaying = false, m_FollowTransform = false;
    Ref<Transform> m_TargetTransform;
    Vector3 m_LocalPosition;
    Quaternion m_LocalRotation;
};

// Gives an effect back by itself, for those whose player does not keep them.
class ZoEffectAutoRecycle : public Component {
protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    Ref<ZoEffect> m_Effect;
};

namespace ZoEffectFunctionLibrary {
inline bool s_bEnabled = true; // a server has nobody to see them
template <class T>
T* PlayEffect(T* i_Template, const Vector3& i_Position, const Quaternion& i_Rotation = {},
              Transform* i_Anchor = nullptr) {
    T* effect = i_Template && s_bEnabled ? ZoObjectPool::SpawnMain<T>(i_Template) : nullptr;
    if (!effect) return nullptr;
    effect->SetTargetTransform(i_Position, i_Rotation, i_Anchor);
    effect->Play();
    return effect;
}
template <class T>
T* PlayEffect(T* i_Template, Transform* i_Anchor = nullptr) {
    return PlayEffect(i_Template, i_Anchor ? i_Anchor->position() : Vector3(),
                      i_Anchor ? i_Anchor->rotation() : Quaternion(), i_Anchor);
}
void RecycleEffect(ZoEffect* i_Effect);
} // namespace ZoEffectFunctionLibrary

// Keeps the effects of a match, which its list names.
class EffectPool : public ZoObjectPoolController {
public:
    void Visit(Fields& v) override;
    void LoadAll();
    void UnloadAll(); // and what is still to be seen

private:
    AssetRef m_ListRef;
};

} // namespace game
