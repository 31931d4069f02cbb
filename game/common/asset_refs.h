// These functions say where the content of each thing of the game lies, by its id.
#pragma once

#include "framework/runtime/asset_ref.h"
#include "game/common/namespace.h"

namespace game::AssetRefUtility {

// The operation, its bundle and its asset; {0} and {1} are its arguments.
#define ASSET_REFS(X)                                                                             \
    X(GetHangarAircraftPrefabRef, "aircrafts/{0}/arf_{0}_main", "p_AircraftHangar_{0}")           \
    X(GetBaseAircraftPrefabRef, "aircrafts/{0}/arf_{0}_main", "p_AircraftBase_{0}")               \
    X(GetSkinAircraftRef, "aircrafts/{0}/arf_{0}_skin_{1}", "{0}_skin_{1}")                       \
    X(GetHUDAircraftRef, "aircrafts/{0}/arf_{0}_hud", "arf_{0}_{1}")                              \
    X(GetAircraft2DRef, "aircrafts/{0}/arf_{0}_skin_{1}", "arf_{0}")                              \
    X(GetAircraftSkinThumbnailRef, "aircrafts/{0}/arf_{0}_skin_{1}", "arf_{0}_ui")                \
    X(GetAircraftSkinSquaredThumbnailRef, "aircrafts/{0}/arf_{0}_skin_{1}", "arf_{0}_ui_squared") \
    X(GetAircraftSkinThumbnailDetailRef, "aircrafts/{0}/arf_{0}_skin_{1}", "arf_{0}_ui_detail")   \
    X(GetUnitPrefabRef, "units/{0}/unit_{0}", "p_Unit_{0}")                                       \
    X(GetItemThumbnailRef, "aircrafts_items", "arf_item_{0}_ui")                                  \
    X(GetBombPrefabRef, "armaments/bombs", "p_{0}")                                               \
    X(GetBombModelPrefabRef, "armaments/bombs", "p_{0}_model")                                    \
    X(GetRocketPrefabRef, "armaments/rockets", "p_{0}")                                           \
    X(GetRocketModelPrefabRef, "armaments/rockets", "p_{0}_model")                                \
    X(GetHintThumbnailRef, "hints", "hint_image_{0}")                                             \
    X(GetHintVideoRef, "hints", "hint_video_{0}")                                                 \
    X(GetConsumableIconRef, "consumables", "icon_consumable_{0}")                                 \
    X(GetGoldShopItemIconRef, "shop_gold", "{0}")                                                 \
    X(GetSilverShopItemIconRef, "shop_silver", "{0}")                                             \
    X(GetChestsShopItemIconRef, "shop_chests", "{0}")                                             \
    X(GetCurrencyIconRef, "currencies", "icon_currency_{0}")                                      \
    X(GetCurrencyThumbnailRef, "currencies_thumbnails", "icon_currency_thumbnail_{0}")            \
    X(GetGameModeThumbRef, "game_modes", "{0}")                                                   \
    X(GetGameModeIconRef, "game_modes", "{0}")                                                    \
    X(GetBattleChestsItemIconRef, "battle_chests", "{0}")                                         \
    X(GetLeaguesRankIconBigRef, "leagues_ranks", "rank_{0}_big")                                  \
    X(GetLeaguesRankIconSmallRef, "leagues_ranks", "rank_{0}_small")                              \
    X(GetRewardChestsIconRef, "reward_chests", "{0}")                                             \
    X(GetSquadronWarDivision, "squadronwar_divisions", "{0}")                                     \
    X(GetCustomCurrencyIconRef, "custom_currencies", "{0}")                                       \
    X(GetMapRenderAssetRef, "maps/{0}/map_{0}_{1}", "{0}_{1}_asset")                              \
    X(GetMapThumbnailRef, "maps/{0}/map_{0}_hud", "map_thumbnail")                                \
    X(GetTradeShopChestIconRef, "trade_shop/{0}", "{1}")                                          \
    X(GetTradeShopProductIconRef, "trade_shop/{0}", "{1}")                                        \
    X(GetTradeShopCoverIconRef, "trade_shop/{0}", "cover")                                        \
    X(GetBattlePassBackgroundRef, "battle_pass/{0}", "background")                                \
    X(GetBattlePassBadgeRef, "battle_pass/{0}", "badge")                                          \
    X(GetAvatarIconRef, "avatars", "{0}")                                                         \
    X(GetSkillIconRef, "skills", "{0}")                                                           \
    X(GetSkillTokenIconRef, "skill_tokens", "{0}")                                                \
    X(GetDropModeIconRef, "drop_modes", "drop_{0}")

// These have a picture for everybody without one of their own.
#define ASSET_REFS_WITH_DEFAULT(X)                                  \
    X(GetFlagRef, "flags", "Flag_{0}", "Flag_Default")              \
    X(GetSquadronBadge, "squadrons_badges", "{0}", "badge_default") \
    X(GetSquadronChest, "squadrons_chests", "{0}", "chest_default") \
    X(GetAircraftTraitRef, "aircrafts_traits", "{0}", "icon_trait_default")

// Makes a declaration of each row. The second argument is "default" if left out, which in the skin
// rows is the paint: GetAircraft2DRef("a1") means the bundle "aircrafts/a1/arf_a1_skin_default"
// and the asset "arf_a1". Rows without {1} take the argument as well but make no use of it. Where
// {1} is something other than a paint, leaving it out still fills in "default":
// GetMapRenderAssetRef("m") asks for "m_default_asset" in "maps/m/map_m_default", so pass it
// there.
#define X(Name, bundle, asset) AssetRef Name(const std::string& i_Id, const std::string& i_Second = "default");
// The source file expands the same lists with an X that writes bodies, so one new row both
// declares and defines a function. Columns are taken by position and must keep their order. All
// functions of this list have the same signature, which lets AircraftPicture::Known take one by
// pointer; a call through the pointer has no default and must give both arguments. An empty id is
// not caught here: GetBombPrefabRef("") asks for "p_". In the second list it leads to the standard
// picture: GetFlagRef() gives "Flag_Default", GetFlagRef("x") gives "Flag_x".
ASSET_REFS(X)
#undef X
#define X(Name, bundle, asset, standard) AssetRef Name(const std::string& i_Id = {});
ASSET_REFS_WITH_DEFAULT(X)
#undef X
AssetRef GetVipPreviewRef(const std::string& i_Key); // none without a key
// The two VIP functions stand outside the lists because an empty key has to give an empty
// reference, for which neither list has a form. Both look in the bundle "vips" and differ in the
// asset alone: the key "a" gives "vip_a" here and "vip_preview_a" for the preview.
AssetRef GetVipThumbRef(const std::string& i_Key);

} // namespace game::AssetRefUtility
