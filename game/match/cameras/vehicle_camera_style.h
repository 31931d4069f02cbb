// A camera style says how a camera looks at an aircraft: a stack of behaviours, each of which places the camera, turns
// it, or sets its angle of view. Behaviours that share a layer refine one another; layers build on each other, from the
// aircraft outwards. A layer in world space is turned into the aircraft's own frame, so that the next one can stand on
// it.
//
// The first behaviour of a layer sees what that layer came to in the last frame, later ones what it has come to in this.
#pragma once

#include "engine/math/quaternion.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "framework/core/class_reference.h"
#include "framework/core/name.h"
#include "game/common/game_data.h"

#include <memory>
#include <vector>

namespace engine {
class Transform;
}

namespace game {

class VehicleCameraComponent;

// Nothing in it tells which frame it is in. The camera hands Calculate its previous view in world
// space, while ExtractCameraTransform(nullptr) returns one in the aircraft's frame.
struct VehicleCameraView {
    Vector3 position;
    Quaternion rotation;
    float fov = 0; // vertical, degrees; 0: says nothing about it

    static const VehicleCameraView s_Origin;
    static constexpr float s_NullFov = 0, s_DefaultFov = 60;
    bool HasValidFov() const { return fov > c_Tiny; }
    // With false any angle becomes 0; with true 40 stays 40 and 0 becomes 60.
    void EnsureFov(bool i_bValidFov) { fov = !i_bValidFov ? s_NullFov : HasValidFov() ? fov : s_DefaultFov; }
};
// Defined out here because the struct is still incomplete inside its own body.
inline const VehicleCameraView VehicleCameraView::s_Origin{};

// What is seen of the aircraft itself.
class VehicleCameraStyleSetup : public SettingsAsset {
public:
    bool bShowPilots = false, bShowCockpit = false;
    void Visit(Fields& v) override {
        v("showPilots", bShowPilots);
        v("showCockpit", bShowCockpit);
    }
};

// Empty, so that an asset entry can point to the data of any behaviour; VehicleCameraBaseBehavior
// casts it back to the type it needs.
class VehicleCameraBehaviorData : public SettingsAsset {};

// One step in a style's stack. The public calls keep the rules and pass on to protected hooks:
// data is set first, then Initialize, then Execute as often as needed, then Uninitialize. The
// pause hook runs only when the value really changes.
class VehicleCameraBehavior : public Tracked {
public:
    enum class Space : int32_t { Local, World };
    virtual const std::type_info& handledDataType() const = 0;
    // World makes VehicleCameraStyle::Calculate convert the result into the target's frame. A
    // behaviour that writes world poses must therefore say so here, or they would be taken as
    // offsets from the aircraft.
    virtual Space space() const { return Space::Local; }
    // While this is false, Execute sets the angle to 0 whatever OnExecute wrote. When true, a
    // missing angle becomes the default.
    virtual bool bWriteFov() const { return false; }

    void SetData(VehicleCameraBehaviorData* i_Data) { OnSetData(i_Data); }
    // Once set up, the hook is not called again; after a failure the next call tries anew. The
    // base hook returns false, so a direct subclass has to override it before it can execute.
    void Initialize() { m_bIsSetup = m_bIsSetup || OnInitialize(); }
    void Uninitialize();
    bool Execute(const VehicleCameraComponent& i_Camera, float i_DeltaTime, const VehicleCameraView& i_LastCameraView,
                 const VehicleCameraView& i_CurrentView, bool i_bFirstApply, VehicleCameraView& o_View);
    void NotifyGamePausedValueChanged(bool i_bGamePausedValue);

    bool bIsSetup() const { return m_bIsSetup; }
    bool bIsGamePaused() const { return m_bIsGamePaused; }
    // BuildFromDataAsset overwrites this with the entry's value. A behaviour added by hand begins
    // its own layer unless this is cleared.
    bool bNewTransformLayer = true;

protected:
    virtual void OnSetData(VehicleCameraBehaviorData*) {}
    virtual bool OnInitialize() { return false; }
    virtual void OnUninitialize() {}
    virtual bool OnExecute(const VehicleCameraComponent&, float, const VehicleCameraView&, const VehicleCameraView&,
                           bool, VehicleCameraView&) {
        return true;
    }
    virtual void OnGamePausedValueChanged(bool) {}
    void ComplainAboutData(const VehicleCameraComponent& i_Camera) const;

private:
    bool m_bIsSetup = false, m_bIsGamePaused = false;
};

// Ties a behaviour to its data class T. It closes the base hooks with final and offers Init,
// Uninit and Run in their place. Run may use data() without a test, because OnExecute does not
// reach it while the data is null.
template <class T>
class VehicleCameraBaseBehavior : public VehicleCameraBehavior {
public:
    const T* data() const { return m_Data.get(); }
    const std::type_info& handledDataType() const override { return typeid(T); }

protected:
    virtual bool Init() { return true; }
    virtual void Uninit() {}
    virtual void Run(const VehicleCameraComponent& i_Camera, float i_DeltaTime,
                     const VehicleCameraView& i_LastCameraView, const VehicleCameraView& i_CurrentView,
                     bool i_bFirstApply, VehicleCameraView& o_View) = 0;

