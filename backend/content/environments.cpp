/*
 * Gathers a developer's replacement documents by key. Single files come first, and TitleData is
 * opened only when they gave nothing, so the two are not mixed.
 */
#include "backend/content/environments.h"

#include "engine/files/files.h"
#include "engine/json/json.h"
#include "engine/text/log.h"
#include "engine/text/plain_name.h"

#include <filesystem>

namespace backend {

using namespace engine;

std::map<std::string, std::string> Environments::Read(const std::string& i_Folder, const std::string& i_Name) {
    std::map<std::string, std::string> texts;
    if (i_Name.empty() || !IsPlainName(i_Name)) return texts;
    const std::string folder = Files::Join(i_Folder, i_Name), documents = Files::Join(folder, "documents");
    std::string text, error;
    Json json;
    for (const std::string& file : Files::ListTree(documents)) {
        if (!file.ends_with(".json") || !Files::Read(Files::Join(documents, file), text)) continue;
        // The key is the file's name without folders and ending: shop/Chests.json becomes
        // "Chests". Of two with one name the later in the list stays.
        if (Json::TryParse(text, json, &error))
            texts[std::filesystem::path(file).stem()] = json.Write();
        else
            Log::Error("{}/{} is left out: {}", documents, file, error);
    }
    // Here each member holds its document as text already, so it is passed on without being
    // parsed.
    if (texts.empty() && Files::Read(Files::Join(folder, "TitleData"), text) && Json::TryParse(text, json))
        for (const auto& [key, document] : json.members()) texts[key] = document.AsText();
    return texts;
}

} // namespace backend
