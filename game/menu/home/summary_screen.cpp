/*
 * Shows what a match brought: its outcome, the counts, the aircraft flown and the rewards, which
 * count up from zero. SetData stores the optional results and the redeem, and ContentWillAppear
 * draws everything from them. After that OnUpdate redraws the rewards until m_Counted reaches 1,
 * and a selected slot redraws the aircraft. A watched film sends a request whose answer replaces
 * the redeem and sets m_Counted back to 0, so the new amounts are counted up in the same way.
 */
#include "game/menu/home/summary_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/match_modules.h"
#include "game/common/formats.h"
#include "game/common/measures.h"
#include "game/economy/features.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/home/scoreboard_screen.h"
#include "game/menu/home/summary_widgets.h"
#include "game/meta/match/collect_battle_result.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/match/summary.h"
#include "game/meta/store/chests.h"
#include "game/player/application_context.h"
#include "game/publisher/ads.h"
#include "game/requests/functions/match.h"
#include "game/requests/request_builder.h"
#include "game/results/store/shop_results.h"
#include "game/startup/function_answer.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/store/ads.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/match/matches.h"
#include "game/userdata/match/results.h"
#include "game/visuals/widgets/notification_counter.h"

#include <cmath>

namespace game {

void UIContent_Summary::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("reason", m_Reason);
    v("winColor", m_WinColor);
    v("loseColor", m_LoseColor);
    v("aircraftName", m_AircraftName);
    v("aircraftLine", m_AircraftLine);
    v("noReward", m_NoReward);
    v("match", m_Match);
    v("stats", m_Stats);
    v("slots", m_Slots);
    v("rewards", m_Rewards);
    v("reward", m_Reward);
    v("claimButton", m_ClaimButton);
    v("scoreboardButton", m_ScoreboardButton);
    v("filmButton", m_FilmButton);
    v("filmLabel", m_FilmLabel);
    v("filmBadge", m_FilmBadge);
}

void UIContent_Summary::SetData(const GameModeResults* i_Results, const PUD_Redeem& i_Redeem) {
    m_Results.reset();
    if (i_Results) m_Results = *i_Results;
    m_Redeem = i_Redeem;
}

// The bonus is added in brackets to a gain alone: 12 trophies with a bonus of 20 percent read like
// "+12 (+20%)", while a loss is shown by itself.
static std::string TrophiesText(int i_Delta, const PUD_TrophiesDelta& i_Trophies) {
    std::string text = SummaryUtility::WithSign(i_Delta);
    if (i_Delta > 0 && i_Trophies.bonusTrophiesDelta != 0)
        text += Format(" (+{0})",
                       UnitConversionUtils::WithPercentSign(FormatValue(i_Trophies.bonusTrophiesPercentage).text));
    return text;
}

void UIContent_Summary::ShowMatch() {
    const std::string id = ZoPlayFabManager::currentUserPlayFabIdMain();
    const PlayerResults* player = m_Results ? m_Results->GetPlayer(id) : nullptr;
    // The redeem knows the outcome too, so the title is right even when there are no results.
    const bool bWon = m_Results ? m_Results->HasPlayerWon(id) : m_Redeem.bIsWin;
    UIBinder::Bind(m_Title, SummaryUtility::BuildTitle(bWon));
    UIBinder::Bind(m_Title, bWon ? m_WinColor : m_LoseColor);
    UIBinder::Bind(m_Reason, m_Results ? SummaryUtility::BuildEndGameReasonString(*m_Results, bWon) : "");
    // Needs a listener as well as results. Whoever wants the button has to subscribe before this
    // runs.
    UIBinder::BindActive(m_ScoreboardButton, m_Results && m_OnScoreboardEvent.HasSubscribers());

    std::vector<std::pair<std::string, std::string>> rows;
    // An empty value makes no row, and count below turns 0 or less into an empty value. So a match
    // without destroyed aircraft has no such row, while the damage goes to add directly and does
    // not depend on being above 0.
    auto add = [&](const char* i_Key, std::string i_Value) {
        if (!i_Value.empty()) rows.emplace_back(i_Key, std::move(i_Value));
    };
    auto count = [&](const char* i_Key, int i_Count) { add(i_Key, i_Count > 0 ? AppUtils::PrintAmount(i_Count) : ""); };
    if (player) {
        const std::string& mode = m_Results->gameModeId;
        add("summary_time", SummaryUtility::BuildDurationString(*m_Results));
        count("summary_destroyed", player->counts.destroyedAircrafts);
        count(GameModesUtility::IsAnnihilation(mode) ? "summary_targets" : "summary_points",
              SummaryUtility::GetDestroyedTargets(mode, player->counts));
        // Relies on a player who was found in the results being in one of their teams.
        count("summary_saved", SummaryUtility::GetSavedTargets(mode, *m_Results->GetTeamByPlayerId(id)));
        add("summary_damage", AppUtils::PrintAmount(SummaryUtility::GetDamageDealt(player->counts)));
        count("summary_lost", player->lostAircrafts());
    }
    // Comes from the redeem and stands outside the block above, so it is shown without results
    // too.
    if (m_Redeem.squadronChestPointDelta > 0)
        add("summary_squadron_chest", SummaryUtility::WithSign(m_Redeem.squadronChestPointDelta));
    UIBinder::BindActive(m_Match, !rows.empty());
    if (m_Stats) {
        // rows is local, so the callback takes a copy of it.
        m_Stats->Fill<UIElement_ListRow>(int(rows.size()), [rows](UIElement_ListRow& row, int i) {
            row.Set(QLocalization::Get(rows[size_t(i)].first), rows[size_t(i)].second);
        });
        constexpr int c_Around = 30, c_Most = 420;
        FitToRows(m_Match.get(), *m_Stats, c_Around, c_Most);
    }
    // The slots come before ShowAircraft, which reads their selection. Without the player they get
    // an empty list, so nothing of the last match stays selected.
    if (m_Slots) m_Slots->SetData(player ? player->aircrafts : std::vector<AircraftResults>());
    ShowAircraft();
}

