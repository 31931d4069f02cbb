/*
 * Turns a land description into a grid of samples and answers height and sea questions by bilinear
 * interpolation between the four samples around a point. Sampling fills three grids of the same
 * layout: the surface, the sea and the ground, where NaN in one of the last two marks a sample
 * that belongs to the other. The manager holds the data of the current map and subtracts the sea
 * level, so its levels must be set to match the sampled land.
 */
#include "game/match/combat/places/altimetry.h"

#include "engine/render/land_shape.h"
#include "framework/core/math_library.h"
#include "game/match/combat/places/map_references.h"

#include <cmath>

template struct engine::Class<game::AltimetryManager>;

namespace game {

// Moving the values into a new Heights puts the four figures back to their defaults before they
// are computed again. With no samples, or with NaN alone, they stay so: min above max, average and
// deviation 0.
void AltimetryData::Heights::Refresh() {
    *this = Heights{std::move(values)};
    double sum = 0, squares = 0;
    size_t count = 0;
    for (float value : values) {
        if (std::isnan(value)) continue;
        min = std::min(min, value);
        max = std::max(max, value);
        sum += value;
        ++count;
    }
    if (!count) return;
    const double mean = sum / double(count);
    for (float value : values)
        if (!std::isnan(value)) squares += (value - mean) * (value - mean);
    average = float(mean);
    deviation = float(std::sqrt(squares / double(count)));
}

// Count samples have count - 1 gaps between them; a single sample counts as one gap to avoid a
// division by zero.
float AltimetryData::Step(float i_Extent, int i_Count) {
    return i_Count < 1 ? 0 : std::max(i_Extent, 0.f) / float(std::max(i_Count - 1, 1));
}

void AltimetryData::SetHeightmapSize(int i_Width, int i_Height) {
    const bool bAny = i_Width > 0 && i_Height > 0;
    m_Width = bAny ? i_Width : 0;
    m_Height = bAny ? i_Height : 0;
    for (Heights* heights : {&m_Surface, &m_Sea, &m_Ground}) {
        heights->values.assign(size_t(m_Width) * size_t(m_Height), 0);
        heights->Refresh();
    }
}

AltimetryData::AltimetryData(const LandShape& i_Land, float i_Step, float i_SeaLevel)
    : AltimetryData({-i_Land.size / 2, -i_Land.size / 2}, {i_Land.size / 2, i_Land.size / 2}) {
    ReSample(i_Land, i_Step, i_SeaLevel);
}
void AltimetryData::ReSample(const LandShape& i_Land, float i_Step, float i_SeaLevel) {
    // One more sample than gaps: 2000 m at 27 m gives 75 gaps and 76 samples, so the real step is
    // about 26.67 m.
    auto count = [&](float extent) { return i_Step > 0 ? int(std::ceil(std::max(extent, 0.f) / i_Step)) + 1 : 0; };
    SetHeightmapSize(count(m_WorldMax.x - m_WorldMin.x), count(m_WorldMax.y - m_WorldMin.y));
    constexpr float c_None = std::numeric_limits<float>::quiet_NaN();
    for (int x = 0; x < m_Width; ++x)
        for (int y = 0; y < m_Height; ++y) {
            // The grid ends at the edge of the map, so its step is often a little shorter than the one asked for.
            const float height = i_Land.Height(m_WorldMin.x + float(x) * stepX(), m_WorldMin.y + float(y) * stepY());
            // Land exactly at the sea level counts as sea.
            const bool bSea = height <= i_SeaLevel;
            const size_t at = size_t(x) * size_t(m_Height) + size_t(y);
            m_Surface.values[at] = std::max(height, i_SeaLevel);
            m_Sea.values[at] = bSea ? i_SeaLevel : c_None;
            m_Ground.values[at] = bSea ? c_None : height;
        }
    for (Heights* heights : {&m_Surface, &m_Sea, &m_Ground}) heights->Refresh();
}

// Needs a grid with samples, so the callers test for an empty one first. If the map has no extent,
// the step is 0 and 0 / 0 gives NaN, which index turns into 0.
AltimetryData::Cell AltimetryData::CellAt(float i_WorldX, float i_WorldZ) const {
    auto index = [](float part, int count) {
        return part > 0 ? int(std::min(part, float(count - 1))) : 0; // not a number: 0
    };
    Cell c;
    c.x = Clamp(i_WorldX, m_WorldMin.x, m_WorldMax.x) - m_WorldMin.x;
    c.y = Clamp(i_WorldZ, m_WorldMin.y, m_WorldMax.y) - m_WorldMin.y;
    const float column = c.x / stepX(), row = c.y / stepY();
    // Rounding can put the far edge a hair behind the last sample.
    const int x1 = index(std::floor(column), m_Width), x2 = index(std::ceil(column), m_Width);
    const int y1 = index(std::floor(row), m_Height), y2 = index(std::ceil(row), m_Height);
    c.x1 = float(x1) * stepX();
    c.x2 = float(x2) * stepX();
    c.y1 = float(y1) * stepY();
    c.y2 = float(y2) * stepY();
    // The order of the corners has to match the order in which Interpolate hands its values on.
    size_t corner = 0;
    for (int x : {x1, x2})
        for (int y : {y1, y2}) c.corners[corner++] = size_t(x) * size_t(m_Height) + size_t(y);
    return c;
}
float AltimetryData::Cell::Interpolate(const float (&v)[4]) const {
    return ZoMath::BilinearInterpolation(x, x1, x2, y, y1, y2, v[0], v[1], v[2], v[3]);
}

float AltimetryData::GetHeightmapValue(float i_WorldX, float i_WorldZ) const {
    if (m_Surface.values.empty()) return 0;
    const Cell cell = CellAt(i_WorldX, i_WorldZ);
    float heights[4];
    for (int i = 0; i < 4; ++i) heights[i] = m_Surface.values[cell.corners[i]];
    return cell.Interpolate(heights);
}
// Interpolates ones and zeros rather than heights: with two of four corners in the sea, a point in
// the middle gets 0.5.
float AltimetryData::GetSeaFactor(float i_WorldX, float i_WorldZ) const {
    if (m_Surface.values.empty()) return 0;
    const Cell cell = CellAt(i_WorldX, i_WorldZ);
    float sea[4];
    for (int i = 0; i < 4; ++i) sea[i] = std::isnan(m_Ground.values[cell.corners[i]]) ? 1 : 0;
    return cell.Interpolate(sea);
}

float AltimetryManager::GetAltitude(float i_WorldX, float i_WorldZ) const {
    return HasHeights() ? m_AltimetryData->GetHeightmapValue(i_WorldX, i_WorldZ) - m_EnvSeaLevel : 0;
}
void AltimetryManager::TakeFromMap() {
    auto levelOf = [](const Transform* i_Mark) { return i_Mark ? i_Mark->position().y : 0; };
    // Initialize keeps data that is already there, so the old map has to go first. A mark that the
    // map lacks gives level 0.
    Uninitialize();
    Initialize(MapReferences::altimetryDataMain());
    SetSeaLevel(levelOf(MapReferences::seaTransformMain()));
    SetFlightLevel(levelOf(MapReferences::flightLevelTransformMain()));
    SetSafeFlightLevel(levelOf(MapReferences::safeFlightLevelTransformMain()));
    SetMapCenter(MapReferences::mapCenterMain());
}

} // namespace game
