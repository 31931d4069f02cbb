// Finds out how fast this machine draws, and chooses the quality by it: at the very first start, behind the loading page, and
// when the player asks for it in the settings. It has a scene of its own, which leads to the menu, and takes two seconds at
// most. Where nobody looks, or somebody has chosen already, the game goes on with what it has.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/routine.h"
#include "game/common/namespace.h"

#include <memory>
#include <vector>

namespace engine {
class Camera;
class RenderTexture;
} // namespace engine

namespace game {

class Quality;

class Benchmark : public Component {
public:
    Benchmark();
    ~Benchmark() override;
    static bool IsNeeded(); // on the way from the login to the menu
    static void Start();    // from the menu, which comes back afterwards

    static inline bool s_bForSettings = false; // whoever asked for it there wants to read what it has found
    static inline int s_MeasuredLevel = -1;    // of the first start, for whoever counts it
    static int ComputeFrameRate(std::vector<double> i_Seconds); // without the fastest and the slowest; 0 of none
    static int ChooseLevel(int i_FrameRate, int i_Megabytes);   // 0 to 2; -1: it was not measured
    static void AdjustQuality(Quality& io_Quality, int i_Level, bool i_bFewLines);
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    Routine Measure(int i_Level, double i_Seconds, int& o_FrameRate);
    double RenderStep(); // s

    Ref<Camera> m_RenderCamera;
    std::unique_ptr<RenderTexture> m_Picture;
    int32_t m_RenderSteps = 30;
};

} // namespace game
