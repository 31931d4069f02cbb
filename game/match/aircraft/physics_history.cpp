/*
 * Remembers past frames in two ways. The history keeps body and aircraft state in a list sorted by
 * frame and recycles its entries through a pool. The input buffer is a ring in which a frame's
 * slot follows from the newest frame written; it fills gaps between received inputs with blends,
 * which real inputs replace later.
 */
#include "game/match/aircraft/physics_history.h"

namespace game {

AircraftPhysicsHistory::AircraftPhysicsHistory(int i_Size) : m_BufferMaxSize(std::max(i_Size, 1)) {
    m_Buffer.reserve(size_t(m_BufferMaxSize) + 1);
    m_Pool.reserve(size_t(m_BufferMaxSize) + 1);
    // One more than the maximum, because Set inserts before it drops the oldest; so the pool is
    // never empty there.
    for (int i = 0; i <= m_BufferMaxSize; ++i) m_Pool.push_back(std::make_unique<Entry>());
}
void AircraftPhysicsHistory::Empty() {
    while (!m_Buffer.empty()) RemoveLast();
}
size_t AircraftPhysicsHistory::PlaceOf(int i_Frame) const {
    if (m_Buffer.empty() || m_Buffer.back()->frameIndex < i_Frame) return m_Buffer.size(); // nearly always
    // The first entry not older than the frame: among 10, 11 and 13, frame 12 belongs at 2.
    return size_t(std::lower_bound(m_Buffer.begin(), m_Buffer.end(), i_Frame,
                                   [](const auto& e, int f) { return e->frameIndex < f; }) -
                  m_Buffer.begin());
}
AircraftPhysicsHistory::Entry* AircraftPhysicsHistory::GetEntryByFrame(int i_Frame) {
    Entry* entry = GetEntryByIndex(int(PlaceOf(i_Frame)));
    return entry && entry->frameIndex == i_Frame ? entry : nullptr;
}
void AircraftPhysicsHistory::Set(int i_Frame, const IRigidbody& i_Body, const AircraftValues& i_State) {
    if (i_Frame < 0) return;
    Entry* entry = GetEntryByFrame(i_Frame);
    if (!entry) {
        auto place = m_Buffer.insert(m_Buffer.begin() + long(PlaceOf(i_Frame)), std::move(m_Pool.back()));
        m_Pool.pop_back();
        entry = place->get();
    }
    entry->frameIndex = i_Frame;
    entry->body = i_Body.state();
    entry->aircraftState = i_State;
    // The lowest frame goes. In a full buffer, a frame older than all others is inserted and
    // dropped again at once.
    if (bufferSize() > m_BufferMaxSize) RemoveAt(0);
}
void AircraftPhysicsHistory::RemoveAt(int i_Index) {
    if (!GetEntryByIndex(i_Index)) return;
    // Back to the pool before the erase, which would otherwise destroy it. The entry is reused, so
    // a pointer to it soon shows another frame.
    m_Pool.push_back(std::move(m_Buffer[size_t(i_Index)]));
    m_Buffer.erase(m_Buffer.begin() + i_Index);
}

void AircraftPhysicsInputBuffer::Empty() {
    std::fill(m_Buffer.begin(), m_Buffer.end(), Entry());
    m_LastWroteIndex = m_LastWroteFrame = -1;
}
int AircraftPhysicsInputBuffer::AdjustIndex(int i_Index) const {
    // In C++ the remainder keeps the sign: -1 in a ring of 8 gives -1, and so slot 7.
    int rest = i_Index % size();
    return rest < 0 ? rest + size() : rest;
}
int AircraftPhysicsInputBuffer::FrameToIndex(int i_Frame) const {
    if (m_LastWroteIndex < 0) return AdjustIndex(i_Frame);
    // With size 8 and frame 100 in slot 4, frame 98 is in slot 2 and 103 in slot 7; 92 has been
    // overwritten and gives -1.
    return int64_t(i_Frame) <= int64_t(m_LastWroteFrame) - size()
               ? -1
               : AdjustIndex(i_Frame - m_LastWroteFrame + m_LastWroteIndex);
}
int AircraftPhysicsInputBuffer::IndexToFrame(int i_Index) const {
    if (m_LastWroteIndex < 0) return i_Index;
    // Slots behind the newest belong to the round before: in the same ring, slot 2 is frame 98 and
    // slot 6 is 100 - (8 - 2) = 94.
    return m_LastWroteFrame -
           (i_Index <= m_LastWroteIndex ? m_LastWroteIndex - i_Index : size() - (i_Index - m_LastWroteIndex));
}
const AircraftPhysicsInputBuffer::Entry* AircraftPhysicsInputBuffer::GetEntryByFrame(int i_Frame) const {
    int index = i_Frame < 0 ? -1 : FrameToIndex(i_Frame);
    // The slot may still hold another frame, so the stored number decides.
    return index >= 0 && m_Buffer[size_t(index)].frame == i_Frame ? &m_Buffer[size_t(index)] : nullptr;
}
// The nearest received input before (way -1) or after the slot; what stands there from an older round does not count.
int AircraftPhysicsInputBuffer::FindValid(int i_Index, int i_RefFrame, int i_Way, int& o_Distance) const {
    o_Distance = 0;
    for (int step = 1; step < size(); ++step) {
        int slot = AdjustIndex(i_Index + i_Way * step);
        const Entry& entry = m_Buffer[size_t(slot)];
        if (entry.frame < 0 || entry.bExtrapolated) continue;
        int frame = IndexToFrame(slot);
        // The first received input met decides; on the wrong side of the frame, the search has
        // gone around the ring. The distance then stays 0 and Set blends nothing there.
        if (i_Way < 0 ? frame >= i_RefFrame : frame <= i_RefFrame) return -1;
        o_Distance = step;
        return slot;
    }
    return -1;
}
void AircraftPhysicsInputBuffer::Blend(int i_Index, int i_Frame, const AircraftValues::Input& a,
                                       const AircraftValues::Input& b, float t) {
    // Marked as extrapolated, so searches skip it and a real input may replace it without
    // overriding.
    m_Buffer[size_t(i_Index)] = {i_Frame, AircraftValues::Input::Lerp(a, b, t), true};
}
bool AircraftPhysicsInputBuffer::Set(int i_Frame, const AircraftValues::Input& i_Input, bool i_bOverrideExisting) {
    int index = i_Frame < 0 ? -1 : FrameToIndex(i_Frame);
    if (index < 0) return false;
    Entry& entry = m_Buffer[size_t(index)];
    if (entry.frame == i_Frame && !entry.bExtrapolated && !i_bOverrideExisting) return false;
    // Must precede the searches: when 103 follows 100 in a ring of 8, slot 6 may still hold 94 and
    // would pass for the nearest input before. The limit of size() empties the ring at most once
    // after a long jump.
    if (m_LastWroteIndex >= 0) // what an older round left in the gap is no input of these frames
        for (int skipped = 1, gap = std::min(i_Frame - m_LastWroteFrame - 1, size()); skipped <= gap; ++skipped)
            m_Buffer[size_t(AdjustIndex(m_LastWroteIndex + skipped))] = Entry();
    int before, after;
    int previous = FindValid(index, i_Frame, -1, before), next = FindValid(index, i_Frame, 1, after);
    entry = {i_Frame, i_Input, false};
    // A late input only fills in behind and leaves the newest frame as it is.
    if (i_Frame > m_LastWroteFrame) {
        m_LastWroteIndex = index;
        m_LastWroteFrame = i_Frame;
    }

    // With inputs at 100 and now 104, frames 101 to 103 get 1/4, 1/2 and 3/4 of the way. Without
    // an earlier input, before is 0 and nothing runs.
    for (int k = 1; k < before; ++k)
        Blend(AdjustIndex(previous + k), i_Frame - before + k, m_Buffer[size_t(previous)].input, i_Input,
              float(k) / float(before));
    // The same towards the later input: if 102 arrives late between 100 and 104, frame 103 is
    // blended anew, halfway from 102 to 104.
    for (int k = 1; k < after; ++k)
        Blend(AdjustIndex(next - k), i_Frame + after - k, i_Input, m_Buffer[size_t(next)].input,
              float(after - k) / float(after));
    return true;
}

} // namespace game
