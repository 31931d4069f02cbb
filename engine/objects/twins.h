// Templates that differ by their id alone are authored once, in a file whose path has $id in it:
//
//   packs/aircrafts/$id/arf_$id_main/p_AircraftBase_$id.xml
//   <object name="Aircraft" template="aircraft/$id/aircraft">
//
// It stands for one of each id for which the first file exists that it names with an $id, here aircraft/*/aircraft.xml.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace engine {

struct Twin {
    std::string file, id; // the file's path with its $id
};
const std::map<std::string, Twin>& AllTwins(); // by their own paths inside content/, without ending

std::optional<std::string> ReadAuthored(
    const std::string& i_Path); // the XML of a file or a twin; none of what is not there

} // namespace engine
