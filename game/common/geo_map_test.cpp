/*
 * Checks the map's conversions against known numbers: distances on the sphere, tiles and corners
 * around c_Centre, and heights sent through a colour and back. The expected values depend on
 * c_Centre, c_DefaultZoom, c_TileSize and the earth's radius in the code, so a change to one of
 * these needs new numbers here.
 */
#include "game/common/geo_map.h"

#include <gtest/gtest.h>

using namespace game;

TEST(GeoMap, DistancesAreThoseOfTheGlobe) {
    const struct {
        double latA, lonA, latB, lonB, metres;
    } cases[] = {{0, 0, 0, 1, 111195},
                 {0, 179.5, 0, -179.5, 111195}, // over the date line
                 {48.8566, 2.3522, 52.52, 13.405, 877460},
                 {90, 0, -90, 77, 20015087},
                 {12, 34, 12, 34, 0}};
    // The tolerance is a ten-thousandth of the distance, which makes it 0 for the last case: a
    // place must be exactly 0 m from itself.
    for (const auto& c : cases)
        EXPECT_NEAR(GeoMapMathUtility::DistanceOnSphere(c.latA, c.lonA, c.latB, c.lonB), c.metres, c.metres * 1e-4)
            << c.latA << " " << c.lonA;
}

TEST(GeoMap, TilesAreWhereMapServicesHaveThem) {
    using namespace GeoMapUtility;
    // The last pixel of 1024 tiles with 256 pixels each; the south pole and longitude 180 are
    // clamped to it.
    const float last = 1024 - 1 / 256.f;
    const struct {
        GeoMapCoord coord;
        Vector2 tile;
    } cases[] = {{c_Centre, {538.12f, 352.6f}}, {{0, 0}, {512, 512}}, {{90, -180}, {0, 0}}, {{-90, 180}, {last, last}}};
    for (const auto& c : cases) {
        const Vector2 tile = GetGeomapTileCoord(c.coord);
        EXPECT_NEAR(tile.x, c.tile.x, 0.01f) << c.coord.lat;
        EXPECT_NEAR(tile.y, c.tile.y, 0.01f) << c.coord.lat;
    }
    EXPECT_EQ(GetTileCoord(GetGeomapTileCoord(c_Centre)), (TileCoord{538, 352}));
    EXPECT_NEAR(ComputeWorldCentre().lat, 48.691f, 1e-3f);
    EXPECT_FLOAT_EQ(ComputeWorldCentre().lon, 9.140625f);

    const Vector2 inMap = GetMapTileCoord(c_Centre);
    EXPECT_NEAR(inMap.x, 0.12f, 0.01f);
    EXPECT_NEAR(inMap.y, -0.6f, 0.01f) << "north is up";
    EXPECT_NEAR(FromMapToGeomap(inMap).y, 352.6f, 0.01f);

    // One unit west of the origin is already tile -1, and 1500 / 1432.5662 is 1.05, hence tile 1.
    EXPECT_EQ(GetTileCoordAtPosition(-1, 1500), (TileCoord{-1, 1}));
    EXPECT_NEAR(GetPosition3AtTileCoord({2, 3}).z, 4297.6982f, 1e-3f);
    double perLat = 0, perLon = 0;
    // At 60 degrees the cosine is 0.5, so a degree of longitude is half of 111132.95 m.
    GeoMapMathUtility::ComputeMetersPerDeg(60, perLat, perLon);
    EXPECT_NEAR(perLat, 111412.28, 0.1);
    EXPECT_NEAR(perLon, 55566.48, 0.1);
}

TEST(GeoMap, HeightsSurviveBeingAPicture) {
    using namespace GeoMapUtility;
    EXPECT_FLOAT_EQ(Color2Height({0, 0, 0}), -10000);
    EXPECT_EQ(Height2Color(0), Color(1 / 255.f, 134 / 255.f, 160 / 255.f));
    EXPECT_EQ(Height2Color(-12000), Color(0, 0, 0)) << "deeper than any sea";
    // Rounding to steps of 0.1 m can cost 0.05 m; the rest of the tolerance is for float.
    for (float height : {-422.3f, 0.f, 0.1f, 8848.8f}) EXPECT_NEAR(Color2Height(Height2Color(height)), height, 0.06f);
}
