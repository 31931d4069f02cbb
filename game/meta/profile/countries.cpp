/*
 * Finds the name and the flag of a country by its code, and falls back to the default ones when
 * nothing is found for it.
 */
#include "game/meta/profile/countries.h"

#include "framework/runtime/localization.h"
#include "game/common/asset_refs.h"

namespace game {

std::string CountryUtility::GetCountryName(const std::string& i_Code) {
    std::string name;
    // Keys are in small letters, so "NO" finds "country_no_name".
    if (!i_Code.empty() && QLocalization::TryGet("country_" + ToLower(i_Code) + "_name", name)) return name;
    return QLocalization::Get("country_default_name");
}
Ref<Sprite> CountryUtility::GetCountryFlagSprite(const std::string& i_Code) {
    const auto flag = AssetUtility::GetAsset<Sprite>(AssetRefUtility::GetFlagRef(i_Code));
    return flag ? flag : AssetUtility::GetAsset<Sprite>(AssetRefUtility::GetFlagRef());
}

} // namespace game
