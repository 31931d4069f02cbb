// The player's letters: from the game and from whoever runs the host, with rewards in some of them; who made him what in his
// squadron; and answers to what he has reported.
#pragma once

#include "game/records/reward.h"
#include "game/records/squadron_role.h"
#include "game/userdata/entry.h"

namespace game {

struct InboxMessage {
    enum class Type : int32_t { None, HelpshiftResolution, SquadronPromotion, Reward };
    ENUM_NAMES_FRIEND(Type)
    std::string id;
    Type type = Type::None;
    DateTime date;

    std::string message; // a key in the texts, or as somebody wrote it
    std::vector<Reward> rewards;
    bool bClaimed = false; // also where nothing was in it

    std::string squadronName;
    SquadronRole newRole = SquadronRole::None;

    std::string reportedMessage, caseSignature;

    bool HasRewardsToClaim() const { return !rewards.empty() && !bClaimed; }
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const InboxMessage&) const = default;
};

struct Inbox {
    std::vector<InboxMessage> messages; // one of a kind that is not known is left out
    InboxMessage* Find(std::string_view i_Id);
    void Visit(Fields& v);
    bool operator==(const Inbox&) const = default;
};
struct PUD_Inbox final : UserRecord<Inbox> {
    static constexpr const char* c_Key = "Inbox";
};

} // namespace game
