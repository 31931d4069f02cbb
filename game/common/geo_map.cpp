/*
 * Converts between degrees, the tiles of map services, the game's own tiles and positions on the
 * ground, and packs heights into colours. Degrees go through LatLonToMercat into a square from 0
 * to 1, are scaled to tiles there, and are then counted from the tile that CentreTile finds. That
 * tile is computed from c_Centre on each call, so the conversions share no state and may be called
 * in any order.
 */
#include "game/common/geo_map.h"

#include "engine/objects/fields.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

static constexpr double c_ToRadians = std::numbers::pi / 180, c_ToDegrees = 180 / std::numbers::pi;

void GeoMapCoord::Visit(Fields& v) {
    v("lat", lat);
    v("lng", lon);
}

// --- the globe

void GeoMapMathUtility::LatLonToMercat(double i_Lat, double i_Lon, double& o_X, double& o_Y) {
    const double s = std::sin(i_Lat * c_ToRadians);
    o_X = (i_Lon + 180) / 360;
    o_Y = 0.5 - std::log((1 + s) / (1 - s)) / (4 * std::numbers::pi); // the poles lie at infinity
}
void GeoMapMathUtility::MercatToLatLon(double i_X, double i_Y, double& o_Lat, double& o_Lon) {
    // Undoes the logarithm of LatLonToMercat: e is (1 + s) / (1 - s) again, so (e - 1) / (e + 1)
    // gives back the sine of the latitude. The middle, y = 0.5, gives e = 1 and latitude 0.
    const double e = std::exp((0.5 - i_Y) * 4 * std::numbers::pi);
    o_Lat = std::asin((e - 1) / (e + 1)) * c_ToDegrees;
    o_Lon = i_X * 360 - 180;
}
void GeoMapMathUtility::ComputeMetersPerDeg(double i_Lat, double& o_PerDegLat, double& o_PerDegLon) {
    constexpr double c_Mean = 111132.953125;
    const double lat = i_Lat * c_ToRadians;
    o_PerDegLat = c_Mean - 559.822 * std::cos(2 * lat) + 1.175 * std::cos(4 * lat);
    o_PerDegLon = c_Mean * std::cos(lat);
}
double GeoMapMathUtility::DistanceOnSphere(double i_LatA, double i_LonA, double i_LatB, double i_LonB) {
    constexpr double c_EarthRadius = 6.371e6; // m, on average
    const double sinLat = std::sin((i_LatB - i_LatA) * c_ToRadians / 2),
                 sinLon = std::sin((i_LonB - i_LonA) * c_ToRadians / 2);
    const double a =
        sinLat * sinLat + std::cos(i_LatA * c_ToRadians) * std::cos(i_LatB * c_ToRadians) * sinLon * sinLon;
    // For opposite points rounding can lift a slightly above 1; without the max the root of a
    // negative number would make the distance NaN.
    return 2 * std::atan2(std::sqrt(a), std::sqrt(std::max(1 - a, 0.0))) * c_EarthRadius;
}

// --- tiles

