// Looking back by the number of a simulated frame: where the aircraft was, and what its pilot did. Both keep what they need
// from the start: they are written in every step of every aircraft.
#pragma once

#include "game/match/aircraft/aircraft_state.h"

#include <memory>
#include <vector>

namespace game {

// Frames in order, the oldest dropped when there are too many.
class AircraftPhysicsHistory {
public:
    struct Entry {
        int32_t frameIndex = -1;
        BodyState body;
        AircraftValues aircraftState;
    };
    explicit AircraftPhysicsHistory(int i_Size = 128);
    int bufferMaxSize() const { return m_BufferMaxSize; }
    int bufferSize() const { return int(m_Buffer.size()); }
    void Empty();
    void Set(int i_Frame, const IRigidbody& i_Body, const AircraftValues& i_State);
    Entry* GetEntryByIndex(int i_Index) {
        return i_Index < 0 || i_Index >= bufferSize() ? nullptr : m_Buffer[size_t(i_Index)].get();
    }
    Entry* GetEntryByFrame(int i_Frame);
    Entry* First() { return GetEntryByIndex(0); }
    Entry* Last() { return GetEntryByIndex(bufferSize() - 1); }
    void RemoveLast() { RemoveAt(bufferSize() - 1); }

private:
    size_t PlaceOf(int i_Frame) const; // of the frame, or where it belongs
    void RemoveAt(int i_Index);
    int m_BufferMaxSize;
    std::vector<std::unique_ptr<Entry>> m_Buffer, m_Pool;
};

// What the owner of an aircraft did, as it arrives from afar. Frames that are missing between two others are blended from
// them; one that comes late takes its place.
class AircraftPhysicsInputBuffer {
public:
    struct Entry {
        int32_t frame = -1;
        AircraftValues::Input input;
        bool bExtrapolated = false; // blended, not received
    };
    explicit AircraftPhysicsInputBuffer(int i_Size = 128) : m_Buffer(size_t(std::max(i_Size, 1))) {}
    int size() const { return int(m_Buffer.size()); }
    void Empty();
    const Entry* GetEntryByFrame(int i_Frame) const;
    const Entry* Last() const { return m_LastWroteIndex < 0 ? nullptr : &m_Buffer[size_t(m_LastWroteIndex)]; }
    // False: too old, or there already.
    bool Set(int i_Frame, const AircraftValues::Input& i_Input, bool i_bOverrideExisting = false);

private:
    int AdjustIndex(int i_Index) const;
    int FrameToIndex(int i_Frame) const;
    int IndexToFrame(int i_Index) const;
    int FindValid(int i_Index, int i_RefFrame, int i_Way, int& o_Distance) const;
    void Blend(int i_Index, int i_Frame, const AircraftValues::Input& a, const AircraftValues::Input& b, float t);
    std::vector<Entry> m_Buffer; // a ring
    int m_LastWroteIndex = -1, m_LastWroteFrame = -1;
};

} // namespace game
