// The wheel of fortune: who may turn it, what a spin costs, and where it stops. The backend decides by these rules, and the page
// shows by them what can be had: the chances that it names are the ones that are drawn.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/game_time.h"
#include "game/economy/player_state.h"
#include "game/titledata/events/wheel.h"
#include "game/userdata/events/wheel.h"

#include <optional>

namespace game {

namespace BrokenRules {
inline constexpr const char *WheelStepMissing = "WheelStepMissingException",
                            *WheelEventInactive = "WheelEventInactiveException",
                            *WheelSpinLimitExceeded = "WheelSpinLimitExceededException",
                            *WheelFreeSpinLimitExceeded = "WheelFreeSpinLimitExceededException",
                            *WheelAdsLimitExceeded = "WheelAdsLimitExceededException",
                            *WheelAlternativePriceMismatch = "WheelAlternativePriceMismatchException";
}

// One event with a wheel, as this player has it.
struct Wheel {
    PTD_WheelEvents::Record event;
    PTD_WheelRewards::Record content;
    PUD_WheelEvent mine;
    int SpinsLeft() const; // of all kinds; INT32_MAX: as many as he likes
    int FreeSpinsLeft() const;
    std::string GetPictureUrl() const; // behind it; none: empty
    bool HasFilmsLeft() const;         // by the rules of the wheel; the day has its own limit for films
};

namespace WheelOfFortune {

inline constexpr const char* c_Ticket = "wheelticket"; // a custom currency

// Those that run now and have something for this player, the most important one first.
std::vector<Wheel> GetAll(PlayerState& p = LivePlayer(), DateTime i_Now = GameTime::utcNowMain());
std::optional<Wheel> GetCurrent(PlayerState& p = LivePlayer(), DateTime i_Now = GameTime::utcNowMain());

// The second price for who can pay it.
bool TakesAlternative(const PTD_WheelRewardsEntry::SpinCost& i_Cost, PlayerState& p = LivePlayer());

// How likely the wheel stops at each slice: first its rarity is drawn, then one of those that have it.
std::vector<double> GetChances(const PTD_WheelRewardsEntry& i_Content, PlayerState& p = LivePlayer());
int StopAt(const std::vector<double>& i_Chances, double i_Drawn); // from 0 to 1

// Each spin says its slice, and whether the special reward comes with it. RuleBroken for what he may not.
struct Spin {
    int slice = 0;
    bool bSpecial = false;
};
struct Order {
    enum class Kind { Paid, Free, Film } kind = Kind::Free;
    std::string eventId;
    int32_t step = 0; // of those that are paid
    bool bAlternativePrice = false;
};
std::vector<Spin> Turn(const Order& i_Order, PlayerState& p, DateTime i_Now, double (*i_Draw)());

} // namespace WheelOfFortune

} // namespace game
