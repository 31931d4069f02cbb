/*
 * Ties news entries, their texts by language, and the feed's settings to their stored names.
 */
#include "game/titledata/profile/news.h"

#include "game/records/stored_forms.h"

namespace game {

void NewsTexts::Visit(Fields& v) {
    v("language", language);
    v("title", title);
    v("preview", preview);
    v("text", text);
}
void PTD_NewsEntry::Visit(Fields& v) {
    v("id", id);
    // ExpiresAt counts from this moment and takes a negative lifetime as 0, so no entry expires
    // before it is published.
    v("dateTime", published, Milliseconds{});
    v("minAppVersion", minAppVersion);
    v("minLevel", minLevel);
    v("triggerPopup", bTriggerPopup, FlagAsText{});
    v("picture", picture);
    v("texts", texts);
}
void NewsfeedConfig::Visit(Fields& v) {
    v("minLevel", minLevel);
    v("newsTimeToLiveInSeconds", secondsToLive);
    v("newsPopupRepeatInSeconds", popupRepeatSeconds);
}

} // namespace game

template struct framework::Document<game::PTD_News>;
template struct framework::Document<game::PTD_NewsfeedConfig>;
