#include "game/player/application_context.h"

#include "game/titledata/datasets.h"
#include "game/titledata/hangar/aircraft.h"

namespace game {

std::shared_ptr<Datasets> ApplicationContext::datasets() const {
    return m_Datasets ? m_Datasets : std::make_shared<Datasets>();
}
std::shared_ptr<Datasets> ApplicationContext::datasetsMain() {
    return instance() ? instance()->datasets() : std::make_shared<Datasets>();
}
void ApplicationContext::Initialize() {
    if (m_User) return;
    m_User = std::make_shared<User>();
    m_Datasets = std::make_shared<Datasets>();
}
void ApplicationContext::Restart() {
    if (!m_User) return;
    m_Datasets->Restart();
    m_User->Restart();
}
void ApplicationContext::Uninitialize() {
    m_User.reset();
    m_Datasets.reset();
}

} // namespace game

template struct engine::Class<game::ApplicationContext>;
