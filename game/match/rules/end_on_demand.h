// For developers, to see how a match ends without playing it to that end: soon after its beginning it ends as asked, for the
// player's team or for nobody.
//
//   client --developer --mode gm_koth --end Supremacy
//   client --developer --mode gm_koth --end lost:Score
#pragma once

#include "game/match/rules/match_page.h"

namespace game {

// Ends the match. It stands in the template of the developers' pages.
class EndOnDemand final : public MatchPage {
protected:
    void OnTick() override;

private:
    float m_Timer = 4; // s
};

} // namespace game
