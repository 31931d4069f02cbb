// Pictures that are computed once and shipped, because no frame has the time for them.
#pragma once

#include "engine/render/environment.h"
#include "engine/render/land_shape.h"

#include <string>
#include <vector>

namespace pictures {

// All around and up to the zenith: to the right clockwise from north, upwards the root of the direction's height.
// Red is sunlight thrown back, green light from the sky, blue how much they hide; the game adds the colours.
void DrawClouds(const engine::Environment& i_Sky, const std::string& i_Path);

// A square as large as the land, north above.
void DrawGround(const engine::LandShape& i_Land, const std::string& i_Path);

// The map as one sees it on the way to a match. Needs an open window.
void DrawMap(const std::string& i_WorldPath, const std::string& i_Path);

// All lands in all their weathers beside each other, or some of them: from the air, through a bomb sight, and from low over the
// ground, on a sheet each. To see whether one could be taken for another. Needs an open window.
void DrawSheets(const std::string& i_Folder, const std::vector<std::string>& i_Lands);

// A sheet for each weather of each land, or of some ("desert:noon"): low over its towns, woods, objectives, and at the end of the
// world. To find what floats, sinks or breaks off. Needs an open window.
void DrawTours(const std::string& i_Folder, const std::vector<std::string>& i_Lands);

// Whatever one wants to see of a land in one weather: a picture for each two places "x,z,height over the ground", from one towards
// the other. Needs an open window.
void DrawView(const std::string& i_Path, const std::string& i_Land, const std::vector<std::string>& i_Places);

// What the hints show: the scenes in apps/pictures/films, or some of them, and beside each a sheet of its frames. A sketch is the
// sheet alone. Needs an open window.
void RecordFilms(const std::string& i_Folder, const std::vector<std::string>& i_Names, bool i_bSketch);

// An aircraft as a card or a shop shows it, on nothing, in a paint of its own or as it left the factory. Needs an open window.
void DrawAircraft(const std::string& i_ShapePath, const std::string& i_SkinPath, const std::string& i_Path);

// The same from above in white, in five pieces beside each other: engine, fuselage, left wing, right wing, tail.
void DrawAircraftParts(const std::string& i_AircraftPath, const std::string& i_Path);

// Aircraft beside each other, all or some, from four sides and in one scale: to see whether one could be taken for another.
void DrawAircraftSheet(const std::string& i_Path, std::vector<std::string> i_Ids);

// What bursts, hits and splashes, all or some: on land, at sea, on a ship and on a roof, a row for each, with the same moments beside each other.
void DrawEffectSheet(const std::string& i_Path, std::vector<std::string> i_Names);

// A flight with each way to steer by fingers, and with each arrangement of the buttons, into a folder.
void DrawLayouts(const std::string& i_Folder);

// What the pages of events show behind everything: a folder for each theme. Needs an open window.
void DrawEvents(const std::string& i_Folder);

// What each pass shows behind its rewards, by its theme. Needs an open window.
void DrawPasses(const std::string& i_Folder);

// A file for each country, by its code.
void DrawFlags(const std::string& i_Folder);

} // namespace pictures
