/*
 * Runs the life of an effect: it is placed, started, moved along with its anchor, asked each frame
 * whether it has ended, and stopped. An effect on an anchor is moved twice a frame, in OnUpdate
 * and again in Follow. Whoever starts one must place it first, since OnPlay may already use the
 * position.
 */
#include "game/visuals/effects/effect.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"

namespace game {

void ZoEffect::Play() {
    // The flag is set before OnPlay, so an OnPlay that finds nothing to play can call Stop at
    // once.
    if (std::exchange(m_IsPlaying, true)) return;
    OnPlay();
}
void ZoEffect::Stop() {
    if (!m_IsPlaying) return;
    OnStop();
    m_TargetTransform = nullptr;
    m_IsPlaying = m_FollowTransform = false;
}

void ZoEffect::SetTargetTransform(const Vector3& i_Position, const Quaternion& i_Rotation, Transform* i_Anchor) {
    m_TargetTransform = i_Anchor;
    m_FollowTransform = i_Anchor;
    // An anchor at (100, 0, 0) and a place of (100, 2, 0) give the offset (0, 2, 0).
    // UpdatePosition adds it back without turning it.
    m_LocalPosition = i_Anchor ? i_Position - i_Anchor->position() : i_Position;
    m_LocalRotation = i_Anchor ? i_Anchor->rotation().inverse() * i_Rotation : i_Rotation;
    transform().SetPose(i_Position, i_Rotation);
}
void ZoEffect::UpdatePosition() {
    if (!m_FollowTransform)
        transform().SetPose(m_LocalPosition, m_LocalRotation);
    else if (m_TargetTransform) // one that lost its anchor ends where it is
        transform().SetPose(m_TargetTransform->position() + m_LocalPosition,
                            m_TargetTransform->rotation() * m_LocalRotation);
}
void ZoEffect::OnEnabled() {
    // Once aircraft stand where this frame draws them, or flames and flashes would jump about their exhausts and guns.
    Loop::On(FrameSlot::NetworkState, this, &ZoEffect::Follow);
}
void ZoEffect::OnDisabled() {
    Loop::On(FrameSlot::NetworkState).Unsubscribe(this, &ZoEffect::Follow);
    // Without this the flag would stay set, and the next Play would return without doing anything.
    Stop();
}
void ZoEffect::Follow() {
    if (m_IsPlaying && m_FollowTransform) UpdatePosition();
}
void ZoEffect::OnUpdate() {
    if (!m_IsPlaying) return;
    if (m_FollowTransform) {
        if (!m_TargetTransform || !m_TargetTransform->object().activeSelf()) return Stop();
        // Moved before OnPlaying, which may judge by the place, as particles do with the sea.
        UpdatePosition();
    }
    OnPlaying();
}

void ZoEffectAutoRecycle::OnCreated() {
    m_Effect = GetComponent<ZoEffect>();
}
void ZoEffectAutoRecycle::OnUpdate() {
    if (m_Effect && !m_Effect->isPlaying()) ZoObjectPool::RecycleMain(&object());
}

void ZoEffectFunctionLibrary::RecycleEffect(ZoEffect* i_Effect) {
    if (!i_Effect) return;
    i_Effect->Stop();
    ZoObjectPool::RecycleMain(&i_Effect->object());
}

void EffectPool::Visit(Fields& v) {
    v("list", m_ListRef);
}
void EffectPool::LoadAll() {
    if (!m_List) m_List = AssetUtility::GetAsset<ZoObjectPoolList>(m_ListRef);
    ZoObjectPoolController::LoadAll();
}
void EffectPool::UnloadAll() {
    // The list names the templates, so effects still out are called back before it is dropped.
    if (m_List)
        for (const ZoObjectPoolDescriptor& pool : m_List->m_List)
            if (pool.m_Template) ZoObjectPool::RecycleAllMain(pool.m_Template.get());
    ZoObjectPoolController::UnloadAll();
    m_List = nullptr;
}

} // namespace game

template struct engine::Class<game::ZoEffect>;
template struct engine::Class<game::ZoEffectAutoRecycle>;
template struct engine::Class<game::EffectPool>;
