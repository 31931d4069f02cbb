// Work that may take longer than a frame, done by a few threads beside the main one. The result comes back on the main
// thread, and only while its owner is there.
//
//   Jobs::Run(this, [path] { return ReadLandscape(path); }, [this](Landscape i_Land) { Show(i_Land); });
//
// The work must touch nothing of the scene: no Ref, no component, no event.
#pragma once

#include "engine/objects/loop.h"

#include <functional>
#include <memory>

namespace engine {

class Jobs {
public:
    template <class Work, class Done>
    static void Run(const Tracked* i_Owner, Work i_Work, Done i_Done) {
        // A Ref counts its holders without a lock: it stays on this side, and the worker only carries the box that holds it.
        auto back = std::make_shared<Back<Done>>(Back<Done>{i_Owner, std::move(i_Done)});
        Back<Done>* waiting = back.get();
        Keep(back);
        Start([waiting, work = std::move(i_Work)]() mutable {
            auto result = std::make_shared<decltype(work())>(work());
            Loop::Post([waiting, result] {
                auto held = Release(waiting);
                auto& answer = static_cast<Back<Done>&>(*held);
                if (answer.owner) answer.done(std::move(*result));
            });
        });
    }
    static void Start(std::function<void()> i_Work);
    // Returns when nothing is begun or waits any more, or after that many seconds. For tests, whose frames take no time.
    static void WaitForAll(double i_Patience);
    // Many like pieces, for each number below i_Count, on all cores: returns when all are done. For loading, not in frames.
    static void InParallel(int i_Count, const std::function<void(int)>& i_Piece);

private:
    struct Waiting {
        virtual ~Waiting() = default;
    };
    template <class Done>
    struct Back : Waiting {
        Back(const Tracked* i_Owner, Done i_Done) : owner(i_Owner), done(std::move(i_Done)) {}
        Ref<const Tracked> owner;
        Done done;
    };
    static void Keep(std::shared_ptr<Waiting> i_Waiting);
    static std::shared_ptr<Waiting> Release(Waiting* i_Waiting);
};

} // namespace engine
