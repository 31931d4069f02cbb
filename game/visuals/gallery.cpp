/*
 * Fills and opens pieces of the interface so that they can be looked at without playing. The
 * functions for a single popup, tooltip or screen start the UI manager first and then open their
 * one thing. ShowFeature instead builds a whole page from the templates in a feature's folders:
 * Shelf lays them out in rows, and GalleryState is added to each. The example screen fills its
 * list before it appears and listens to its controls once it has.
 */
#include "game/visuals/gallery.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/text/player_culture.h"
#include "engine/ui/layout.h"
#include "engine/ui/stage.h"
#include "framework/core/scene_helpers.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/page.h"
#include "framework/ui/screens/popups.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/web_view.h"
#include "framework/ui/widgets/dropdown.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/app/click_hint.h"

namespace game {

void GalleryState::Visit(Fields& v) {
    v("look", m_Look);
    v("state", m_State);
}
// Runs at the start and again in each late update, so a look or layer that other code changed
// during the frame is set back. Each step is left out where the widget lacks the component; a
// normal look or an empty state name changes nothing.
void GalleryState::Show() {
    if (auto* button = GetComponent<PushButton>(); button && m_Look != PushButton::Look::Normal)
        button->SetLook(m_Look, true);
    if (auto* page = GetComponent<ZoNGUIPage>(); page && !page->isOpen()) page->OpenImmediate();
    if (auto* layers = GetComponent<UISwitchController>(); layers && !m_State.empty())
        layers->SetLayerState("default", m_State, true);
}

void Gallery::OnCreated() {
    // The inner lambda copies the plain function pointer, so nothing in the listener refers to
    // locals that are gone when the click comes. A button that is not in the scene gives an empty
    // handle.
    auto opens = [this](const char* i_Name, void (*i_Show)()) {
        SceneObject* button = FindObject(i_Name);
        Ref<ZoNGUIButtonHandle> handle = button ? button->GetComponent<ZoNGUIButtonHandle>() : nullptr;
        m_WhileThere.To(handle, &ZoNGUIButtonHandle::onClickEvent, [i_Show] { i_Show(); });
    };
    opens("P1", ShowScreen);
    opens("P5", ShowPopup);
    opens("P33", ShowTooltip);
    for (auto* dropdown : FindComponents<UIElement_Button_Dropdown>())
        dropdown->SetEntries({{"a", "1920 x 1080", {}}, {"b", "2560 x 1440", {}}, {"c", "3840 x 2160", {}}});
    for (auto* tooltip : FindComponents<UIElement_Tooltip>())
        tooltip->Setup(
            nullptr, {tooltip->transform().position(), TooltipUtility::What(QLocalization::Get("gallery_tooltip")).rows,
                      TooltipPosition::Top});
}
static void StartScreens() {
    // Static, because the manager is handed its address: it has to outlive this call, and repeated
    // calls pass the same object.
    static UIManagerSettings s_Settings;
    UIManager::InitializeMain(&s_Settings);
}
void Gallery::ShowTooltip() {
    StartScreens();
    // Adds the common prefix: "card_3" looks up "gallery_card_3".
    auto text = [](const char* key) { return QLocalization::Get(std::string("gallery_") + key); };
    using Row = TooltipElementConfiguration;
    if (SceneObject* card = FindObject("P33"))
        TooltipUtility::ShowTooltip(
            card,
            TooltipElementsConfiguration{Row::Label(text("tooltip")), Row::GreenButton(text("secondary"), {}),
                                         Row::LockButton(text("card_3"), {})},
            TooltipPosition::Right, 0, false);
}
void Gallery::ShowHints() { // both looks, of which the client settings choose one
    ShowScreen();
    auto* screen = UIManager::GetContentMain<UIContent_GalleryScreen>(false);
    // Without a screen the list is empty, so the size test below covers that case too.
    const auto buttons = screen ? screen->GetComponentsInChildren<PushButton>() : std::vector<PushButton*>();
    if (buttons.size() < 2) return;
    // The first button gets its hint in the regular way. The arrow is then looked up in the hint's
    // content and pointed by hand at the last button, which is why two buttons are needed.
    ClickHints::Show(&buttons.front()->object(), &buttons.front()->transform());
    auto* hints = UIManager::GetContentMain<UIContent_ClickHint>(false);
    auto* arrow = hints ? hints->GetComponentInChildren<UIElement_ClickHint_Arrow>(true) : nullptr;
    if (!arrow) return;
    arrow->Setup(&buttons.back()->transform(), &hints->transform(), HintPosition::None);
    arrow->SetVisible(true);
}
void Gallery::ShowPopup() {
    StartScreens();
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>();
    if (!popup) return;
    auto text = [](const char* key) { return QLocalization::Get(std::string("gallery_popup_") + key); };
    popup->Init(text("title"), text("message"), text("yes"), text("other"), text("no"), {}, {}, {}, true);
    popup->Show();
}
void Gallery::ShowWebPage() {
    StartScreens();
    UIContent_WebView::Open("https://news.example/2027/the-winter-season?from=game&language=" + std::string(120, 'x'));
}

void Gallery::ShowScreen() {
    StartScreens();
    if (auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_GalleryScreen>()) screen->ShowImmediate();
}

// --- a page for each feature ---

std::vector<std::string> Gallery::Features() {
    std::vector<std::string> features;
    for (std::string_view folder : {"ui/", "QUI/"})
        for (const std::string& path : Assets::List(folder, ".xml"))
            if (size_t end = path.find('/', folder.size()); end != path.npos)
                features.push_back(path.substr(folder.size(), end - folder.size()));
    std::erase(features, "match"); // empty without one: those are drawn from a whole match
    // A feature comes in once for each of its files, from both folders. Unique removes only
    // neighbours that are equal, so the sorting has to come first.
    std::sort(features.begin(), features.end());
    features.erase(std::unique(features.begin(), features.end()), features.end());
    return features;
}

namespace {
struct Shelf { // from the left to the right, and then the next row
    static constexpr float c_Width = 1920, c_Gap = 40, c_NameHeight = 36;
    SceneObject* holder;
    float screenScale;
    // The top left corner of the next entry, name included, counted from the left and top edges of
    // the page. y grows downwards here and is negated when something is placed.
    float x = c_Gap, y = c_Gap, rowHeight = 0;

