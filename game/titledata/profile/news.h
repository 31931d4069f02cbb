// These documents tell what is new: in the game, by the calendar, and at a host.
#pragma once

#include "engine/text/date_time.h"
#include "game/titledata/entry.h"

namespace game {

// The words of a host's news, since he cannot add texts to the game.
struct NewsTexts {
    std::string language, title, preview, text;
    void Visit(Fields& v);
};
struct PTD_NewsEntry {
    std::string id;
    DateTime published;
    std::string minAppVersion;
    int32_t minLevel = 0;
    bool bTriggerPopup = false; // it may open by itself
    std::string picture;        // where it lies below the content's home; none: it has no picture
    std::vector<NewsTexts> texts;
    DateTime ExpiresAt(int32_t i_SecondsToLive) const { return published.AddSeconds(std::max(i_SecondsToLive, 0)); }
    void Visit(Fields& v);
};
struct PTD_News final : TitleList<PTD_NewsEntry> {
    static constexpr const char* c_Key = "News";
};

struct NewsfeedConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t minLevel = 0, secondsToLive = 0;
    int32_t popupRepeatSeconds = 0; // 0: what was seen does not open again
    void Visit(Fields& v);
};
struct PTD_NewsfeedConfig final : TitleSettings<NewsfeedConfig> {
    static constexpr const char* c_Key = "NewsfeedConfig";
};

} // namespace game
