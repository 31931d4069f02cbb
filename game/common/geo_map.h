// The game's map on the globe: distances between places, and the square tiles in which map services cut the world.
//
//   const double metres = GeoMapMathUtility::DistanceOnSphere(48.8, 9.2, 52.5, 13.4);
//   const Vector2 tile = GeoMapUtility::GetGeomapTileCoord({48.8f, 9.2f});       // 538.1, 352.6: the integers name the tile
//
// Latitudes and longitudes are degrees. Three ways to say where something is:
//   geomap   tiles of the service: x grows eastwards, y southwards
//   map      tiles seen from the one in the map's centre: y grows northwards
//   world    units on the ground, x and z
#pragma once

#include "engine/math/shapes.h"
#include "game/common/namespace.h"

namespace engine {
class Fields;
}

namespace game {

struct GeoMapCoord {
    float lat = 0, lon = 0;
    void Visit(Fields& v);
};
struct TileCoord {
    int x = 0, z = 0;
    bool operator==(const TileCoord&) const = default;
};

namespace GeoMapMathUtility {
// The globe unrolled into a square from 0 to 1, with its north at 0.
void LatLonToMercat(double i_Lat, double i_Lon, double& o_X, double& o_Y);
void MercatToLatLon(double i_X, double i_Y, double& o_Lat, double& o_Lon);
void ComputeMetersPerDeg(double i_Lat, double& o_PerDegLat, double& o_PerDegLon);
double DistanceOnSphere(double i_LatA, double i_LonA, double i_LatB, double i_LonB); // m
} // namespace GeoMapMathUtility

namespace GeoMapUtility {
inline constexpr GeoMapCoord c_Centre{48.783333f, 9.183333f};
inline constexpr int c_DefaultZoom = 10, c_TexSize = 256; // pixels of a tile's side
inline constexpr float c_TileSize = 1432.5662f;           // of a tile's side in the world
inline constexpr float c_Scale = 1 / 18.f;                // world units in a metre

Vector2 LatLonToGeomapTile(GeoMapCoord i_Coord, int i_Zoom);
Vector2 GetGeomapTileCoord(GeoMapCoord i_Coord);
Vector2 FromGeomapToMap(Vector2 i_Point);
Vector2 FromMapToGeomap(Vector2 i_Point);
Vector2 GetMapTileCoord(GeoMapCoord i_Coord);
TileCoord GetTileCoord(Vector2 i_Point);

TileCoord GetTileCoordAtPosition(float i_X, float i_Z);
Vector3 GetPosition3AtTileCoord(TileCoord i_Tile); // its corner in the south-west

GeoMapCoord ComputeWorldCentre(); // where the world has its origin: the south-western corner of the centre's tile
GeoMapCoord ComputeRelativeLatLon(GeoMapCoord i_Coord);
void ComputeMetersPerDeg(double i_Lat, double& o_PerDegLat, double& o_PerDegLon); // in world units

// Heights travel as pictures, in steps of 0.1 m from 10 km under the sea.
float Color2Height(const Color& i_Color);
Color Height2Color(float i_Metres);
} // namespace GeoMapUtility

} // namespace game
