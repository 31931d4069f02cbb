// News, as long as they are some. An entry of the calendar has no texts of its own: its id names what begins, and which one.
#pragma once

#include "game/titledata/profile/news.h"

namespace game::NewsfeedUtility {

using Entry = std::shared_ptr<const PTD_NewsEntry>;

bool IsNewsfeedAccessible();     // from a certain level on
std::vector<Entry> GetCurrent(); // the newest first
Entry GetLatestForPopup();       // that may open by itself; none: nothing new, or it was shown lately
void NotePopup(const std::string& i_Id);
std::string GetTitle(const PTD_NewsEntry& i_News);
std::string GetPreview(const PTD_NewsEntry& i_News);
std::string GetText(const PTD_NewsEntry& i_News);
std::string GetPictureUrl(const PTD_NewsEntry& i_News); // may be empty

bool IsSeen(const std::string& i_Id);
void MarkSeen(const std::string& i_Id);
void ForgetSeen(); // all is new again
int CountUnseen();

} // namespace game::NewsfeedUtility
