// The teams of the running match: who flies in them, and which objects are theirs. The order of the teams is the same
// for everybody, and everything goes by it: spawn points, the teams' minds, lists and results.
//
//   TeamManager::instance()->AddTeam(Team::Build(descriptor));
//   GetComponent<TeamComponent>()->SetTeam(spawnData.teamName);    // joins now, or when the team is there
#pragma once

#include "framework/runtime/singleton.h"
#include "game/match/combat/entity_container.h"
#include "game/match/network/network_object.h"
#include "game/records/teams.h"

#include <map>
#include <memory>

namespace game {

class Team;

// A participant during the match. What the AI makes of it may change, what it was at first stays to be read.
class Competitor : public CompetitorDescriptor {
public:
    explicit Competitor(const CompetitorDescriptor& i_Descriptor);
    float originalAiAggressivity = 0, originalAiSkill = 0, originalAiPerformance = 0;
    int waveGroupIndex = -1, waveIndex = -1, waveAircraftIndex = -1; // of an aircraft of a wave
    Team* team() const { return m_Team; }
    int CalculateNumAircrafts() const;

private:
    friend class Team;
    Team* m_Team = nullptr; // its owner
};

class Team : public Tracked {
public:
    explicit Team(std::string i_TeamName = {}) : m_TeamName(std::move(i_TeamName)) {}
    static std::unique_ptr<Team> Build(const TeamDescriptor& i_Descriptor);
    const std::string& teamName() const { return m_TeamName; }
    int competitorCount() const { return int(m_Competitors.size()); }
    Competitor* GetCompetitorByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= competitorCount() ? nullptr : m_Competitors[size_t(i_Index)].get();
    }
    Competitor* GetCompetitorByPlayerId(std::string_view i_PlayerId, int* o_Index = nullptr) const;
    Competitor* GetCompetitorByNetworkClientId(int i_ClientId, int* o_Index = nullptr) const;
    Competitor* GetCompetitor(int i_WaveGroupIndex, int i_WaveIndex, int i_WaveAircraftIndex) const;
    Competitor& AddCompetitor(std::unique_ptr<Competitor> i_Competitor);

private:
    template <class F>
    Competitor* Find(F i_Is, int* o_Index) const;
    std::string m_TeamName;
    std::vector<std::unique_ptr<Competitor>> m_Competitors;
};

class TeamManager : public ZoSingletonSingleScene<TeamManager> {
public:
    struct Members {
        std::vector<Ref<SceneObject>> objects;
        std::vector<Ref<IEntityAircraft>> aircrafts;
        std::vector<Ref<IEntityUnit>> units;
    };

    bool AddTeam(std::unique_ptr<Team> i_Team); // false for one without a name, or with a name that is taken
    void Clear();
    int teamCount() const { return int(m_Teams.size()); }
    Team* GetTeamByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= teamCount() ? nullptr : m_Teams[size_t(i_Index)].get();
    }
    Team* GetTeamByName(std::string_view i_TeamName) const { return GetTeamByIndex(GetTeamIndexByName(i_TeamName)); }
    int GetTeamIndexByName(std::string_view i_TeamName) const;
    Competitor* GetCompetitorByPlayerId(std::string_view i_PlayerId) const; // its team is its team()
    Competitor* GetCompetitorByNetworkClientId(int i_ClientId) const;
    int GetTeamIndex(const Team* i_Team) const;

    bool RegisterTeamGameObject(const std::string& i_TeamName, SceneObject* i_Object);
    bool UnregisterTeamGameObject(const std::string& i_TeamName, SceneObject* i_Object);
    const Members& GetMembers(const std::string& i_TeamName) const; // empty ones for a name that is none

    EventPort<const std::string&>& onTeamAddedEvent() { return m_OnTeamAddedEvent.port(); }
    EventPort<const std::string&, SceneObject&>& onGameObjectRegisteredEvent() {
        return m_OnGameObjectRegisteredEvent.port();
    }
    EventPort<const std::string&, SceneObject&>& onGameObjectUnregisteredEvent() {
        return m_OnGameObjectUnregisteredEvent.port();
    }

    static constexpr Main<&TeamManager::teamCount> teamCountMain{};
    static constexpr Main<&TeamManager::GetTeamByIndex> GetTeamByIndexMain{};
    static constexpr Main<&TeamManager::GetTeamByName> GetTeamByNameMain{};
    static constexpr Main<&TeamManager::GetCompetitorByPlayerId> GetCompetitorByPlayerIdMain{};
    static constexpr Main<&TeamManager::GetCompetitorByNetworkClientId> GetCompetitorByNetworkClientIdMain{};

private:
    std::vector<std::unique_ptr<Team>> m_Teams;
    std::map<std::string, Members, std::less<>> m_Members;
    Event<const std::string&> m_OnTeamAddedEvent;
    Event<const std::string&, SceneObject&> m_OnGameObjectRegisteredEvent, m_OnGameObjectUnregisteredEvent;
};

// Tells to which team an entity belongs. It stands on the entity's object.
class TeamComponent : public Component, public INetworkAwake {
public:
    void Visit(Fields& v) override;
    void NetworkAwake(const NetworkValues& i_Params) override; // the team that the server chose, with the entity's data
    const std::string& teamName() const { return m_TeamName; }
    Team* team() const;
    void SetTeam(const std::string& i_TeamName);
    void SetCustomTeam(Team* i_Team); // one that the manager does not know

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Register();
    void Unregister();
    void OnTeamAdded(const std::string& i_TeamName);
    std::string m_TeamName;
    bool m_bRegistered = false;
    Ref<Team> m_CustomTeam;
};

} // namespace game
