/*
 * Gathers damage against many entities and applies it as one batch. On the master, AddDamages
 * reduces each damage, records the health that it meets, and fires one event with time, source and
 * batch. The handler of that event, or a direct call where there is no NetworkObject, passes the
 * entries on to their entities. The recorded health travels with the batch, so peers needn't rely
 * on their own. Calls that must wait for the whole batch are held back until the outermost run
 * ends.
 */
#include "game/match/combat/damage/damage_batches.h"

#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_object.h"

template struct engine::Class<game::EntityHealthNetworkHelper>;
template struct engine::NetworkRecordType<game::EntityHealthNetworkHelper::Damages>;

namespace game {

using Damages = EntityHealthNetworkHelper::Damages;

EntityHealth* Damages::GetEntityHealth(int i_Index) const {
    return IsIndex(i_Index) ? NetworkObject::FindType<EntityHealth>(m_Entries[size_t(i_Index)].networkObjectId)
                            : nullptr;
}
// Keeps one entry per network object: further damage to the same object joins the entry already
// there. Invalid ids are dropped.
void Damages::AddDamage(int i_NetworkObjectId, const EntityHealthDamage& i_Damage) {
    if (!NetworkObject::IsValidNetworkObjectId(i_NetworkObjectId)) return;
    for (Entry& entry : m_Entries)
        if (entry.networkObjectId == i_NetworkObjectId) return entry.damage.Combine(i_Damage);
    m_Entries.push_back({i_NetworkObjectId, i_Damage, {}});
}
void Damages::AddDamage(const EntityHealth* i_Health, const EntityHealthDamage& i_Damage) {
    if (i_Health) AddDamage(NetworkObject::GetId(&i_Health->object()), i_Damage);
}
void Damages::Serialize(NetDataWriter& w) const {
    // The count must use the same condition as the loop below, or the reader would lose its place.
    // Entries without a recorded state, such as those whose entity wasn't found, stay behind.
    w.PutCount(
        size_t(std::count_if(m_Entries.begin(), m_Entries.end(), [](const Entry& e) { return bool(e.before); })));
    for (const Entry& entry : m_Entries)
        if (entry.before) w(entry.networkObjectId, entry.damage, *entry.before);
}
void Damages::Deserialize(NetDataReader& r) {
    m_Entries.clear();
    for (size_t count = r.GetCount(3 * sizeof(int32_t)); count > 0; --count) {
        Entry entry;
        // emplace creates the snapshot to read into, so an entry that arrives has its before set
        // and ApplyDamages won't skip it for lacking one.
        r(entry.networkObjectId, entry.damage, entry.before.emplace());
        m_Entries.push_back(std::move(entry));
    }
}

void EntityHealthNetworkHelper::OnCreated() {
    ZoSingletonSingleScene::OnCreated();
    m_NetworkObject = GetComponent<NetworkObject>();
}
void EntityHealthNetworkHelper::OnEnabled() {
    if (m_NetworkObject)
        m_NetworkObject->RegisterOnEvent(this, &EntityHealthNetworkHelper::On_Network_ApplyDamages,
                                         NetworkObjectEventId::HELPER_ADD_DAMAGE);
}
void EntityHealthNetworkHelper::OnDisabled() {
    if (m_NetworkObject)
        m_NetworkObject->UnregisterFromEvent(this, &EntityHealthNetworkHelper::On_Network_ApplyDamages,
                                             NetworkObjectEventId::HELPER_ADD_DAMAGE);
}

void EntityHealthNetworkHelper::AddDamages(const EntityHealthDamageSource& i_Source, const Damages& i_Damages) {
    if (i_Damages.damageCount() == 0 || !Network::bIsMaster()) return;
    // The caller's damages are const, while the loop writes into the entries. The shared pointer
    // lets the event hold the batch beyond this call.
    auto batch = std::make_shared<Damages>(i_Damages);
    for (int i = 0; i < batch->damageCount(); ++i)
        if (const EntityHealth* health = batch->GetEntityHealth(i)) {
            Damages::Entry& entry = batch->entries()[size_t(i)];
            health->Reduce(entry.damage);
            // Taken after Reduce, so it is built from the same damage that is sent, and before any
            // entry of this batch is applied.
            entry.before = health->NewStateSnapshotFromDamage(entry.damage);
        }
    const float now = Network::serverTime();
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(NetworkObjectEventId::HELPER_ADD_DAMAGE,
                                   {now, std::make_shared<EntityHealthDamageSource>(i_Source), batch});
    else
        ApplyDamages(now, i_Source, *batch);
}
void EntityHealthNetworkHelper::On_Network_ApplyDamages(const NetworkObjectEvent& i_Event) {
    auto source = i_Event.Get<std::shared_ptr<EntityHealthDamageSource>>(1);
    if (auto damages = i_Event.Get<std::shared_ptr<Damages>>(2))
        ApplyDamages(i_Event.Get<float>(0), source ? *source : EntityHealthDamageSource(), *damages);
}
void EntityHealthNetworkHelper::ApplyDamages(float i_Timestamp, const EntityHealthDamageSource& i_Source,
                                             const Damages& i_Damages) {
    // Counts nested runs, since a struck entity may set off another batch. An inner run goes from
    // 2 back to 1 and returns below; the outer one reaches 0 and makes the waiting calls.
    ++m_Running;
    for (int i = 0; i < i_Damages.damageCount(); ++i) {
        const Damages::Entry& entry = i_Damages.entries()[size_t(i)];
        if (EntityHealth* health = entry.before ? i_Damages.GetEntityHealth(i) : nullptr)
            health->AddDamageLocal(i_Timestamp, i_Source, *entry.before, entry.damage);
    }
    if (--m_Running > 0) return;
    // The list is emptied before the calls run, so a batch started by one of them can't make the
    // same calls again.
    for (const auto& call : std::exchange(m_Afterwards, {})) call();
}
// Runs the call at once if no batch is being applied or there is no helper. Otherwise it waits, in
// order of arrival, until the outermost batch is done.
void EntityHealthNetworkHelper::WhenAllAreStruck(std::function<void()> i_Call) {
    EntityHealthNetworkHelper* running = instance();
    if (running && running->m_Running > 0)
        running->m_Afterwards.push_back(std::move(i_Call));
    else
        i_Call();
}

} // namespace game
