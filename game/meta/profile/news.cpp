/*
 * Picks the news that may be shown now, puts them into words and remembers which were seen.
 * GetCurrent is the one filter, on which the popup and the count of unseen news both build. Find
 * chooses the written text in the player's language, or has Describe make one out of the id. Seen
 * ids and the time of the last popup lie in the account preferences; NotePopup has to follow an
 * opened popup, since GetLatestForPopup itself writes nothing.
 */
#include "game/meta/profile/news.h"

#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/game_time.h"
#include "game/common/theme.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"

#include <algorithm>

namespace game {

static constexpr const char* c_SeenNews = "news_seen";

bool NewsfeedUtility::IsNewsfeedAccessible() {
    const PTD_NewsfeedConfig& config = *GamePlayFab::Get<PTD_NewsfeedConfig>();
    // A life of zero seconds turns the news off altogether, whatever the level.
    return config.secondsToLive > 0 && ApplicationContext::userMain()->statistics().Level() >= config.minLevel;
}
std::vector<NewsfeedUtility::Entry> NewsfeedUtility::GetCurrent() {
    std::vector<Entry> current;
    if (!IsNewsfeedAccessible()) return current;
    const DateTime now = GameTime::utcNowMain();
    const int level = ApplicationContext::userMain()->statistics().Level();
    const int32_t secondsToLive = GamePlayFab::Get<PTD_NewsfeedConfig>()->secondsToLive;
    // An entry counts from the moment it is published up to and including the one it expires, both
    // by the game's clock.
    for (const Entry news : *GamePlayFab::Get<PTD_News>())
        if (news->published <= now && now <= news->ExpiresAt(secondsToLive) && level >= news->minLevel &&
            IsAppVersionAtLeast(news->minAppVersion, RunningAppVersion()))
            current.push_back(news);
    std::stable_sort(current.begin(), current.end(),
                     [](const Entry& a, const Entry& b) { return a->published > b->published; });
    return current;
}
static constexpr const char* c_LastPopup = "news_popup_at"; // s since 1970
static bool MayRepeat() {
    const int32_t pause = GamePlayFab::Get<PTD_NewsfeedConfig>()->popupRepeatSeconds;
    // A pause of zero or less means no repetition. With a pause of 3600, a popup noted at 10000
    // may open again from 13600 on.
    return pause > 0 && GameTime::utcNowMain().unixSeconds() >= AccountPreferences::GetInt(c_LastPopup) + pause;
}
NewsfeedUtility::Entry NewsfeedUtility::GetLatestForPopup() {
    // Only the newest entry with a popup decides: when it was seen and may not be repeated yet,
    // the answer is null, even if an older one is unseen.
    for (const Entry& news : GetCurrent())
        if (news->bTriggerPopup) return !IsSeen(news->id) || MayRepeat() ? news : nullptr;
    return nullptr;
}
void NewsfeedUtility::NotePopup(const std::string& i_Id) {
    MarkSeen(i_Id);
    AccountPreferences::SetInt(c_LastPopup, GameTime::utcNowMain().unixSeconds());
}

// "league_merlin_14": the 14th season, whose theme is merlin.
static std::string Describe(const PTD_NewsEntry& i_News, const char* i_Part) {
    std::string text;
    if (QLocalization::TryGet("news_" + i_News.id + "_" + i_Part, text)) return text;
    // The id is cut at its first underscore: league is the kind, and the theme comes from
    // "merlin_14". An id without an underscore gives an empty text.
    const size_t end = i_News.id.find('_');
    if (end == std::string::npos) return "";
    const std::string what = i_News.id.substr(0, end), theme(ThemeOf(std::string_view(i_News.id).substr(end + 1)));
    const std::pair<const char*, std::string> names[] = {{"league", "league_season_name_" + theme},
                                                         {"pass", "battle_pass_" + theme},
                                                         {"event", "milestone_event_" + theme + "_title"}};
    // A kind that is not in the table is named by the bare theme.
    std::string name = theme;
    for (const auto& [kind, key] : names)
        if (what == kind) QLocalization::TryGet(key, name);
    return QLocalization::Format("news_" + what + "_" + i_Part, name);
}
static std::string Find(const PTD_NewsEntry& i_News, std::string NewsTexts::*i_Which, const char* i_Part) {
    if (i_News.texts.empty()) return Describe(i_News, i_Part);
    const std::string language = NameOf(QLocalization::currentSelectedLanguageMain());
    const NewsTexts* found = &i_News.texts.front(); // whoever has no text of his own reads the first
    // The search runs to the end, so of two texts in one language the later is taken.
    for (const NewsTexts& texts : i_News.texts)
        if (texts.language == language) found = &texts;
    return found->*i_Which;
}
std::string NewsfeedUtility::GetTitle(const PTD_NewsEntry& i_News) {
    return Find(i_News, &NewsTexts::title, "title");
}
std::string NewsfeedUtility::GetPreview(const PTD_NewsEntry& i_News) {
    return Find(i_News, &NewsTexts::preview, "subtitle");
}
std::string NewsfeedUtility::GetText(const PTD_NewsEntry& i_News) {
    const std::string text = Find(i_News, &NewsTexts::text, "text");
    return text.empty() ? GetPreview(i_News) : text;
}
std::string NewsfeedUtility::GetPictureUrl(const PTD_NewsEntry& i_News) {
    return i_News.picture.empty() ? "" : framework::RemoteStaticConf::BuildPath(i_News.picture);
}

bool NewsfeedUtility::IsSeen(const std::string& i_Id) {
    // An entry without an id passes as seen, so it is left out of the count and can open as a
    // popup only by way of MayRepeat.
    return i_Id.empty() || AccountPreferences::IsMarked(c_SeenNews, i_Id);
}
void NewsfeedUtility::MarkSeen(const std::string& i_Id) {
    AccountPreferences::Mark(c_SeenNews, i_Id);
}
void NewsfeedUtility::ForgetSeen() {
    AccountPreferences::Delete(c_SeenNews);
}
int NewsfeedUtility::CountUnseen() {
    const std::vector<Entry> current = GetCurrent();
    return int(std::count_if(current.begin(), current.end(), [](const Entry& news) { return !IsSeen(news->id); }));
}

} // namespace game
