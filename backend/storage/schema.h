// The tables of the database. Each feature brings its own in its own source, as a list of steps that only grows: a file
// notes for each list how far it has come, and goes on from there when it is opened.
//
//   static const Schema s_Squadrons("squadrons", {
//       "CREATE TABLE squadron (id TEXT PRIMARY KEY, founder TEXT REFERENCES account ON DELETE SET NULL) WITHOUT ROWID",
//       "ALTER TABLE squadron ADD COLUMN motto TEXT NOT NULL DEFAULT ''", // came later: a step that went out never changes
//   });
//
// The base list (accounts and their documents) comes first, the others in any order. So a list changes no tables but its
// own, and refers to the base at most; what belongs to a player goes with him by ON DELETE CASCADE.
#pragma once

#include <string>
#include <vector>

namespace backend {

class Schema {
public:
    struct Steps {
        std::string name;
        std::vector<const char*> steps;
    };
    static constexpr const char* c_Base = "base";

    Schema(const char* i_Name, std::vector<const char*> i_Steps);
    static const std::vector<Steps>& All(); // the base first
};

} // namespace backend
