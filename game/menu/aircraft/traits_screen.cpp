/*
 * Lays the traits of one aircraft along a bar of its upgrades and shows the chosen one in a panel.
 * SetAircraftId picks the aircraft and the first choice, and Refresh draws everything from the
 * current data: PlaceTraits sets bar, thumb and cards, then medals and panel follow the choice.
 * OnUpdate calls Refresh again when the data version or the width of the area has changed, but
 * waits while the wheel turns. Unlock and draw requests from the panel leave as events with the
 * place of the chosen trait.
 */
#include "game/menu/aircraft/traits_screen.h"

#include "engine/objects/fields.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/aircraft/drawables.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/explanation.h"
#include "game/player/application_context.h"

namespace game {

void UIContent_Aircraft_TraitsLine::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("area", m_Area);
    v("bar", m_Bar);
    v("barState", m_BarState);
    v("thumb", m_Thumb);
    v("percentage", m_Percentage);
    v("trait", m_Pattern);
    v("medals", m_Medals);
    v("panel", m_Panel);
}
void UIContent_Aircraft_TraitsLine::SetAircraftId(const std::string& i_AircraftId, const std::string& i_TraitId) {
    m_AircraftId = i_AircraftId;
    m_Chosen = 0;
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(m_AircraftId);
    // Runs from the end to the start, so of several matches the one earliest in the line is kept.
    // Without a trait id that is the first one ready to unlock; if nothing matches, or there is no
    // line, the choice stays 0.
    for (int i = line ? int(line->keypoints.size()) - 1 : -1; i >= 0; --i) {
        const std::string& id = line->keypoints[size_t(i)].traitId;
        const AircraftTraitState state = AircraftTraitsUtility::GetTraitState(m_AircraftId, id);
        if (i_TraitId.empty() ? state == AircraftTraitState::ReadyToUnlock : id == i_TraitId) m_Chosen = i;
    }
    // Forgets the version seen, so that OnUpdate notices a difference and redraws for the new
    // aircraft even if the screen is already visible.
    m_SeenVersion = 0;
}
void UIContent_Aircraft_TraitsLine::Choose(int i_Index) {
    m_Chosen = i_Index;
    Refresh();
}
void UIContent_Aircraft_TraitsLine::ShowDraw(int i_Index, const std::vector<float>& i_Values, const Price& i_Kept) {
    // The player may have chosen another trait before the result came; the panel then shows
    // something else, so what was kept is only told.
    if (!m_Panel || i_Index != m_Chosen) return UIElement_Drawable::TellWhatWasKept(i_Kept); // no wheel turns for it
    m_Panel->ShowDraw(i_Values, i_Kept);
    // Who draws on while the wheel turns begins with that.
    m_Panel->SetData(Drawables::OfTrait(m_AircraftId, i_Index));
}

void UIContent_Aircraft_TraitsLine::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    SetTitle(QLocalization::Format("traits_title", AircraftTexts::ShortName(m_AircraftId)));
    if (auto* explanation = GetComponent<UIContentDecorator_Explanation>())
        explanation->SetKnown(AircraftTraitsUtility::GetLearned(m_AircraftId) > 0);
    Refresh();
}
void UIContent_Aircraft_TraitsLine::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Panel, &UIElement_Drawable::onUnlockEvent,
                    [this](UIElement_Drawable&) { m_OnUnlockEvent.Raise(int(m_Chosen)); });
    m_WhileShown.To(m_Panel, &UIElement_Drawable::onDrawEvent,
                    [this](UIElement_Drawable&, const UIElement_Drawable::Offer& i_Offer) {
                        m_OnDrawEvent.Raise(int(m_Chosen), i_Offer);
                    });
}
void UIContent_Aircraft_TraitsLine::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() != TargetState::Visible) return;
    // A refresh would replace the panel's data in the middle of a turn. The seen version stays old
    // meanwhile, so the change is picked up once the wheel stands.
    if (m_Panel && m_Panel->IsTurning()) return;
    if (m_SeenVersion != DataVersion::Now() || (m_Area && m_Area->width() != m_SeenWidth)) Refresh();
}

