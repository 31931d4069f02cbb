// The lists of framework/ui/widgets/list_views.h as the gallery shows them: each with more entries than fit.
#include "framework/runtime/localization.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/list_views.h"
#include "game/common/namespace.h"

namespace game {

// Counts from 1, which leaves 0 free for a row without an entry.
static std::vector<int> Numbers(int i_Count) {
    std::vector<int> numbers;
    for (int i = 1; i <= i_Count; ++i) numbers.push_back(i);
    return numbers;
}
// A number of 0 empties both texts, so a row does not keep what it showed before. Otherwise five
// names go round: 12 gives 12 % 5 + 1 = 3, so "gallery_row_3".
static void Show(UIElement_ListRow& o_Row, int i_Number) {
    o_Row.Set(i_Number ? QLocalization::Get("gallery_row_" + std::to_string(i_Number % 5 + 1)) : "",
              i_Number ? std::to_string(i_Number) : "");
}

class GalleryLongList : public framework::UIElement_PooledScrollView<UIElement_ListRow, int> {
protected:
    void OnStart() override {
        // The data has to be in place before the refresh that shows it; the other two lists keep
        // the same order.
        SetData(Numbers(1000));
        Refresh();
    }
    void BindData(UIElement_ListRow& o_Row, const int& i_Number) override { Show(o_Row, i_Number); }
};
class GalleryWheel : public framework::UIElement_CircularScrollView<UIElement_ListRow, int> {
protected:
    void OnStart() override {
        SetData(Numbers(12));
        Refresh();
    }
    void OnUpdate() override { // its view has its size by now
        // The exchange hands back the old value, so only the first update centres the wheel and
        // later turning is left alone.
        if (!std::exchange(m_bTurned, true)) CenterOnElement(0);
    }
    void BindData(UIElement_ListRow& o_Row, const int& i_Number) override { Show(o_Row, i_Number); }

private:
    bool m_bTurned = false;
};
class GalleryMixedList : public framework::UIElement_DynamicScrollView<UIElement_ListRow, int> {
protected:
    void OnStart() override {
        SetData(Numbers(12));
        Refresh();
    }
    void BindData(UIElement_ListRow& o_Row, const int& i_Number) override {
        Show(o_Row, i_Number);
        // Every third entry is 96 high, the others 56. The height is set in both cases, so a row
        // that held another entry does not keep the wrong one.
        o_Row.GetComponent<Visual>()->SetHeight(i_Number % 3 ? 56 : 96);
    }
};

} // namespace game

template struct engine::Class<game::GalleryLongList>;
template struct engine::Class<game::GalleryWheel>;
template struct engine::Class<game::GalleryMixedList>;
