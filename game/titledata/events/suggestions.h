// A suggestion is what a beginner is pointed at: his next step, one at a time.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_TutorialSuggestion {
    std::string id;
    int32_t priority = 0; // of those that can be done now, the highest
    // Done only when he has also taken what this step of an achievement brings; no id: none.
    std::string refAchievementId;
    int32_t refAchievementStep = 0; // from 0
    bool bEnabled = false;          // else nobody is pointed at it
    bool IsKept() const { return bEnabled; }
    void Visit(Fields& v);
};
struct PTD_TutorialSuggestions final : TitleList<PTD_TutorialSuggestion> {
    static constexpr const char* c_Key = "TutorialSuggestions";
};

// Says who is a beginner.
struct PTD_TutorialSuggestionsSession {
    std::string id;
    int32_t minLevel = 0, maxLevel = 0;
    void Visit(Fields& v);
};
struct PTD_TutorialSuggestionsSessions final : TitleList<PTD_TutorialSuggestionsSession> {
    static constexpr const char* c_Key = "TutorialSuggestionsSessions";
};

} // namespace game
