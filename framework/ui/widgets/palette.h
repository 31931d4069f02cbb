// Palettes: sets of named values that restyle a widget at once. A library gives a family of widgets one palette for each
// state; a handler applies that of its state to all appliers below it, and each of them takes what it knows by id.
//
//   <PaletteLibrary><states><s state="enabled" palette="ui/palettes/button"/><s state="disabled" palette="ui/palettes/button_off"/></states></PaletteLibrary>
//   <PaletteSo><values><v id="back" value="$accent"/><v id="glow" value="true"/></values></PaletteSo>
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/asset.h"
#include "engine/ui/label.h"
#include "framework/core/namespace.h"

#include <string>
#include <vector>

namespace framework {

class PaletteSo : public SettingsAsset {
public:
    // False, and the neutral value, for an id that is not there or means something else.
    bool TryGetColor(const std::string& i_Id, Color& o_Value) const;
    bool TryGetString(const std::string& i_Id, std::string& o_Value) const;
    bool TryGetFloat(const std::string& i_Id, float& o_Value) const;
    bool TryGetBool(const std::string& i_Id, bool& o_Value) const;
    bool TryGetVector(const std::string& i_Id, Vector3& o_Value) const;
    void Visit(Fields& v) override;

private:
    struct Entry {
        std::string id, value;
        void Visit(Fields& v);
    };
    const std::string* Find(const std::string& i_Id) const;
    std::vector<Entry> m_Values;
};

class PaletteLibrary : public SettingsAsset {
public:
    int stateCount() const { return int(m_States.size()); }
    std::vector<std::string> states() const;
    int GetIndexByState(const std::string& i_State) const; // -1: none
    std::string GetStateByIndex(int i_Index) const;
    PaletteSo* GetPaletteByIndex(int i_Index) const;
    PaletteSo* GetPaletteByState(const std::string& i_State) const {
        return GetPaletteByIndex(GetIndexByState(i_State));
    }
    void Visit(Fields& v) override;

private:
    struct State {
        std::string state;
        Ref<PaletteSo> palette;
        void Visit(Fields& v);
    };
    std::vector<State> m_States;
};

class UIElement_Palette_Base : public Component {
public:
    virtual void ApplyPalette(const PaletteSo& i_Palette) = 0;
};

class UIElement_PaletteHandler : public Component {
public:
    int stateCount() const { return m_PaletteLibrary ? m_PaletteLibrary->stateCount() : 0; }
    std::vector<std::string> states() const {
        return m_PaletteLibrary ? m_PaletteLibrary->states() : std::vector<std::string>();
    }
    const std::string& initialState() const { return m_InitialState; }
    int currentStateIndex() const { return m_CurrentStateIndex; }
    std::string currentState() const { return GetStateByIndex(m_CurrentStateIndex); }
    std::string GetStateByIndex(int i_Index) const {
        return m_PaletteLibrary ? m_PaletteLibrary->GetStateByIndex(i_Index) : std::string();
    }
    void SetCurrentState(const std::string& i_State); // an unknown one is ignored
    void SetCurrentStateIndex(int i_Index);
    void UpdateParameters(const std::string& i_State); // its look, without changing the state
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    void UpdatePalette(const PaletteSo* i_Palette);
    Ref<PaletteLibrary> m_PaletteLibrary;
    std::string m_InitialState;
    int m_CurrentStateIndex = 0;
    std::vector<Ref<UIElement_Palette_Base>> m_Targets;
};

// Applies the colour of a palette. Without a target it is that of the widget on its own object, as with all appliers.
class UIElement_Palette_WidgetColor : public UIElement_Palette_Base {
public:
    void ApplyPalette(const PaletteSo& i_Palette) override;
    void Visit(Fields& v) override;

private:
    Ref<Visual> m_Target;
    std::string m_Id;
};
// Applies the gradient of a palette to a label or sprite.
class UIElement_Palette_Gradient : public UIElement_Palette_Base {
public:
    void ApplyPalette(const PaletteSo& i_Palette) override;
    void Visit(Fields& v) override;

private:
    Ref<Visual> m_Target;
    std::string m_GradientEnabledId, m_GradientTopId, m_GradientBottomId;
};
// Turns any component on or off as a palette says, such as a touch area.
class UIElement_Palette_Enabled : public UIElement_Palette_Base {
public:
    void ApplyPalette(const PaletteSo& i_Palette) override;
    void Visit(Fields& v) override;

private:
    std::string m_Component; // class name
    std::string m_Id;
};
class UIElement_Palette_GameObjectActive : public UIElement_Palette_Base {
public:
    void ApplyPalette(const PaletteSo& i_Palette) override;
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_Target;
    std::string m_Id;
};
class UIElement_Palette_Anchor
    : public UIElement_Palette_Base { // values under id + "LeftRelative", id + "TopAbsolute" ...
public:
    void ApplyPalette(const PaletteSo& i_Palette) override;
    void Visit(Fields& v) override;

private:
    Ref<Box> m_Target;
    std::string m_Id;
};

} // namespace framework
