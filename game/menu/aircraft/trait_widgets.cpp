/*
 * Shows traits in four forms: a card on the traits line, the value ranges of the three medals, a
 * small button, and a preview bar with pins. The first three take their medal from BadgeOf, so the
 * same trait looks alike in each. They are filled from outside by Init, Setup or Set and keep
 * little more than what a click has to report. The preview gets ready-made data instead and builds
 * its pins from a pattern object on every Set.
 */
#include "game/menu/aircraft/trait_widgets.h"

#include "engine/objects/fields.h"
#include "engine/text/player_culture.h"
#include "framework/runtime/localization.h"
#include "game/common/measures.h"
#include "game/menu/aircraft/drawables.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/widgets/suggestion_mark.h"

#include <algorithm>

namespace game {

using namespace AircraftTraitsUtility;

using UnlockedTrait = PUD_AircraftTraits::UnlockedTrait;

// Without an unlocked entry the badge is "locked", whatever the trait. An unlocked trait that the
// table doesn't know still gets bronze, so that it doesn't look locked.
static const char* BadgeOf(const PTD_AircraftTrait* i_Trait, const UnlockedTrait* i_Unlocked) {
    if (!i_Unlocked) return "locked";
    return NameOfMedal(i_Trait ? GetTraitTier(*i_Trait, i_Unlocked->absoluteValue) : AircraftTraitTier::Bronze);
}
static std::string RangeText(float i_Least, float i_Most) {
    const std::string least = DisplayValue(i_Least), most = DisplayValue(i_Most);
    // The texts are compared, not the numbers, so two ends that read the same show as one value
    // and not as a range from it to itself.
    return least == most ? least : least + " - " + most;
}

void UIElement_Aircraft_Trait::Visit(Fields& v) {
    v("name", m_Name);
    v("amount", m_Amount);
    v("step", m_Step);
    v("icon", m_Icon);
    v("button", m_Button);
    v("switch", m_Switch);
}
void UIElement_Aircraft_Trait::OnEnabled() {
    // The index is read at the click, so a card that was given another trait by Init reports its
    // new place without subscribing again.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSelectedEvent.Raise(int(m_Index)); });
}
void UIElement_Aircraft_Trait::Init(const std::string& i_AircraftId, const PTD_AircraftTraitsLine::Keypoint& i_Keypoint,
                                    int i_Index, State i_State) {
    // Indexed by the state's number, so the order must follow AircraftTraitState. The first two
    // states share one look.
    static constexpr const char* c_Layouts[] = {"locked", "locked", "readyToUnlock", "unlocked", "maximized"};
    m_Index = i_Index;
    const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(i_Keypoint.traitId);
    const UnlockedTrait* unlocked = GetUnlockedTrait(i_AircraftId, i_Keypoint.traitId);
    Bind(m_Switch, "layout", c_Layouts[int(i_State)]);
    // The badge comes from the unlocked entry and not from i_State, so layout and medal are chosen
    // independently.
    Bind(m_Switch, "badge", BadgeOf(trait.get(), unlocked));
    if (m_Icon && trait) m_Icon->SetShape("icon " + trait->assetKey);
    // An unknown trait clears the name, as a reused card would otherwise keep the one before.
    Bind(m_Name, trait ? QLocalization::Get(trait->nameKey) : "");
    Bind(m_Amount, unlocked ? DisplayValue(unlocked->absoluteValue) : "");
    Bind(m_Step, DisplayValue(i_Keypoint.percentage));
}

void UIElement_Aircraft_TraitProgressBar::Visit(Fields& v) {
    v("bronze", m_Bronze);
    v("silver", m_Silver);
    v("gold", m_Gold);
    v("switch", m_Switch);
}
void UIElement_Aircraft_TraitProgressBar::Setup(const PTD_AircraftTrait& i_Trait, const UnlockedTrait* i_Unlocked) {
    const Ranges ranges = GetTraitTiersValuesRange(i_Trait);
    Bind(m_Bronze, RangeText(ranges.bronze.first, ranges.bronze.second));
    Bind(m_Silver, RangeText(ranges.silver.first, ranges.silver.second));
    Bind(m_Gold, RangeText(ranges.gold.first, ranges.gold.second));
    Bind(m_Switch, "default", BadgeOf(&i_Trait, i_Unlocked));
}

void UIElement_Aircraft_TraitButton::Visit(Fields& v) {
    v("button", m_Button);
    v("icon", m_Icon);
    v("amount", m_Amount);
    v("switch", m_Switch);
    v("tip", m_Tip);
}
void UIElement_Aircraft_TraitButton::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnSelectedEvent.Raise(std::string(m_TraitId)); });
}
void UIElement_Aircraft_TraitButton::Set(const std::string& i_AircraftId, int i_Index) {
    const UIElement_Drawable::Data trait = Drawables::OfTrait(i_AircraftId, i_Index);
    m_TraitId = trait.id;
    if (m_Icon) m_Icon->SetShape("icon " + trait.icon);
    // Here the value is in percent, while DisplayValue takes a fraction: 12 becomes 0.12.
    Bind(m_Amount, DisplayValue(trait.held / 100));
    const auto known = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(m_TraitId);
    Bind(m_Switch, "default", BadgeOf(known.get(), GetUnlockedTrait(i_AircraftId, m_TraitId)));
    if (m_Tip) m_Tip->SetText(trait.name + "\n" + trait.about);
}

