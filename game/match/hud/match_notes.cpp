/*
 * Fills the plain match pages from the state of the client and sends the player's choices back to
 * it. The hangar makes its buttons when it opens and then just renews the title, while the notes
 * are written anew with each tick according to the game state. The menu listens to its buttons
 * from OnOpen to OnClose. None of them changes the state of the match itself: they ask the client,
 * or the armaments of the own aircraft.
 */
#include "game/match/hud/match_notes.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/game_input.h"
#include "game/match/combat/armaments.h"

#include <cmath>

namespace game {

static std::string NameOfAircraft(const std::string& i_Id) {
    return QLocalization::Get(i_Id + "_name_short");
}
static std::string NameOfPilot(const PlayerInstance* i_Player) {
    // A player who can't be found becomes "?", and one without a name is shown by his id.
    if (!i_Player) return "?";
    return i_Player->competitor().playerName.empty() ? i_Player->playerId() : i_Player->competitor().playerName;
}
static std::string Clock_(float i_Seconds) {
    // Rounded up, so that 0:00 appears when the time is really over: 59.2 s gives "1:00", 0.3 s
    // "0:01", and a negative time "0:00".
    const int seconds = int(std::ceil(std::max(i_Seconds, 0.f)));
    return Format("{0}:{1:00}", seconds / 60, seconds % 60);
}

// --- the hangar ---

void UIPage_InGameHangar::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("slot", m_Slot);
    v("title", m_Title);
}
void UIPage_InGameHangar::OnOpen() {
    const PlayerInstance* player = client() ? client()->referencePlayerInstance() : nullptr;
    for (int i = 0; m_Slot && player && i < player->hangarSlotCount(); ++i) {
        // Buttons are kept for the next opening, so each is made, placed and subscribed once. The
        // index in m_Slots is the number of the hangar slot, on which OnClicked relies.
        if (int(m_Slots.size()) <= i) {
            SceneObject* made = m_Slots.emplace_back(Instantiate(*m_Slot, m_Slot->parent())).get();
            // Centres the row around zero: three slots stand at -340, 0 and 340, two at -170 and
            // 170.
            const float width = 340, left = (float(i) - float(player->hangarSlotCount() - 1) / 2) * width;
            made->transform().SetLocalPosition({left, 0, 0});
            if (auto* button = made->GetComponent<ZoNGUIButtonHandle>())
                button->onClickWithSenderEvent().Subscribe(this, &UIPage_InGameHangar::OnClicked);
        }
        BindActive(m_Slots[size_t(i)], true);
        if (SceneObject* label = m_Slots[size_t(i)]->Find("Label"))
            Bind(label->GetComponent<TextLabel>(), NameOfAircraft(player->hangar().aircrafts[size_t(i)].aircraftId));
        // Renewed at each opening but not in OnTick, so a slot that is taken meanwhile changes its
        // button the next time.
        if (auto* button = m_Slots[size_t(i)]->GetComponent<ZoNGUIButtonHandle>())
            button->SetIsEnabled(player->IsSlotFree(i));
    }
}
void UIPage_InGameHangar::OnTick() {
    if (!client()) return;
    const float start = client()->GetTimeToMatchStart(), launch = client()->GetTimeToLaunch();
    // Until the match starts its countdown is shown, afterwards the one to the launch. A time of
    // zero or less leaves the words without a number; 2.1 s is shown as 3.
    const char* key = start > 0 ? "hangar_battle_timer" : "hangar_select_aircraft";
    const float time = start > 0 ? start : launch;
    Bind(m_Title, QLocalization::Get(key) + (time > 0 ? "  " + std::to_string(int(std::ceil(time))) : ""));
}
void UIPage_InGameHangar::OnClicked(ZoNGUIButtonHandle& i_Button) {
    for (size_t i = 0; i < m_Slots.size(); ++i) {
        // The event tells the sender and not the slot, so the slot is found by comparing objects.
        if (m_Slots[i].get() == &i_Button.object() && client()) client()->AircraftSelection_SelectAircraft(int(i));
    }
}

// --- notes ---

