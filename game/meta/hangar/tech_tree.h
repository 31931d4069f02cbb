// All aircraft of the game, tier by tier and row by row, and how far the player has come with each. Nothing is kept: every
// answer comes from the documents as they are.
//
//   for (const TechTreeTier& tier : TechTreeUtility::GetTechTree())
//       for (const TechTreeTierRow& row : tier.rows) Show(row.aircraftIds);
#pragma once

#include "engine/text/date_time.h"
#include "game/economy/features.h"

namespace game {

struct TechTreeTierRow {
    std::vector<std::string> aircraftIds; // in the order of the catalogue
};
struct TechTreeTier {
    int id = 0; // from 0
    std::vector<TechTreeTierRow> rows;
};

namespace TechTreeUtility {

std::vector<TechTreeTier> GetTechTree(); // the lowest tier first
int GetTotalAircraftsCount();            // of all tiers, as far as they are there by now

bool IsAircraftLocked(const std::string& i_AircraftId); // its tier is
bool IsAircraftComingSoon(const std::string& i_AircraftId);
DateTime GetAircraftComingSoonTimer(
    const std::string& i_AircraftId);                          // when it comes; the first date of all: it is there
DateTime GetFirstAircraftComingSoonTimer();                    // the next one that comes
bool IsAircraftDetailsHidden(const std::string& i_AircraftId); // until it has come
bool IsNewlyUnlocked(const std::string& i_AircraftId);         // owned, and not looked at yet
int GetNewlyUnlockedCount();

struct Blueprints {
    int current = 0, needed = 0;
    float part() const { return needed > 0 ? std::min(1.f, float(current) / float(needed)) : 1; }
};
Blueprints GetBlueprintInfo(const std::string& i_AircraftId);

// In the player's language.
std::string GetLongTierString(int i_Tier);
std::string GetTierUnlockRequirementsStr(int i_Tier); // what opens it, a line for each; empty for the first tier
std::vector<std::string> GetTagList();                // of all aircraft, each once

FeatureState ComputeTechTreeState();
std::string BuildUnlockConditionText(const FeatureConditionsCheck& i_AccessibilityCheck);

} // namespace TechTreeUtility

} // namespace game
