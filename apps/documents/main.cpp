// Writes everything that the game downloads, as a host serves it: title data, texts, configurations and bundles; and each document
// to look at.
//   ./build/documents [folder]            then  ./build/backend --bundles FOLDER/bundles
// Title data of one's own: ./build/documents VirtualEnvs/mine, change what is to be different in VirtualEnvs/mine/documents (the
// rest may go), and choose "mine" with ./build/client --developer --choose
#include "backend/content/bundles.h"
#include "backend/content/content.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/log.h"
#include "framework/runtime/static_configuration.h"

using namespace engine;

int main(int argc, char** argv) {
    std::string folder = argc > 1 ? argv[1] : "out/documents";
    if (folder.starts_with('-')) {
        Log::Info("usage: documents [folder]");
        return 2;
    }
    try {
        const std::string version = framework::RemoteStaticConf::AssetBundlesVersion();
        backend::Content content(Files::Join(Assets::root(), "documents"));
        bool bGood = Files::Write(Files::Join(folder, "TitleData"), content.TitleDataFile());
        for (const auto& [key, text] : content.texts())
            bGood &= Files::Write(Files::Join(folder, "documents/" + key + ".json"), Json::Parse(text).WritePretty());
        for (const auto& [from, to] : {std::pair("remote", ""), std::pair("Localization", "localizations")})
            for (const std::string& file : Files::ListTree(Files::Join(Assets::root(), from))) {
                std::string bytes;
                bGood &= Files::Read(Files::Join(Files::Join(Assets::root(), from), file), bytes) &&
                         Files::Write(Files::Join(Files::Join(folder, to), file), bytes);
            }
        const int bundles = backend::WriteBundles(Files::Join(folder, "bundles/" + version + "/client"));
        Log::Info("{} documents and {} bundles in {}", content.texts().size(), bundles, folder);
        return bGood && bundles ? 0 : 1;
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return 1;
    }
}
