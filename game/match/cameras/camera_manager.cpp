/*
 * Keeps the list of enabled cameras and hands each frame and each physics phase on to them, in the
 * order of the list. Components enter and leave it through OnEnabled and OnDisabled, but it takes
 * them only between Initialize and Uninitialize. The frame calls come from two slots of the loop,
 * the physics calls from the physics manager, and all of them go through ForAll. The background
 * camera is a separate reference that does not depend on Initialize; the first to claim it holds
 * it until it gives it up itself.
 */
#include "game/match/cameras/camera_manager.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"

#include <algorithm>

namespace game {

void CameraComponent::OnEnabled() {
    CameraManager::RegisterCameraComponentMain(this);
}
void CameraComponent::OnDisabled() {
    CameraManager::UnregisterCameraComponentMain(this);
}

// --- who is there ---

CameraComponent* CameraManager::GetCameraComponentByIndex(int i_Index) const {
    // The sign is checked before the cast to size_t, which would turn -1 into a huge index. An
    // index is good only until a camera before it leaves the list.
    return m_bInitialized && i_Index >= 0 && i_Index < cameraComponentCount()
               ? m_CameraComponents[size_t(i_Index)].get()
               : nullptr;
}
void CameraManager::RegisterCameraComponent(CameraComponent* i_CameraComponent) {
    // Nothing looks for an earlier entry, so each registration needs its own removal; a component
    // that is in twice would be driven twice.
    if (m_bInitialized && i_CameraComponent) m_CameraComponents.push_back(i_CameraComponent);
}
void CameraManager::UnregisterCameraComponent(CameraComponent* i_CameraComponent) {
    auto it = std::find(m_CameraComponents.begin(), m_CameraComponents.end(), i_CameraComponent);
    // Erasing keeps the order of the others. After Uninitialize the list is empty, and a late
    // removal simply finds nothing.
    if (i_CameraComponent && it != m_CameraComponents.end()) m_CameraComponents.erase(it);
}
void CameraManager::RegisterAsBackgroundCameraComponent(CameraComponent* i_CameraComponent) {
    // A null that comes while a background is registered falls through to the last branch, which
    // then leaves out the second name.
    if (!i_CameraComponent && !m_BackgroundCameraComponent)
        Log::Warning("[CameraManager] Cannot register a null camera component as the background camera.");
    else if (!m_BackgroundCameraComponent)
        m_BackgroundCameraComponent = i_CameraComponent;
    else if (m_BackgroundCameraComponent == i_CameraComponent)
        Log::Warning("[CameraManager] '{}' is already registered as background camera.", i_CameraComponent->name());
    else
        Log::Warning(
            "[CameraManager] Trying to register a background camera when '{}' is already registered.{} Skipped.",
            m_BackgroundCameraComponent->name(),
            i_CameraComponent ? " Cannot register '" + i_CameraComponent->name() + "'." : "");
}
void CameraManager::UnregisterAsBackgroundCameraComponent(CameraComponent* i_CameraComponent) {
    // Only the holder can clear the reference. One that was turned down at registration gets a
    // warning here and leaves the holder in place.
    if (!i_CameraComponent)
        Log::Warning("[CameraManager] Cannot unregister a null camera component as the background camera.");
    else if (m_BackgroundCameraComponent == i_CameraComponent)
        m_BackgroundCameraComponent = nullptr;
    else
        Log::Warning("[CameraManager] Background camera is {}. You are trying to unregister '{}'. Skipped",
                     m_BackgroundCameraComponent ? "'" + m_BackgroundCameraComponent->name() + "'" : "NULL",
                     i_CameraComponent->name());
}

// --- driving them ---

void CameraManager::OnCreated() {
    Loop::On(FrameSlot::Update, this, &CameraManager::OnFrame);
    Loop::On(FrameSlot::Cameras, this, &CameraManager::OnLateFrame);
}
void CameraManager::OnDestroyed() {
    // The list is emptied before the singleton itself is taken down.
    Uninitialize();
    ZoSingleton::OnDestroyed();
}
template <class F>
void CameraManager::ForAll(F i_Call) { // one that comes meanwhile waits for the next pass; the list may also shrink
    // Indices are used because a camera that registers during a call can make the vector
    // reallocate, which would invalidate iterators. The smaller of both sizes keeps newcomers out
    // and the index inside a list that has shrunk.
    for (size_t i = 0, count = m_CameraComponents.size(); i < std::min(count, m_CameraComponents.size()); ++i)
        if (CameraComponent* component = m_CameraComponents[i].get()) i_Call(*component);
}
void CameraManager::OnFrame() {
    ForAll([](auto& c) { c.Tick(Clock::deltaTime); });
}
void CameraManager::OnLateFrame() {
    ForAll([](auto& c) { c.LateTick(Clock::deltaTime); });
}
void CameraManager::PreparePhysics() {
    ForAll([](auto& c) { c.OnPreparePhysics(); });
}
void CameraManager::BeginPhysics(int, float) {
    // The hooks of the cameras take no arguments for the beginning and the end of physics, so both
    // values are dropped.
    ForAll([](auto& c) { c.OnBeginPhysics(); });
}
void CameraManager::PrePhysicsStep(float dt) {
    ForAll([dt](auto& c) { c.OnPrePhysicsStep(dt); });
}
void CameraManager::PhysicsStep(float dt) {
    ForAll([dt](auto& c) { c.OnPhysicsStep(dt); });
}
void CameraManager::PostPhysicsStep(float dt) {
    ForAll([dt](auto& c) { c.OnPostPhysicsStep(dt); });
}
void CameraManager::EndPhysics(int, float) {
    ForAll([](auto& c) { c.OnEndPhysics(); });
}

// --- small ones ---

void CameraComponentBackground::Visit(Fields& v) {
    v("camera", m_Camera);
}
void CameraComponentBackground::OnEnabled() {
    // It joins the ordinary list as well, and so gets the same ticks even if another camera
    // already holds the background.
    CameraComponent::OnEnabled();
    CameraManager::RegisterAsBackgroundCameraComponentMain(this);
}
void CameraComponentBackground::OnDisabled() {
    CameraManager::UnregisterAsBackgroundCameraComponentMain(this);
    CameraComponent::OnDisabled();
}

void CameraCullingParams::OnCreated() {
    // The camera is looked up once, at creation; one that is added to the object later keeps its
    // own settings.
    auto* camera = GetComponent<Camera>();
    if (!camera) return;
    camera->cullDistances.fill(0);
    camera->bSphericalCull = true;
}

} // namespace game

// CameraComponent has no line here: targetCamera is pure, so it cannot be created by itself.
template struct engine::Class<game::CameraManager>;
template struct engine::Class<game::CameraComponentBackground>;
template struct engine::Class<game::CameraCullingParams>;
