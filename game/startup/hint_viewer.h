// The hints on the loading page, which the player can page through. First comes what the mode is about, then what helps a
// player of his level.
#pragma once

#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ui_element.h"
#include "framework/ui/widgets/video_player.h"
#include "framework/ui/widgets/wrap_content.h"
#include "game/common/namespace.h"

namespace game {

struct EXT_Hint;

class UIElement_HintViewer : public UIElementBase {
public:
    static void Fill(const std::string& i_GameModeId); // that of the page on the way into a match
    struct Hint {
        std::string text;
        std::string picture, film; // a template, and what plays over it; empty: none
        static Hint Of(const EXT_Hint& i_Hint);
    };
    // A film for each of a player's first battles. Empty: he has seen them.
    static std::vector<Hint> LessonFor(const std::string& i_GameModeId, int i_PlayedBattles);
    void SetHints(std::vector<Hint> i_Hints); // the first one is shown
    int hintCount() const { return int(m_Hints.size()); }
    int selectedHintIndex() const { return m_Selected; } // -1: there is none
    void SelectHintByCircularIndex(int i_Index);         // behind the last comes the first
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void PlayFilm();    // that of the selected hint
    void ShowPicture(); // unless a film plays
    Ref<TextLabel> m_Label;
    Ref<ZoNGUIButtonHandle> m_PrevButton, m_NextButton;
    Ref<SceneObject> m_PictureRoot, m_Picture;
    Ref<FlowTable> m_DotsTable;
    std::vector<Ref<UIElement_ScrollDot>> m_Dots; // the first one is copied as often as there are hints
    Ref<ZoVideoPlayerControllerComponent> m_SimpleVideoPlayer;
    std::vector<Hint> m_Hints;
    int m_Selected = -1;
    Listening m_WhileEnabled;
};

} // namespace game
