// These documents have what others see of the player: whether the profile is shown to them, and the avatar.
#pragma once

#include "game/userdata/entry.h"

namespace game {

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

} // namespace game
