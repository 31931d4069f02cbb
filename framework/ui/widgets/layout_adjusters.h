// Layouts follow what they depend on: a text that became longer, a screen of another width. Each of these does one step of a
// layout again as soon as a widget has another size, without a word from the screen.
//
//   <object name="Row"><FlowTable/> <object name="Word"><TextLabel overflow="Grow"/><RepositionTableOnWidgetChange table=".."/></object> ...
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "framework/core/namespace.h"

namespace framework {

class LayoutAdjuster : public Component {
protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    virtual void Listen(Listening& io_WhileEnabled) = 0;
    virtual void Adjust() = 0;                               // also once when it is enabled
    void AdjustWith(Listening& io_WhileEnabled, Box* i_Box); // a box that is no widget never tells its size

private:
    Listening m_WhileEnabled;
};

class MaxFontSizeComponent : public LayoutAdjuster { // letters as high as a part of their room
public:
    void Execute() { Adjust(); }
    void Visit(Fields& v) override;

protected:
    void Listen(Listening& io_WhileEnabled) override;
    void Adjust() override;

private:
    Ref<TextLabel> m_Label;
    Ref<Box> m_Container; // none: the label's own height counts
    float m_Factor = 1;
};

class MaxLabelSizesAutoAdjuster : public LayoutAdjuster { // a label that grows stops at the size of another widget
public:
    void AdjustMaxSizes() { Adjust(); }
    void Visit(Fields& v) override;

protected:
    void Listen(Listening& io_WhileEnabled) override { AdjustWith(io_WhileEnabled, m_ReferenceContainer.get()); }
    void Adjust() override;

private:
    Ref<TextLabel> m_Label;
    Ref<Visual> m_ReferenceContainer;
    bool m_bAdjustMaxHeight = true, m_bAdjustMaxWidth = true;
};

// The labels of a row share what its other widgets leave free, each by its weight.
class QUITableChildrenSizeAdjuster : public LayoutAdjuster {
public:
    void Visit(Fields& v) override;

protected:
    void Listen(Listening& io_WhileEnabled) override;
    void Adjust() override;

private:
    struct DynamicSizeLabel {
        Ref<TextLabel> label;
        float relativeWidth = 1;
        void Visit(Fields& v);
    };
    bool IsCounted(const Visual* i_Widget) const;
    void ShareFreeWidth();
    Ref<Box> m_ReferenceRect; // as large as the row may be
    Ref<FlowTable> m_Table;
    std::vector<DynamicSizeLabel> m_DynamicSizeLabels;
    std::vector<Ref<Visual>> m_FixedSizeWidgets;
    bool m_bAutomaticRepositionOnChanges = false; // when one of the labels has another size
    bool m_bApplyingLogic = false;
};

class RepositionTableOnWidgetChange : public LayoutAdjuster {
public:
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void Listen(Listening& io_WhileEnabled) override { AdjustWith(io_WhileEnabled, m_Widget.get()); }
    void Adjust() override {
        if (m_Table) m_Table->Reposition();
    }

private:
    Ref<FlowTable> m_Table;
    Ref<Visual> m_Widget; // none: its own object's
};

class EnvelopContentAutoExecutor : public LayoutAdjuster { // a frame around contents follows them
public:
    void Visit(Fields& v) override;

protected:
    void Listen(Listening& io_WhileEnabled) override;
    void Adjust() override {
        if (m_EnvelopContent) m_EnvelopContent->Execute();
    }

private:
    Ref<FitToContent> m_EnvelopContent;
    Ref<Visual> m_TriggerWidget;
    Ref<FlowTable> m_TriggerTable;
};

class AnchorsUpdateAutoExecutor : public LayoutAdjuster { // what is tied to a widget elsewhere follows it
public:
    void Visit(Fields& v) override;

protected:
    void Listen(Listening& io_WhileEnabled) override { AdjustWith(io_WhileEnabled, m_TriggerWidget.get()); }
    void Adjust() override { UpdateHierarchyAnchors(m_Target.get(), false); }

private:
    Ref<Transform> m_Target;
    Ref<Visual> m_TriggerWidget;
};

class UIGridColumnCountAdjuster : public Component { // as many cells in a line as there is room for
public:
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override { Adjust(); }
    void OnUpdate() override { Adjust(); }

private:
    void Adjust();
    Ref<CellGrid> m_Grid;
    Ref<Box> m_ReferenceRect; // none: the grid's own frame
};

struct DepthLayer { // panes and widgets that lie at the same height
    std::vector<Ref<Pane>> panes;
    std::vector<Ref<Visual>> widgets;
    void ApplyDepth(int i_Value);
    void Visit(Fields& v);
};
struct DepthLayers { // one above the other
    std::vector<DepthLayer> layers;
    int ApplyDepth(int i_BaseValue); // what is free above them
    void Visit(Fields& v);
};

} // namespace framework
