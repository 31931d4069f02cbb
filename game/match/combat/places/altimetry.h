// The altimetry knows how high the land is below any point of a map, and where the sea begins, without asking the colliders
// during a match: the heights are taken once from the description of the land, on a regular grid, and interpolated.
#pragma once

#include "engine/math/vector.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <limits>
#include <memory>
#include <vector>

namespace engine {
class LandShape;
}

namespace game {

class AltimetryData {
public:
    static constexpr float c_Step = 20; // metres between two samples

    struct Heights {               // of one kind of surface; NaN where the other one lies on top
        std::vector<float> values; // all of one x side by side
        float min = std::numeric_limits<float>::max();
        float max = -std::numeric_limits<float>::max();
        float average = 0;
        float deviation = 0;
        void Refresh();
    };

    AltimetryData(Vector2 i_WorldMin, Vector2 i_WorldMax) : m_WorldMin(i_WorldMin), m_WorldMax(i_WorldMax) {} // x and z
    explicit AltimetryData(const LandShape& i_Land, float i_Step = c_Step, float i_SeaLevel = 0);

    // Whatever lies below the sea level is sea, and the sea is flat.
    void ReSample(const LandShape& i_Land, float i_Step, float i_SeaLevel);
    void SetHeightmapSize(int i_Width, int i_Height);

    int heightmapWidth() const { return m_Width; }
    int heightmapHeight() const { return m_Height; }
    Vector2 worldMin() const { return m_WorldMin; }
    Vector2 worldMax() const { return m_WorldMax; }
    float stepX() const { return Step(m_WorldMax.x - m_WorldMin.x, m_Width); }
    float stepY() const { return Step(m_WorldMax.y - m_WorldMin.y, m_Height); }
    const Heights& surface() const { return m_Surface; }
    const Heights& sea() const { return m_Sea; }
    const Heights& ground() const { return m_Ground; }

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

// The heights and levels of the map that is played. Altitudes count from its sea level; without a map they are 0.
class AltimetryManager : public ZoSingletonSingleScene<AltimetryManager> {
public:
    void Initialize(std::shared_ptr<const AltimetryData> i_Data) { // the first one stays until Uninitialize
        if (!m_AltimetryData) m_AltimetryData = std::move(i_Data);
    }
    void Uninitialize() { m_AltimetryData = nullptr; }
    bool bInitialized() const { return m_AltimetryData != nullptr; }
    const AltimetryData* altimetryData() const { return m_AltimetryData.get(); }

    void SetSeaLevel(float i_Height) { m_EnvSeaLevel = i_Height; }
    void SetFlightLevel(float i_Height) { m_EnvFlightLevel = i_Height; }
    void SetSafeFlightLevel(float i_Height) { m_EnvSafeFlightLevel = i_Height; }
    void SetMapCenter(const Vector3& i_Center) { m_MapCenter = i_Center; }
    // All that the map says of itself at once: who configures a match calls this, on the server and on the clients.
    void TakeFromMap();

    float envSeaLevel() const { return m_EnvSeaLevel; }
    float envFlightLevel() const { return m_EnvFlightLevel; }         // where patrols fly
    float envSafeFlightLevel() const { return m_EnvSafeFlightLevel; } // above every hill
    float envFlightAltitude() const { return m_EnvFlightLevel - m_EnvSeaLevel; }
    float envSafeFlightAltitude() const { return m_EnvSafeFlightLevel - m_EnvSeaLevel; }
    Vector3 mapCenter() const { return m_MapCenter; }
    float minAltitude() const { return AltitudeOf(&AltimetryData::Heights::min); }
    float maxAltitude() const { return AltitudeOf(&AltimetryData::Heights::max); }
    float avgAltitude() const { return AltitudeOf(&AltimetryData::Heights::average); }

    float GetAltitude(float i_WorldX, float i_WorldZ) const;
    float GetSeaFactor(float i_WorldX, float i_WorldZ) const {
        return m_AltimetryData ? m_AltimetryData->GetSeaFactor(i_WorldX, i_WorldZ) : 0;
    }

    static constexpr Main<&AltimetryManager::Initialize> InitializeMain{};
    static constexpr Main<&AltimetryManager::Uninitialize> UninitializeMain{};
    static constexpr Main<&AltimetryManager::TakeFromMap> TakeFromMapMain{};
    static constexpr Main<&AltimetryManager::bInitialized> bInitializedMain{};
    static constexpr Main<&AltimetryManager::altimetryData> altimetryDataMain{};
    static constexpr Main<&AltimetryManager::SetSeaLevel> SetSeaLevelMain{};
    static constexpr Main<&AltimetryManager::envSeaLevel> envSeaLevelMain{};
    static constexpr Main<&AltimetryManager::envSafeFlightAltitude> envSafeFlightAltitudeMain{};
    static constexpr Main<&AltimetryManager::mapCenter> mapCenterMain{};
    static constexpr Main<&AltimetryManager::maxAltitude> maxAltitudeMain{};
    static constexpr Main<&AltimetryManager::GetAltitude> GetAltitudeMain{};
    static constexpr Main<&AltimetryManager::GetSeaFactor> GetSeaFactorMain{};

private:
    bool HasHeights() const { return m_AltimetryData && m_AltimetryData->heightmapWidth() > 0; }
    float AltitudeOf(float AltimetryData::Heights::*i_Figure) const {
        return HasHeights() ? m_AltimetryData->surface().*i_Figure - m_EnvSeaLevel : 0;
    }

    std::shared_ptr<const AltimetryData> m_AltimetryData;
    float m_EnvSeaLevel = 0, m_EnvFlightLevel = 0, m_EnvSafeFlightLevel = 0;
    Vector3 m_MapCenter;
};

} // namespace game
