/*
 * Keeps the table of functions by name: each constructor enters its object, and Find looks it up.
 */
#include "backend/player/function.h"

#include <map>

namespace backend {

// Made on first use, since static objects in other files may register before this file's own are
// ready.
static std::map<std::string, const Function*>& Functions() {
    static std::map<std::string, const Function*> functions;
    return functions;
}
Function::Function(const char* i_Name, Run i_Run, Caller i_Caller) : run(i_Run), caller(i_Caller) {
    Functions()[i_Name] = this;
}
const Function* Function::Find(const std::string& i_Name) {
    auto found = Functions().find(i_Name);
    return found == Functions().end() ? nullptr : found->second;
}

} // namespace backend