Vector2 GeoMapUtility::LatLonToGeomapTile(GeoMapCoord i_Coord, int i_Zoom) {
    double x = 0, y = 0;
    GeoMapMathUtility::LatLonToMercat(i_Coord.lat, i_Coord.lon, x, y);
    const double pixels = std::ldexp(c_TexSize, i_Zoom); // around the world
    auto toTile = [pixels](double i_Part) {
        // The clamp also catches the infinite y of the poles, which become the first and the last
        // pixel. At zoom 10 the largest result is 262143 / 256, just under 1024, so its integer
        // part still names an existing tile.
        return float(std::clamp(i_Part * pixels + 0.5, 0.0, pixels - 1) / c_TexSize);
    };
    return {toTile(x), toTile(y)};
}
Vector2 GeoMapUtility::GetGeomapTileCoord(GeoMapCoord i_Coord) {
    return LatLonToGeomapTile(i_Coord, c_DefaultZoom);
}
// Rounded down to whole tiles, so that moving the origin keeps the fractions of x and the borders
// between tiles where they are.
static Vector2 CentreTile() {
    const Vector2 centre = GeoMapUtility::GetGeomapTileCoord(GeoMapUtility::c_Centre);
    return {std::floor(centre.x), std::floor(centre.y)};
}
Vector2 GeoMapUtility::FromGeomapToMap(Vector2 i_Point) {
    const Vector2 centre = CentreTile();
    return {i_Point.x - centre.x, centre.y - i_Point.y};
}
Vector2 GeoMapUtility::FromMapToGeomap(Vector2 i_Point) {
    const Vector2 centre = CentreTile();
    // For y this is the same formula as in FromGeomapToMap, since mirroring twice changes nothing:
    // 352 - (352 - 352.6) is 352.6 again.
    return {i_Point.x + centre.x, centre.y - i_Point.y};
}
Vector2 GeoMapUtility::GetMapTileCoord(GeoMapCoord i_Coord) {
    return FromGeomapToMap(GetGeomapTileCoord(i_Coord));
}
TileCoord GeoMapUtility::GetTileCoord(Vector2 i_Point) {
    // Floor and not a plain cast, which would round towards zero and merge the tiles on both sides
    // of the origin: -0.6 belongs to tile -1, not 0.
    return {int(std::floor(i_Point.x)), int(std::floor(i_Point.y))};
}

// --- the world

TileCoord GeoMapUtility::GetTileCoordAtPosition(float i_X, float i_Z) {
    return GetTileCoord({i_X / c_TileSize, i_Z / c_TileSize});
}
Vector3 GeoMapUtility::GetPosition3AtTileCoord(TileCoord i_Tile) {
    return {float(i_Tile.x) * c_TileSize, 0, float(i_Tile.z) * c_TileSize};
}
GeoMapCoord GeoMapUtility::ComputeWorldCentre() {
    const Vector2 tile = CentreTile();
    const double tiles = std::ldexp(1.0, c_DefaultZoom);
    double lat = 0, lon = 0;
    // Geomap y grows southwards, so the southern edge of the tile is at y + 1: for tile 538, 352
    // the corner is taken at 538 / 1024 and 353 / 1024.
    GeoMapMathUtility::MercatToLatLon(tile.x / tiles, (tile.y + 1) / tiles, lat, lon);
    return {float(lat), float(lon)};
}
GeoMapCoord GeoMapUtility::ComputeRelativeLatLon(GeoMapCoord i_Coord) {
    const GeoMapCoord centre = ComputeWorldCentre();
    return {i_Coord.lat - centre.lat, i_Coord.lon - centre.lon};
}
void GeoMapUtility::ComputeMetersPerDeg(double i_Lat, double& o_PerDegLat, double& o_PerDegLon) {
    GeoMapMathUtility::ComputeMetersPerDeg(i_Lat, o_PerDegLat, o_PerDegLon);
    o_PerDegLat *= c_Scale;
    o_PerDegLon *= c_Scale;
}

// --- heights

float GeoMapUtility::Color2Height(const Color& i_Color) {
    const double steps = double(i_Color.r) * 255 * 65536 + double(i_Color.g) * 255 * 256 + double(i_Color.b) * 255;
    return float(steps * 0.1 - 10000);
}
Color GeoMapUtility::Height2Color(float i_Metres) {
    const double deepest = 0, highest = 0xffffff; // what three bytes hold
    // Clamped before the cast, so that a height out of range ends at the first or last colour
    // instead of spilling into other bytes. Sea level is step 100000, which is 1 * 65536 + 134 *
    // 256 + 160, hence the bytes 1, 134 and 160.
    const int steps = int(std::clamp(std::nearbyint((double(i_Metres) + 10000) * 10), deepest, highest));
    return {float(steps >> 16) / 255, float(steps >> 8 & 255) / 255, float(steps & 255) / 255};
}

} // namespace game
