// Some players have other numbers than all others, to find out which are better. content/documents/experiments.json:
//
//   [{"name": "cheap_slots", "share": 0.5, "flags": ["match"], "rows": {"HangarSlots": [{"id": "slot_3", "price": 200}]}}]
//
// With the flag "fragment-online" only players fly together who have the same.
// A row changes the one with the same id (and level, where there are levels), or is new. Who takes part follows from his account and
// the name, so nobody is drawn, and nothing is stored. For him the backend reckons with the same rows that his game shows.
#pragma once

#include "backend/content/content.h"

namespace backend::Experiments {

std::vector<std::string> Of(const std::string& i_Account, const Content& i_Content);       // by name
std::vector<std::string> OnlineOf(const std::string& i_Account, const Content& i_Content); // those that change matches
Json Describe(const std::vector<std::string>& i_Names, const Content& i_Content);          // [{"id", "flags"}]
std::map<std::string, std::string> ChangedDocuments(const std::vector<std::string>& i_Names, const Content& i_Content);

} // namespace backend::Experiments
