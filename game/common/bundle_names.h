// The names of asset bundles: folders below content/packs, each with the id of what it holds.
//
//   AssetBundleUtility::BuildAircraftMainBundleName("fumk2")        // "aircrafts/fumk2/arf_fumk2_main"
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::AssetBundleUtility {

std::string BuildAircraftMainBundleName(const std::string& i_AircraftId);
std::string BuildAircraftSkinBundleName(const std::string& i_AircraftId, const std::string& i_SkinId);
std::string BuildUnitBundleName(const std::string& i_DataId);

} // namespace game::AssetBundleUtility