    // Data of another class becomes null here without a word; it shows only in OnExecute, which
    // logs a warning.
    void OnSetData(VehicleCameraBehaviorData* i_Data) final { m_Data = dynamic_cast<T*>(i_Data); }
    bool OnInitialize() final { return Init(); }
    void OnUninitialize() final {
        // Cleared before Uninit, so an override cannot read data() there. To run again after this,
        // the behaviour needs SetData as well as Initialize.
        m_Data = nullptr;
        Uninit();
    }
    bool OnExecute(const VehicleCameraComponent& i_Camera, float dt, const VehicleCameraView& i_Last,
                   const VehicleCameraView& i_Current, bool i_bFirst, VehicleCameraView& o_View) final {
        if (!m_Data) {
            ComplainAboutData(i_Camera);
            // On false, Execute discards the view and hands out the origin instead.
            return false;
        }
        Run(i_Camera, dt, i_Last, i_Current, i_bFirst, o_View);
        return true;
    }

private:
    Ref<T> m_Data;
};

// A style as it is authored, and the styles that an aircraft offers.
class VehicleCameraStyleDataAsset : public GameDataAsset {
public:
    struct BehaviorEntry {
        ZoClassTypeReference behaviorClass;
        Ref<VehicleCameraBehaviorData> data;
        bool bNewTransformLayer = true;
        const ClassInfo* behaviorType() const { return behaviorClass.type(); }
        // Tells only that both parts are present, not that the data suits the class; that is found
        // out by the cast in OnSetData.
        bool bIsValid() const { return data && behaviorType(); }
        void Visit(Fields& v) {
            v("class", behaviorClass);
            v("data", data);
            v("newLayer", bNewTransformLayer);
        }
    };
    VehicleCameraStyleSetup* setup() const { return m_Setup.get(); }
    int behaviorCount() const { return int(m_Behaviors.size()); }
    const BehaviorEntry* GetBehavior(int i_Index) const {
        return i_Index >= 0 && i_Index < behaviorCount() ? &m_Behaviors[size_t(i_Index)] : nullptr;
    }
    void Visit(Fields& v) override {
        v("setup", m_Setup);
        v("behaviors", m_Behaviors);
    }

private:
    Ref<VehicleCameraStyleSetup> m_Setup;
    std::vector<BehaviorEntry> m_Behaviors;
};
// The order of the entries counts: styles are built in this order, and next and previous step
// through it.
class CameraSetDataAsset : public GameDataAsset {
public:
    struct Entry {
        // An entry left with the empty name builds no style, and neither does one without a style
        // asset.
        ZoName id = ZoName::s_EmptyName;
        Ref<VehicleCameraStyleDataAsset> cameraStyleDataAsset;
        void Visit(Fields& v) {
            v("id", id);
            v("style", cameraStyleDataAsset);
        }
    };
    int entryCount() const { return int(m_Entries.size()); }
    const Entry* GetEntry(int i_Index) const {
        return i_Index >= 0 && i_Index < entryCount() ? &m_Entries[size_t(i_Index)] : nullptr;
    }
    void Visit(Fields& v) override { v("entries", m_Entries); }

private:
    std::vector<Entry> m_Entries;
};

// The running form of a style asset. It owns its behaviours, but the setup is the asset's own
// object, so a change to that object reaches each style built from it. The layers keep their views
// between calls.
class VehicleCameraStyle {
public:
    explicit VehicleCameraStyle(ZoName i_Id) : m_Id(i_Id) {}
    static std::unique_ptr<VehicleCameraStyle> BuildFromDataAsset(ZoName i_Id,
                                                                  const VehicleCameraStyleDataAsset* i_DataAsset);

    ZoName id() const { return m_Id; }
    VehicleCameraStyleSetup* setup() const { return m_Setup.get(); }
    void SetSetup(VehicleCameraStyleSetup* i_Setup) { m_Setup = i_Setup; }
    int behaviorCount() const { return int(m_Behaviors.size()); }
    VehicleCameraBehavior* GetBehavior(int i_Index) const {
        return i_Index >= 0 && i_Index < behaviorCount() ? m_Behaviors[size_t(i_Index)].get() : nullptr;
    }
    template <class T>
    T* GetBehavior() const {
        // Goes in stack order and also accepts classes derived from T, so the first match need not
        // be exactly a T.
        for (auto& behavior : m_Behaviors)
            if (T* found = dynamic_cast<T*>(behavior.get())) return found;
        return nullptr;
    }
    void AddBehavior(std::unique_ptr<VehicleCameraBehavior> i_Behavior);
    void Init();
    void Uninit();
    void NotifyGamePausedValueChanged(bool i_bGamePausedValue);

    void Calculate(const VehicleCameraComponent& i_Camera, float i_DeltaTime, const VehicleCameraView& i_PrevCameraView,
                   bool i_bFirstApply);
    // Only reads what the last Calculate left. With a reference the chain starts at its pose and
    // the result is in world space, provided that the layers are relative to that same object.
    VehicleCameraView ExtractCameraTransform(const Transform* i_Reference) const;

private:
    ZoName m_Id;
    Ref<VehicleCameraStyleSetup> m_Setup;
    std::vector<std::unique_ptr<VehicleCameraBehavior>> m_Behaviors;
    std::vector<VehicleCameraView> m_RawLayers,
        m_Layers; // as they came out, and in the aircraft's frame; as many as behaviours
};

} // namespace game
