// Services: components with one live instance, reached from anywhere.
//
//   class ZoPool : public ZoSingleton<ZoPool> {
//   public:
//       void Recycle(SceneObject* i_Object);
//       static constexpr Main<&ZoPool::Recycle> RecycleMain{};     // ZoPool::RecycleMain(object)
//   };
//
// A ZoSingleton is found in the scene or made on first use, under a parent that survives scene loads. Once any component
// of the class has been destroyed there is none for the rest of the process: so a service never stands in a scene that
// unloads. A ZoSingletonSingleScene is placed in a scene, and lives and ends with it.
//
// A Main forwarder asks the instance; without one it answers the neutral value of its result, and calls an OnFailure
// argument with no error.
#pragma once

#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "framework/core/namespace.h"

#include <functional>
#include <type_traits>

namespace framework {

// The callback of a request that failed; without an error when nobody was there to ask.
template <class... A>
struct OnFailure : std::function<void(A...)> {
    using std::function<void(A...)>::function;
    void CallWithoutError() const {
        if (*this) (*this)(std::remove_cvref_t<A>{}...);
    }
};

namespace detail {

template <class A>
void TellFailure(const A& i_Argument) {
    if constexpr (requires { i_Argument.CallWithoutError(); }) i_Argument.CallWithoutError();
}

template <class T, class R, class Call, class... A>
R Forward(Call i_Call, A&&... args) {
    if (T* instance = T::instance()) return i_Call(*instance, std::forward<A>(args)...);
    (TellFailure(args), ...);
    if constexpr (std::is_reference_v<R>) {
        static std::remove_cvref_t<R> s_Neutral{};
        return s_Neutral;
    } else if constexpr (!std::is_void_v<R>)
        return R();
}

} // namespace detail

template <auto Method>
struct Main;
template <class T, class R, class... A, R (T::*Method)(A...)>
struct Main<Method> {
    R operator()(A... args) const {
        return detail::Forward<T, R>([](T& t, A... a) -> R { return (t.*Method)(std::forward<A>(a)...); },
                                     std::forward<A>(args)...);
    }
};
template <class T, class R, class... A, R (T::*Method)(A...) const>
struct Main<Method> {
    R operator()(A... args) const {
        return detail::Forward<T, R>([](T& t, A... a) -> R { return (t.*Method)(std::forward<A>(a)...); },
                                     std::forward<A>(args)...);
    }
};

namespace detail {

SceneObject* MakeServiceObject(const std::string& i_Name, const char* i_ParentName);

struct ZoParent {
    static constexpr const char *name = "-ZoSingletons-", *sceneName = "ZoSingletonSingleScene";
};
struct QParent {
    static constexpr const char *name = "-QSingletons-", *sceneName = "QSingletonSingleScene";
};

template <class T, class Parent>
class Singleton : public Component {
public:
    static constexpr const char* s_SingletonParentGoName = Parent::name;

    static T* instance() {
        if (s_bPendingDestroy) return nullptr;
        if (T* known = s_Instance.get()) return known;
        RegisterReset();
        s_Instance = FindComponent<T>();
        if (!s_Instance) s_Instance = MakeServiceObject(ClassOf<T>().simple, Parent::name)->template AddComponent<T>();
        return s_Instance.get();
    }
    static T* existing() { return s_Instance.get(); } // for those that say goodbye: never makes one

protected:
    void OnDestroyed() override {
        RegisterReset();
        s_bPendingDestroy = true;
    }

private:
    static void RegisterReset() { // a test begins as a process does
        static const bool s_bOnce = (Loop::AtReset([] {
                                         s_Instance = nullptr;
                                         s_bPendingDestroy = false;
                                     }),
                                     true);
        (void)s_bOnce;
    }
    static inline Ref<T> s_Instance;
    static inline bool s_bPendingDestroy = false;
};

template <class T, class Parent>
class SceneSingleton : public Component {
public:
    static T* instance() { return s_Instance.get(); }

protected:
    void OnCreated() override {
        const std::string& simple = ClassOf<T>().simple;
        if (s_Instance) Log::Info("[{}] current is '{}'.", simple, s_Instance->name());
        T* self = dynamic_cast<T*>(this);
        if (!self) {
            Log::Warning("[{}] {} isn't of type '{}'. This gameObject will be destroyed.", simple, Parent::sceneName,
                         simple);
            Destroy(&object());
            return;
        }
        s_Instance = self;
    }
    void OnDestroyed() override {
        if (s_Instance.get() == static_cast<Component*>(this)) s_Instance = nullptr;
    }

private:
    static inline Ref<T> s_Instance;
};

} // namespace detail

template <class T>
class ZoSingleton : public detail::Singleton<T, detail::ZoParent> {};
template <class T>
class QSingleton : public detail::Singleton<T, detail::QParent> {};
template <class T>
class ZoSingletonSingleScene : public detail::SceneSingleton<T, detail::ZoParent> {};
template <class T>
class QSingletonSingleScene : public detail::SceneSingleton<T, detail::QParent> {};

} // namespace framework
