// For tests that draw pictures for people to look at:
//
//   if (!DrawnTests::OpenWindow()) GTEST_SKIP() << "nothing here can draw";
//   Window::SetSize(1600, 900);
//   Picture::Draw();
//   DrawnTests::Save("out/gallery/market/gold.png");
#pragma once

#include "engine/render/renderer.h"
#include "engine/render/window.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace engine::DrawnTests {

// All tests of a process share one window. It is as large as the largest picture, since one without a display can't grow.
inline bool OpenWindow() {
    return Window::Open({.title = "Pictures", .width = 2400, .height = 4000, .bOffscreen = true});
}

inline void Save(const std::string& i_Path) { // what was drawn last
    const std::vector<uint8_t> pixels = Window::ReadPicture();
    const bool bOneColor = pixels.size() < 6 || std::equal(pixels.begin() + 3, pixels.end(), pixels.begin());
    EXPECT_FALSE(bOneColor) << i_Path << " shows nothing";
    EXPECT_TRUE(Window::SavePicture(i_Path));
}

} // namespace engine::DrawnTests
