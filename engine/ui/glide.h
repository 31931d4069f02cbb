// Things that find their place by themselves: gliding to a target, and lists that come to rest with a child in the middle.
#pragma once

#include "engine/ui/scroll.h"

namespace engine {

// Takes an object, or the contents of a scrolling pane, to a place: fast at first, then ever slower. It can be aimed anew
// on its way, and is disabled once it is there.
class GlideTo : public Component {
public:
    Vector3 target; // of the local position
    float strength = 10;
    EventList onFinished;
    static GlideTo* Begin(SceneObject& i_Object, const Vector3& i_Target, float i_Strength);
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;
};

// Brings a scroll area to rest with a child in its middle. It stands on the object whose children are the cards.
class SnapToChild : public Component {
public:
    float strength = 8;
    EventList onFinished; // a child has come to rest in the middle

    SceneObject* centeredObject() const { return m_Centered.get(); }
    void Recenter(); // on the child nearest to where the movement would end
    void CenterOn(SceneObject* i_Child);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnStart() override { Recenter(); }

private:
    Vector3 Middle() const; // of the view, in the world
    Ref<ScrollArea> m_Area;
    Ref<SceneObject> m_Centered;
};

} // namespace engine
