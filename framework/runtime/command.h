// Another program's output, for developers' tools.
#pragma once

#include "framework/core/namespace.h"

#include <map>
#include <string>
#include <vector>

namespace framework {

class ZoCmd {
public:
    struct Command {
        std::string m_CmdLine;
        std::map<std::string, std::string> m_EnvVariables; // over those that the caller has
    };
    // What it writes to its standard output. The limit in seconds (0: none) covers everything; a command that passes it is
    // ended, with a warning, and what it wrote until then is the answer. One that cannot be started throws.
    static std::string Execute(const std::string& i_Command) { return Execute(Command{i_Command, {}}, 0); }
    static std::string Execute(const Command& i_Command, float i_SecondsTimeout);
    static std::string ExecuteCustomScript(const std::string& i_Command, const std::vector<std::string>& i_Arguments,
                                           float i_SecondsTimeout);
};

} // namespace framework
