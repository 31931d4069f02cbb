/*
 * Shows one hint at a time on the loading page, with its text and a film or a picture, and lets
 * the player leaf through them in a circle. Fill collects the hints for a game mode and the
 * player's level and hands them to the viewer by SetHints, which starts at the first. Each
 * selection goes through SelectHintByCircularIndex, which updates dots, text, film and picture
 * together. The film comes before the picture, because the picture gives way to a film that plays.
 */
#include "game/startup/hint_viewer.h"

#include "engine/objects/fields.h"
#include "engine/objects/template.h"
#include "framework/core/tags.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/provide.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/startup/loading_pages.h"
#include "game/titledata/profile/hints.h"

#include <algorithm>

namespace game {

void UIElement_HintViewer::Visit(Fields& v) {
    v("picture", m_PictureRoot);
    v("film", m_SimpleVideoPlayer);
    v("label", m_Label);
    v("prevButton", m_PrevButton);
    v("nextButton", m_NextButton);
    v("dotsTable", m_DotsTable);
    v("dots", m_Dots);
}
void UIElement_HintViewer::OnEnabled() {
    m_WhileEnabled.To(m_PrevButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { SelectHintByCircularIndex(m_Selected - 1); });
    m_WhileEnabled.To(m_NextButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { SelectHintByCircularIndex(m_Selected + 1); });
    m_WhileEnabled.To(m_SimpleVideoPlayer, &ZoVideoPlayerControllerComponent::onEndReachedEvent,
                      [this](const std::string&) { ShowPicture(); }); // it was damaged
    PlayFilm();                                                       // it has stopped when the page was left
}
void UIElement_HintViewer::PlayFilm() {
    if (!m_SimpleVideoPlayer) return;
    // Stopped before the test, so that the film of the hint just left doesn't play on under one
    // that has none.
    m_SimpleVideoPlayer->StopVideoClip();
    if (m_Selected < 0 || m_Hints[size_t(m_Selected)].film.empty()) return;
    m_SimpleVideoPlayer->PlayVideoClip(Assets::Load<Film>(m_Hints[size_t(m_Selected)].film).get(), true);
}
void UIElement_HintViewer::ShowPicture() {
    // The old copy goes first, whatever follows, so a hint without a picture doesn't keep that of
    // its neighbour.
    Destroy(m_Picture);
    m_Picture = nullptr;
    const std::string path = m_Selected < 0 ? "" : m_Hints[size_t(m_Selected)].picture;
    // While a film plays no picture is made. When it ends, the event connected in OnEnabled calls
    // this again, and the picture takes its place.
    if (path.empty() || !m_PictureRoot || (m_SimpleVideoPlayer && m_SimpleVideoPlayer->isPlaying())) return;
    if (const Ref<Template> picture = Assets::Load<Template>(path)) {
        m_Picture = CopyBelow(picture->root(), &m_PictureRoot->transform());
        m_Picture->SetActive(true);
    }
}
void UIElement_HintViewer::SelectHintByCircularIndex(int i_Index) {
    const int count = hintCount();
    // The remainder of a negative number is negative or zero in C++, so the count is added before
    // the second one. With 5 hints, -1 becomes (-1 + 5) % 5 = 4, the last, and 5 becomes 0, the
    // first. Without hints it is -1, which the other methods test before they index the list.
    m_Selected = count > 0 ? (i_Index % count + count) % count : -1;
    for (size_t i = 0; i < m_Dots.size(); ++i)
        if (m_Dots[i]) m_Dots[i]->SetSelected(int(i) == m_Selected);
    Bind(m_Label, m_Selected < 0 ? std::string() : m_Hints[size_t(m_Selected)].text);
    PlayFilm();
    ShowPicture();
}
void UIElement_HintViewer::SetHints(std::vector<Hint> i_Hints) {
    m_Hints = std::move(i_Hints);
    BindActive(m_PrevButton, hintCount() > 1);
    BindActive(m_NextButton, hintCount() > 1);
    Provide(m_Dots, m_Hints.size());
    // There may be more dots than hints after a longer list: with 3 hints and 5 dots the last two
    // are hidden. A single hint shows neither dots nor arrows.
    for (size_t i = 0; i < m_Dots.size(); ++i) BindActive(m_Dots[i], hintCount() > 1 && i < m_Hints.size());
    Reposition(m_DotsTable);
    SelectHintByCircularIndex(0);
}

UIElement_HintViewer::Hint UIElement_HintViewer::Hint::Of(const EXT_Hint& i_Hint) {
    return {QLocalization::Get("loading_hint_" + i_Hint.id), i_Hint.bHasImage ? "ui/hints/" + i_Hint.id : "",
            i_Hint.bHasVideo ? "films/" + i_Hint.id : ""};
}

static bool Helps(const EXT_Hint& i_Hint, const std::string& i_GameModeId) {
    // A hint that names no modes suits them all.
    return i_Hint.modes.empty() ||
           std::find(i_Hint.modes.begin(), i_Hint.modes.end(), i_GameModeId) != i_Hint.modes.end();
}
std::vector<UIElement_HintViewer::Hint> UIElement_HintViewer::LessonFor(const std::string& i_GameModeId,
                                                                        int i_PlayedBattles) {
    constexpr int c_Lessons = 8;
    const auto group = GamePlayFab::Get<EXT_HintGroups>()->GetHintGroup(1);
    std::vector<Hint> films;
    for (const std::string& id : group ? group->hintIds : std::vector<std::string>())
        if (const auto hint = GamePlayFab::Get<EXT_Hints>()->GetEntryById(id))
            if (hint->bHasVideo && Helps(*hint, i_GameModeId)) films.push_back(Hint::Of(*hint));
    // Tested before the remainder is taken, which would otherwise divide by zero. With 3 films, a
    // player after 4 battles gets 4 % 3 = 1, the second film; after 8 battles there are no more
    // lessons.
    if (films.empty() || i_PlayedBattles >= c_Lessons) return {};
    return {films[size_t(i_PlayedBattles) % films.size()]};
}

void UIElement_HintViewer::Fill(const std::string& i_GameModeId) {
    auto* page = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingGame>(ZoName(LoadingPages::c_Game));
    auto* viewer = page ? page->GetComponentInChildren<UIElement_HintViewer>(true) : nullptr;
    if (!viewer) return;
    // Without a mode the viewer is emptied, so hints of the last battle don't stay.
    if (i_GameModeId.empty()) return viewer->SetHints({});
    std::vector<Hint> hints;
    hints.push_back({GameModesUtility::GetGameModeDescription(i_GameModeId), "", ""});
    // The description of the mode borrows the first film that was made for this mode. Hints for
    // all modes don't count here, and those without a film leave the search open.
    for (const auto& hint : *GamePlayFab::Get<EXT_Hints>())
        if (hints.front().film.empty() && !hint->modes.empty() && Helps(*hint, i_GameModeId))
            hints.front().film = Hint::Of(*hint).film;
    const int level = ApplicationContext::userMain()->statistics().Level();
    if (auto group = GamePlayFab::Get<EXT_HintGroups>()->GetHintGroup(level))
        for (const std::string& id : group->hintIds)
            if (const auto hint = GamePlayFab::Get<EXT_Hints>()->GetEntryById(id)) hints.push_back(Hint::Of(*hint));
    // Hints without a text are dropped, the description of the mode among them, together with the
    // film it borrowed. This comes last because the search above needs the first entry to exist.
    std::erase_if(hints, [](const Hint& i_Hint) { return i_Hint.text.empty(); });
    viewer->SetHints(std::move(hints));
}

} // namespace game

template struct engine::Class<game::UIElement_HintViewer>;
