// Content that did not ship with the game, on the way to the menu: which version of it belongs to this game, which bundles there
// are, those that everybody needs, and those of the aircraft in the player's hangar.
#pragma once

#include "game/startup/data_behaviors.h"

namespace game {

Routine LoadBundlesConfig(std::string& o_Error); // no error: the version is known now
class IbBundlesConfig : public InitializationRoutine {
protected:
    Routine Run() override;
};
class IbPrerequisitesFile
    : public InitializationRoutine { // lies with the bundles of one version, so that has to be known
protected:
    Routine Run() override;
};
class IbBundlesManifest : public InitializationRoutine {
protected:
    Routine Run() override;
};

// Each name once. Without a skin it is the one in which the aircraft left the factory.
void AddBundlesOfAircraft(std::vector<std::string>& o_Names, const std::string& i_AircraftId,
                          const std::string& i_SkinId);
std::string EquippedSkin(const std::string& i_AircraftId); // of the player's own; empty: none

// Fetches bundles one after the other, counted on the loading page.
class IbBundles : public InitializationRoutine {
protected:
    virtual std::vector<std::string> GetBundles() = 0;
    Routine Run() override;
};
class IbBundlesPrerequisites : public IbBundles {
protected:
    std::vector<std::string> GetBundles() override;
};
class IbBundlesHangar : public IbBundles {
protected:
    std::vector<std::string> GetBundles() override;
};
// Has the models of the hangar built by other threads, while the menu loads.
class IbHangarModels : public InitializationFunction {
protected:
    InitializationError Run() override;
};

} // namespace game