void UIContent_Summary::ShowAircraft() {
    const AircraftResults* flown = m_Slots ? m_Slots->selected() : nullptr;
    std::string aircraft = flown ? flown->aircraftId : "";
    // With nothing selected, the first hangar slot that holds an aircraft is used: slots "", "a",
    // "b" give "a", since a name once found is not replaced.
    for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>())
        if (aircraft.empty()) aircraft = slot->aircraft;
    UIBinder::Bind(m_AircraftName, aircraft.empty() ? "" : AircraftTexts::Name(aircraft));
    std::vector<std::string> line;
    auto add = [&](const char* i_Key, int i_Count) {
        if (i_Count > 0) line.push_back(QLocalization::Format(i_Key, AppUtils::PrintAmount(i_Count)));
    };
    // ShowMatch fills the slots only from results, so m_Results can be read here once an aircraft
    // is selected.
    if (flown) {
        add("summary_aircraft_damage", SummaryUtility::GetDamageDealt(flown->counts));
        add("summary_aircraft_destroyed", flown->counts.destroyedAircrafts);
        add("summary_aircraft_targets", SummaryUtility::GetDestroyedTargets(m_Results->gameModeId, flown->counts));
        for (const auto& delta : m_Redeem.trophiesDelta.aircrafts)
            if (delta.aircraftId == flown->aircraftId && delta.deltaValue != 0)
                line.push_back(QLocalization::Format("summary_aircraft_trophies",
                                                     TrophiesText(delta.deltaValue, m_Redeem.trophiesDelta)));
        // Asked before the borrowed note and the rarity are put in, as either would make the line
        // look filled. An aircraft that flew without effect shows a damage of 0; one that did not
        // fly gets a text of its own.
        if (line.empty())
            line.push_back(flown->flightTime > 0 ? QLocalization::Format("summary_aircraft_damage", 0)
                                                 : QLocalization::Get("summary_aircraft_nothing"));
    }
    if (flown && !ApplicationContext::userMain()->IsOwnedAircraft(aircraft)) // the first battle lends some
        line.push_back(QLocalization::Get("summary_aircraft_borrowed"));
    if (const auto rarity = AircraftRarityUtility::GetAircraftRarity(aircraft);
        rarity && AircraftRarityUtility::IsRaritySystemActive())
        line.insert(line.begin(), AircraftRarityUtility::GetRarityName(rarity->id));
    UIBinder::Bind(m_AircraftLine, Join(line, " · "));
    // Without any aircraft the stage is left as it is.
    if (!aircraft.empty()) AircraftStage::Show(aircraft);
}

