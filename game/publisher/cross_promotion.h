// An icon that leads to another game of the publisher: for a while it lies over the hangar, can be pushed aside, and comes back. What
// it shows says the publisher's service "promotion"; without an address and the player's yes there is none.
//
//   if (auto* promotion = CrossPromotion::instance()) promotion->Show(QLocalization::Get("promotion_title"));
#pragma once

#include "engine/json/json.h"
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "engine/web/web.h"
#include "framework/runtime/singleton.h"
#include "framework/ui/screens/ui_content.h"
#include "game/common/namespace.h"

#include <optional>

namespace game {

struct Promotion {
    std::string pictureUrl, link, campaign, banner;
    float seconds = 0; // that it stays
    std::shared_ptr<Texture> picture;
    static std::optional<Promotion> Read(const std::string& i_Answer); // none: there is none, or it cannot be read
};

class CrossPromotion : public QSingleton<CrossPromotion> {
public:
    void Show(const std::string& i_Title); // in place of the one that is seen; as soon as the service has answered
    void Take();                           // the player has clicked
    bool IsShown() const { return m_Shown.IsRunning(); }

private:
    Routine Run(std::string i_Title);
    Routine Fetch();
    Json Question(const char* i_Method) const;
    std::optional<Promotion> m_Next, m_Now;
    std::shared_ptr<WebRequest> m_Report;
    RoutineHandle m_Shown, m_Fetching;
};

// The icon. A short press opens the other game, a long one lets the player push it aside.
class PromotionIcon : public Component, public PointerHandler {
public:
    void OnPress(bool i_bDown) override;
    void OnDrag(Vector2 i_Delta) override;

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    Vector3 m_Home;
    bool m_bHeld = false;
    double m_Pressed = 0, m_Released = 0; // when
};

class UIContent_Promotion : public UIContent {
public:
    void Fill(const Promotion& i_Promotion, const std::string& i_Title);
    void Visit(Fields& v) override;

private:
    Ref<TextureImage> m_Picture;
    Ref<TextLabel> m_Title;
};

} // namespace game
