// The commands that carry a match's content: what is played, when it begins and ends, and everything at once for who
// comes late.
#pragma once

#include "engine/udp/wire_fields.h"
#include "game/match/network/network_command.h"
#include "game/match/network/network_snapshot.h"
#include "game/records/teams.h"

namespace game {

// Further values by name, each of a kind that can travel: "gm-dogfight_killsToWin".
class MatchParameters {
public:
    int parameterCount() const { return int(m_Parameters.size()); }
    void SetParameter(const std::string& i_Key, Boxed i_Value); // nothing takes it away
    bool HasParameter(const std::string& i_Key) const { return Find(i_Key); }
    template <class T>
    T GetParameter(const std::string& i_Key, T i_Default = {}) const { // CastError for another type
        const Boxed* found = Find(i_Key);
        return found ? found->Get<T>(std::move(i_Default)) : i_Default;
    }

protected:
    void TravelParameters(NetDataWriter& io_Writer) const;
    void TravelParameters(NetDataReader& io_Reader);
    static void CheckMoment(int64_t i_Seconds); // since 1970; throws WireError for one that no calendar has
    const std::vector<std::pair<std::string, Boxed>>& parameters() const { return m_Parameters; }

private:
    const Boxed* Find(const std::string& i_Key) const;
    std::vector<std::pair<std::string, Boxed>> m_Parameters; // in the order in which they came
};

class NC_MatchConfig final : public NetworkCommandOf<NC_MatchConfig, NetworkCommandId::MATCH_CONFIG>,
                             public MatchParameters {
public:
    std::string m_BattleId, m_GameSessionId, m_MatchId, m_MatchmakerDataStr;
    std::string m_GameModeId, m_MapId;
    std::string m_MapCondition;
    bool m_bShouldUploadResults = false;
    std::vector<TeamDescriptor> m_TeamDescriptors;
    int32_t m_GameSeed = 0;

    int mapTier() const { return m_MapTier; }
    int mapVariant() const { return m_MapVariant; }
    void SetMapTier(int i_Tier) { m_MapTier = std::max(i_Tier, 0); }
    void SetMapVariant(int i_Variant) { m_MapVariant = std::max(i_Variant, 0); }
    void ShuffleTeams();

    void Visit(Fields& v); // all but the parameters, for the wire and the log
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        TravelFields(w, s);
        s.TravelParameters(w);
    }
    std::string Stringify() const override;

private:
    int32_t m_MapTier = 0, m_MapVariant = 0;
    float m_GameSpeed = 1; // of all matches until now; it travels for peers who read it
};

class NC_MatchStart final : public NetworkCommandOf<NC_MatchStart, NetworkCommandId::MATCH_START>,
                            public MatchParameters {
public:
    float m_StartTime = 0;          // by the server's clock
    int64_t m_PlayFabStartTime = 0; // the same moment in seconds since 1970

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_StartTime, s.m_PlayFabStartTime);
        s.TravelParameters(w);
    }
    void OnArrived() const { CheckMoment(m_PlayFabStartTime); }
    std::string Stringify() const override;
};

class NC_MatchEnd final : public NetworkCommandOf<NC_MatchEnd, NetworkCommandId::MATCH_END>, public MatchParameters {
public:
    float m_EndTime = 0;
    int64_t m_PlayFabEndTime = 0;
    std::string m_WinnerTeamName;

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_EndTime, s.m_PlayFabEndTime, s.m_WinnerTeamName);
        s.TravelParameters(w);
    }
    void OnArrived() const { CheckMoment(m_PlayFabEndTime); }
    std::string Stringify() const override { return "END: " + m_WinnerTeamName + " wins"; }
};

class NC_FullSync final : public NetworkCommandOf<NC_FullSync, NetworkCommandId::FULL_SYNC> {
public:
    float m_Timestamp = 0; // by the server's clock
    NC_MatchConfig m_MatchConfigCmd;
    NC_MatchStart m_MatchStartCmd;
    NetworkObjectSnapshot m_GameModeSnapshot;
    std::vector<NetworkObjectSnapshotPtr> m_CustomGameSnapshots; // what else the game mode wants to be there
    ResyncableData m_CustomGameData;                             // the game mode's own

    std::vector<const NetworkObjectSnapshot*> GetSnapshots() const; // all of them, the game mode's first
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_Timestamp, s.m_MatchConfigCmd, s.m_MatchStartCmd, s.m_GameModeSnapshot, s.m_CustomGameSnapshots,
          s.m_CustomGameData);
    }
    std::string Stringify() const override { return "FULL SYNC"; }
};

} // namespace game