void UIContent_Summary::WatchFilm() {
    using Result = ApplyAdsBattleRewardsBonusResult;
    // The answer may come when the screen is gone, so the callback holds a Ref and tests it before
    // touching the screen.
    auto take = [self = Ref<UIContent_Summary>(this)](IRequest& i_Request) {
        const auto result = ResponseUtils::GetResult<Result>(i_Request);
        // A failed request or an answer without a GUID changes nothing, and the film can still be
        // offered.
        if (!result || result->updatedRedeem.GUID.empty()) return;
        const PUD_Redeem& redeem = result->updatedRedeem;
        // The stored redeem is changed before the screen is asked for, so the bonus is kept even
        // if the player has left.
        GamePlayFab::Get<PUD_Redeems>()->Change(redeem.GUID, [&](PUD_Redeem& o_Redeem) { o_Redeem = redeem; });
        // The screen may show another match by now; its redeem must not be replaced by this one.
        if (!self || self->m_Redeem.GUID != redeem.GUID) return;
        self->m_Redeem = redeem;
        // OnUpdate stops at 1. Back at 0 it runs again and draws the new amounts, and with them
        // the film button.
        self->m_Counted = 0;
    };
    // The id is taken when the film starts, so the bonus goes to the match that was shown then,
    // whatever the screen shows when the film ends.
    Ads::Watch(AdsPlacementType::BattleReward, [id = m_Redeem.GUID, take](bool i_bWatched) {
        if (i_bWatched)
            ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<Result>(
                PlayFabHandlers::Main::ApplyAdsBattleRewardsBonus, Json::Object({{"matchGuid", id}}), take));
    });
}

// What a film adds to this match; empty: nothing.
static std::string FilmInWords(const PUD_Redeem& i_Redeem) {
    using Property = PTD_AdsBattleRewardsEntry::Property;
    std::vector<std::string> more;
    int32_t silver = 0; // the usual case has a sentence of its own
    for (const auto& bonus : *GamePlayFab::Get<PTD_AdsBattleRewards>()) {
        const bool bSilver = bonus->property == Property::VCS, bGold = bonus->property == Property::VCP;
        // A property that is neither VCS nor VCP is reckoned from exp.
        const int32_t amount = bSilver ? i_Redeem.vcs : bGold ? i_Redeem.vcp : i_Redeem.exp;
        // A share below one whole unit is not promised: 3 at 30 percent makes 90 and is skipped, 4
        // makes 120 and is named. The product is taken in 64 bits because 50,000,000 at 50 percent
        // would already overflow 32.
        if (int64_t(amount) * bonus->percent < 100) continue; // not even one
        if (bSilver) silver = bonus->percent;
        more.push_back(QLocalization::Format(bSilver ? "bonus_silver"
                                             : bGold ? "bonus_gold"
                                                     : "bonus_exp",
                                             UnitConversionUtils::WithPercentSign(bonus->percent)));
    }
    if (more.empty()) return "";
    // The short sentence fits silver alone. As soon as gold or exp joins it, the list is used.
    return silver > 0 && more.size() == 1 ? QLocalization::Format("summary_film", silver)
                                          : QLocalization::Format("summary_film_of", Join(more, " · "));
}
void UIContent_Summary::ShowFilm() {
    const std::string words = FilmInWords(m_Redeem);
    // A redeem whose bonus is applied takes the button away. ShowRewards calls this each time, so
    // the answer to a film shows here without a call of its own.
    const bool bThere =
        !words.empty() && !m_Redeem.bAdsBonusApplied && Ads::IsAvailable(AdsPlacementType::BattleReward);
    UIBinder::BindActive(m_FilmButton, bThere);
    UIBinder::Bind(m_FilmLabel, words);
    if (m_FilmBadge)
        m_FilmBadge->SetCounters(bThere && FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
                                     FeaturesFlagsUtility::IsEnabled(Feature::RedDots_BattleReward),
                                 0);
}
// Runs again for each step of the counting, with i_Part from 0 to 1. It scales the four amounts in
// entries; the other rewards and the chest show their full value from the start.
void UIContent_Summary::ShowRewards(float i_Part) {
    struct Entry {
        const char *kind, *name;
        int amount;
        bool bFromVip = false; // some of it
    };
    std::vector<Entry> entries = {{"silver", "reward_silver", m_Redeem.vcs, m_Redeem.vcsModifiedByVip},
                                  {"exp", "reward_exp", m_Redeem.exp, m_Redeem.expModifiedByVip},
                                  {"gold", "reward_gold", m_Redeem.vcp},
                                  {"trophies", "reward_trophies", m_Redeem.trophiesDelta.trophiesDelta}};
    // Only zero is dropped. A loss of trophies is below zero and keeps its widget.
    std::erase_if(entries, [](const Entry& e) { return e.amount == 0; });
    const bool bChest = m_Redeem.chestReward.IsValid();
    // Fixes the order of the widgets: entries, then the battle rewards, then the chest. Two
    // entries, two rewards and a chest make 5, with the entries at 0 and 1, the rewards at 2 and
    // 3, and the chest last, where back() finds it.
    const size_t others = m_Redeem.battleRewards.size(), total = entries.size() + others + bChest;
    UIBinder::BindActive(m_NoReward, total == 0);
    // Who was there until the end has not left, however long the match says that it took: its time may run faster than the day's.
    const PlayerResults* own = m_Results ? m_Results->GetPlayer(ZoPlayFabManager::currentUserPlayFabIdMain()) : nullptr;
    // A player who is not in the results counts as having left.
    const bool bLeft = !own || own->bHasLeftGame;
    UIBinder::Bind(m_NoReward, QLocalization::Get(bLeft ? "summary_no_reward" : "summary_too_short"));
    ShowFilm();
    // The widgets are made anew only when their number changes. Otherwise each step of the
    // counting would destroy and copy them all.
    if (m_Shown.size() != total) {
        for (const auto& shown : m_Shown) Destroy(&shown->object());
        m_Shown.clear();
        for (size_t i = 0; m_Reward && m_Rewards && i < total; ++i) {
            SceneObject* made = CopyBelow(m_Reward->object(), &m_Rewards->transform());
            made->SetActive(true);
            m_Shown.emplace_back(made->GetComponent<UIElement_Reward>());
        }
        if (m_Rewards) m_Rewards->Reposition();
    }
    // Without a template or table nothing was made, and the indexes below would run past the end.
    if (m_Shown.size() != total) return;
    for (size_t i = 0; i < entries.size(); ++i) {
        const Entry& entry = entries[i];
        // Halves are rounded away from zero: 15 at a part of 0.5 shows 8, and -15 shows -8.
        const int shown = int(std::lround(float(entry.amount) * i_Part));
        const std::string name = QLocalization::Get(entry.name);
        m_Shown[i]->SetData(entry.kind, SummaryUtility::WithSign(shown),
                            entry.bFromVip ? name + " · " + QLocalization::Get("market_vip") : name);
    }
    for (size_t i = 0; i < others; ++i) m_Shown[entries.size() + i]->SetReward(m_Redeem.battleRewards[i]);
    if (bChest)
        m_Shown.back()->SetData("chest",
                                m_Redeem.chestReward.bDiscarded ? QLocalization::Get("summary_chest_discarded") : "+1",
                                ChestsUtility::GetChestLocalizedName(m_Redeem.chestReward.chestId));
}

