/*
 * Keeps the functions of the game by name: each static Function enters itself as the program
 * starts, and Find gives null for an unknown name.
 */
#include "backend/functions/function.h"

#include <map>

namespace backend {

static std::map<std::string, Function::Run>& Functions() {
    // Made at first use, so it exists whichever file's functions are constructed first.
    static std::map<std::string, Function::Run> functions;
    return functions;
}
Function::Function(const char* i_Name, Run i_Run) {
    Functions()[i_Name] = i_Run;
}
Function::Run Function::Find(const std::string& i_Name) {
    auto found = Functions().find(i_Name);
    return found == Functions().end() ? nullptr : found->second;
}

} // namespace backend
