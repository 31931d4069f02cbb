// The waves of a match, all drawn before it begins: which groups come, from where, and with which aircraft. Every peer draws
// for itself, from the same seed and in the same order, and so knows the same waves without being sent any.
//
//   WaveDirector director;
//   director.Setup("td_1", tier, seed, points);
//   for (const WaveGroup& group : director.waveGroups()) ...
#pragma once

#include "engine/math/vector.h"
#include "engine/random/random.h"
#include "game/titledata/match/modifiers.h"
#include "game/titledata/match/waves.h"

namespace game {

struct WaveAircraft {
    struct Modifier {
        TargetProperty targetProperty = TargetProperty::None;
        float value = 0;
        bool operator==(const Modifier&) const = default;
    };
    InGameAircraft aircraft;
    std::vector<Modifier> modifiers;
    WaveConsumables consumables;
    Vector3 spawnPosition;
    bool bBoss = false;
    int GetHp() const; // with what its modifiers add
};
struct Wave {
    Vector3 spawnPoint;
    std::vector<WaveAircraft> aircrafts;
};
struct WaveGroup {
    int index = -1; // its place in the document, where some may be missing
    std::string id;
    float spawnTimeOffset = 0; // s after the group before
    std::vector<Wave> waves;
    int GetAircraftCount() const;
    bool HasBoss() const;
};

class WaveDirector {
public:
    void Setup(const std::string& i_DirectorId, int i_Tier, int i_Seed, std::vector<Vector3> i_SpawnPoints);
    const std::vector<WaveGroup>& waveGroups() const { return m_WaveGroups; }
    int waveGroupCount() const { return int(m_WaveGroups.size()); }
    const WaveGroup* GetWaveGroupByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= waveGroupCount() ? nullptr : &m_WaveGroups[size_t(i_Index)];
    }
    bool NoMoreWaves(int i_CurrentIndex) const { return i_CurrentIndex >= waveGroupCount() - 1; }
    int waveAircraftCount() const;
    int GetWavesTeamTotalHp() const;
    template <class F>
    void ForAllAircrafts(F i_Call) const { // with group, wave and aircraft: the indices by which all peers know it
        for (const WaveGroup& group : m_WaveGroups) {
            for (size_t w = 0; w < group.waves.size(); ++w) {
                for (size_t a = 0; a < group.waves[w].aircrafts.size(); ++a)
                    i_Call(group.waves[w].aircrafts[a], group.index, int(w), int(a));
            }
        }
    }
    // How many of the first groups, up to this one, have come, and how many of those must fall before the next does.
    struct Progress {
        int toDestroy = 0, released = 0;
    };
    Progress GetWaveAircraftToDestroyCount(int i_CurrentIndex, float i_Part) const;

private:
    using Slots = std::vector<Vector3>;
    WaveGroup CreateWaveGroup(const PTD_WaveGroup& i_Group);
    Wave CreateWave(const PTD_Wave& i_Wave, const Vector3& i_SpawnPoint);
    void AddAircrafts(Wave& io_Wave, const PTD_Wave& i_Wave, bool i_bBombers, Slots& io_Slots);
    void AddBosses(Wave& io_Wave, const PTD_Wave& i_Wave, Slots& io_Slots);
    WaveAircraft CreateWaveAircraft(const PTD_Wave& i_Wave, const std::string& i_AircraftId);
    std::vector<std::string> SelectAircraftIds(const PTD_Wave& i_Wave, bool i_bBombers) const;
    Vector3 DrawSlot(Slots& io_Slots);
    int Draw(size_t i_Count) { return m_Random.Range(0, int(i_Count)); }
    std::string DrawId(const std::vector<std::string>& i_Ids); // empty without any
    std::string DrawItem(const std::vector<std::string>& i_Supported, const std::string& i_Socket);

    int m_Tier = 0;
    Random m_Random{0};
    std::vector<Vector3> m_SpawnPoints;
    std::vector<WaveGroup> m_WaveGroups;
};

} // namespace game
