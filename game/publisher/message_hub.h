// Messages between parts that do not know each other. Who listens to a kind of message also hears those that derive from it; a
// message says what it derives from:
//
//   struct OfferRefreshed { using Parents = HubParents<AnyNews>; Json offer; };       // and has AnyNews as a base
//
//   hub.Subscribe<OfferRefreshed>(this, [this](const OfferRefreshed& i_Message, bool i_bConsumed) { ... return HubAction::Consumed; });
//   hub.Publish(OfferRefreshed{...});
//
// Its own kind comes before its parents, a higher priority before a lower one, and among equals who came first. Owners may go,
// subscribe and publish at any time, also while a message is on its way.
#pragma once

#include "engine/objects/ref.h"
#include "game/common/namespace.h"

#include <functional>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

namespace game {

enum class HubAction : int32_t {
    Ignored,
    Consumed,
    Blocked
}; // the others hear that it was consumed; blocked: they don't hear it
template <class... T>
struct HubParents {};

class MessageHub {
public:
    template <class T>
    void Subscribe(const Tracked* i_Owner, std::function<HubAction(const T&, bool i_bConsumed)> i_Receive,
                   int i_Priority = 0) {
        Add(typeid(T), i_Owner, i_Priority, [receive = std::move(i_Receive)](const void* i_Message, bool i_bConsumed) {
            return receive(*static_cast<const T*>(i_Message), i_bConsumed);
        });
    }
    template <class T>
    void Unsubscribe(const Tracked* i_Owner) {
        Remove(typeid(T), i_Owner);
    }
    template <class T>
    void Publish(const T& i_Message) {
        Delivery delivery;
        Deliver(i_Message, delivery);
    }

private:
    using Receive = std::function<HubAction(const void*, bool)>;
    struct Receiver {
        Ref<const Tracked> owner;
        int priority = 0;
        uint64_t number = 0; // never given twice: a new one is no former one
        std::shared_ptr<const Receive> receive;
    };
    struct Delivery {
        bool bConsumed = false, bBlocked = false;
        std::vector<std::type_index> done; // a kind that is reached in two ways counts once
    };
    void Add(std::type_index i_Type, const Tracked* i_Owner, int i_Priority, Receive i_Receive);
    void Remove(std::type_index i_Type, const Tracked* i_Owner);
    void DeliverTo(std::type_index i_Type, const void* i_Message, Delivery& io_Delivery);

    template <class T>
    void Deliver(const T& i_Message, Delivery& io_Delivery) {
        DeliverTo(typeid(T), &i_Message, io_Delivery);
        if constexpr (requires { typename T::Parents; }) DeliverUp(i_Message, io_Delivery, typename T::Parents());
    }
    template <class T, class... P>
    void DeliverUp(const T& i_Message, Delivery& io_Delivery, HubParents<P...>) {
        (Deliver(static_cast<const P&>(i_Message), io_Delivery), ...);
    }
    std::map<std::type_index, std::vector<Receiver>> m_Receivers; // in the order in which they hear
    uint64_t m_Last = 0;
};

} // namespace game
