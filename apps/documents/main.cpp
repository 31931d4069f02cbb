// Writes the title data as one file, as a host serves it, and each document beside it to look at.
//   ./build/documents [folder]
#include "backend/content/content.h"
#include "engine/files/files.h"
#include "engine/text/log.h"

using namespace engine;

int main(int argc, char** argv) {
    std::string folder = argc > 1 ? argv[1] : "out/documents";
    if (folder.starts_with('-')) {
        Log::Info("usage: documents [folder]");
        return 2;
    }
    try {
        backend::Content content("content/documents");
        bool bGood = Files::Write(Files::Join(folder, "TitleData"), content.TitleDataFile());
        for (const auto& [key, text] : content.texts())
            bGood &= Files::Write(Files::Join(folder, key + ".json"), Json::Parse(text).WritePretty());
        Log::Info("{} documents in {}", content.texts().size(), folder);
        return bGood ? 0 : 1;
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return 1;
    }
}
