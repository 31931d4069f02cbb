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

class InitPlayerPart : public InitializationFunction { // one part of what the call brought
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

class IbClaimOffers : public InitializationRoutine { // paid, and then the game was gone
protected:
    Routine Run() override;
};

class IbBeNotifications : public InitializationFunction { // choices that the backend has not confirmed yet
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
class IbFirebase : public InitializationFunction { // whose game it was, for reports of a crash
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
class IbApplyClientPatches : public InitializationFunction { // last of all: nothing read later may undo them
protected:
    InitializationError Run() override;
};

} // namespace game
