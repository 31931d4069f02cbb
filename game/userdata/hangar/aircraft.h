// These documents have what the player owns of each aircraft: the items in its depot, those that are mounted, skins,
// figures, traits, masteries.
#pragma once

#include "game/userdata/entry.h"

namespace game {

// An engine, a fuselage or an armor of the player. Level 0 is none.
struct OwnedItem {
    std::string id;
    int32_t level = 0;
    bool IsValid() const { return !id.empty() && level > 0; }
    std::string ToString() const { return id + " " + std::to_string(level); }
    void Visit(Fields& v);
    bool operator==(const OwnedItem&) const = default;
};
// A gun, a bomb or a rocket of the player, in the socket that it belongs to.
struct OwnedSocketItem {
    std::string id, socket;
    int32_t level = 0;
    bool IsValid() const { return !id.empty() && !socket.empty() && level > 0; }
    std::string ToString() const { return socket + " " + id + " " + std::to_string(level); }
    void Visit(Fields& v);
    bool operator==(const OwnedSocketItem&) const = default;
};
using PUD_Engine = OwnedItem;
using PUD_Fuselage = OwnedItem;
using PUD_Armor = OwnedItem;
using PUD_Gun = OwnedSocketItem;
using PUD_Armament = OwnedSocketItem;

struct AircraftDepot {
    std::string id; // of the aircraft; empty: not the player's
    std::vector<PUD_Engine> engines;
    std::vector<PUD_Fuselage> fuselages;
    std::vector<PUD_Armor> armors;
    std::vector<PUD_Gun> guns;
    std::vector<PUD_Armament> armaments;

    bool IsValid() const { return !id.empty(); }
    // A new item, or the new level of one that is there.
    void UpdateEngine(const PUD_Engine& i_Engine) { Update(engines, i_Engine); }
    void UpdateFuselage(const PUD_Fuselage& i_Fuselage) { Update(fuselages, i_Fuselage); }
    void UpdateArmor(const PUD_Armor& i_Armor) { Update(armors, i_Armor); }
    void UpdateGun(const PUD_Gun& i_Gun) { Update(guns, i_Gun); }
    void UpdateArmament(const PUD_Armament& i_Armament) { Update(armaments, i_Armament); }
    void Visit(Fields& v);
    bool operator==(const AircraftDepot&) const = default;

private:
    template <class T>
    static void Update(std::vector<T>& io_Items, const T& i_Item) {
        bool bFound = false;
        for (T& item : io_Items)
            if (item != T() && item.id == i_Item.id && SocketOf(item) == SocketOf(i_Item)) {
                item = i_Item;
                bFound = true;
            }
        if (!bFound && i_Item.IsValid()) io_Items.push_back(i_Item);
    }
    static std::string_view SocketOf(const OwnedItem&) { return {}; }
    static std::string_view SocketOf(const OwnedSocketItem& i_Item) { return i_Item.socket; }
};
// What lies in the depot of one aircraft. Its key is the aircraft's id with a suffix.
struct PUD_AircraftDepot final : UserRecord<AircraftDepot> {
    static constexpr const char* DATA_SUFFIX_DEPOT = "_Depot";
};

// What is mounted on an aircraft, in a match also on another player's.
struct AircraftEquip {
    std::string id;
    PUD_Engine engine;
    PUD_Fuselage fuselage;
    PUD_Armor armor;
    std::vector<PUD_Gun> guns;
    std::vector<PUD_Armament> armaments;

    bool IsValid() const { return !id.empty(); }
    void SetGun(const PUD_Gun& i_Gun) { Set(guns, i_Gun); } // whatever was in its socket goes
    void SetArmament(const PUD_Armament& i_Armament) { Set(armaments, i_Armament); }
    void Visit(Fields& v);
    bool operator==(const AircraftEquip&) const = default;

private:
    static void Set(std::vector<OwnedSocketItem>& io_Items, const OwnedSocketItem& i_Item);
};
struct PUD_AircraftEquip final : UserRecord<AircraftEquip> {
    static constexpr const char* DATA_SUFFIX_EQUIP = "_Equip";
};

struct PUD_AircraftsSkin {
    struct Skin {
        std::string id;
        void Visit(Fields& v);
        bool operator==(const Skin&) const = default;
    };
    std::string id, equipped;
    std::vector<Skin> ownedSkins;
    bool Owns(std::string_view i_SkinId) const;
    void AddOwned(const std::string& i_SkinId);
    void Remove(const std::string& i_SkinId);     // whoever wears it has the factory's again
    void Merge(const PUD_AircraftsSkin& i_Newer); // skins that the newer copy lacks stay
    void Visit(Fields& v);
    bool operator==(const PUD_AircraftsSkin&) const = default;
};
struct PUD_AircraftsSkins final : UserList<PUD_AircraftsSkin> {
    static constexpr const char* c_Key = "AircraftsSkins";
    static constexpr const char* c_DefaultSkin = "default";
    void AddAircraftSkin(const std::string& i_AircraftId, std::string i_SkinId); // the first one is put on
};

struct PUD_AircraftStatistics {
    std::string id;
    int32_t kills = 0, matches = 0, wonMatches = 0, currentWinStreak = 0, bestWinStreak = 0;
    int64_t playedSeconds = 0;
    void SetCurrentWinStreak(int32_t i_Streak);
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
    bool operator==(const PUD_AircraftStatistics&) const = default;
};
struct PUD_AircraftsStatistics final : UserList<PUD_AircraftStatistics> {
    static constexpr const char* c_Key = "AircraftsStatistics";
};

struct PUD_AircraftTraits {
    struct UnlockedTrait {
        std::string id;
        float relativeValue = 0, absoluteValue = 0;
        int32_t freeRerollAmount = 0;
        bool IsMaximized() const { return relativeValue >= 1 - c_ValueTolerance; }
        static constexpr float c_ValueTolerance = 0.000005f;
        void Visit(Fields& v);
        bool operator==(const UnlockedTrait&) const = default;
    };
    std::string aircraftId;
    std::vector<UnlockedTrait> traits;
    const UnlockedTrait* GetUnlockedTraitById(std::string_view i_TraitId) const;
    void Visit(Fields& v);
    bool operator==(const PUD_AircraftTraits&) const = default;
};
struct PUD_AircraftsTraits final : UserList<PUD_AircraftTraits> {
    static constexpr const char* c_Key = "AircraftTraits";
};

struct PUD_AircraftMastery {
    std::string aircraftId;
    std::vector<std::string> claimedSteps;
    bool lastClaimed = false;
    bool IsStepClaimed(std::string_view i_StepId) const;
    void Parse(const Json& i_Json); // steps may be written as numbers
    Json ToJson() const;
    bool operator==(const PUD_AircraftMastery&) const = default;
};
struct PUD_AircraftMasteries final : UserList<PUD_AircraftMastery> {
    static constexpr const char* c_Key = "AircraftMasteries";
};

struct PUD_OwnedAircraftInfo {
    std::string id;
    void Visit(Fields& v);
    bool operator==(const PUD_OwnedAircraftInfo&) const = default;
};
// The aircraft that the player owns, the newest last.
struct PUD_OwnedAircraftsInfo final : UserList<PUD_OwnedAircraftInfo> {
    static constexpr const char* c_Key = "OwnedAircraftsInfo";
};
struct PUD_OwnedAircrafts final : UserTexts {
    static constexpr const char* c_Key = "OwnedAircrafts";
};

} // namespace game
