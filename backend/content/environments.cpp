#include "backend/content/environments.h"

#include "engine/files/files.h"
#include "engine/json/json.h"
#include "engine/text/log.h"

#include <algorithm>
#include <filesystem>

namespace backend {

using namespace engine;

static bool IsGoodName(const std::string& i_Name) { // it becomes part of a path
    return !i_Name.empty() && std::ranges::all_of(i_Name, [](unsigned char c) {
        return (c < 128 && std::isalnum(c)) || c == '-' || c == '_';
    });
}
std::map<std::string, std::string> Environments::Read(const std::string& i_Folder, const std::string& i_Name) {
    std::map<std::string, std::string> texts;
    if (!IsGoodName(i_Name)) return texts;
    const std::string folder = Files::Join(i_Folder, i_Name), documents = Files::Join(folder, "documents");
    std::string text, error;
    Json json;
    for (const std::string& file : Files::ListTree(documents)) {
        if (!file.ends_with(".json") || !Files::Read(Files::Join(documents, file), text)) continue;
        if (Json::TryParse(text, json, &error))
            texts[std::filesystem::path(file).stem()] = json.Write();
        else
            Log::Error("{}/{} is left out: {}", documents, file, error);
    }
    if (texts.empty() && Files::Read(Files::Join(folder, "TitleData"), text) && Json::TryParse(text, json))
        for (const auto& [key, document] : json.members()) texts[key] = document.AsText();
    return texts;
}

} // namespace backend
