// A new tier: the aircraft that can be built from now on, new battlefields, and what the tier pays. Its rewards are the
// player's once the backend has said so; who leaves with Escape before that is shown the tier again at the next visit.
#pragma once

#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/requests/request.h"

namespace engine {
class FlowTable;
}

namespace game {

class UIElement_Reward;
class UIElement_TechTree_Aircraft;

class UIElement_NewMap : public UIElementBase { // its picture, its name, and what one finds there
public:
    void SetMap(const std::string& i_MapId);
    void Visit(Fields& v) override;

private:
    Ref<UIElement_ABSprite> m_Picture;
    Ref<TextLabel> m_Name, m_About;
};

class UIContent_UnlockedTier : public UIContent {
public:
    static Routine Celebrate(int i_Tier); // ends when the player goes on

    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override {
        HideImmediate();
        return true;
    }
    void Visit(Fields& v) override;

private:
    void SetTier(int i_Tier);
    void Claim();
    int m_Tier = 0;
    bool m_bOpen = false;
    Ref<TextLabel> m_Title;
    Ref<SceneObject> m_MapsTitle;
    Ref<FlowTable> m_Aircrafts, m_Maps, m_Rewards;
    Ref<UIElement_NewMap> m_MapTemplate;
    Ref<UIElement_TechTree_Aircraft> m_AircraftTemplate;
    Ref<UIElement_Reward> m_RewardTemplate;
    std::vector<Ref<SceneObject>> m_Shown;
    Ref<ZoNGUIButtonHandle> m_ClaimButton;
    RequestPtr m_Request;
};

} // namespace game
