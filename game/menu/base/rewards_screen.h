// Rewards in the player's hands: one after the other they come into view, and with the button they are his.
#pragma once

#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/reward.h"

#include <functional>

namespace game {

class UIElement_Avatar;
class UIElement_Rewards;
struct UIReward;

// One reward: a picture, how much, and of what.
class UIElement_Reward : public UIElementBase {
public:
    void SetReward(const Reward& i_Reward, bool i_bOffered = false); // offered: it is not the player's yet
    void SetPossibleReward(const UIReward& i_Reward);                // with the least and the most of it
    // The kind names the picture: "silver", "gold", "exp", "trophies", "cards", "blueprints", "chest", "consumable",
    // "voucher", "other".
    void SetData(const char* i_Kind, const std::string& i_Amount, const std::string& i_Name);
    void Visit(Fields& v) override;

private:
    void Explain(const UIReward& i_Reward);
    void ShowBlueprints(const Reward& i_Reward, bool i_bOffered);
    Ref<UISwitchController> m_Switch;
    Ref<SceneObject> m_Icon;
    Ref<UIElement_ABSprite> m_Aircraft; // in the icon's place, when it is for a certain one
    Ref<Visual> m_Rarity;               // a stroke in the colour of that one
    Ref<UIElement_Avatar> m_Avatar;
    Ref<UIElement_DynamicSprite> m_Picture; // the same, when it has one that is downloaded
    Ref<TextLabel> m_Amount, m_Name;
    Ref<SceneObject> m_Blueprints; // how near they bring their aircraft
    Ref<TextLabel> m_BlueprintsCount;
    Ref<Gauge> m_BlueprintsBar, m_BlueprintsGain;
    Ref<HoverTip> m_Tooltip;
    Ref<UISwitchController> m_Bonus;
    Ref<UISwitchController> m_Drop; // a sign for how its aircraft is chosen
};

// The screen that shows what the player is given. A chest that he opened flies up from where it stood, shakes, and lets
// them out; a tap on it cuts that short.
class UIContent_Rewards : public UIContent {
public:
    struct Options {
        std::string message;
        Ref<Transform> chest;         // where it stands now; none: the rewards are there at once
        std::string chestSign;        // none: that of any chest
        std::function<void()> onFilm; // a film brings more of them; none: nobody is asked
        bool bFilmDot;                // at its button
    };
    // i_OnDone comes once, when the player has taken them.
    static void ShowRewards(const std::string& i_Title, std::vector<Reward> i_Rewards, std::function<void()> i_OnDone,
                            const Options& i_Options = {});
    static void AddRewards(const std::vector<Reward>& i_Rewards); // to those that are shown now
    static void OfferFilm(std::function<void()> i_OnFilm);        // once more, as when the last one was left early
    static void Dismiss();                                        // without taking them
    bool IsOpening() const { return m_Opening.IsRunning(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override; // takes them, once they are all to be seen
    void Visit(Fields& v) override;

private:
    void OnCreated() override;
    void Take();
    void ShowAll();
    Routine OpenChest();
    bool IsPhaseOver() const;
    Ref<TextLabel> m_Title, m_Message;
    Ref<UIElement_Rewards> m_Cards;
    Ref<ZoNGUIButtonHandle> m_Button, m_FilmButton;
    Ref<SceneObject> m_Veil, m_Chest, m_Converted, m_FilmDot;
    Color m_ChestColor; // of one that has no colour where it comes from
    std::vector<Reward> m_Rewards;
    std::function<void()> m_OnFilm;
    std::function<void()> m_OnDone;
    Ref<Transform> m_From;
    RoutineHandle m_Opening;
    bool m_bHurry = false;
    double m_PhaseEnds = 0;
};

} // namespace game
