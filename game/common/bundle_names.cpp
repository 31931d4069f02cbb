/*
 * Joins ids into bundle paths, with the aircraft names sharing one helper that puts the id in both
 * folder and file: "fumk2" with skin "01" gives "aircrafts/fumk2/arf_fumk2_skin_01". Ids go in
 * unchecked.
 */
#include "game/common/bundle_names.h"

namespace game::AssetBundleUtility {

static std::string BuildAircraftName(const std::string& i_AircraftId, const std::string& i_Kind) {
    return "aircrafts/" + i_AircraftId + "/arf_" + i_AircraftId + "_" + i_Kind;
}
std::string BuildAircraftMainBundleName(const std::string& i_AircraftId) {
    return BuildAircraftName(i_AircraftId, "main");
}
std::string BuildAircraftSkinBundleName(const std::string& i_AircraftId, const std::string& i_SkinId) {
    return BuildAircraftName(i_AircraftId, "skin_" + i_SkinId);
}
std::string BuildUnitBundleName(const std::string& i_DataId) {
    return "units/" + i_DataId + "/unit_" + i_DataId;
}

} // namespace game::AssetBundleUtility
