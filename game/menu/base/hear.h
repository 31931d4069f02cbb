// A row of a list is filled many times, and its click is to be heard once. Whoever fills rows subscribes with this:
//
//   Hear(&UIElement_Task::onTaskSelectedEvent, row, this, &UIContent_MilestoneEvent::Choose);
#pragma once

#include "engine/objects/event.h"
#include "game/common/namespace.h"

namespace game {

template <class Row, class... Args, class Owner, class Method>
void Hear(EventPort<Args...>& (Row::*i_Port)(), Row& io_Row, Owner* i_Owner, Method i_Method) {
    EventPort<Args...>& port = (io_Row.*i_Port)();
    port.Unsubscribe(i_Owner, i_Method);
    port.Subscribe(i_Owner, i_Method);
}

} // namespace game
