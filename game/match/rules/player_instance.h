// PlayerInstance is what a match knows of one participant, person or bot: which aircraft are left, which one flies, and
// for how long each has flown. Every machine has one for each competitor, in the order of the teams.
//
//   if (PlayerInstance* player = mode->GetPlayerInstanceByPlayerId(id)) Show(player->CalculateNumAircrafts());
#pragma once

#include "engine/objects/scene_object.h"
#include "game/match/combat/teams.h"

namespace game {

class Aircraft;

struct PlayerHangarSlotData {
    bool bIsActive = false;   // this one flies now
    int32_t availability = 0; // lives: how many more of it may be flown
    float flightTime = 0;     // s
    void Visit(Fields& v);
    bool operator==(const PlayerHangarSlotData&) const = default;
};

class PlayerInstance : public Tracked {
public:
    explicit PlayerInstance(Competitor& i_Competitor);
    Competitor& competitor() const { return *m_Competitor; }
    const std::string& playerId() const { return competitor().playerId; }
    const InGameHangar& hangar() const { return competitor().data.hangar; }
    Team* team() const { return competitor().team(); }

    int hangarSlotCount() const { return int(m_Slots.size()); }
    const PlayerHangarSlotData* GetHangarSlotData(int i_SlotIndex) const {
        return i_SlotIndex < 0 || i_SlotIndex >= hangarSlotCount() ? nullptr : &m_Slots[size_t(i_SlotIndex)];
    }
    int CalculateNumAircrafts() const; // lives left, over all slots
    bool bIsHangarEmpty() const { return CalculateNumAircrafts() < 1; }
    bool IsSlotFree(int i_SlotIndex) const;      // one of it is left, and none flies
    int ComputeRandomAvailableSlotIndex() const; // -1: none

    int currentAircraftIndex() const { return m_CurrentAircraftIndex; } // the slot; -1: none flies
    SceneObject* currentAircraftGo() const { return m_CurrentAircraftGo.get(); }
    Aircraft* currentAircraft() const { return m_CurrentAircraft.get(); }
    bool HasAircraft() const { return m_CurrentAircraftIndex >= 0 || m_CurrentAircraftGo; }
    const std::vector<int32_t>& selectedAircraftIndices() const { return m_SelectedAircraftIndices; } // as flown
    // Takes it over; again is harmless. One of a wave comes from no slot.
    void SetCurrentAircraft(SceneObject& i_Aircraft, int i_SlotIndex);
    void LoseCurrentAircraft();                                                               // and the life with it
    bool HasLostSight() const { return m_CurrentAircraftIndex >= 0 && !m_CurrentAircraftGo; } // gone without a word

    void AddFlightTime(float i_DeltaTime);
    bool bHasLeftGame = false;
    bool bIsAway = false; // known where the match is decided: his line is broken, or his map still loads
    bool IsFlownByBot() const;
    // Known there, too: his game is connected, but says nothing about his aircraft. It hangs, or has not drawn a picture yet.
    struct Silence {
        float lastWord = 0, time = 0; // the time stamp of his last word, and s since it came
        bool bTooLong() const { return time > 2; }
    } silence;
    float timeWithoutAircraft = 0; // s until an aircraft is launched for who takes none

    void Sync(Fields& v);

private:
    Competitor* m_Competitor; // its team owns it
    std::vector<PlayerHangarSlotData> m_Slots;
    std::vector<int32_t> m_SelectedAircraftIndices;
    int32_t m_CurrentAircraftIndex = -1;
    void Hold(SceneObject* i_Aircraft);
    Ref<SceneObject> m_CurrentAircraftGo;
    Ref<Aircraft> m_CurrentAircraft; // on that object
};

} // namespace game
