// Routines as jobs: started on a named runner, paused, resumed and killed, and telling what becomes of them. Runners are
// components on objects of their own; the persistent one survives scene loads.
//
//   auto job = CoroutineJob::Start(Download(url));
//   job->OnJobCompleted.Subscribe(this, &Loader::OnLoaded);
#pragma once

#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

#include <map>
#include <memory>
#include <string>

namespace framework {

class CoroutineJobRunner;

class CoroutineJob : public Tracked, public std::enable_shared_from_this<CoroutineJob> {
public:
    using Ptr = std::shared_ptr<CoroutineJob>;
    explicit CoroutineJob(Routine i_Job, std::string i_JobId = {});
    static Ptr Create(Routine i_Job) { return std::make_shared<CoroutineJob>(std::move(i_Job)); }
    static Ptr Start(Routine i_Job, bool i_RunOnPersistent = true);
    static Ptr Start(Routine i_Job, CoroutineJobRunner* i_JobRunner);
    static void ExecSyncCoroutine(Routine i_Routine); // to its end, at once; it may wait for nothing

    void Start(const std::string& i_JobRunner); // made when there is none of this id
    void Start(CoroutineJobRunner* i_JobRunner);
    void Pause();
    void Unpause();
    void Kill();

    bool Running() const { return m_Running; }
    bool Paused() const { return m_Paused; }
    bool Killed() const { return m_Killed; }
    const std::string& RunnerID() const { return m_RunnerId; }
    const std::string& JobID() const { return m_JobId; }
    uint64_t JobUID() const { return m_JobUid; }
    std::string ToString() const;

    // Of this job, and of every job.
    EventPort<> OnJobStarted, OnJobEnded, OnJobCompleted, OnJobKilled, OnJobPaused, OnJobUnpaused, OnJobStartError;
    static EventPort<CoroutineJob&>&OnBroadcastJobStarted(), &OnBroadcastJobEnded(), &OnBroadcastJobCompleted(),
        &OnBroadcastJobKilled(), &OnBroadcastJobStartError();

private:
    static Routine Run(Ptr i_Self);
    void Tell(EventPort<>& i_Own, EventPort<CoroutineJob&>* i_All);

    void End(bool i_bCompleted);

    bool m_Running = false, m_Paused = false, m_Killed = false;
    bool m_bEndTold = true; // of the latest run
    Routine m_Job;
    RoutineHandle m_Run;
    std::string m_RunnerId, m_JobId;
    uint64_t m_JobUid;
    static inline uint64_t s_JobUIDMasterCounter = 0;
};

class CoroutineJobRunner : public Component {
public:
    void Init(const std::string& i_Id);
    void Flush(); // kills its jobs
    const std::string& ID() const { return m_RunnerId; }
    bool Initialized() const { return m_Initialized; }
    int runningJobs() const { return int(m_Jobs.size()); }
    std::function<void(const std::string&)> onDestroyed;

protected:
    void OnDestroyed() override;

private:
    void OnStarted(CoroutineJob& i_Job);
    void OnEnded(CoroutineJob& i_Job);
    bool m_Initialized = false;
    std::string m_RunnerId;
    std::map<uint64_t, CoroutineJob::Ptr> m_Jobs;
};

class CoroutineJobManager {
public:
    static constexpr const char *DEFAULT_VOLATILE_RUNNER_ID = "default_volatile",
                                *DEFAULT_PERSISTENT_RUNNER_ID = "default_persistent";
    static CoroutineJobManager& Instance();
    static void RestartMain(); // kills every job and destroys every runner
    void Restart() {
        FlushAllRunners();
        DestroyAllRunners();
    }

    CoroutineJobRunner* CreateRunner(const std::string& i_Id, bool i_Ddol); // ddol: it survives scene loads
    CoroutineJobRunner* GetRunner(const std::string& i_Id, bool i_Create = false, bool i_Ddol = false);
    CoroutineJobRunner* GetDefaultRunner(bool i_Ddol) {
        return i_Ddol ? GetDefaultPersistentRunner() : GetDefaultVolatileRunner();
    }
    CoroutineJobRunner* GetDefaultPersistentRunner() { return GetRunner(DEFAULT_PERSISTENT_RUNNER_ID, true, true); }
    CoroutineJobRunner* GetDefaultVolatileRunner() { return GetRunner(DEFAULT_VOLATILE_RUNNER_ID, true, false); }
    bool RunnerExists(const std::string& i_Id) const { return m_Runners.count(i_Id) > 0; }
    void DestroyRunner(const std::string& i_Id);
    void DestroyAllRunners();
    void FlushRunner(const std::string& i_Id);
    void FlushAllRunners();

private:
    static inline std::unique_ptr<CoroutineJobManager> s_Instance;
    std::map<std::string, Ref<CoroutineJobRunner>> m_Runners;
};

} // namespace framework
