/*
 * Keeps each kind's receivers sorted by priority and hands a message to them one by one. Deliver
 * calls DeliverTo for the message's own kind and then for its parents, passing one Delivery along,
 * so that consumed and blocked carry over from kind to kind.
 */
#include "game/publisher/message_hub.h"

#include <algorithm>

namespace game {

void MessageHub::Add(std::type_index i_Type, const Tracked* i_Owner, int i_Priority, Receive i_Receive) {
    std::vector<Receiver>& all = m_Receivers[i_Type];
    const auto known = std::ranges::find(all, i_Owner, [](const Receiver& one) { return one.owner.get(); });
    if (known != all.end() && known->priority == i_Priority) return; // keeps its place
    if (known != all.end()) all.erase(known);
    // Lands behind its equals: with priorities 5, 3, 0 a new 3 goes in before the 0.
    const auto after = std::ranges::find_if(all, [&](const Receiver& one) { return one.priority < i_Priority; });
    all.insert(after, {i_Owner, i_Priority, ++m_Last, std::make_shared<const Receive>(std::move(i_Receive))});
}
void MessageHub::Remove(std::type_index i_Type, const Tracked* i_Owner) {
    std::erase_if(m_Receivers[i_Type], [&](const Receiver& one) { return one.owner.get() == i_Owner; });
}
void MessageHub::DeliverTo(std::type_index i_Type, const void* i_Message, Delivery& io_Delivery) {
    if (io_Delivery.bBlocked || std::ranges::find(io_Delivery.done, i_Type) != io_Delivery.done.end()) return;
    io_Delivery.done.push_back(i_Type);
    std::vector<Receiver>& all = m_Receivers[i_Type];
    std::erase_if(all, [](const Receiver& one) { return !one.owner; });
    // Walks over a copy, since a receiver may subscribe or unsubscribe here and change the list;
    // who joins this kind meanwhile does not hear this message.
    for (const Receiver& one : std::vector(all)) {
        if (!one.owner || std::ranges::find(all, one.number, &Receiver::number) == all.end())
            continue; // gone meanwhile
        const HubAction action = (*one.receive)(i_Message, io_Delivery.bConsumed);
        io_Delivery.bConsumed |= action == HubAction::Consumed;
        io_Delivery.bBlocked = action == HubAction::Blocked;
        if (io_Delivery.bBlocked) return;
    }
}

} // namespace game
