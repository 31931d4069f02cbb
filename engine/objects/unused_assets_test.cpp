/*
 * Checks with a chain of three assets, a holding b and b holding c, that UnloadUnused frees just
 * what no Ref reaches and what its predicate lets go.
 */
#include "engine/objects/unused_assets.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"

#include <gtest/gtest.h>

using namespace engine;

namespace unused {
struct Holder : SettingsAsset {
    Ref<Holder> other;
    void Visit(Fields& v) override { v("other", other); }
};
} // namespace unused
template struct engine::Class<unused::Holder>;
using unused::Holder;

TEST(UnloadUnused, TakesWhatNobodyHoldsAndThenWhatThatHasHeld) {
    TestWorld world;
    auto bundle = std::make_shared<Assets::Bundle>();
    bundle->files = {
        {"t/a.xml", "<Holder other=\"t/b\"/>"}, {"t/b.xml", "<Holder other=\"t/c\"/>"}, {"t/c.xml", "<Holder/>"}};
    Assets::Add(bundle);
    auto isTest = [](const Asset& i_Asset) { return dynamic_cast<const Holder*>(&i_Asset) != nullptr; };
    auto first = Assets::Load<Holder>("t/a");
    ASSERT_TRUE(first && first->other && first->other->other);
    EXPECT_TRUE(UnloadUnused(isTest).empty());
    auto second = first->other;
    first = nullptr;
    // Only a goes: second still holds b, and b holds c.
    EXPECT_EQ(UnloadUnused(isTest), std::vector<std::string>{"t/a"});
    EXPECT_TRUE(second && second->other);
    second = nullptr;
    EXPECT_TRUE(UnloadUnused([](const Asset&) { return false; }).empty());
    // Nothing holds c once b is gone, so a single call has to go round again to free both, b
    // first.
    EXPECT_EQ(UnloadUnused(isTest), (std::vector<std::string>{"t/b", "t/c"}));
    EXPECT_TRUE(Assets::Load<Holder>("t/a")) << "whoever wants it has it again";
    // Lets go of the asset just loaded before its bundle is removed.
    UnloadUnused(isTest);
    Assets::Remove(bundle.get());
}
