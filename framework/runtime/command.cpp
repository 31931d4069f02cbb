/*
 * Runs another program through RunProcess and hands back what it wrote, given either as a line for
 * bash or as a program with its arguments. Both public methods end in Output, which turns a failed
 * start into an exception.
 */
#include "framework/runtime/command.h"

#include "engine/files/files.h"
#include "engine/files/process.h"
#include "engine/math/vector.h"
#include "engine/text/text.h"

#include <cstdlib>
#include <stdexcept>

namespace framework {

static std::string Output(const std::vector<std::string>& i_Command,
                          const std::map<std::string, std::string>& i_Environment, float i_SecondsTimeout) {
    // A limit of c_Tiny or less, negative ones included, is passed on as 0, which means no limit.
    ProcessResult result = RunProcess(i_Command, i_Environment, i_SecondsTimeout > c_Tiny ? i_SecondsTimeout : 0);
    // For Execute the program is bash itself, so a mistake inside the command line does not throw
    // here.
    if (!result.bStarted) throw std::runtime_error(i_Command[0] + " could not be started");
    return result.output;
}
std::string ZoCmd::Execute(const Command& i_Command, float i_SecondsTimeout) {
    return Output({"/bin/bash", "-c", i_Command.m_CmdLine}, i_Command.m_EnvVariables,
                  i_SecondsTimeout); // one argument: quotes in it stay quotes
}
std::string ZoCmd::ExecuteCustomScript(const std::string& i_Command, const std::vector<std::string>& i_Arguments,
                                       float i_SecondsTimeout) {
    const char* ours = std::getenv("PATH");
    std::string path = std::string(ours ? ours : "") + ":/usr/local/bin:", program = i_Command;
    // A bare name is looked for folder by folder and the first hit wins; without a hit it is
    // passed on unchanged.
    if (program.find('/') == program.npos) // its own path counts, not ours
        for (const std::string& folder : Split(path, ':', true))
            if (Files::Exists(folder + "/" + i_Command)) {
                program = folder + "/" + i_Command;
                break;
            }
    std::vector<std::string> command{program};
    command.insert(command.end(), i_Arguments.begin(), i_Arguments.end());
    // The program gets the extended path too, so what it calls in turn is looked up in the same
    // folders.
    return Output(command, {{"PATH", path}}, i_SecondsTimeout);
}

} // namespace framework
