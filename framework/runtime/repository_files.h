// Single files from a project's repositories, as their file service has them: what hosts and testers share without a new build.
// content/settings/repositories.xml says where that is. As shipped it names no address, and nobody is asked.
//
//   RepositoryFiles::Fetch(RepositoryFiles::c_Backend, "ConfigFiles/BackEndConfig", [](auto i_Text) { if (i_Text) ...; });
#pragma once

#include "engine/objects/asset.h"
#include "framework/core/namespace.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace framework {

class RepositorySettings : public SettingsAsset {
public:
    struct Repository {
        std::string id;
        int32_t project = 0; // its number at the service
        std::string word;    // with which the service lets us in; no log ever has it
        void Visit(Fields& v);
    };
    std::string address; // https://code.example
    std::vector<Repository> repositories;
    void Visit(Fields& v) override;
};

namespace RepositoryFiles {
inline constexpr const char* c_Backend = "backend";

// Nothing when it could not be had, which includes a service that nobody has named.
using OnFile = std::function<void(std::optional<std::string> i_Text)>;
void Fetch(const std::string& i_Repository, const std::string& i_Path, OnFile i_OnFile,
           const std::string& i_Branch = "main");
} // namespace RepositoryFiles

} // namespace framework
