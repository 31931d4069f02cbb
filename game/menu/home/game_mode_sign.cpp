/*
 * Shows a game mode by switching to the layer of its family and setting the thumb and icon its
 * entry names. The names last set are remembered, so repeated calls for the same mode leave the
 * pictures alone.
 */
#include "game/menu/home/game_mode_sign.h"

#include "engine/objects/fields.h"
#include "game/common/asset_refs.h"
#include "game/meta/match/game_modes_utility.h"

namespace game {

void UIElement_GameModeSign::Visit(Fields& v) {
    v("kind", m_Kind);
    v("thumb", m_Thumb);
    v("icon", m_Icon);
}
// The first family that matches wins, and an id that fits none of them falls to "dogfight".
static const char* KindOf(const std::string& i_Id) {
    return GameModesUtility::IsKoth(i_Id)           ? "koth"
           : GameModesUtility::IsKothAce(i_Id)      ? "ace"
           : GameModesUtility::IsAnnihilation(i_Id) ? "annihilation"
           : GameModesUtility::IsTotalDefense(i_Id) ? "defense"
                                                    : "dogfight";
}
// Signs are drawn anew every second; a picture that is there stays.
static void Put(const Ref<UIElement_DynamicSprite>& i_Picture, std::string& io_Shown, const std::string& i_Asset,
                AssetRef (*i_RefOf)(const std::string&, const std::string&)) {
    // The exchange notes the new name while comparing the old one. Without a picture it is not
    // reached, so nothing is noted as shown that was not set.
    if (!i_Picture || std::exchange(io_Shown, i_Asset) == i_Asset) return;
    // An empty name, also that of a mode without an entry, clears the picture left by the mode
    // before.
    i_Asset.empty() ? i_Picture->Set(std::string()) : i_Picture->Set(i_RefOf(i_Asset, ""));
}
void UIElement_GameModeSign::Show(const std::string& i_GameModeId) {
    const auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
    Bind(m_Kind, "default", KindOf(i_GameModeId));
    Put(m_Thumb, m_ShownThumb, mode ? mode->thumb : "", &AssetRefUtility::GetGameModeThumbRef);
    Put(m_Icon, m_ShownIcon, mode ? mode->icon : "", &AssetRefUtility::GetGameModeIconRef);
}

} // namespace game

template struct engine::Class<game::UIElement_GameModeSign>;
