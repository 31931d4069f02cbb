// Messages on the player's desktop, through the bus to which it listens. A bus may take long to answer, or never do so: a thread of
// its own talks to it, and the game waits for nothing.
#pragma once

#include "engine/services/services.h"

namespace engine {

class DesktopNotices : public LocalNotifications {
public:
    DesktopNotices();
    ~DesktopNotices() override;
    bool IsPlayerElsewhere() override;
    void Show(const std::string& i_Id, const std::string& i_Title, const std::string& i_Text,
              std::function<void(bool)> i_Done) override;

    struct Line; // between the game and the thread
private:
    std::shared_ptr<Line> m_Line;
    int m_Asked = 0;
};

} // namespace engine
