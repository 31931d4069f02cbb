// The pages of the market as players see them, in out/gallery/market: look there after a change.
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "framework/ui/ui_manager.h"
#include "game/menu/store/film_screen.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

class GalleryOfTheMarket : public testing::Test {
protected:
    GalleryOfTheMarket() {
        Preferences::DeleteAll();
        player.Login("device");
        if (!Window::IsOpen()) Window::Open({.title = "Market", .width = 2000, .height = 900, .bOffscreen = true});
        Window::SetSize(1600, 900);
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
    }
    ~GalleryOfTheMarket() override { Preferences::DeleteAll(); }
    void Save(const std::string& i_Name) {
        player.Run(3);
        Picture::Draw();
        Window::SavePicture("out/gallery/market/" + i_Name + ".png");
    }
    LogCapture silence;
    UIManagerSettings settings;
    SimulatedPlayer player{std::make_shared<EmbeddedBackend>(":memory:", "content/documents")};
};

TEST_F(GalleryOfTheMarket, AFilm) {
    std::optional<bool> watched;
    Ads::Watch(AdsPlacementType::Chests, [&](bool i_bWatched) { watched = i_bWatched; });
    player.Run(100, 0.04);
    Save("film");
    EXPECT_FALSE(watched);
    player.Run(200, 0.04);
    EXPECT_EQ(watched, true);
}

} // namespace
} // namespace backend
