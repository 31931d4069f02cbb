// A table of players: who is ahead of whom, one's own row always in sight below the others, and what is missing to the next
// place. It asks the backend itself, shows how that goes, and tries again when the player wants to:
//
//   m_Table->SetEmptyText(QLocalization::Get("league_season_leaderboard_empty"));
//   m_Table->Ask<GetLeaguesSeasonLeaderboardResult>(PlayFabHandlers::Main::GetRankLeaderboard, parameters);
//
// A click on a row opens the page of whoever stands there.
//
// Only the last question counts: an answer to an earlier one changes nothing. The same question again, while it is shown, leaves
// the rows standing until the answer is there.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/base/awaited_answer.h"
#include "game/records/leaderboard.h"
#include "game/requests/request_builder.h"

namespace game {

class UIElement_Avatar;
class UIElement_Flag;
class UIElement_SquadronBadge;

// What the places of a table were won by.
enum class LeaderboardValue : int32_t { Points, Trophies };
ENUM_NAMES(LeaderboardValue)

class UIElement_LeaderboardEntry : public UIElementBase {
public:
    void SetData(const LeaderboardEntry& i_Entry, LeaderboardValue i_Value, bool i_bHighlighted);
    const PlayerInfo& player() const { return m_Player; }
    void Visit(Fields& v) override;

private:
    PlayerInfo m_Player;
    Ref<UISwitchController> m_Switch; // layers "placement": first, second, third, default; "highlight"; "value"
    Ref<TextLabel> m_Position, m_Name, m_Value, m_SquadronName;
    Ref<UIElement_Avatar> m_Avatar;
    Ref<UIElement_Flag> m_Flag;
    Ref<UIElement_SquadronBadge> m_SquadronBadge;
};

class UIElement_Leaderboard : public UIElementBase {
public:
    void SetEmptyText(const std::string& i_Text) { Bind(m_EmptyText, i_Text); }
    template <class T>
    void Ask(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters) {
        Ask(RequestBuilderHelper::BuildRequest<T>(i_Function, i_Parameters, {}, [this](IRequest& i_Request) {
            const auto result = ResponseUtils::GetResult<T>(i_Request);
            Take(result.get(), result ? &result->leaderboard : nullptr);
        }));
    }
    void Show(const Leaderboard& i_Leaderboard);
    void ShowEmpty(); // there is nothing to ask for
    const Leaderboard& leaderboard() const { return m_Leaderboard; }
    EventPort<>& onShownEvent() { return m_OnShownEvent.port(); } // with rows, each time that they are new

    // "3 more for place 7"; empty for the first, and for who is in no place.
    static std::string DescribeNextPlace(const Leaderboard& i_Leaderboard);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Ask(RequestPtr i_Request);
    void Take(const CloudScriptResult* i_Result, const Leaderboard* i_Leaderboard);
    Ref<UIElement_AwaitedAnswer> m_Answer; // also "empty"
    Ref<ListView> m_List;
    Ref<UIElement_LeaderboardEntry> m_PersistentLeaderboardEntry;
    Ref<TextLabel> m_EmptyText, m_NextPlace;
    LeaderboardValue m_Value = LeaderboardValue::Trophies;
    Leaderboard m_Leaderboard;
    std::string m_Question;
    RequestPtr m_Request;
    Listening m_WhileEnabled;
    Event<> m_OnShownEvent;
};

} // namespace game
