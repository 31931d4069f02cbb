/*
 * Shows the state of the aircraft's guns and turns the fire key or the fire button into a wish to
 * shoot. The wish goes one way: UIElement_Guns::Tick writes it into the rawActions of the Guns it
 * was given, and the guns decide what comes of it. Magazine, heat and timers come back the other
 * way, read from each Gun whenever UpdateHUD runs. SetGuns has to come first, since it assigns the
 * guns to the slots and hides the spare ones. The precision marker and the camera button hold no
 * guns and work on their own.
 */
#include "game/match/hud/gun_widgets.h"

#include "engine/objects/fields.h"
#include "engine/text/player_culture.h"
#include "engine/text/text.h"
#include "framework/ui/widgets/localized_label.h"
#include "game/common/game_input.h"
#include "game/titledata/hangar/equipment.h"

#include <algorithm>

namespace game {

using Action = GameInput::Action;

// --- one gun ---

void UIElement_Gun::Visit(Fields& v) {
    v("in", m_SlotIn);
    v("out", m_SlotOut);
    v("outRange", m_SlotOutFillRange);
    v("heat", m_SlotOutFillGradient);
    v("waiting", m_OneLabelLayout);
    v("ready", m_TwoLabelsLayout);
    v("caliber", m_CaliberLabel);
    v("magazine", m_MagazineLabel);
    v("timer", m_TimerLabel);
    v("color", m_DefaultSlotInColor);
    v("colorRecharging", m_RechargingSlotInColor);
    v("colorCooldown", m_CooldownSlotInColor);
}
// A calibre of "7.7" reads "7,7" where the player's culture has a decimal comma. A gun without
// this data gives an empty text.
static std::string CaliberOf(const Gun& i_Gun) {
    std::string text = i_Gun.tdExtGun() ? i_Gun.tdExtGun()->caliberStr() : std::string();
    if (const size_t point = text.find('.'); point != text.npos)
        text.replace(point, 1, PlayerCulture::Current().decimalSign());
    return text;
}
float HeatOf(const Gun& i_Gun) {
    if (!i_Gun.bIsInCooldown()) return Clamp01(i_Gun.overheat());
    // With a cooldown of 8 s and 2 s left the result is 0.25, so the slot drains while the gun
    // rests. A length of 0, or no match data, gives 0 and avoids the division.
    const float whole = i_Gun.tdGunMatch() ? i_Gun.tdGunMatch()->cooldown : 0;
    return whole > 0 ? Clamp01(i_Gun.cooldownTimer() / whole) : 0;
}
bool AreAllHot(const Guns& i_Guns) {
    // The check for an empty list is needed because all_of is true for no elements. A mount
    // without a gun makes the answer false.
    return !i_Guns.machineGuns().empty() && std::ranges::all_of(i_Guns.machineGuns(), [](const auto& i_Mounted) {
        return i_Mounted.gun && i_Mounted.gun->bIsInCooldown();
    });
}
void UIElement_Gun::RefreshData() {
    const Gun* gun = m_ReferenceGun.get();
    // The widgets keep their last values here, which is not seen, as SetGuns has hidden the slot
    // of such a gun.
    if (!gun || !gun->tdGunMatch() || !gun->tdExtGun()) return;
    // A gun may cool down and recharge at once; the cooldown then decides both the colour and the
    // timer.
    bool bCooldown = gun->bIsInCooldown(), bWaits = bCooldown || gun->bIsMagazineRecharging();
    const float full = HeatOf(*gun);
    if (m_SlotOut) {
        // The range lets the picture use a part of the sprite: from 0.2 to 0.6, a heat of 0.5
        // fills 0.4 of it.
        m_SlotOut->SetFillAmount(Lerp(m_SlotOutFillRange.x, m_SlotOutFillRange.y, full));
        // Without a gradient the sprite keeps its own colour; with one it still keeps its own
        // alpha.
        if (!m_SlotOutFillGradient.keys.empty())
            m_SlotOut->SetColor(m_SlotOutFillGradient.Evaluate(full).WithAlpha(m_SlotOut->color().a));
    }
    Bind(m_SlotIn, bCooldown ? m_CooldownSlotInColor : bWaits ? m_RechargingSlotInColor : m_DefaultSlotInColor);
    BindActive(m_OneLabelLayout, bWaits);
    BindActive(m_TwoLabelsLayout, !bWaits);
    // The seconds are cut, not rounded: 2.9 reads "2 s", and the last second reads "0 s".
    Bind(m_TimerLabel, std::to_string(int(bCooldown ? gun->cooldownTimer() : gun->magazineRechargeTimer())) + " s");
    Bind(m_CaliberLabel, (gun->numBarrels() > 1 ? std::to_string(gun->numBarrels()) + " × " : "") + CaliberOf(*gun));
    Bind(m_MagazineLabel, std::to_string(gun->magazine()));
}

// --- the trigger ---

void UIElement_Guns::Visit(Fields& v) {
    v("content", m_Content);
    v("fire", m_FireAllButton);
    v("slots", m_GunSlots);
    v("jammed", m_GunJammed);
    v("output", m_MixerGroup);
}
void UIElement_Guns::OnCreated() {
    m_AudioSource = object().AddComponent<AudioSource>();
    m_AudioSource->bPlayOnAwake = false;
    m_AudioSource->output = m_MixerGroup;
    // The content may start switched off; m_bVisible has to agree with it, or Tick would fire from
    // hidden controls.
    m_bVisible = !m_Content || m_Content->activeSelf();
    // Hides all slots until real guns are given.
    SetGuns(nullptr);
}
// Paired with OnDisabled, so that a disabled widget hears no press and one enabled again is not
// subscribed twice.
void UIElement_Guns::OnEnabled() {
    if (m_FireAllButton)
        PointerListener::Get(m_FireAllButton->object())->onPress().Subscribe(this, &UIElement_Guns::OnFirePressed);
}
void UIElement_Guns::OnDisabled() {
    if (m_FireAllButton)
        PointerListener::Get(m_FireAllButton->object())->onPress().Unsubscribe(this, &UIElement_Guns::OnFirePressed);
}
void UIElement_Guns::SetGuns(Guns* i_Guns) {
    m_Guns = i_Guns;
    // The number of slots is fixed by the layout. Guns beyond it are not shown, but they still
    // fire and still count in TellWhenJammed.
    for (size_t i = 0; i < m_GunSlots.size(); ++i) {
        Gun* gun = i_Guns && i < i_Guns->machineGuns().size() ? i_Guns->machineGuns()[i].gun.get() : nullptr;
        // RefreshData could not fill a slot without both records, so such a gun is treated as
        // none.
        if (gun && (!gun->tdGunMatch() || !gun->tdExtGun())) gun = nullptr;
        BindActive(m_GunSlots[i], gun != nullptr);
        if (m_GunSlots[i]) m_GunSlots[i]->SetReferenceMachineGun(gun);
    }
}
void UIElement_Guns::SetVisible(bool i_bVisible) {
    // Tick writes nothing while hidden, so a wish to fire made before would stay in the raw
    // actions if it were not cleared here.
    if (m_bVisible && !i_bVisible) ClearActions();
    BindActive(m_Content, m_bVisible = i_bVisible);
}
void UIElement_Guns::ClearActions() {
    if (m_Guns) m_Guns->rawActions().ClearMachineGuns();
}
void UIElement_Guns::UpdateHUD() {
    for (auto& slot : m_GunSlots)
        if (slot && slot->object().activeSelf()) slot->RefreshData();
}
void UIElement_Guns::Tick() {
    if (!m_Guns || !m_bVisible) return;
    // Asked on the press and not while the key is held, so the sound comes once; the button does
    // the same through OnFirePressed.
    if (GameInput::GetButtonDown(Action::MachineGunFire)) TellWhenJammed();
    // Written at each tick, also when false: this is what stops the guns after the release.
    m_Guns->rawActions().SetMachineGunsFire(GetFireAllRequested());
}
bool UIElement_Guns::GetFireAllRequested() const {
    return GameInput::GetButton(Action::MachineGunFire) ||
           (m_FireAllButton && m_FireAllButton->look() == PushButton::Look::Pressed);
}
void UIElement_Guns::OnFirePressed(SceneObject&, bool i_bPressed) {
    if (i_bPressed) TellWhenJammed();
}
void UIElement_Guns::TellWhenJammed() {
    if (!m_Guns) return;
    // One gun that can fire keeps it silent. With no guns at all the loop finds none, and the
    // sound is played.
    for (const auto& mounted : m_Guns->machineGuns())
        if (mounted.gun && !mounted.gun->bIsInCooldown() && !mounted.gun->bIsMagazineRecharging()) return;
    if (m_AudioSource && m_GunJammed) m_AudioSource->PlayOneShot(m_GunJammed);
}

// --- turrets ---

void UIElement_TurretSlot::Visit(Fields& v) {
    v("id", m_Id);
    v("caliber", m_Caliber);
    v("bullets", m_Bullets);
    v("background", m_Background);
}
void UIElement_TurretSlot::Show(const Gun* i_Turret, const Color& i_Color) {
    object().SetActive(i_Turret != nullptr);
    if (!i_Turret) return;
    Bind(m_Id, i_Turret->socket() ? UILocalizationUtils::GetLocalizedGunSocketNameShort(i_Turret->socket()->id())
                                  : std::string());
    Bind(m_Caliber, CaliberOf(*i_Turret));
    Bind(m_Bullets, std::to_string(i_Turret->totalMagazine()));
    Bind(m_Background, i_Color);
}
void UIElement_Turrets::Visit(Fields& v) {
    v("content", m_Content);
    v("table", m_TurretsTable);
    v("rows", m_Turrets);
    v("color", m_ColorDefault);
    v("colorFiring", m_ColorFiring);
    v("colorRecharging", m_ColorRecharging);
    v("colorCooldown", m_ColorCooldown);
}
void UIElement_Turrets::ClearActions() {
    if (m_Guns) m_Guns->rawActions().ClearTurrets();
}
void UIElement_Turrets::UpdateHUD() {
    int shown = 0;
    for (size_t i = 0; i < m_Turrets.size(); ++i) {
        const Gun* turret = m_Guns && i < m_Guns->turrets().size() ? m_Guns->turrets()[i].gun.get() : nullptr;
        // The first state that holds gives the colour, so a cooldown hides a recharge, and either
        // hides firing.
        Color color = !turret                           ? Color()
                      : turret->bIsInCooldown()         ? m_ColorCooldown
                      : turret->bIsMagazineRecharging() ? m_ColorRecharging
                      : turret->bFiring()               ? m_ColorFiring
                                                        : m_ColorDefault;
        // Rows beyond the last turret get null and hide themselves.
        if (m_Turrets[i]) m_Turrets[i]->Show(turret, color);
        shown += turret != nullptr;
    }
    // The table is laid out again when the count changes. As m_Shown starts at -1, the first
    // update does it even with no turrets.
    if (std::exchange(m_Shown, shown) != shown && m_TurretsTable) m_TurretsTable->Reposition();
}

// --- how many would hit ---

void UIElement_GunsPrecision::Visit(Fields& v) {
    v("root", m_Root);
    v("scaled", m_ScaleTransform);
    v("scale", m_ScaleRange);
    v("colored", m_ColoredWidgets);
    v("colorRange", m_PrecisionColorRange);
    v("colorMin", m_MinPrecisionColor);
    v("colorMax", m_MaxPrecisionColor);
}
void UIElement_GunsPrecision::SetCurrentPrecision(float i_Precision) {
    m_CurrentPrecision = Clamp01(i_Precision);
    // Tells how far the precision has come between two bounds. With a minimum of 0.2, a precision
    // of 0.6 is halfway, which in the scale range 1 to 0.1 gives 0.55. Equal bounds give 0 instead
    // of a division by zero.
    auto part = [&](float i_From, float i_To) {
        return i_To != i_From ? Clamp01((m_CurrentPrecision - i_From) / (i_To - i_From)) : 0;
    };
    if (m_ScaleTransform)
        m_ScaleTransform->SetLocalScale(Vector3::One() * Lerp(m_ScaleRange.x, m_ScaleRange.y, part(m_MinPrecision, 1)));
    // The colour has a range of its own and does not depend on m_MinPrecision. A new minimum shows
    // at the next call of this method.
    Bind(m_ColoredWidgets,
         Lerp(m_MinPrecisionColor, m_MaxPrecisionColor, part(m_PrecisionColorRange.x, m_PrecisionColorRange.y)));
}

// --- the closer camera ---

void UIElement_CameraZoom::Visit(Fields& v) {
    v("content", m_Content);
    v("focusIn", m_FocusIn);
    v("focusOut", m_FocusOut);
    v("button", m_ButtonHandle);
}
void UIElement_CameraZoom::OnEnabled() {
    if (m_ButtonHandle) m_ButtonHandle->onClickEvent().Subscribe(this, &UIElement_CameraZoom::OnClick);
}
void UIElement_CameraZoom::OnDisabled() {
    if (m_ButtonHandle) m_ButtonHandle->onClickEvent().Unsubscribe(this, &UIElement_CameraZoom::OnClick);
}
void UIElement_CameraZoom::OnUpdate() {
    // The key does what a click does. Both just raise the event; the picture changes when
    // SetFocusIn is called.
    if (m_bContentActive && GameInput::GetButtonDown(Action::CameraSwitch)) OnClick();
}

} // namespace game

// These stand outside namespace game, because C++ allows an explicit instantiation only in a
// namespace that encloses the template.
template struct engine::Class<game::UIElement_Gun>;
template struct engine::Class<game::UIElement_Guns>;
template struct engine::Class<game::UIElement_TurretSlot>;
template struct engine::Class<game::UIElement_Turrets>;
template struct engine::Class<game::UIElement_CameraZoom>;
template struct engine::Class<game::UIElement_GunsPrecision>;
