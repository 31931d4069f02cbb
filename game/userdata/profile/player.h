// Small documents about the player: the slots of the hangar, whom the profile is shown to, avatars.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_Slot {
    int32_t id = 0;
    std::string aircraft; // empty: a free slot
    void Visit(Fields& v);
    bool operator==(const PUD_Slot&) const = default;
};
struct PUD_Hangar final : UserList<PUD_Slot> {
    static constexpr const char* c_Key = "Hangar";
    Entry GetSlotById(int32_t i_SlotId) const; // of two with one id the later
};

struct PublicProfile {
    bool bIsPublic = false;
    void Visit(Fields& v);
    bool operator==(const PublicProfile&) const = default;
};
struct PUD_Profile final : UserRecord<PublicProfile> {
    static constexpr const char* c_Key = "Profile";
    void SetIsPublic(bool i_bPublic) { Update({i_bPublic}); }
};

struct OwnedAvatars {
    std::string current;
    std::vector<std::string> unlocked; // in the order in which they were won
    bool IsUnlocked(std::string_view i_AvatarId) const {
        return std::find(unlocked.begin(), unlocked.end(), i_AvatarId) != unlocked.end();
    }
    void Unlock(const std::string& i_AvatarId) {
        if (!i_AvatarId.empty() && !IsUnlocked(i_AvatarId)) unlocked.push_back(i_AvatarId);
    }
    void Visit(Fields& v);
    bool operator==(const OwnedAvatars&) const = default;
};
struct PUD_Avatars final : UserRecord<OwnedAvatars> {
    static constexpr const char* c_Key = "Avatars";
};

struct UnlockedTiers {
    int32_t highestUnlockedTier = 0;
    void Visit(Fields& v);
    bool operator==(const UnlockedTiers&) const = default;
};
struct PUD_UnlockedTiers final : UserRecord<UnlockedTiers> {
    static constexpr const char* c_Key = "UnlockedTiers";
    void SetHighestUnlockedTier(int32_t i_Tier) { Update({i_Tier}); }
};

} // namespace game
