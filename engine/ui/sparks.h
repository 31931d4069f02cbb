// A burst of small shapes that fly apart and fade: for what was won or finished. One widget draws all of them, in one piece
// with its neighbours. They start in the widget's middle, and follow real time, as all that moves in menus does.
//
//   <Sparks shape="icon star" color="$accent" count="24" size="28" speed="300 700" gravity="600" lifetime="0.9"/>
#pragma once

#include "engine/ui/image.h"

#include <vector>

namespace engine {

class Sparks : public AtlasImage {
public:
    void Play();         // from the beginning
    void StopAndClear(); // nothing is left
    bool IsPlaying() const { return m_bPlaying; }
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    struct Spark {
        Vector2 velocity; // at first
        float size, lifetime, turn;
    };
    std::vector<Spark> m_Sparks;
    int32_t m_Count = 24;
    float m_Size = 24, m_Gravity = 500, m_Lifetime = 1; // units, units a second squared, s
    Vector2 m_Speed{250, 600};                          // from, to
    float m_Time = 0;
    bool m_bPlaying = false;
};

} // namespace engine
