// Pictures of the menu's pages for people to look at, in out/gallery. Each test that draws pages uses these two:
//
//   auto* page = Gallery::Load<UIContent_Settings>();       // says why when it cannot be loaded
//   page->ShowImmediate();
//   player.Run(8, 0.2);
//   Gallery::Save("profile/account", page);                 // also finds labels without room for their text
#pragma once

#include "engine/render/drawn_tests.h"
#include "engine/text/log.h"
#include "engine/ui/label.h"
#include "framework/ui/screens/ui_manager.h"

#include <gtest/gtest.h>

namespace backend::Gallery {

template <class T>
T* Load() {
    engine::LogCapture log;
    T* page = framework::UIManager::GetOrLoadContentByTypeMain<T>();
    std::string why;
    for (const engine::LogLine& line : log.lines)
        if (line.type != engine::LogType::Info) why += line.text + "\n";
    EXPECT_TRUE(page) << engine::ClassOf<T>().simple << " could not be loaded\n" << why;
    return page;
}

inline void Save(const std::string& i_Name, const engine::Component* i_Page = nullptr) {
    constexpr float c_Smallest = 0.6f; // of the size that its place has; below that nobody can read it
    engine::Picture::Draw();
    engine::DrawnTests::Save("out/gallery/" + i_Name + ".png");
    if (!i_Page) return;
    for (engine::TextLabel* label : i_Page->GetComponentsInChildren<engine::TextLabel>(false))
        EXPECT_GE(label->shrunk(), c_Smallest) << i_Name << ": " << label->text();
}

} // namespace backend::Gallery
