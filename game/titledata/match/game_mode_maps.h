// These documents say where each mode is played, at which tier, and what a map lays out for it: where the teams begin,
// what they fight over, how long they have. A mode has one document, a list of such maps.
//
// What the modes themselves want to know travels in the match's configuration: the map writes its rules there, the mode
// reads the same record back.
#pragma once

#include "engine/math/vector.h"
#include "game/titledata/entry.h"

namespace game {

// Rules of a match, under the keys of the match's configuration.
struct MatchRules {
    float deathCameraTime = 5, maxInHangarTime = 0; // s; the second includes the first, 0: no limit
    void Visit(Fields& v);
};
struct AnnihilationRules {
    float gameDuration = 0; // s
    void Visit(Fields& v);
};
struct DogfightRules {
    float gameDuration = 0;
    float killsToWin = 0; // a part of the weaker team's lives
    void Visit(Fields& v);
};
struct KothRules {
    float gameDuration = 0;
    float winForControlPointsTime = 0; // s that all points have to be held
    void Visit(Fields& v);
};
struct TotalDefenseRules {
    float gameDuration = 0;
    std::string waveDirectorId;
    std::vector<Vector3> waveSpawnPoints;
    std::vector<std::string> playerModifiers; // that all players get
    float toNextWaveDestroyPercentage = 0;    // 0 to 1, of the waves so far
    void Visit(Fields& v);
};

struct PTD_GameModeMap {
    struct TeamSpawnData {
        Vector3 root;
        std::string layout; // of SpawnPointsLayouts; empty: as the map has it
    };
    std::string mapId;
    int32_t mapTier = 0, mapVariant = 0;
    TeamSpawnData teams[2];

    virtual ~PTD_GameModeMap() = default;
    std::string GetIdentifier() const; // "0|map_02|0"
    virtual void Visit(Fields& v);
    virtual void VisitRules(Fields&) {}
};
struct PTD_MatchGameModeMap : PTD_GameModeMap {
    float deathCameraTime = 5, maxInHangarTime = 10; // s
    void Visit(Fields& v) override;
    void VisitRules(Fields& v) override;
};

// A group of units with its place on the map: a ground target or a control point.
struct PlacedUnitGroup {
    std::string unitGroupId;
    Vector3 position; // on the map: the height is the land's
};
struct PTD_AnnihilationGameModeMap final : PTD_MatchGameModeMap {
    AnnihilationRules rules;
    std::vector<std::vector<PlacedUnitGroup>> groundTargets; // by team
    void Visit(Fields& v) override;
    void VisitRules(Fields& v) override;
};
struct PTD_DogfightGameModeMap final : PTD_MatchGameModeMap {
    DogfightRules rules;
    void Visit(Fields& v) override;
    void VisitRules(Fields& v) override;
};
struct PTD_KothBaseGameModeMap : PTD_MatchGameModeMap {
    KothRules rules;
    std::vector<PlacedUnitGroup> controlPoints;
    void Visit(Fields& v) override;
    void VisitRules(Fields& v) override;
};
struct PTD_KothGameModeMap final : PTD_KothBaseGameModeMap {};
struct PTD_KothAceGameModeMap final : PTD_KothBaseGameModeMap {};
struct PTD_TotalDefenseGameModeMap final : PTD_MatchGameModeMap {
    TotalDefenseRules rules;
    std::vector<PlacedUnitGroup> groundTargets;
    void Visit(Fields& v) override;
    void VisitRules(Fields& v) override;
};

class PTD_GameModeMaps : public TitleListDocument {
public:
    using Record = std::shared_ptr<const PTD_GameModeMap>;
    int entryCount() const { return entriesCount(); }
    Record GetBaseEntryByIndex(int i_Index) const {
        return std::static_pointer_cast<const PTD_GameModeMap>(m_List.At(i_Index));
    }
    Record GetBaseEntry(std::string_view i_MapId, int i_Tier, int i_Variant) const; // exactly this one
    auto begin() const { return RecordsOf<PTD_GameModeMap>(m_List.all()).begin(); }
    auto end() const { return RecordsOf<PTD_GameModeMap>(m_List.all()).end(); }
};
template <class T>
class PTD_BaseGameModeMaps : public PTD_GameModeMaps {
public:
    std::shared_ptr<const T> GetEntry(std::string_view i_MapId, int i_Tier, int i_Variant) const {
        return std::static_pointer_cast<const T>(GetBaseEntry(i_MapId, i_Tier, i_Variant));
    }

private:
    Element Read(const Json& i_Element) const override {
        std::shared_ptr<PTD_GameModeMap> map = Make<T>(i_Element); // held as what all modes know
        return {map->GetIdentifier(), map};
    }
};
struct PTD_AnnihilationGameModeMaps final : PTD_BaseGameModeMaps<PTD_AnnihilationGameModeMap> {
    static constexpr const char* c_Key = "AnnihilationGameModeMaps";
};
struct PTD_DogfightGameModeMaps final : PTD_BaseGameModeMaps<PTD_DogfightGameModeMap> {
    static constexpr const char* c_Key = "DogfightGameModeMaps";
};
struct PTD_KothGameModeMaps final : PTD_BaseGameModeMaps<PTD_KothGameModeMap> {
    static constexpr const char* c_Key = "KothGameModeMaps";
};
struct PTD_KothAceGameModeMaps final : PTD_BaseGameModeMaps<PTD_KothAceGameModeMap> {
    static constexpr const char* c_Key = "KothAceGameModeMaps";
};
struct PTD_TotalDefenseGameModeMaps final : PTD_BaseGameModeMaps<PTD_TotalDefenseGameModeMap> {
    static constexpr const char* c_Key = "TotalDefenseGameModeMaps";
};

} // namespace game
