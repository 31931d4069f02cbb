// For developers: components to put beside what they want to know about.
#pragma once

#include "engine/objects/scene_object.h"
#include "game/match/rules/match_page.h"

namespace game {

// Moves the match on: one key does so once, the other for as long as it is held. Others would be left behind, so only alone.
class SimulationKeys : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    float m_AdditionalTime = 1; // s
    std::string m_SingleStepKey = "K", m_ThrottleKey = "L";
};

// A key hides the display, for pictures and films of a match, and shows it again.
class DisplayKey : public MatchPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    std::string m_Key = "H";
    bool m_bHidden = false;
};

// Tells when what it stands on comes, goes, and is switched on and off.
class LifecycleLogger : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnCreated() override { Tell(m_bCreated, "created"); }
    void OnEnabled() override { Tell(m_bEnabled, "enabled"); }
    void OnStart() override { Tell(m_bStarted, "started"); }
    void OnUpdate() override { Tell(m_bUpdated, "updated"); }
    void OnDisabled() override { Tell(m_bDisabled, "disabled"); }
    void OnDestroyed() override { Tell(m_bDestroyed, "destroyed"); }

private:
    void Tell(bool i_bWanted, const char* i_What) const;
    bool m_bCreated = false, m_bEnabled = false, m_bStarted = false, m_bUpdated = false, m_bDisabled = false,
         m_bDestroyed = false;
};

} // namespace game
