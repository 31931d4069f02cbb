// These pieces of the login load what the game needs to know before it shows a menu: its texts, the backend's
// configuration for this version, the title data with the changes for this player, and the time.
#pragma once

#include "game/startup/initialization_behavior.h"

namespace game {

// Tells the backend with each call what time it is here.
class IbGameTime : public InitializationFunction {
protected:
    InitializationError Run() override;
};
// Tells the backend something with each call.
class IbSetPlayFabSharedParameter : public InitializationFunction {
public:
    void SetKey(std::string i_Key) { m_Key = std::move(i_Key); }
    void SetValue(Json i_Value) { m_Value = std::move(i_Value); }

protected:
    InitializationError Run() override;

private:
    std::string m_Key;
    Json m_Value;
};
class IbLocalizations : public InitializationRoutine {
protected:
    Routine Run() override;
};
Routine LoadHostFile(std::string i_Name, std::string i_Url, std::string& o_Text,
                     std::string& o_Error); // always as it is there now
// What the backend wants of this version of the program. No error: it is known now.
Routine LoadPlayFabConfig(std::string& o_Error);
class IbPlayFabConfig : public InitializationRoutine {
protected:
    Routine Run() override;
};
class IbDownloadTitleDataPatch : public InitializationRoutine {
protected:
    Routine Run() override;
};
// Loads the title data. It asks the player itself when they cannot be had.
class IbTitleData : public InitializationRoutine {
protected:
    Routine Run() override;
};
class IbSyncTime : public InitializationRoutine {
protected:
    Routine Run() override;
};

} // namespace game
