// The flag of a player's country. One that nobody has drawn, or no country at all, shows a neutral one.
#pragma once

#include "engine/ui/image.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Flag : public Component {
public:
    void Set(const std::string& i_CountryCode);
    void Clear();
    void Visit(Fields& v) override;

private:
    Ref<SpriteImage> m_Flag;
};

} // namespace game
