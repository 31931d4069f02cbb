// Lines of less weight than this are written nowhere: neither printed nor kept in a file. Exceptions always are.
//
//   Log::SetLimit(LogType::Warning);   // no Info
#pragma once

#include "engine/text/log.h"

namespace engine::Log {
void SetLimit(LogType i_Last);
}
