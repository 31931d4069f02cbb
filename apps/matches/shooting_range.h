// A hostile coast to practise on: groups of units at the places that the map has for them, to be destroyed.
#pragma once

#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

class UnitGroup;

class ShootingRange : public Component {
public:
    struct Site {
        int32_t spawner = 0; // of the map
        std::string unitGroup;
        std::string heldBy; // by which team
        void Visit(Fields& v);
    };
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    static void SetUp(const Site& i_Site, int i_Index, const UnitGroup& i_Group);
    std::vector<std::string> m_Teams;
    std::vector<Site> m_Sites;
};

} // namespace game