void UIElement_Aircraft_TraitsPreview::Visit(Fields& v) {
    v("button", m_Button);
    v("percentage", m_Percentage);
    v("bar", m_Bar);
    v("switch", m_Switch);
    v("notification", m_Notification);
    v("pin", m_Pin);
}
void UIElement_Aircraft_TraitsPreview::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSelectedEvent.Raise(); });
}
// Turns the traits into pins along the bar. With traits at 0.1 (unlocked), 0.5 (locked) and 0.75,
// and 0.6 reached, there are five pins: a placeholder at 0, "available_unlocked",
// "available_locked", "not_available" and a placeholder at 1; one trait is ready. The traits must
// come sorted by percentage, since only the first and the last are checked for the ends.
void UIElement_Aircraft_TraitsPreview::Set(const Data& i_Data) {
    const float current = std::clamp(i_Data.currentPercentage, 0.f, 1.f);
    Bind(m_Percentage, UnitConversionUtils::WithPercentSign(int(current * 100)));
    Bind(m_Switch, "default", i_Data.bMaxed ? "maxed" : "default");

    // The bar begins at 0 and ends at 1, also when no trait stands there. Its steps are equally long, whatever they take.
    struct Pin {
        float percentage;
        const char* state;
    };
    std::vector<Pin> pins;
    int ready = 0;
    if (i_Data.traits.empty() || i_Data.traits.front().percentage > 0) pins.push_back({0, "placeholder"});
    for (const Data::Trait& trait : i_Data.traits) {
        const bool bAvailable = trait.percentage <= current;
        // Counts the traits whose percentage is reached but which are not yet unlocked.
        ready += bAvailable && !trait.bUnlocked;
        pins.push_back({trait.percentage, !bAvailable       ? "not_available"
                                          : trait.bUnlocked ? "available_unlocked"
                                                            : "available_locked"});
    }
    // There is at least one pin here: an empty list got its placeholder at 0 above. After this
    // line there are at least two, which the division by pins.size() - 1 below relies on.
    if (pins.back().percentage < 1) pins.push_back({1, "placeholder"});
    if (m_Notification) m_Notification->SetCounters(ready, 0);
    // Who has learned it once finds the way by the number alone.
    SuggestionMark::Mean(object(), ready > 0 && GamePlayFab::Get<PUD_AircraftsTraits>()->count() == 0);

    if (m_Bar) {
        UINonLinearProgressBarData steps;
        for (const Pin& pin : pins) steps.AddKeyValue(pin.percentage);
        m_Bar->SetData(steps);
        m_Bar->Set(current);
    }
    // Old pins go before new ones are made, as their number and states may differ. The pattern is
    // not in m_Pins and survives.
    for (const Ref<SceneObject>& pin : m_Pins)
        if (pin) Destroy(pin.get());
    m_Pins.clear();
    if (!m_Pin) return;
    for (size_t i = 0; i < pins.size(); ++i) {
        SceneObject* pin =
            Instantiate(*m_Pin, m_Pin->transform().parent() ? &m_Pin->transform().parent()->object() : nullptr);
        if (auto* frame = pin->GetComponent<Frame>())
            frame->leftAnchor = {{float(i) / float(pins.size() - 1), -frame->width() / 2, true}, {}, {}};
        // The pattern is switched off at the end of the first Set, so later copies may start
        // inactive.
        pin->SetActive(true);
        if (auto* look = pin->GetComponent<UISwitchController>()) Bind(look, "default", pins[i].state);
        m_Pins.push_back(pin);
    }
    m_Pin->SetActive(false);
}

} // namespace game

template struct engine::Class<game::UIElement_Aircraft_Trait>;
template struct engine::Class<game::UIElement_Aircraft_TraitProgressBar>;
template struct engine::Class<game::UIElement_Aircraft_TraitButton>;
template struct engine::Class<game::UIElement_Aircraft_TraitsPreview>;
