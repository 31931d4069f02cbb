// Multicast events whose subscribers can be taken off again by naming them.
//
//   class Hangar {
//   public:
//       auto& onSlotChangedEvent() { return m_OnSlotChangedEvent.port(); }   // subscribe and unsubscribe only
//   private:
//       Event<int> m_OnSlotChangedEvent;                                     // only the owner raises it
//   };
//   hangar.onSlotChangedEvent().Subscribe(this, &Menu::OnSlotChanged);
//
// Raising calls the list as it was when the raise began, in order of subscription. The same callback twice is
// called twice; unsubscribing takes its last entry; an absent one is ignored. A destroyed subscriber is skipped,
// and leaves the list when it next grows.
#pragma once

#include "engine/objects/ref.h"

#include <algorithm>
#include <cstring>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

template <class... Args>
class Callback {
public:
    Callback() = default;

    template <class T, class M, class = std::enable_if_t<std::is_member_function_pointer_v<M>>>
    Callback(T* i_Owner, M i_Method)
        : m_Call([i_Owner, i_Method](Args... args) { (i_Owner->*i_Method)(args...); }), m_Identity(i_Owner) {
        static_assert(sizeof(M) <= sizeof(m_Method));
        std::memcpy(m_Method, &i_Method, sizeof(M));
        Track(i_Owner);
    }
    // A lambda that ends with its owner.
    template <class T, class F, class = std::enable_if_t<std::is_invocable_v<F, Args...>>, class = void>
    Callback(T* i_Owner, F i_Function) : Callback(std::move(i_Function)) {
        Track(i_Owner);
    }

    // A lambda is equal only to copies of this callback: keep one to unsubscribe it.
    template <class F, class = std::enable_if_t<std::is_invocable_v<F, Args...>>>
    Callback(F i_Function) : m_Call(std::move(i_Function)), m_Token(std::make_shared<char>()) {
        m_Identity = m_Token.get();
    }

    explicit operator bool() const { return m_Call && (!m_bTracked || m_Owner); }
    void operator()(Args... args) const {
        if (*this) m_Call(args...);
    }
    friend bool operator==(const Callback& a, const Callback& b) {
        return a.m_Identity == b.m_Identity && std::memcmp(a.m_Method, b.m_Method, sizeof a.m_Method) == 0;
    }

private:
    template <class T>
    void Track(T* i_Owner) {
        if constexpr (std::is_base_of_v<Tracked, T>)
            m_Owner = i_Owner;
        else if constexpr (std::is_polymorphic_v<T>)
            m_Owner = dynamic_cast<const Tracked*>(i_Owner);
        m_bTracked = bool(m_Owner);
    }
    std::function<void(Args...)> m_Call;
    const void* m_Identity = nullptr;
    char m_Method[2 * sizeof(void*)] = {};
    Ref<const Tracked> m_Owner;
    bool m_bTracked = false;
    std::shared_ptr<char> m_Token;
};

template <class... Args>
class EventPort {
public:
    void Subscribe(Callback<Args...> i_Callback) {
        auto& list = Own();
        if (list.size() == list.capacity())
            std::erase_if(list, [](const auto& c) { return !c; }); // the dead leave when room is short
        list.push_back(std::move(i_Callback));
    }
    void Unsubscribe(const Callback<Args...>& i_Callback) {
        if (!m_List) return;
        auto it = std::find(m_List->rbegin(), m_List->rend(), i_Callback);
        if (it == m_List->rend()) return;
        auto at = std::next(it).base() - m_List->begin();
        auto& list = Own();
        list.erase(list.begin() + at);
    }
    template <class T, class M>
    void Subscribe(T* i_Owner, M i_Method) {
        Subscribe(Callback<Args...>(i_Owner, i_Method));
    }
    template <class T, class M>
    void Unsubscribe(T* i_Owner, M i_Method) {
        Unsubscribe(Callback<Args...>(i_Owner, i_Method));
    }

protected:
    using List = std::vector<Callback<Args...>>;
    List& Own() { // a running raise keeps the list that it began with
        if (!m_List)
            m_List = std::make_shared<List>();
        else if (m_List.use_count() > 1)
            m_List = std::make_shared<List>(*m_List);
        return *m_List;
    }
    std::shared_ptr<List> m_List;
};

// Subscriptions that last while something is shown; all end with one call, and an absent widget is no error:
//   m_WhileShown.To(m_ConfirmButton, &ZoNGUIButtonHandle::onClickEvent, this, &Popup::OnConfirm);
//   m_WhileShown.To(Pointer::onAnyPress(), [this](SceneObject* object, bool) { Look(object); });
class Listening {
public:
    template <class... A, class F>
    void To(EventPort<A...>& i_Port, F i_Function) {
        if (!m_Life) m_Life = std::make_unique<Life>();
        i_Port.Subscribe(Callback<A...>(m_Life.get(), std::move(i_Function)));
    }
    template <class... A, class T, class M>
    void To(EventPort<A...>& i_Port, T* i_Owner, M i_Method) {
        To(i_Port, [i_Owner, i_Method](A... args) { (i_Owner->*i_Method)(args...); });
    }
    template <class W, class B, class... A, class... F>
    void To(const Ref<W>& i_Widget, EventPort<A...>& (B::*i_Port)(), F... i_Function) {
        if (i_Widget) To(((*i_Widget).*i_Port)(), i_Function...);
    }
    void Stop() { m_Life = nullptr; }

private:
    struct Life : Tracked {};
    std::unique_ptr<Life> m_Life;
};

template <class... Args>
class Event : private EventPort<Args...> {
public:
    EventPort<Args...>& port() { return *this; }
    bool HasSubscribers() const { // that are still there
        return this->m_List &&
               std::any_of(this->m_List->begin(), this->m_List->end(), [](const auto& c) { return bool(c); });
    }
    void Clear() { this->m_List = nullptr; }
    void Raise(Args... args) const {
        if (auto list = this->m_List)
            for (const auto& callback : *list) callback(args...);
    }
    // An error of one subscriber goes to i_OnError, and the others are still called.
    template <class F>
    void RaiseGuarded(F i_OnError, Args... args) const {
        if (auto list = this->m_List)
            for (const auto& callback : *list) try {
                    callback(args...);
                } catch (const std::exception& error) {
                    i_OnError(error);
                }
    }
};

} // namespace engine
