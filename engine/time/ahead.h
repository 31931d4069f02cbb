// Something that takes long to make, begun on another thread before anybody needs it. Whoever needs it before a thread was free
// makes it himself, and whoever goes away meanwhile waits for what is under way, so the work may read its owner.
//
//   m_Ahead.Begin([this] { return BuildParts(); });     // the last member: it ends before what it reads
//   m_Parts = m_Ahead.Take();                           // once; later it is empty again
//
// The work must touch nothing of the scene: no Ref, no component, no event.
#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>

namespace engine {

class AheadWork {
protected:
    struct State {
        enum class Stage { Waiting, Running, Done };
        std::mutex mutex;
        std::condition_variable done;
        Stage stage = Stage::Waiting;
        std::function<void()> work;
    };
    void Start(std::function<void()> i_Work);
    void Finish(bool i_bNeeded); // one that is not needed and has not begun never does
    std::shared_ptr<State> m_State;

public:
    bool IsBegun() const { return m_State != nullptr; }
};

template <class T>
class Ahead : public AheadWork {
public:
    Ahead() = default;
    Ahead(const Ahead&) = delete;
    ~Ahead() { Finish(false); }
    void Begin(std::function<T()> i_Work) {
        Finish(false);
        m_Result = std::make_shared<T>();
        Start([result = m_Result, work = std::move(i_Work)] { *result = work(); });
    }
    T Take() {
        Finish(true);
        return m_Result ? std::move(*std::exchange(m_Result, nullptr)) : T();
    }

private:
    std::shared_ptr<T> m_Result;
};

} // namespace engine
