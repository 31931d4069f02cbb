/*
 * Counts the letters that came since the player last looked, lists them and puts their titles and
 * texts into words. Its only stored state is one date in the account preferences: the counter
 * compares letters with it, and UpdateLastViewDate moves it on. A letter's text is tried as a
 * localization key first; failing that, the title falls back on the sender and the message on the
 * raw text.
 */
#include "game/meta/profile/inbox.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/documents.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/account_preferences.h"
#include "game/records/stored_forms.h"

#include <algorithm>

namespace game {

static constexpr const char* c_LastViewed = "inbox_last_viewed_date";

DateTime InboxUtility::GetLastViewDate() {
    return ReadBackendDate(AccountPreferences::Get(c_LastViewed));
}
int InboxUtility::GetNotificationCounter() {
    const DateTime seen = GetLastViewDate();
    const auto& letters = GamePlayFab::Get<PUD_Inbox>()->messages;
    // The comparison is strict, so the letter whose date was stored as the newest counts as seen.
    return int(std::count_if(letters.begin(), letters.end(), [&](const InboxMessage& m) { return m.date > seen; }));
}
// It takes the date of the newest letter, not the clock, so a letter dated after that one still
// counts as new. Starting from the stored date keeps it from moving back when newer letters are
// gone, and an empty inbox writes nothing.
void InboxUtility::UpdateLastViewDate() {
    DateTime newest = GetLastViewDate();
    const DateTime before = newest;
    for (const InboxMessage& letter : GamePlayFab::Get<PUD_Inbox>()->messages) newest = std::max(newest, letter.date);
    if (newest > before) AccountPreferences::Set(c_LastViewed, WriteBackendDate(newest));
}
std::vector<InboxMessage> InboxUtility::GetLetters() {
    std::vector<InboxMessage> letters = GamePlayFab::Get<PUD_Inbox>()->messages;
    std::stable_sort(letters.begin(), letters.end(),
                     [](const InboxMessage& a, const InboxMessage& b) { return a.date > b.date; });
    return letters;
}

static std::string GetSender(const InboxMessage& i_Letter) {
    if (i_Letter.type == InboxMessage::Type::SquadronPromotion) return i_Letter.squadronName;
    std::string text; // a letter of the game is known by its key
    const bool bGame = i_Letter.type == InboxMessage::Type::Reward && QLocalization::TryGet(i_Letter.message, text);
    return QLocalization::Get(bGame ? "inbox_from_wing" : "inbox_from_host");
}
// What it is about: one of the game says that by its key, such as "letter_level_5"; any other one by who sent it.
std::string InboxUtility::GetTitle(const InboxMessage& i_Letter) {
    std::string text;
    if (i_Letter.type != InboxMessage::Type::Reward || !QLocalization::TryGet(i_Letter.message, text))
        return GetSender(i_Letter);
    if (QLocalization::TryGet(i_Letter.message + "_title", text)) return text;
    const std::vector<std::string> words = Split(i_Letter.message, '_', true);
    int32_t number = 0;
    // "letter_level_5" splits into letter, level and 5 and is titled by the player level 5; with
    // "tier" in the middle the number is a tier. Any other shape falls back on the sender.
    if (words.size() != 3 || !ReadNumber(words[2], number)) return GetSender(i_Letter);
    return words[1] == "tier" ? TechTreeUtility::GetLongTierString(number)
                              : QLocalization::Format("player_level", number);
}
std::string InboxUtility::GetMessage(const InboxMessage& i_Letter) {
    std::string text;
    switch (i_Letter.type) {
        case InboxMessage::Type::SquadronPromotion:
            return QLocalization::Format("inbox_message_squadron_promotion_" + ToLower(NameOf(i_Letter.newRole)),
                                         i_Letter.squadronName);
        case InboxMessage::Type::HelpshiftResolution:
            return i_Letter.reportedMessage.empty()
                       ? QLocalization::Format("inbox_message_report_main_no_reported_text", i_Letter.caseSignature)
                       : QLocalization::Format("inbox_message_report_main", i_Letter.reportedMessage,
                                               i_Letter.caseSignature);
        default:
            // A message that is no key is shown as it was written.
            return QLocalization::TryGet(i_Letter.message, text) ? text : i_Letter.message;
    }
}

} // namespace game
