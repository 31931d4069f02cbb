/*
 * Decides which game modes a player sees, may play and has selected. Visibility comes from a
 * running promotion or from dated entries with tier ranges, and the mode's own lowest tier comes
 * on top of it. The selection follows promotions until the player chooses for himself, and falls
 * back to a default when its mode is no longer available. Some functions take the player and the
 * moment as parameters; the others use the live player and the current time.
 */
#include "game/meta/match/game_modes_utility.h"

#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_data.h"
#include "game/common/game_definitions.h"
#include "game/common/game_time.h"
#include "game/player/application_context.h"
#include "game/player/game_mode_local.h"
#include "game/player/statistics.h"
#include "game/records/mode_assets.h"
#include "game/titledata/match/training_battles.h"
#include "game/titledata/store/bonuses.h"
#include "game/userdata/hangar/tiers.h"

namespace game {

static PTD_GameModes::Record FindMode(const std::string& i_GameModeId) {
    return GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
}
// Takes a null record too, so the result of FindMode can be passed on unchecked.
static const GameModeDataAsset* FindAsset(const PTD_GameModes::Record& i_Mode) {
    return i_Mode ? GameDataManager::Get<GameModeDataAsset>(GameData::AssetType::GAME_MODES, i_Mode->assetKey)
                  : nullptr;
}
// The kind of a mode is told by its asset and not by its id, so several modes can share one kind.
static bool HasAssetKey(const std::string& i_GameModeId, std::string_view i_Key) {
    const auto mode = FindMode(i_GameModeId);
    return mode && mode->assetKey == i_Key;
}
static int HighestUnlockedTier() {
    return GamePlayFab::Get<PUD_UnlockedTiers>()->highestUnlockedTier;
}
// Works for any entry with a start and an end date, here visibilities and featured modes.
template <class T>
static bool IsActive(const T& i_Entry, DateTime i_When = GameTime::utcNowMain()) {
    return DateRange(i_Entry.startDate, i_Entry.endDate).IsCompatibleWith(i_When);
}

namespace GameModesUtility {

bool IsDogfight(const std::string& i_GameModeId) {
    return HasAssetKey(i_GameModeId, "GM_DOGFIGHT");
}
bool IsAnnihilation(const std::string& i_GameModeId) {
    return HasAssetKey(i_GameModeId, "GM_ANNIHILATION");
}
bool IsKoth(const std::string& i_GameModeId) {
    return HasAssetKey(i_GameModeId, "GM_KOTH");
}
bool IsKothAce(const std::string& i_GameModeId) {
    return HasAssetKey(i_GameModeId, "GM_KOTH_ACE");
}
bool IsTotalDefense(const std::string& i_GameModeId) {
    return HasAssetKey(i_GameModeId, "GM_TOTALDEFENSE");
}
bool IsPve(const std::string& i_GameModeId) {
    const auto* asset = FindAsset(FindMode(i_GameModeId));
    return asset && asset->IsPve();
}
bool AllowOnline(const std::string& i_GameModeId) {
    const auto mode = FindMode(i_GameModeId);
    return mode && !mode->bForceOffline;
}

// --- who may play what ---

std::vector<Mode> GetCompetitiveGameModes() {
    std::vector<Mode> modes;
    for (const Mode mode : *GamePlayFab::Get<PTD_GameModes>()) {
        // A mode without an asset in the game is left out, and with it from the visible and
        // available lists that start from this one.
        if (FindAsset(mode)) modes.push_back(mode);
    }
    return modes;
}
// A promoted mode is visible whatever its visibility entries say. Otherwise the first entry that
// is active now decides alone: if it is for tiers 1 to 3 and a later one for 4 to 6, a player of
// tier 5 does not see the mode. The order of the entries matters.
static bool IsVisibleAt(const Mode& i_Mode, int i_Tier, PlayerState& p, DateTime i_When) {
    if (!i_Mode) return false;
    const auto featured = GetActiveFeaturedGameMode(p, i_When);
    if (featured && featured->gameModeId == i_Mode->id) return true;
    for (const auto& visibility : p.Title<PTD_GameModeVisibilities>()) {
        if (visibility->gameModeId == i_Mode->id && IsActive(*visibility, i_When))
            return visibility->tierRange.IsCompatibleWith(i_Tier); // the first one decides
    }
    return false;
}
bool IsGameModeVisible(const Mode& i_Mode, int i_Tier) {
    return IsVisibleAt(i_Mode, i_Tier, LivePlayer(), GameTime::utcNowMain());
}
// As long as a training battle is laid down for the number of matches won, its mode is the only
// one. If that mode is unknown, the usual choice by tier and visibility applies.
std::vector<Mode> GetModesOfNextBattle(PlayerState& p, DateTime i_When) {
    const PTD_GameModes& all = p.Title<PTD_GameModes>();
    const auto training = p.Title<PTD_TrainingBattles>().GetEntryByBattles(p.Statistic("TotalWonMatches"));
    const Mode laidDown = training ? all.GetEntryById(training->gameModeId) : nullptr;
    if (laidDown) return {laidDown};
    const int tier = p.Get<PUD_UnlockedTiers>().highestUnlockedTier;
    std::vector<Mode> modes;
    for (const Mode mode : all)
        if (tier >= mode->minTier && IsVisibleAt(mode, tier, p, i_When)) modes.push_back(mode);
    return modes;
}
std::vector<Mode> GetVisibleGameModes() {
    auto modes = GetCompetitiveGameModes();
    std::erase_if(modes, [tier = HighestUnlockedTier()](const Mode& mode) { return !IsGameModeVisible(mode, tier); });
    return modes;
}
std::vector<Mode> GetAvailableGameModes() {
    auto modes = GetVisibleGameModes();
    // Visible modes may still be above the player's tier, so that they can be shown before they
    // can be played; here these are dropped.
    std::erase_if(modes, [tier = HighestUnlockedTier()](const Mode& mode) { return tier < mode->minTier; });
    return modes;
}
bool IsGameModeAvailable(const std::string& i_GameModeId) {
    const int tier = HighestUnlockedTier();
    // The tier check comes first and fails for an unknown id.
    return CheckGameModeMinTier(i_GameModeId, tier) && IsGameModeVisible(FindMode(i_GameModeId), tier);
}
bool CheckGameModeMinTier(const std::string& i_GameModeId, int i_Tier) {
    const auto mode = FindMode(i_GameModeId);
    return mode && i_Tier >= mode->minTier;
}

// The first entry that fits both the player's tier and the moment wins, so at most one promotion
// runs for him.
PTD_FeaturedGameModes::Record GetActiveFeaturedGameMode(PlayerState& p, DateTime i_When) {
    const int tier = p.Get<PUD_UnlockedTiers>().highestUnlockedTier;
    for (const auto& featured : p.Title<PTD_FeaturedGameModes>())
        if (featured->tierRange.IsCompatibleWith(tier) && IsActive(*featured, i_When)) return featured;
    return nullptr;
}
PTD_FeaturedGameModes::Record GetActiveFeaturedGameMode() {
    return GetActiveFeaturedGameMode(LivePlayer(), GameTime::utcNowMain());
}
// Null for a mode that is open for ever, as well as for one that is not open now.
PTD_GameModeVisibilities::Record GetTimeLimit(const std::string& i_GameModeId) {
    for (const auto& visibility : *GamePlayFab::Get<PTD_GameModeVisibilities>()) {
        const bool bLimited = visibility->startDate >= DateTime(2001, 1, 1); // those open for ever begin before
        if (visibility->gameModeId == i_GameModeId && bLimited && IsActive(*visibility)) return visibility;
    }
    return nullptr;
}

template <class T>
static std::string DescribeTimeLeft(const T& i_Entry) {
    const DateTime now = GameTime::utcNowMain();
    // A missing or inactive entry gives 0 seconds, so no negative time reaches the text.
    const int64_t seconds = i_Entry && IsActive(*i_Entry) ? int64_t((i_Entry->endDate - now).totalSeconds()) : 0;
    return AppUtils::FormatPrettyTime(seconds, AppUtils::PrettyTimeFormat::Two_Major);
}
std::string GetTimeLeftText(const PTD_FeaturedGameModes::Record& i_Featured) {
    return DescribeTimeLeft(i_Featured);
}
std::string GetTimeLeftText(const PTD_GameModeVisibilities::Record& i_Visibility) {
    return DescribeTimeLeft(i_Visibility);
}
std::string GetBonusesText(const PTD_FeaturedGameModes::Record& i_Featured) {
    return i_Featured ? BonusesUtility::GetText(i_Featured->bonusId) : "";
}
bool IsGameModeSelectionAvailable() {
    const int won = ApplicationContext::userMain()->statistics().TotalWonMatches();
    // There must be something to choose from, and no training battle that lays down the mode.
    return GetAvailableGameModes().size() > 1 && !GamePlayFab::Get<PTD_TrainingBattles>()->GetEntryByBattles(won);
}

// The player's own choice goes first, then the promotion, then the default. The own choice is not
// checked for being available here; UpdateSelectedGameMode does that.
std::string GetSelectedGameModeId() {
    if (const std::string own = ApplicationContext::userMain()->gameModeLocal().gameModeId(); !own.empty()) return own;
    const auto featured = GetActiveFeaturedGameMode();
    return featured && IsGameModeAvailable(featured->gameModeId) ? featured->gameModeId : GetDefaultGameModeId();
}
// Tries in turn the default featured mode, if the tier is high enough for both the feature and the
// mode, then the first available mode, then the default for this version of the application. Empty
// if none is found.
std::string GetDefaultGameModeId() {
    const int tier = HighestUnlockedTier();
    const auto* featured = GamePlayFab::Get<PTD_FeaturedGameModesConfig>();
    if (tier >= featured->minTier && CheckGameModeMinTier(featured->defaultFeaturedMode, tier))
        return featured->defaultFeaturedMode;
    const auto available = GetAvailableGameModes();
    if (!available.empty()) return available.front()->id;
    const auto best = GamePlayFab::Get<PTD_GameModesConfig>()->GetBestEntryByApplicationVersion(RunningAppVersion());
    return best ? best->defaultGameModeId : "";
}
// Brings the stored selection up to date with the promotions. followedPromotion remembers the last
// one taken note of: if it is A and the selection is A, a new promotion C moves the selection to
// C. If the player has changed to B in the meantime, B stays.
void UpdateSelectedGameMode() {
    GameModeLocal& own = ApplicationContext::userMain()->gameModeLocal();
    const auto featured = GetActiveFeaturedGameMode();
    const std::string promoted = featured && IsGameModeAvailable(featured->gameModeId) ? featured->gameModeId : "";
    const std::string followed = own.followedPromotion;
    const bool bFollows = followed.empty() || own.gameModeId() == followed; // else he has chosen something else
    std::string selected = own.gameModeId();
    // When a followed promotion ends, promoted is empty and so is the selection, and the default
    // steps in below.
    if (promoted != followed && bFollows) selected = promoted;
    // If the promotion is over but the player has chosen another mode, the old name is kept. Were
    // it cleared, he would count as following again, and the next promotion would replace his
    // choice.
    if (!promoted.empty() || bFollows) own.followedPromotion = promoted;
    if (selected.empty() || !IsGameModeAvailable(selected)) selected = GetDefaultGameModeId();
    // Stores only a real change.
    if (selected != own.gameModeId()) own.UpdateSelectedGameMode(selected);
}

// --- what they are called ---

std::string GetGameModeName(const std::string& i_GameModeId) {
    // An empty id gives an empty text, for there is no key to look up.
    return i_GameModeId.empty() ? "" : QLocalization::Get("gamemodes_" + i_GameModeId + "_name");
}
std::string GetLoadingTitle(const std::string& i_GameModeId) {
    return i_GameModeId.empty() ? "" : QLocalization::Get("gamemodes_" + i_GameModeId + "_loading_title");
}
std::string GetGameModeDescription(const std::string& i_GameModeId) {
    return QLocalization::Get("gamemodes_" + i_GameModeId + "_description");
}
std::string GetGameModeDifficultyString(int i_Difficulty) {
    return QLocalization::Get("difficulty_" + std::to_string(i_Difficulty));
}

} // namespace GameModesUtility
} // namespace game