void UIContent_Aircraft_TraitsLine::Refresh() {
    m_SeenVersion = DataVersion::Now();
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(m_AircraftId);
    if (!line || line->keypoints.empty()) return;
    // Choose stores any index, and the line of another aircraft may be shorter, so the choice is
    // brought into range before it is used: 7 in a line of 5 becomes 4.
    m_Chosen = std::clamp(m_Chosen, 0, int(line->keypoints.size()) - 1);
    PlaceTraits(*line);
    const std::string& chosen = line->keypoints[size_t(m_Chosen)].traitId;
    const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(chosen);
    if (m_Medals && trait) m_Medals->Setup(*trait, AircraftTraitsUtility::GetUnlockedTrait(m_AircraftId, chosen));
    if (m_Panel) m_Panel->SetData(Drawables::OfTrait(m_AircraftId, m_Chosen));
}
void UIContent_Aircraft_TraitsLine::PlaceTraits(const PTD_AircraftTraitsLine& i_Line) {
    const auto count = int(i_Line.keypoints.size());
    const bool bOwned = ApplicationContext::userMain()->IsOwnedAircraft(m_AircraftId);
    // An aircraft that isn't owned stands at 0 and its upgrades aren't asked for.
    const float done = bOwned ? UpgradesUtility::GetUpgradePercentage(m_AircraftId) : 0;
    UINonLinearProgressBarData marks; // equally far apart, whatever they ask for
    marks.AddKeyValue(0);
    for (const auto& keypoint : i_Line.keypoints) marks.AddKeyValue(keypoint.percentage);
    // The bar needs an end at 1, which is added only if the last trait doesn't stand there
    // already.
    if (i_Line.keypoints.back().percentage < 1) marks.AddKeyValue(1);
    if (m_Bar) {
        m_Bar->SetData(marks);
        m_Bar->Set(done);
    }
    UIBinder::Bind(m_BarState, "default", done >= 1 ? "maxed" : "default");
    // Cut down to whole percents: 0.567 becomes 0.56, so the text never claims more than is done.
    UIBinder::Bind(m_Percentage, AircraftTraitsUtility::DisplayValue(std::floor(done * 100) / 100));
    if (!m_Pattern || !m_Area) return;
    m_SeenWidth = m_Area->width();
    // Turns a percentage into x, counted from the middle of the area. With traits at 0.1 and 0.5
    // the marks are 0, 0.1, 0.5 and 1, so 0.1 lies at a third of the bar; in a width of 900 that
    // is (1/3 - 0.5) * 900 = -150. Thumb and cards both use it and so agree with the bar.
    auto at = [&](float i_Percentage) {
        return (UINonLinearProgressBarUtility::FromValueToProgressBar(marks, i_Percentage) - 0.5f) * float(m_SeenWidth);
    };
    if (m_Thumb) m_Thumb->transform().SetLocalPosition({at(done), 0, 0});
    UIBinder::BindActive(m_Pattern, false);
    // Cards are made when there are too few and then kept for reuse. Each is subscribed once,
    // here; doing it on every refresh would call Choose several times for one click.
    while (int(m_Traits.size()) < count) {
        auto* made =
            CopyBelow(m_Pattern->object(), m_Pattern->transform().parent())->GetComponent<UIElement_Aircraft_Trait>();
        m_Traits.emplace_back(made);
        made->onSelectedEvent().Subscribe(this, [this](int i_Index) { Choose(i_Index); });
    }
    constexpr float c_Card = 256; // with its gap
    // With count traits and an end at 1 there are count + 1 steps. Five traits in a width of 900
    // leave 150 each, so cards shrink to 150 / 256, about 0.59; with enough room they keep their
    // full size.
    const float pitch = float(m_SeenWidth) / float(count + 1);
    for (int i = 0; i < int(m_Traits.size()); ++i) {
        // Cards left over from a longer line are hidden, not destroyed, and must not reach the
        // keypoints below, where their index would be out of range.
        UIBinder::BindActive(m_Traits[size_t(i)], i < count);
        if (i >= count) continue;
        const auto& keypoint = i_Line.keypoints[size_t(i)];
        m_Traits[size_t(i)]->Init(m_AircraftId, keypoint, i,
                                  AircraftTraitsUtility::GetTraitState(m_AircraftId, keypoint.traitId));
        m_Traits[size_t(i)]->SetChosen(i == m_Chosen);
        m_Traits[size_t(i)]->transform().SetLocalPosition({at(keypoint.percentage), 0, 0});
        m_Traits[size_t(i)]->transform().SetLocalScale(Vector3::One() * std::min(1.f, pitch / c_Card));
    }
}

} // namespace game

template struct engine::Class<game::UIContent_Aircraft_TraitsLine>;
