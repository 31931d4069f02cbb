// What the backend keeps about the account itself.
#pragma once

#include "engine/text/date_time.h"
#include "game/userdata/entry.h"

namespace game {

struct PlayerDeletion { // the player wants his account gone; until its end he may think again
    DateTime startDeletion, endDeletion;
    bool IsDeletionRequested() const { return endDeletion.unixSeconds() > 0; }
    void Visit(Fields& v);
    bool operator==(const PlayerDeletion&) const = default;
};
struct PUD_PlayerDeletion final : UserRecord<PlayerDeletion> {
    static constexpr const char* c_Key = "PlayerDeletion";
};

struct PUD_AbPatchCampaign { // title data is different for those who take part
    std::string id;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
    bool operator==(const PUD_AbPatchCampaign&) const = default;
};
struct PUD_AbPatchCampaigns final : UserList<PUD_AbPatchCampaign> {
    static constexpr const char* c_Key = "ABPatchCampaigns";
};

struct LinkPresents { // a link brings one to each player
    bool bRewarded = false;
    void Visit(Fields& v);
    bool operator==(const LinkPresents&) const = default;
};
struct PUD_DeepLinks final : UserRecord<LinkPresents> {
    static constexpr const char* c_Key = "DeepLinks";
};

struct PlayerClientSettings { // of this player's game, from the backend
    struct Smartlook {        // to see how he plays
        bool bRecordUser = false;
        int32_t fps = 0;
        void Visit(Fields& v);
        bool operator==(const Smartlook&) const = default;
    } smartlook;
    void Visit(Fields& v);
    bool operator==(const PlayerClientSettings&) const = default;
};
struct PUD_ClientSettings final : UserRecord<PlayerClientSettings> {
    static constexpr const char* c_Key = "ClientSettings";
};

} // namespace game
