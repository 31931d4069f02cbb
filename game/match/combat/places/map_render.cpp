/*
 * Changes the sky of a map to that of another time of day, and slows what touches the sea.
 * ApplyCondition goes from map id to asset name, from there with the condition to a template, and
 * lets the settings on the map swap it in. The sea works apart from this, out of its trigger
 * callbacks.
 */
#include "game/match/combat/places/map_render.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/time/clock.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/places/map_references.h"
#include "game/titledata/match/maps.h"

namespace game {

void MapRenderSettings::Visit(Fields& v) {
    v("sky", m_Sky);
}
void MapRenderSettings::ApplyMapRenderSettings() {
    // Until a template is cached, the sky that came with the map stays.
    if (!m_Asset) return;
    Destroy(m_Sky);
    // Kept in m_Sky so that the next change destroys this one in turn.
    m_Sky = Instantiate(m_Asset, &object());
}

std::string MapRenderUtility::GetMapNameById(const std::string& i_MapId) {
    const auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById(i_MapId);
    return map ? map->assetName : "";
}
Ref<Template> MapRenderUtility::FindMapRenderAsset(const std::string& i_MapName, const std::string& i_Condition) {
    if (i_MapName.empty() || i_Condition.empty()) return nullptr;
    return AssetUtility::GetAsset<Template>(AssetRefUtility::GetMapRenderAssetRef(i_MapName, i_Condition));
}
bool MapRenderUtility::ApplyCondition(const std::string& i_MapId, const std::string& i_Condition) {
    MapRenderSettings* settings = MapReferences::mapRenderSettingsMain();
    const Ref<Template> asset = FindMapRenderAsset(GetMapNameById(i_MapId), i_Condition);
    // Both are checked before anything changes, so false means that the old sky still stands.
    if (!settings || !asset) return false;
    settings->CacheMapRenderAsset(asset);
    settings->ApplyMapRenderSettings();
    return true;
}

void SeaCollision::Visit(Fields& v) {
    v("slows", m_LayerMask, LayerNames{});
    v("drag", m_Drag);
    v("angularDrag", m_AngularDrag);
}
void SeaCollision::ApplyDragTo(const Collider& i_Collider) const {
    Body* body = i_Collider.body();
    // The shift binds before the &, so this tests the bit of the collider's layer; the default
    // mask of 0 slows nothing.
    if (!body || !(m_LayerMask & 1u << i_Collider.object().layer())) return;
    // With a drag of 10 and a step of 0.02, 0.8 of the velocity is left after each call. The clamp
    // keeps a large drag from turning the body around.
    body->SetVelocity(body->velocity() * Clamp01(1 - m_Drag * Clock::fixedDeltaTime));
    body->SetAngularVelocity(body->angularVelocity() * Clamp01(1 - m_AngularDrag * Clock::fixedDeltaTime));
}

} // namespace game

template struct engine::Class<game::MapRenderSettings>;
template struct engine::Class<game::SeaCollision>;
