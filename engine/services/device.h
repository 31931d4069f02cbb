// The machine and the application as the game sees them.
#pragma once

#include "engine/objects/event.h"

#include <string>
#include <vector>

namespace engine {

class Device {
public:
    static std::string
    uniqueId(); // the player's key to the account: never log it. Made once, for its owner's eyes only
    // From now on another one, which is of use with this host alone: no host can open the player's account at another.
    static void UseIdFor(const std::string& i_Host);
    static std::string model();
    static std::string system();   // "Linux 6.1"
    static std::string language(); // "English", "German", ...: how the 13 languages are named
    static std::string NameOfLanguage(std::string_view i_Locale); // "de" or "de_AT": "German"; empty: none of them
    static std::string region();                                  // "DE"
    static int processorCount();
    static int memoryMegabytes();
    static bool HasSlept(); // since the last call

    static const char* applicationVersion() { return "1.0.0"; }
    static const std::vector<std::string>& commandLine();
    static void SetCommandLine(int i_Count, char** i_Arguments);
    static std::string CommandLineValue(std::string_view i_Name, std::string_view i_Default = {}); // of "--name value"
    static bool HasCommandLine(std::string_view i_Name);

    static EventPort<>& onLowMemory();
};

} // namespace engine
