// The player's own state: one call brings it, and these pieces hand it to those who keep it. The order of the states matters:
// the title data has to be there, since each aircraft in it has documents of its own.
#pragma once

#include "game/startup/initialization_behavior.h"

namespace game {

struct InitPlayerResult;

class IbInitPlayer : public InitializationRoutine {
public:
    static inline bool (*s_MayDescribeMachine)() =
        nullptr; // a host hears what machine this is only from who agreed to that

protected:
    Routine Run() override;
};

// Hands over one part of what the call brought.
class InitPlayerPart : public InitializationFunction {
protected:
    InitializationError Run() final;
    virtual void Take(const InitPlayerResult& i_Result) = 0;
};
class IbInitPlayerCurrencies : public InitPlayerPart {
    void Take(const InitPlayerResult& i_Result) override;
};
class IbInitPlayerDataAndStatistics : public InitPlayerPart {
    void Take(const InitPlayerResult& i_Result) override;
};
class IbInitPlayerFerrowActions : public InitPlayerPart {
    void Take(const InitPlayerResult& i_Result) override;
};

// Claims offers that were paid before the game was gone.
class IbClaimOffers : public InitializationRoutine {
protected:
    Routine Run() override;
};

// Makes choices again that the backend has not confirmed yet.
class IbBeNotifications : public InitializationFunction {
protected:
    InitializationError Run() override;
};
class IbLiveOps : public InitializationFunction { // his calendar may run behind that of others
protected:
    InitializationError Run() override;
};
class IbGameAnalytics : public InitializationFunction {
protected:
    InitializationError Run() override;
};
// Notes whose game it was, for reports of a crash.
class IbFirebase : public InitializationFunction {
protected:
    InitializationError Run() override;
};
class IbAimAssist : public InitializationFunction {
protected:
    InitializationError Run() override;
};
class IbExperimentalCamera : public InitializationFunction {
protected:
    InitializationError Run() override;
};
// Changes the title data for this player. It comes last of all: nothing read later may undo that.
class IbApplyClientPatches : public InitializationFunction {
protected:
    InitializationError Run() override;
};

} // namespace game
