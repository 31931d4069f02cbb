// Draws the panes: widgets in order, neighbours with the same texture and material in one call. What did not change since
// the last frame is not built again.
#pragma once

namespace engine {

class Camera;
class Pane;

class UIRenderer {
public:
    static void Connect(); // once: draws after every camera that shows widgets
    static void Build(Pane& i_Pane);
    static void Draw(Camera& i_Camera);
};

} // namespace engine
