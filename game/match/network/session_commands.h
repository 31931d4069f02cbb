// The commands of the greeting: a client shows who it is, the match lets it in, all are ready.
#pragma once

#include "game/match/network/network_command.h"

namespace game {

class NC_ClientAccept final : public NetworkCommandOf<NC_ClientAccept, NetworkCommandId::CLIENT_ACCEPT> {
public:
    enum class RejectionReason : int32_t {
        Unknown,
        InvalidPlayerSession,
        PlayerIdNotExpected,
        GameFull,
        GameClosed,
        PlayerDisconnected,
        GameEnded,
        InvalidTitleDataVersion,
        InvalidBundlesVersion,
    };
    ENUM_NAMES_FRIEND(RejectionReason)

    bool m_bAccepted = false;
    bool m_bShouldWaitForSyncCommand = false; // the match is under way: NC_FullSync follows
    bool m_bWasAlreadyAccepted = false;       // back again: what was consumed at the first entry is not consumed twice
    RejectionReason m_RejectionReason = RejectionReason::Unknown;
    std::string m_CustomMessage;

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_bAccepted);
        if (s.m_bAccepted)
            w(s.m_bShouldWaitForSyncCommand, s.m_bWasAlreadyAccepted);
        else
            w(s.m_RejectionReason);
        TravelIfAny(w, s.m_CustomMessage);
    }
    std::string Stringify() const override;
};

class NC_Auth final : public NetworkCommandOf<NC_Auth, NetworkCommandId::AUTH> {
public:
    std::string m_PlayerId;
    std::string m_Authorization; // the player's session in this match: whoever knows it is the player
    int32_t m_TitleDataVersion = 0, m_TitleDataVersionMinor = 0;
    int32_t m_AbVersion = 0;

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        for (auto* text : {&s.m_PlayerId, &s.m_Authorization}) {
            bool bEmpty = text->empty(); // the opposite of the flag in NC_ClientAccept: peers expect it so
            w(bEmpty);
            if (!bEmpty) w(*text);
        }
        w(s.m_TitleDataVersion, s.m_TitleDataVersionMinor, s.m_AbVersion);
    }
    std::string Stringify() const override;
};

class NC_ClientReady final : public NetworkCommandOf<NC_ClientReady, NetworkCommandId::CLIENT_READY> {
public:
    explicit NC_ClientReady(std::string i_PlayerId = {}) : m_PlayerId(std::move(i_PlayerId)) {}
    std::string m_PlayerId; // told, not proven: the server goes by who sent it

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_PlayerId);
    }
    std::string Stringify() const override { return "CLIENT_READY: " + m_PlayerId; }
};

class NC_AllClientsReady final : public NetworkCommandOf<NC_AllClientsReady, NetworkCommandId::ALL_CLIENTS_READY> {
public:
    enum class Mode : int32_t { AllClientsReady, TimeOut };
    ENUM_NAMES_FRIEND(Mode)
    explicit NC_AllClientsReady(Mode i_Mode = Mode::AllClientsReady) : m_Mode(i_Mode) {}
    Mode m_Mode;

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_Mode);
    }
    std::string Stringify() const override { return "ALL_CLIENTS_READY: " + NameOf(m_Mode); }
};

class NC_CanStartMatch final
    : public NetworkCommandOf<NC_CanStartMatch, NetworkCommandId::CAN_START_MATCH> { // offline only
public:
    template <class Wire, class Self>
    static void Travel(Wire&, Self&) {}
    std::string Stringify() const override { return "CAN_START_MATCH"; }
};

class NC_AircraftRequestReject final
    : public NetworkCommandOf<NC_AircraftRequestReject, NetworkCommandId::AIRCRAFT_REQUEST_REJECT> {
public:
    enum class RejectionReason : int32_t {
        Unknown,
        AircraftAlreadyPresent,
        SelectedSlotNotAvailable,
        HangarNotPresent,
        SelectedSlotInvalidData,
        AircraftNotFound,
        AircraftInstantiationError,
    };
    ENUM_NAMES_FRIEND(RejectionReason)
    explicit NC_AircraftRequestReject(int i_Index = -1, std::string i_AircraftId = {}, RejectionReason i_Reason = {})
        : m_RequestAircraftIndex(i_Index < 0 ? -1 : i_Index),
          m_AircraftId(std::move(i_AircraftId)),
          m_Reason(i_Reason) {}
    int32_t m_RequestAircraftIndex; // the hangar slot that was asked for
    std::string m_AircraftId;
    RejectionReason m_Reason;

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_RequestAircraftIndex, s.m_AircraftId, s.m_Reason);
    }
    std::string Stringify() const override;
};

} // namespace game