void UIPage_MatchNotes::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("title", m_Title);
    v("text", m_Text);
}
void UIPage_MatchNotes::LaunchArmaments() const { // they have no buttons yet
    // Relies on OnTick having checked client(). Without an aircraft, or with one that has no
    // armaments, the buttons do nothing.
    const SceneObject* own = client()->view().aircraft.get();
    auto* armaments = own ? own->GetComponent<Armaments>() : nullptr;
    if (!armaments) return;
    if (GameInput::GetButtonDown(GameInput::Action::ArmamentNext)) armaments->SelectNextArmament();
    if (GameInput::GetButtonDown(GameInput::Action::ArmamentPrev)) armaments->SelectPrevArmament();
    if (GameInput::GetButtonDown(GameInput::Action::ArmamentLaunch)) armaments->SetLaunchSelectedArmamentAction();
}
void UIPage_MatchNotes::OnTick() {
    if (!client()) return;
    if (Input::IsKeyPressed("Escape")) client()->Fly_RequestPause();
    const MatchView& view = client()->view();
    std::string title, text;
    switch (client()->gameState()) {
        case GameState::AircraftDestroyed: {
            const EntityHealthDamageSource& by = view.destroyer;
            // Without a valid player behind the loss it counts as a crash, and the second line
            // stays empty.
            title = QLocalization::Get(by.bValidSourcePlayerId ? "hud_death_shot" : "hud_death_crash");
            if (by.bValidSourcePlayerId)
                text = NameOfPilot(gameMode()->GetPlayerInstanceByPlayerId(by.sourcePlayerId)) + ", " +
                       NameOfAircraft(by.sourceEntityId);
            break;
        }
        case GameState::Spectator:
            // The buttons that choose an armament in flight change the watched aircraft here; the
            // two uses can't collide, as LaunchArmaments is called in the default state alone.
            if (GameInput::GetButtonDown(GameInput::Action::ArmamentPrev)) client()->Spectator_RequestPrev();
            if (GameInput::GetButtonDown(GameInput::Action::ArmamentNext)) client()->Spectator_RequestNext();
            title = Clock_(gameMode()->remainingGameTime());
            text = QLocalization::Get("hud_spectator_watching") + " " +
                   NameOfPilot(gameMode()->GetPlayerInstanceByAircraftGo(client()->GetAircraftTarget()));
            break;
        case GameState::End:
            title = view.endText.title;
            text = view.endText.description;
            // Called with each tick as long as the state is End, after the texts have been copied
            // from the view.
            client()->ConfirmEnd();
            break;
        default: {
            title = Clock_(gameMode()->remainingGameTime());
            // Joins the scores of the main teams in the order of their index, with " : " before
            // each but the first.
            for (int i = 0; i < TeamManager::teamCountMain(); ++i)
                text += (i > 0 ? " : " : "") + gameMode()->DescribeScore(*TeamManager::GetTeamByIndexMain(i));
            LaunchArmaments();
        }
    }
    // Both are written in any state, so an empty string also clears what the last state left.
    Bind(m_Title, title);
    Bind(m_Text, text);
}

// --- the menu ---

void UIPage_InGameMenu::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("resume", m_Resume);
    v("leave", m_Leave);
}
void UIPage_InGameMenu::OnOpen() {
    // Paired with OnClose, which must name the same methods to take them back. The hangar differs:
    // it subscribes when a button is made and keeps that.
    if (m_Resume) m_Resume->onClickEvent().Subscribe(this, &UIPage_InGameMenu::OnResume);
    if (m_Leave) m_Leave->onClickEvent().Subscribe(this, &UIPage_InGameMenu::OnLeave);
}
void UIPage_InGameMenu::OnClose() {
    if (m_Resume) m_Resume->onClickEvent().Unsubscribe(this, &UIPage_InGameMenu::OnResume);
    if (m_Leave) m_Leave->onClickEvent().Unsubscribe(this, &UIPage_InGameMenu::OnLeave);
}
void UIPage_InGameMenu::OnTick() {
    // Escape takes the same way as the resume button, so both end the pause alike.
    if (Input::IsKeyPressed("Escape")) OnResume();
}
void UIPage_InGameMenu::OnResume() {
    if (client()) client()->CancelPause();
}
void UIPage_InGameMenu::OnLeave() {
    if (client()) client()->RequestLeave();
}

} // namespace game

template struct engine::Class<game::UIPage_InGameHangar>;
template struct engine::Class<game::UIPage_MatchNotes>;
template struct engine::Class<game::UIPage_InGameMenu>;
