/*
 * Sorts the registered components into one list per phase, so that running a phase needs no casts.
 * A component joins every list whose interface it implements, in order of registration.
 */
#include "game/match/combat/entity_container.h"

namespace game {

IEntityAircraft::Role IEntityAircraft::GetRole(std::string_view i_Tag) {
    // The match is exact: "lf" gives LightFighter, while "LF" or an empty tag gives Unknown.
    return i_Tag == "f"    ? Role::Fighter
           : i_Tag == "lf" ? Role::LightFighter
           : i_Tag == "m"  ? Role::Multirole
           : i_Tag == "a"  ? Role::Attacker
           : i_Tag == "b"  ? Role::Bomber
                           : Role::Unknown;
}

void EntityContainer::Bind() {
    // Inject may register more and so move the vector's storage, which an index survives.
    // Latecomers get neither Inject nor any phase.
    for (size_t i = 0, count = m_Components.size(); i < count; ++i) { // those that come meanwhile are only found
        Tracked* component = m_Components[i];
        if (auto* part = dynamic_cast<IInjectable*>(component)) part->Inject(*this);
        if (auto* part = dynamic_cast<IInitializable*>(component)) m_Initializables.push_back(part);
        if (auto* part = dynamic_cast<IPostInitializable*>(component)) m_PostInitializables.push_back(part);
        if (auto* part = dynamic_cast<ISteppable*>(component)) m_Steppables.push_back(part);
        if (auto* part = dynamic_cast<IPhysicsComponent*>(component)) m_PhysicsComponents.push_back(part);
        if (auto* part = dynamic_cast<IDestroyable*>(component)) m_Destroyables.push_back(part);
    }
}

} // namespace game
