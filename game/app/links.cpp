/*
 * Turns the text of a link into a reward and campaigns, and keeps the received links in the order
 * they came. Parse fills a DeepLink, Receive appends it to one shared list unless it is empty, and
 * the queries search that list from opposite ends: campaigns from the newest link, rewards from
 * the oldest. RemoveReward only blanks the reward in place, so the link keeps its campaigns.
 */
#include "game/app/links.h"

#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "engine/text/text.h"

#include <algorithm>

namespace game {

// Whoever wrote the link is a stranger, and its campaigns ride on every call of this session.
static constexpr size_t c_MostCampaigns = 8, c_LongestName = 64;

DeepLink DeepLink::Parse(std::string_view i_Value) {
    DeepLink link;
    std::string section;
    for (const std::string& piece : Split(i_Value, '|', true)) {
        // The two words open a section wherever they stand and are never values themselves:
        // "campaigns|reward" yields neither. Pieces before the first of them match no branch and
        // are dropped.
        if (piece == "reward" || piece == "campaigns")
            section = piece;
        else if (piece.size() > c_LongestName)
            continue;
        else if (section == "reward")
            link.reward = piece;
        else if (section == "campaigns" && link.campaigns.size() < c_MostCampaigns)
            link.campaigns.push_back(piece);
    }
    return link;
}

static std::vector<DeepLink>& Received() {
    static std::vector<DeepLink> s_Links;
    // The comma turns the registration into an initialiser, so it happens once, with the first use
    // of the list.
    static const bool s_bOnce = (Loop::AtReset([] { Received().clear(); }), true);
    (void)s_bOnce;
    return s_Links;
}
void DeepLinks::Receive(std::string_view i_Value) {
    DeepLink link = DeepLink::Parse(i_Value);
    if (link.IsEmpty()) return Log::Warning("[DeepLinks] The link '{}' names neither reward nor campaign", i_Value);
    Received().push_back(std::move(link));
}
std::vector<std::string> DeepLinks::Campaigns() {
    const auto& links = Received();
    const auto newest = std::find_if(links.rbegin(), links.rend(), [](const auto& l) { return !l.campaigns.empty(); });
    return newest == links.rend() ? std::vector<std::string>() : newest->campaigns;
}
// The pointer leads into the vector, and the next Receive may move its elements: use it at once
// and do not keep it.
static DeepLink* NextWithReward() {
    const auto found = std::ranges::find_if(Received(), [](const DeepLink& l) { return !l.reward.empty(); });
    return found == Received().end() ? nullptr : &*found;
}
std::string DeepLinks::NextReward() {
    const DeepLink* next = NextWithReward();
    return next ? next->reward : "";
}
void DeepLinks::RemoveReward() {
    if (DeepLink* next = NextWithReward()) next->reward.clear();
}

} // namespace game
