// These documents are what the backend keeps about the account itself.
#pragma once

#include "engine/text/date_time.h"
#include "game/userdata/entry.h"

namespace game {

// The player wants his account gone. Until its end he may think again.
struct PlayerDeletion {
    DateTime startDeletion, endDeletion;
    bool IsDeletionRequested() const { return endDeletion.unixSeconds() > 0; }
    void Visit(Fields& v);
    bool operator==(const PlayerDeletion&) const = default;
};
struct PUD_PlayerDeletion final : UserRecord<PlayerDeletion> {
    static constexpr const char* c_Key = "PlayerDeletion";
};

// The experiment in which the player takes part: his title data are different.
struct PUD_AbPatchCampaign {
    std::string id;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
    bool operator==(const PUD_AbPatchCampaign&) const = default;
};
struct PUD_AbPatchCampaigns final : UserList<PUD_AbPatchCampaign> {
    static constexpr const char* c_Key = "ABPatchCampaigns";
};

// Whether a link has brought the player his present. There is one for each player, whatever links he finds.
struct LinkPresents {
    bool bRewarded = false;
    void Visit(Fields& v);
    bool operator==(const LinkPresents&) const = default;
};
struct PUD_DeepLinks final : UserRecord<LinkPresents> {
    static constexpr const char* c_Key = "DeepLinks";
};

// Settings of this player's game, from the backend.
struct PlayerClientSettings {
    struct Smartlook { // to see how he plays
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
