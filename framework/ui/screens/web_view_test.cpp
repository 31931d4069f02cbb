/*
 * Tests the web page screen from a refused address through opening, changing and closing a page.
 * It runs on a test world with a UI manager, and a small shell script takes the browser's place.
 * The steps build on each other: the counters and the open page carry over from one to the next.
 */
#include "framework/ui/screens/web_view.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/ui/screens/ui_manager.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

using namespace framework;

TEST(UIContent_WebView, ShowsWhoseAddressItIsUntilSomebodyCloses) {
    TestWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    ASSERT_FALSE(UIContent_WebView::Open("market://details?id=x")) << "leads nowhere, so nothing opens";
    EXPECT_EQ(UIManager::visibleContentCountMain(), 0);

    ASSERT_TRUE(UIContent_WebView::Open("https://news.example/today"));
    auto* screen = UIManager::GetContentMain<UIContent_WebView>(true);
    auto* page = screen->GetComponent<NGUIWebView>();
    int opened = 0, closed = 0;
    // Subscribed after the first page was opened, so that opening isn't counted and both counters
    // start from 0.
    page->onOpenEvent().Subscribe([&](const std::string&) { ++opened; });
    page->onCloseEvent().Subscribe([&] { ++closed; });
    world.Run(30);
    EXPECT_TRUE(page->bIsShowing());
    auto text = [&](const char* i_Label) {
        return screen->object().Find("Screen/Body/" + std::string(i_Label))->GetComponent<TextLabel>()->text();
    };
    EXPECT_EQ(text("Host"), "news.example");
    EXPECT_EQ(text("Address"), "https://news.example/today");

    screen->OpenUrl("https://news.example/today", "News");
    EXPECT_EQ(text("Title"), "News");
    EXPECT_EQ(opened, 0) << "the same page";
    screen->OpenUrl("https://news.example/other");
    EXPECT_EQ(opened, 1);

    // Two quick clicks open one tab. What stands in for the browser counts.
    const std::string folder = testing::TempDir() + "/browser", path = getenv("PATH");
    // The script notes each address it is given, stays busy for a tenth of a second so the second
    // click falls into that time, and then fails with exit code 1.
    Files::Write(folder + "/xdg-open", "#!/bin/sh\necho $1 >> " + folder + "/opened\nsleep 0.1\nexit 1\n");
    chmod((folder + "/xdg-open").c_str(), 0755);
    // The folder goes in front of the search path, so this xdg-open is found before an installed
    // one.
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    auto* open = screen->object().Find("Screen/Body/Buttons/Open")->GetComponent<PushButton>();
    open->OnClick();
    const std::string opening = text("Note");
    open->OnClick();
    // Waits for the note to change, for at most 500 rounds of 10 ms, about 5 seconds; running the
    // world lets the answer arrive.
    for (int i = 0; i < 500 && text("Note") == opening; ++i) {
        usleep(10000);
        world.Run();
    }
    EXPECT_NE(text("Note"), opening) << "it could not be opened, and says so";
    std::string calls;
    Files::Read(folder + "/opened", calls);
    EXPECT_EQ(calls, "https://news.example/other\n");
    // The environment belongs to the whole process, so the old path is put back for tests that run
    // later.
    setenv("PATH", path.c_str(), 1);
    Files::DeleteTree(folder);

    EXPECT_TRUE(screen->ContentBackNavigation());
    world.Run(30);
    // The back button closes the page and hides the screen, yet the close event comes once.
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(page->bIsShowing());
    EXPECT_EQ(UIManager::visibleContentCountMain(), 0);
}
