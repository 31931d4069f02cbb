// Draws the panes: widgets in order, neighbours with the same texture and material in one call. What did not change since
// the last frame is not built again, and a pane in which nothing happened costs nothing.
#pragma once

#include <vector>

namespace engine {

class Camera;
class Pane;
class Visual;
struct PaneBatches;

class UIRenderer {
public:
    static void Connect(); // once: draws after every camera that shows widgets
    static void Build(Pane& i_Pane);
    static void Draw(Camera& i_Camera);
    static const PaneBatches& Built(Pane& i_Pane); // what is there to draw now

private:
    static bool Refresh(Visual& i_Visual);
    static void Regroup(const std::vector<Visual*>& i_Visuals, PaneBatches& io_Pane);
    static void Write(Visual& i_Visual, PaneBatches& io_Pane);
};

} // namespace engine
