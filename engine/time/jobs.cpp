/*
 * Queues work for a small set of threads that live as long as the process and take it in the order
 * it came. What belongs to the main thread stays in a table here while a worker runs, and is taken
 * out again by the posted answer. InParallel does not use the queue: it starts threads of its own
 * and joins them before it returns.
 */
#include "engine/time/jobs.h"

#include "engine/text/log.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>

namespace engine {

namespace {

class Workers {
public:
    Workers() {
        // Half the cores, within 1 to 4: 6 cores give 3 threads, 16 give 4, and an unknown number
        // (0) gives 1.
        for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u); ++i)
            m_Threads.emplace_back([this] { Work(); });
    }
    ~Workers() {
        {
            std::lock_guard lock(m_Mutex);
            // Set under the lock, or a worker that has just tested the condition but does not
            // sleep yet would miss the wake-up and join() would hang.
            m_bEnding = true;
        }
        m_Wake.notify_all();
        for (auto& thread : m_Threads) thread.join();
    }
    void Add(std::function<void()> i_Work) {
        {
            std::lock_guard lock(m_Mutex);
            m_Queue.push_back(std::move(i_Work));
            ++m_Unfinished;
        }
        m_Wake.notify_one();
    }
    void WaitForAll(double i_Patience) {
        std::unique_lock lock(m_Mutex);
        m_AllDone.wait_for(lock, std::chrono::duration<double>(i_Patience), [this] { return m_Unfinished == 0; });
    }

private:
    void Work() {
        for (;;) {
            std::unique_lock lock(m_Mutex);
            m_Wake.wait(lock, [this] { return m_bEnding || !m_Queue.empty(); });
            // Tested before the queue is touched: at the end, waiting work is dropped and not run.
            if (m_bEnding) return;
            auto work = std::move(m_Queue.front());
            m_Queue.pop_front();
            lock.unlock();
            try {
                work();
            } catch (const std::exception& error) {
                Log::Exception(error, "background work");
            }
            lock.lock();
            // Counted down after the work has run or thrown, so WaitForAll also waits for work
            // that has already left the queue.
            if (--m_Unfinished == 0) m_AllDone.notify_all();
        }
    }
    std::mutex m_Mutex;
    std::condition_variable m_Wake, m_AllDone;
    std::deque<std::function<void()>> m_Queue;
    int m_Unfinished = 0; // waiting or under way
    bool m_bEnding = false;
    std::vector<std::thread> m_Threads;
};

} // namespace

static Workers& AllWorkers() {
    static Workers s_Workers;
    return s_Workers;
}
void Jobs::Start(std::function<void()> i_Work) {
    AllWorkers().Add(std::move(i_Work));
}
void Jobs::WaitForAll(double i_Patience) {
    AllWorkers().WaitForAll(i_Patience);
}

void Jobs::InParallel(int i_Count, const std::function<void(int)>& i_Piece) {
    std::atomic<int> next = 0;
    auto work = [&] {
        // The shared counter gives out every number once, so a quick thread simply takes more
        // pieces.
        for (int piece; (piece = next++) < i_Count;) i_Piece(piece);
    };
    // Declared after `next` and `work`, so the threads are joined before what they refer to goes
    // away. The caller works too: 8 pieces on 4 cores start 3 others.
    std::vector<std::jthread> others;
    for (int i = std::min(i_Count, int(std::thread::hardware_concurrency())); i > 1; --i) others.emplace_back(work);
    work();
}

static std::unordered_map<void*, std::shared_ptr<void>>& Held() {
    // Never deleted, so what is still held at exit is not destroyed after the things it refers to.
    static auto* held = new std::unordered_map<void*, std::shared_ptr<void>>;
    return *held;
}
void Jobs::Keep(std::shared_ptr<Waiting> i_Waiting) {
    Held()[i_Waiting.get()] = i_Waiting;
}
std::shared_ptr<Jobs::Waiting> Jobs::Release(Waiting* i_Waiting) {
    auto node = Held().extract(i_Waiting);
    return std::static_pointer_cast<Waiting>(node.mapped());
}

} // namespace engine