void UIContent_Summary::ContentWillAppear() {
    UIContent::ContentWillAppear();
    // The same screen can appear again, so the counting starts over. The amounts are drawn at 0
    // right away, or the full ones would be seen before they count up.
    m_Counted = 0;
    ShowMatch();
    ShowRewards(0);
    if (auto* light = HangarEnvironment::GetHangarSummarySet()) { // a victory is seen in another one than a defeat
        light->SetVisible(true);
        light->SetGameLayout(m_Redeem.bIsWin);
    }
}
void UIContent_Summary::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClaimEvent.Raise(); });
    m_WhileShown.To(m_FilmButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Summary::WatchFilm);
    m_WhileShown.To(m_ScoreboardButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnScoreboardEvent.Raise(); });
    m_WhileShown.To(m_Slots, &UIElement_Summary_HangarSlots::onSelectedEvent, this, &UIContent_Summary::ShowAircraft);
}
void UIContent_Summary::OnUpdate() {
    UIContent::OnUpdate();
    // The counting waits until the screen is fully there, so its start is not missed.
    if (currentTargetState() != TargetState::Visible || m_Counted >= 1) return;
    constexpr float c_CountingTime = 1.2f; // s
    // Unscaled time keeps the pace when the game's time is slowed or stopped. The cap makes the
    // last step land on exactly 1, after which the check above ends the work.
    m_Counted = std::min(1.f, m_Counted + Clock::unscaledDeltaTime / c_CountingTime);
    // Fast at first and slow towards the end: after 0.6 s m_Counted is 0.5, and 1 - 0.5 * 0.5 =
    // 0.75 of the amount is shown.
    ShowRewards(1 - (1 - m_Counted) * (1 - m_Counted));
}

} // namespace game

template struct engine::Class<game::UIContent_Summary>;
