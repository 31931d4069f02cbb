/*
 * Picks the gun that fits a socket's number of barrels, and stops or restarts sockets with the
 * health of the parts that carry them. The controller gets its components through Inject; before a
 * physics step it asks ShouldOperate about the socket of each mounted gun and armament and passes
 * the answer to Guns or Armaments. That answer depends on whether the socket is working now, so
 * the state kept there feeds back into the next decision.
 */
#include "game/match/combat/guns/gun_sockets.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/guns.h"

template struct engine::Class<game::SocketsController>;
template struct engine::Class<game::SocketsControllerParams>;

namespace game {

void GunSocketDescriptor::Entry::Visit(Fields& v) {
    v("barrels", numBarrels);
    v("gun", gun);
}
void GunSocketDescriptor::VisitGuns(Fields& v) {
    VisitPlace(v);
    v("guns", guns);
}
void MachineGunSocketDescriptor::Visit(Fields& v) {
    VisitGuns(v);
    v("fireFromCenter", bFireFromCenter);
}
void TurretSocketDescriptor::Visit(Fields& v) {
    VisitGuns(v);
    VisitTurning(v);
}

// An exact entry beats one for any number, and the first of equals wins: with entries for 2 and 0,
// asking for 2 takes the former and for 3 the latter.
Gun* GunSocket::SetActualNumBarrels(int i_NumBarrels) const {
    const GunSocketDescriptor::Entry *exact = nullptr, *any = nullptr;
    for (const auto& entry : m_Descriptor.guns) {
        if (!exact && entry.numBarrels == i_NumBarrels) exact = &entry;
        if (!any && entry.numBarrels == 0 && i_NumBarrels >= 1) any = &entry;
    }
    Gun* chosen = exact ? exact->gun.get() : any ? any->gun.get() : nullptr;
    // All other guns of the socket are switched off, and if none fits, every one is.
    for (const auto& entry : m_Descriptor.guns)
        if (entry.gun) entry.gun->object().SetActive(entry.gun.get() == chosen);
    return chosen;
}

void SocketsControllerParams::SocketBinding::Visit(Fields& v) {
    v("socket", socketId);
    v("part", entityHealthPartId);
}
void SocketsControllerParams::Visit(Fields& v) {
    v("entityHealthLogic", m_bEntityHealthLogicEnabled);
    v("stopThreshold", m_StopOperativityHealthThreshold);
    v("startThreshold", m_StartOperativityHealthThreshold);
    v("bindings", m_SocketBindings);
}
void SocketsController::Visit(Fields& v) {
    v("params", m_Params);
}
void SocketsController::Inject(EntityContainer& i_Container) {
    m_EntityHealth = i_Container.GetComponent<EntityHealth>();
    m_GunsComp = i_Container.GetComponent<Guns>();
    m_ArmamentsComp = i_Container.GetComponent<Armaments>();
}
// Sockets without a binding or a known part keep working; of several bindings the first counts.
bool SocketsController::ShouldOperate(const WeaponSocket& i_Socket) const {
    if (!m_Params || !m_Params->m_bEntityHealthLogicEnabled || !m_EntityHealth) return true;
    for (const auto& binding : m_Params->m_SocketBindings)
        if (binding.socketId == i_Socket.id()) {
            auto* part = m_EntityHealth->GetEntityPartById(binding.entityHealthPartId);
            // Two thresholds keep a socket from flickering. With 0 and 0.2, a working one at 0.1
            // goes on, but one that has stopped stays off until its part is above 0.2.
            return !part || part->currentHealthPercentage() > (i_Socket.bOperating()
                                                                   ? m_Params->m_StopOperativityHealthThreshold
                                                                   : m_Params->m_StartOperativityHealthThreshold);
        }
    return true;
}
void SocketsController::OnPrePhysicsStep(float) {
    if (m_GunsComp)
        for (auto* guns : {&m_GunsComp->machineGuns(), &m_GunsComp->turrets()})
            for (const auto& mounted : *guns)
                if (GunSocket* socket = mounted.gun->socket())
                    m_GunsComp->SetSocketOperating(socket->id(), ShouldOperate(*socket));
    if (m_ArmamentsComp)
        for (const auto& socket : m_ArmamentsComp->sockets())
            m_ArmamentsComp->SetSocketOperating(socket->id(), ShouldOperate(*socket));
}

} // namespace game
