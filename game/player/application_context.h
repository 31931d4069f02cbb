// The root of a session: the player, and the data that the game runs on.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/player/user.h"

namespace game {

class Datasets;

class ApplicationContext : public ZoSingleton<ApplicationContext> {
public:
    void Initialize();
    void Restart(); // both stay the same objects
    void Uninitialize();
    // Before the start and after the end: an empty one that nobody keeps.
    std::shared_ptr<User> user() const { return m_User ? m_User : std::make_shared<User>(); }
    std::shared_ptr<Datasets> datasets() const;

    static constexpr Main<&ApplicationContext::Initialize> InitializeMain{};
    static constexpr Main<&ApplicationContext::Restart> RestartMain{};
    static constexpr Main<&ApplicationContext::Uninitialize> UninitializeMain{};
    static std::shared_ptr<User> userMain() { return instance() ? instance()->user() : std::make_shared<User>(); }
    static std::shared_ptr<Datasets> datasetsMain();

private:
    std::shared_ptr<User> m_User;
    std::shared_ptr<Datasets> m_Datasets;
};

} // namespace game
