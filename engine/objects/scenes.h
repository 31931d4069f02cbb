// Scenes: sets of objects that come and go together. content/scenes/<name>.xml holds one.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct SceneLoad { // pollable; waited for with Until{[&] { return load->bDone; }}
    bool bDone = false;
    bool bFailed = false;
    float progress = 0;
};

class Scenes {
public:
    // The load happens between two frames; the old scene runs on until it is replaced. A load goes on when nobody
    // waits for it any more.
    static std::shared_ptr<SceneLoad> Load(std::string i_Name, bool i_bAdditive = false);
    static const std::string& active();
    static bool SetActive(std::string_view i_Name); // where new roots go
    static bool IsLoaded(std::string_view i_Name);
    static bool Exists(std::string_view i_Name);
};

} // namespace engine
