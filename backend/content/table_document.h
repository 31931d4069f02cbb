// A document that is computed from a table of its own. Its rule stands in a
// source of its own and registers itself:
//
//   static const TableDocument s_DailyTasks("DailyTasks", "daily_tasks",
//   [](const Table& i_Table) { ... return rows; });
#pragma once

#include "backend/content/tables.h"

namespace backend {

class TableDocument {
public:
    using Compute = Json (*)(const Table& i_Table);
    TableDocument(const char* i_Key, const char* i_Table, Compute i_Compute);
    TableDocument(const TableDocument&) = delete;
    static const std::vector<const TableDocument*>& All();
    const char* const key;   // of the document
    const char* const table; // its name, without ".txt"
    const Compute compute;
};

} // namespace backend
