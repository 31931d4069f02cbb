#include "game/menu/home/summary_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screen.h"
#include "framework/ui/ui_manager.h"
#include "game/app/application_context.h"
#include "game/match/session/match_modules.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/menu/hangar/aircraft_texts.h"
#include "game/menu/home/rewards_screen.h"
#include "game/meta/chests.h"
#include "game/player/match_documents.h"
#include "game/results/match/collect_battle_result.h"
#include "game/startup/function_answer.h"

#include <cmath>

namespace game {

void UIContent_Summary::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("reason", m_Reason);
    v("aircraftName", m_AircraftName);
    v("stats", m_Stats);
    v("rewards", m_Rewards);
    v("reward", m_Reward);
    v("claimButton", m_ClaimButton);
}

void UIContent_Summary::SetData(const GameModeResults* i_Results, const PUD_Redeem& i_Redeem) {
    m_Results.reset();
    if (i_Results) m_Results = *i_Results;
    m_Redeem = i_Redeem;
}

// With the words that the match itself used when it was over.
static std::string WhyItEnded(const GameModeResults& i_Results, bool i_bWon) {
    const std::string mode = i_Results.gameModeId.starts_with("gm_") ? i_Results.gameModeId.substr(3) : "";
    const std::string side = i_bWon ? "victory" : "defeat", reason = ToLower(i_Results.endGameReason);
    for (const std::string& key :
         {"hud_endbattle_" + side + "_" + mode + "_" + reason, "hud_" + mode + "_endbattle_" + side + "_" + reason})
        if (std::string text = QLocalization::Get(key); text != key) return text;
    return "";
}

void UIContent_Summary::ShowMatch() {
    const std::string id = ZoPlayFabManager::currentUserPlayFabIdMain();
    const PlayerResults* player = m_Results ? m_Results->GetPlayer(id) : nullptr;
    const bool bWon = m_Results ? m_Results->HasPlayerWon(id) : m_Redeem.bIsWin;
    const std::string key = bWon ? "debriefing_title_win" : "debriefing_title_lost";
    UIBinder::Bind(m_Title, QLocalization::Get(key));
    UIBinder::Bind(m_Reason, m_Results ? WhyItEnded(*m_Results, bWon) : "");

    std::vector<std::pair<std::string, std::string>> rows;
    const AircraftResults* best = nullptr;
    if (player) {
        for (const AircraftResults& aircraft : player->aircrafts)
            if (!best || aircraft.counts.damageDealt > best->counts.damageDealt) best = &aircraft;
        const int seconds = int(m_Results->playedTime);
        rows = {{"summary_destroyed", Format("{0}", player->counts.destroyedAircrafts)},
                {"summary_damage", Format("{0:N0}", int(std::nearbyint(player->counts.damageDealt)))},
                {"summary_lost", Format("{0}", player->lostAircrafts())},
                {"summary_time", Format("{0}:{1:00}", seconds / 60, seconds % 60)}};
    }
    if (m_Stats)
        m_Stats->Fill<UIElement_ListRow>(int(rows.size()), [rows](UIElement_ListRow& row, int i) {
            row.Set(QLocalization::Get(rows[size_t(i)].first), rows[size_t(i)].second);
        });

    std::string aircraft = best ? best->aircraftId : "";
    for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>())
        if (aircraft.empty()) aircraft = slot->aircraft;
    UIBinder::Bind(m_AircraftName, aircraft.empty() ? "" : AircraftTexts::Name(aircraft));
    if (!aircraft.empty()) AircraftStage::Show(aircraft);
}

void UIContent_Summary::ShowRewards(float i_Part) {
    struct Entry {
        const char *kind, *name;
        int amount;
    };
    std::vector<Entry> entries = {{"silver", "reward_silver", m_Redeem.vcs},
                                  {"exp", "reward_exp", m_Redeem.exp},
                                  {"gold", "reward_gold", m_Redeem.vcp},
                                  {"trophies", "reward_trophies", m_Redeem.trophiesDelta.trophiesDelta}};
    std::erase_if(entries, [](const Entry& e) { return e.amount == 0; });
    const size_t chests = m_Redeem.chestReward.IsValid() ? 1 : 0;
    if (m_Shown.size() != entries.size() + chests) {
        for (const auto& shown : m_Shown) Destroy(&shown->object());
        m_Shown.clear();
        for (size_t i = 0; m_Reward && i < entries.size() + chests; ++i) {
            SceneObject* made = CopyBelow(m_Reward->object(), &m_Rewards->transform());
            made->SetActive(true);
            m_Shown.emplace_back(made->GetComponent<UIElement_Reward>());
        }
        if (m_Rewards) m_Rewards->Reposition();
    }
    for (size_t i = 0; i < entries.size() && i < m_Shown.size(); ++i) {
        const int shown = int(std::lround(float(entries[i].amount) * i_Part));
        m_Shown[i]->SetData(entries[i].kind, Format("{0}{1:N0}", shown >= 0 ? "+" : "", shown),
                            QLocalization::Get(entries[i].name));
    }
    if (chests && !m_Shown.empty())
        m_Shown.back()->SetData("chest",
                                m_Redeem.chestReward.bDiscarded ? QLocalization::Get("summary_chest_discarded") : "+1",
                                ChestsUtility::GetChestLocalizedName(m_Redeem.chestReward.chestId));
}

void UIContent_Summary::ContentWillAppear() {
    UIContent::ContentWillAppear();
    m_Counted = 0;
    ShowMatch();
    ShowRewards(0);
}
void UIContent_Summary::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClaimEvent.Raise(); });
}
void UIContent_Summary::OnUpdate() {
    UIContent::OnUpdate();
    if (currentTargetState() != TargetState::Visible || m_Counted >= 1) return;
    constexpr float c_CountingTime = 1.2f; // s
    m_Counted = std::min(1.f, m_Counted + Clock::unscaledDeltaTime / c_CountingTime);
    ShowRewards(1 - (1 - m_Counted) * (1 - m_Counted));
}

Routine ShowLastMatch() {
    auto* module = ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>();
    std::optional<GameModeResults> results;
    if (module) results = std::exchange(module->results, std::nullopt);
    if (GamePlayFab::Get<PUD_Matches>()->count() == 0) co_return;
    auto answer = AskFunction<CollectBattleResult>(PlayFabHandlers::Main::CollectBattle, Json::Object());
    co_await answer;
    const std::shared_ptr<const CollectBattleResult> collected = answer.value().result;
    if (!collected) { // the backend keeps it for the next time
        Log::Warning("What the last match paid could not be collected: {}", answer.value().error);
        co_return;
    }
    collected->Apply();
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Summary>();
    if (screen && !collected->redeems.empty()) {
        screen->SetData(results ? &*results : nullptr, collected->redeems.back());
        engine::Answer<bool> claimed;
        Listening waiting;
        waiting.To(screen->onClaimEvent(), [claimed] { claimed(true); });
        screen->ShowImmediate();
        co_await claimed;
        screen->HideImmediate();
        AircraftStage::Hide();
    }
    user->statistics().UpdateUserStatsWithRewards();
}

} // namespace game

template struct engine::Class<game::UIContent_Summary>;
