// Tells whoever plays on somebody else's server how it stands: that it connects, why it was refused, that the line broke;
// and offers to try again.
#pragma once

#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

class MatchGuest;

class ConnectionNotice : public Component { // beside a MatchGuest
protected:
    void OnUpdate() override;
    void OnDisabled() override { Show(Notice::None); }

private:
    enum class Notice { None, Waiting, Question };
    void Show(Notice i_Notice, const std::string& i_Text = "");
    std::string WhyRefused(const MatchGuest& i_Guest) const;
    Notice m_Shown = Notice::None;
    bool m_bWasThere = false; // in the match: then it is lost, not late
    float m_Waiting = 0;      // seconds without being there
};

} // namespace game
