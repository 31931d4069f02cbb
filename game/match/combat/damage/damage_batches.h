// One explosion strikes many at once. Their damages go out together, and every peer applies them one by one:
//
//   EntityHealthNetworkHelper::Damages damages;
//   damages.AddDamage(health, EntityHealthUtils::BuildDamage(part, 300, DamageType::Bomb, point, normal));
//   EntityHealthNetworkHelper::AddDamagesMain(source, damages);        // ignored where nothing is decided
//
// Unlike a single hit, none of it goes over to a neighbouring part, and each peer looks itself whether the struck one still
// lives and is no friend of the source. The same batch also says what a bomb that is still falling will do.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/match/combat/damage/damage.h"

#include <functional>
#include <optional>

namespace game {

class NetworkObject;
struct NetworkObjectEvent;

class EntityHealthNetworkHelper : public ZoSingletonSingleScene<EntityHealthNetworkHelper> {
public:
    class Damages final : public NetworkRecord {
    public:
        static constexpr const char* c_TypeName = "Game.EntityHealthDamages";
        const char* typeName() const override { return c_TypeName; }

        struct Entry {
            int32_t networkObjectId = 0; // once in a batch
            EntityHealthDamage damage;
            std::optional<EntityStateSnapshot> before; // the health that it meets: filled in by the deciding side
        };
        int damageCount() const { return int(m_Entries.size()); }
        const std::vector<Entry>& entries() const { return m_Entries; }
        std::vector<Entry>& entries() { return m_Entries; }
        EntityHealth* GetEntityHealth(int i_Index) const; // none when it has gone
        const EntityHealthDamage* GetDamage(int i_Index) const {
            return IsIndex(i_Index) ? &m_Entries[size_t(i_Index)].damage : nullptr;
        }
        // Who is struck more than once has it all in one record. Without a network id nobody would find him: left out.
        void AddDamage(int i_NetworkObjectId, const EntityHealthDamage& i_Damage);
        void AddDamage(const EntityHealth* i_Health, const EntityHealthDamage& i_Damage);
        void Clear() { m_Entries.clear(); }

        void Serialize(NetDataWriter& io_Writer) const override; // without those that have gone meanwhile
        void Deserialize(NetDataReader& io_Reader) override;

    private:
        bool IsIndex(int i_Index) const { return i_Index >= 0 && i_Index < damageCount(); }
        std::vector<Entry> m_Entries;
    };

    void AddDamages(const EntityHealthDamageSource& i_Source, const Damages& i_Damages);
    void ApplyDamages(float i_Timestamp, const EntityHealthDamageSource& i_Source, const Damages& i_Damages);

    static constexpr Main<&EntityHealthNetworkHelper::AddDamages> AddDamagesMain{};
    // Now, or when all that a running explosion strikes have been struck. What changes sides before that would be spared
    // where the match is decided, and be hit everywhere else.
    static void WhenAllAreStruck(std::function<void()> i_Call);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void On_Network_ApplyDamages(const NetworkObjectEvent& i_Event);
    Ref<NetworkObject> m_NetworkObject;
    int m_Running = 0; // one explosion may set off another
    std::vector<std::function<void()>> m_Afterwards;
};

} // namespace game
