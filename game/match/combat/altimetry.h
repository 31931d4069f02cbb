// How high the land is below any point of a map, and where the sea begins, without asking the colliders during a match: the
// heights are taken once on a regular grid and interpolated.
#pragma once

#include "engine/math/vector.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <memory>
#include <vector>

namespace game {

class AltimetryData {
public:
    struct Heights {               // of one kind of surface; NaN where something else lies on top
        std::vector<float> values; // all of one x side by side
        float min = 0, max = 0, average = 0, deviation = 0;
        void Refresh();
    };

    AltimetryData(Vector2 i_WorldMin, Vector2 i_WorldMax) : m_WorldMin(i_WorldMin), m_WorldMax(i_WorldMax) {} // x and z

    // Takes the heights from the colliders of the loaded map, with lines as long as this around height 0.
    void ReSample(float i_Step, float i_LinecastLength, int i_SeaLayer, int i_GroundLayer,
                  uint32_t i_LinecastLayerMask);
    void SetHeightmapSize(int i_Width, int i_Height);

    int heightmapWidth() const { return m_Width; }
    int heightmapHeight() const { return m_Height; }
    float stepX() const { return Step(m_WorldMax.x - m_WorldMin.x, m_Width); }
    float stepY() const { return Step(m_WorldMax.y - m_WorldMin.y, m_Height); }
    const Heights& surface() const { return m_Surface; }

    float GetHeightmapValue(float i_WorldX, float i_WorldZ) const; // beyond the edge: that of the edge
    float GetSeaFactor(float i_WorldX, float i_WorldZ) const;      // 0 over land .. 1 over open sea

private:
    struct Cell {
        float x, x1, x2, y, y1, y2;
        size_t corners[4]; // (x1, y1), (x1, y2), (x2, y1), (x2, y2)
        float Interpolate(const float (&i_Values)[4]) const;
    };
    static float Step(float i_Extent, int i_Count);
    Cell CellAt(float i_WorldX, float i_WorldZ) const;

    Vector2 m_WorldMin, m_WorldMax;
    int m_Width = 0, m_Height = 0;
    Heights m_Surface, m_Sea, m_Ground;
};

// The heights and levels of the map that is played. Altitudes count from its sea level.
class AltimetryManager : public ZoSingletonSingleScene<AltimetryManager> {
public:
    void Initialize(std::shared_ptr<const AltimetryData> i_Data) { // the first one stays until Uninitialize
        if (!m_AltimetryData) m_AltimetryData = std::move(i_Data);
    }
    void Uninitialize() { m_AltimetryData = nullptr; }
    bool bInitialized() const { return m_AltimetryData != nullptr; }
    void SetSeaLevel(float i_Height) { m_EnvSeaLevel = i_Height; }
    float envSeaLevel() const { return m_EnvSeaLevel; }
    float GetAltitude(float i_WorldX, float i_WorldZ) const;
    float GetSeaFactor(float i_WorldX, float i_WorldZ) const {
        return m_AltimetryData ? m_AltimetryData->GetSeaFactor(i_WorldX, i_WorldZ) : 0;
    }

    static constexpr Main<&AltimetryManager::GetAltitude> GetAltitudeMain{};
    static constexpr Main<&AltimetryManager::GetSeaFactor> GetSeaFactorMain{};

private:
    std::shared_ptr<const AltimetryData> m_AltimetryData;
    float m_EnvSeaLevel = 0;
};

} // namespace game