    void Put(const std::string& i_Path) {
        Ref<Template> piece = Assets::Load<Template>(i_Path);
        if (!piece || piece->root().GetComponentInChildren<Stage>(true)) return; // all at once is no piece
        SceneObject* cell = SceneObject::Make("Cell", holder);
        // A box anchored on its left and right takes its width from its parent, so the cell needs
        // a size before the piece is made in it. 1840 is the page less a gap on each side.
        if (auto* box = piece->root().GetComponent<Box>(); box && box->leftAnchor.IsHeld() && box->rightAnchor.IsHeld())
            cell->AddComponent<Frame>()->SetSize(1840, 900); // it fills what it lies in
        SceneObject* made = Instantiate(piece->root(), cell);
        made->AddComponent<GalleryState>();
        auto* pane = made->GetComponent<Pane>(); // only screens have one, and they are as large as their window
        // A screen is clipped to 1920 x 1080 and gets a backdrop of the same size, so it shows the
        // full window even where it draws nothing.
        if (pane) {
            pane->bClip = true;
            pane->SetClip({}, {1920, 1080});
            auto* back = SceneObject::Make("Back", cell)->AddComponent<AtlasImage>();
            back->SetSize(1920, 1080);
            back->SetColor({0.2f, 0.31f, 0.38f});
        }
        // A screen is measured with its whole cell, which takes in the backdrop, and any other
        // piece by itself.
        Bounds bounds = WidgetBounds(cell->transform(), pane ? cell->transform() : made->transform());
        Vector3 size = bounds.size();
        // Pieces shrink to half the page's width and 700 high but are never enlarged: 1200 x 300
        // gives min(1, 0.8, 2.33) = 0.8. Screens share one scale, so they stay comparable.
        float scale = pane ? screenScale : std::min(1.f, std::min(c_Width / 2 / size.x, 700 / size.y));
        // The row must be changed before the corner is worked out from x and y. At scale 0.3 a
        // screen is 576 wide; with names no wider than that, the third ends at 1848, within the
        // limit of 1880, and the fourth starts a new row.
        if (x + size.x * scale > c_Width - c_Gap) NextRow();
        cell->transform().SetLocalScale({scale, scale, 1});
        // The page is centred on x = 0, so its left edge is at -960. The first piece has its
        // corner at (-920, -76) and its name above it at (-920, -40).
        Vector3 corner(-c_Width / 2 + x, -y - c_NameHeight, 0);
        // Takes off the scaled top left of the bounds, so the visible corner lands on the spot
        // whatever the pivot is. Bounds from (-50, -20) to (50, 20) at scale 1 move the cell by
        // (50, -20).
        cell->transform().SetLocalPosition(corner - Vector3(bounds.min().x, bounds.max().y, 0) * scale);
        auto* name = SceneObject::Make("Name", holder)->AddComponent<TextLabel>();
        name->SetPivot(Pivot::TopLeft);
        name->SetOverflow(Overflow::Grow);
        name->SetText(i_Path);
        name->transform().SetLocalPosition(corner + Vector3(0, c_NameHeight, 0));
        // A long path can be wider than its piece, so the wider of the two decides where the next
        // one starts.
        x += std::max(size.x * scale, float(name->width())) + c_Gap;
        rowHeight = std::max(rowHeight, size.y * scale + c_NameHeight + c_Gap);
    }
    void NextRow() {
        x = c_Gap;
        // The height is set back to 0 as it is added, so closing an empty row leaves y as it is.
        y += std::exchange(rowHeight, 0.f);
    }
};
} // namespace

int Gallery::ShowFeature(const std::string& i_Feature) {
    SceneObject* stage = SceneObject::Make("Stage");
    stage->SetLayer(LayerUI);
    stage->AddComponent<Stage>();
    SceneObject* page = SceneObject::Make("Page", stage);
    page->AddComponent<Pane>();
    auto* back = SceneObject::Make("Back", page)->AddComponent<AtlasImage>();
    back->SetSize(1920, 10000);
    back->SetColor({0.13f, 0.2f, 0.26f});
    SceneObject* top = SceneObject::Make("Top", page);
    top->AddComponent<Frame>()->topAnchor = {{1, 0, true}, {}, {}};
    top->GetComponent<Frame>()->SetAnchorUpdate(AnchorUpdate::EveryFrame); // the window follows the page's height
    top->GetComponent<Frame>()->SetPivot(Pivot::Top);
    // The two folders are read one after the other, so the pieces from "ui/" come first on the
    // page.
    std::vector<std::string> paths = Assets::List("ui/" + i_Feature, ".xml");
    for (const std::string& path : Assets::List("QUI/" + i_Feature, ".xml")) paths.push_back(path);
    Shelf shelf{top, paths.size() < 40 ? 0.3f : 0.18f}; // three or five screens a row
    for (const std::string& path : paths) shelf.Put(path);
    // y grows only when a row is closed. Without this the last row would be missing from the
    // height that is returned.
    shelf.NextRow();
    // Done at the end and for all children, because the pieces were added after the stage got its
    // own layer.
    ZoGameObjectFunctionLibrary::SetLayer(stage, LayerUI, true);
    return int(shelf.y);
}

// --- an example ---

void UIContent_GalleryScreen::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("tabs", m_Tabs);
    v("list", m_List);
    v("chosen", m_Chosen);
    v("button", m_Button);
}
void UIContent_GalleryScreen::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // Choosing a tab fills the list anew and so also sets the chosen text back to the first row; a
    // click on a row changes only that text.
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, this, &UIContent_GalleryScreen::ShowList);
    m_WhileShown.To(m_List, &ListView::onRowClick, this, &UIContent_GalleryScreen::Choose);
    m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [] { Gallery::ShowPopup(); });
}
static std::string RowText(int i_Row) {
    // Five texts go round: rows 0 to 4 use keys 1 to 5, and row 5 uses key 1 again.
    return QLocalization::Get("gallery_row_" + std::to_string(i_Row % 5 + 1));
}
void UIContent_GalleryScreen::ShowList(int i_Tab) {
    // The tab is captured by value, because rows may still be filled after this call has returned.
    // The numbers stay positive: the last row, 29, has 1641 on the first tab and 3282 on the
    // second.
    m_List->Fill<UIElement_ListRow>(30, [i_Tab](UIElement_ListRow& row, int i) {
        row.Set(RowText(i), PlayerCulture::Current().Number((12400 - i * 371) * (i_Tab + 1)));
    });
    Choose(0);
}
void UIContent_GalleryScreen::Choose(int i_Row) {
    UIBinder::Bind(m_Chosen, RowText(i_Row));
}

} // namespace game

template struct engine::Class<game::GalleryState>;
template struct engine::Class<game::Gallery>;
template struct engine::Class<game::UIContent_GalleryScreen>;
