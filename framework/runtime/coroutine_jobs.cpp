/*
 * Runs routines as jobs on runner components and tells of their starts, ends, kills and failed
 * starts both on the job's own port and on one common to all jobs. Starting a job launches Run on
 * the runner, which steps the job's routine once a frame until it finishes, throws or is killed;
 * End then tells the outcome. Runners learn of their jobs through these broadcasts alone, keeping
 * those that carry their id for Flush to kill. The manager makes runners on demand and is itself
 * dropped when the loop resets.
 */
#include "framework/runtime/coroutine_jobs.h"

#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "engine/text/text.h"

namespace framework {

namespace {
struct Broadcasts {
    Event<CoroutineJob&> started, ended, completed, killed, startError;
};
Broadcasts& AllJobs() {
    static Broadcasts broadcasts;
    return broadcasts;
}
template <class... A>
void RaisePort(EventPort<A...>& i_Port, A... args) { // only a job raises its events, whoever holds it
    struct Opened : EventPort<A...> {
        using EventPort<A...>::m_List;
    };
    // The using declaration above makes m_List reachable here. A port whose list is null calls
    // nobody.
    if (auto list = static_cast<Opened&>(i_Port).m_List)
        for (const auto& callback : *list) callback(args...);
}
} // namespace

EventPort<CoroutineJob&>& CoroutineJob::OnBroadcastJobStarted() {
    return AllJobs().started.port();
}
EventPort<CoroutineJob&>& CoroutineJob::OnBroadcastJobEnded() {
    return AllJobs().ended.port();
}
EventPort<CoroutineJob&>& CoroutineJob::OnBroadcastJobCompleted() {
    return AllJobs().completed.port();
}
EventPort<CoroutineJob&>& CoroutineJob::OnBroadcastJobKilled() {
    return AllJobs().killed.port();
}
EventPort<CoroutineJob&>& CoroutineJob::OnBroadcastJobStartError() {
    return AllJobs().startError.port();
}

// Uids count up from 1 and differ between jobs, so they can be keys in a runner's map even where
// the job id is empty, as it is after Create.
CoroutineJob::CoroutineJob(Routine i_Job, std::string i_JobId)
    : m_Job(std::move(i_Job)), m_JobId(std::move(i_JobId)), m_JobUid(++s_JobUIDMasterCounter) {}

// The job's own subscribers hear first. A null i_All keeps the news to them, as for pausing.
void CoroutineJob::Tell(EventPort<>& i_Own, EventPort<CoroutineJob&>* i_All) {
    RaisePort(i_Own);
    if (i_All) RaisePort<CoroutineJob&>(*i_All, *this);
}

CoroutineJob::Ptr CoroutineJob::Start(Routine i_Job, bool i_RunOnPersistent) {
    return Start(std::move(i_Job), CoroutineJobManager::Instance().GetDefaultRunner(i_RunOnPersistent));
}
CoroutineJob::Ptr CoroutineJob::Start(Routine i_Job, CoroutineJobRunner* i_JobRunner) {
    Ptr job = Create(std::move(i_Job));
    job->Start(i_JobRunner);
    return job;
}
void CoroutineJob::Start(const std::string& i_JobRunner) {
    Start(CoroutineJobManager::Instance().GetRunner(i_JobRunner, true));
}
void CoroutineJob::Start(CoroutineJobRunner* i_JobRunner) {
    // After Kill m_Running is already false while the routine may still wait for its next frame,
    // so a restart gets past this test.
    if (m_Running && m_Run.IsRunning()) return; // one whose runner is gone runs no more
    if (!i_JobRunner || !i_JobRunner->Initialized()) return Tell(OnJobStartError, &OnBroadcastJobStartError());
    // End must come while m_RunnerId still names the old runner, or that runner would not
    // recognise the job and would keep it. Stopping the routine first prevents it from telling the
    // same end again.
    if (!m_bEndTold) { // killed just now: its end comes before the new beginning
        m_Run.Stop();
        End(false);
    }
    // The id has to be set before the routine starts, because the runner compares it when Run
    // broadcasts the start. m_Paused is left alone: a job paused before its start does nothing
    // until Unpause. The job's routine is not rewound either, so one killed after three steps goes
    // on with the fourth.
    m_Running = true;
    m_Killed = m_bEndTold = false;
    m_RunnerId = i_JobRunner->ID();
    i_JobRunner->StartRoutine(Run(shared_from_this()), m_Run);
}

// Holding the job by shared pointer keeps it alive while it runs, even if the caller of Start
// keeps nothing.
Routine CoroutineJob::Run(Ptr i_Self) {
    i_Self->Tell(i_Self->OnJobStarted, &OnBroadcastJobStarted());
    // The first step waits a frame, so whoever subscribes right after Start still hears how the
    // job ends.
    co_await NextFrame{};
    bool bFailed = false;
    while (i_Self->m_Running) {
        try {
            // A paused job keeps looping without stepping, so it notices Unpause or Kill at its
            // next frame.
            if (!i_Self->m_Paused && i_Self->m_Job.Step()) i_Self->m_Running = false;
        } catch (const std::exception& error) {
            Log::Exception(error, i_Self->ToString());
            bFailed = true;
            i_Self->m_Running = false;
        }
        // No frame is spent after the last step, nor after a Kill from inside it: the end is told
        // at once.
        if (i_Self->m_Running) co_await NextFrame{};
    }
    // A killed or failed job is told as ended but not as completed.
    i_Self->End(!i_Self->m_Killed && !bFailed);
}
void CoroutineJob::End(bool i_bCompleted) {
    m_bEndTold = true; // whoever hears of it may start the job anew
    m_Run = {};        // its routine holds the job: each would keep the other
    // The end goes out before completion, so the runner has let go of the job by the time
    // OnJobCompleted is raised.
    Tell(OnJobEnded, &OnBroadcastJobEnded());
    if (i_bCompleted) Tell(OnJobCompleted, &OnBroadcastJobCompleted());
}

void CoroutineJob::Pause() {
    m_Paused = true;
    Tell(OnJobPaused, nullptr);
}
void CoroutineJob::Unpause() {
    m_Paused = false;
    Tell(OnJobUnpaused, nullptr);
}
// Only marks the job and tells of the kill. The end follows when Run next wakes, or when the job
// is started anew before that. Clearing m_Paused lets a later start run straight away.
void CoroutineJob::Kill() {
    if (!m_Running) return;
    m_Killed = true;
    m_Running = m_Paused = false;
    Tell(OnJobKilled, &OnBroadcastJobKilled());
}
void CoroutineJob::ExecSyncCoroutine(Routine i_Routine) {
    while (!i_Routine.Step()) {
    }
}
std::string CoroutineJob::ToString() const {
    return Format("job: '{0}', runnerID: '{1}', jobID: '{2}', jobUID: '{3}'", "Routine", m_RunnerId, m_JobId, m_JobUid);
}

void CoroutineJobRunner::Init(const std::string& i_Id) {
    // The first non-empty id stays for good. A runner without one remains uninitialised, and jobs
    // refuse to start on it.
    if (m_Initialized || i_Id.empty()) return;
    m_RunnerId = i_Id;
    CoroutineJob::OnBroadcastJobStarted().Subscribe(this, &CoroutineJobRunner::OnStarted);
    CoroutineJob::OnBroadcastJobEnded().Subscribe(this, &CoroutineJobRunner::OnEnded);
    m_Initialized = true;
}
void CoroutineJobRunner::OnStarted(CoroutineJob& i_Job) {
    // The broadcast reaches all runners, hence the comparison of ids.
    if (i_Job.RunnerID() == m_RunnerId) m_Jobs.emplace(i_Job.JobUID(), i_Job.shared_from_this());
}
void CoroutineJobRunner::OnEnded(CoroutineJob& i_Job) {
    if (i_Job.RunnerID() == m_RunnerId) m_Jobs.erase(i_Job.JobUID());
}
void CoroutineJobRunner::Flush() {
    // Works on a copy, because handlers of the kill may start or end jobs and so change m_Jobs
    // during the loop.
    for (const auto& [uid, job] : std::map(m_Jobs)) job->Kill();
}
void CoroutineJobRunner::OnDestroyed() {
    CoroutineJob::OnBroadcastJobStarted().Unsubscribe(this, &CoroutineJobRunner::OnStarted);
    CoroutineJob::OnBroadcastJobEnded().Unsubscribe(this, &CoroutineJobRunner::OnEnded);
    if (onDestroyed) onDestroyed(m_RunnerId);
}

CoroutineJobManager& CoroutineJobManager::Instance() {
    if (!s_Instance) {
        s_Instance = std::make_unique<CoroutineJobManager>();
        // The static runs its initialiser once, so the hook is registered a single time although a
        // new manager is made after each reset.
        static const bool s_bOnce = (Loop::AtReset([] { s_Instance = nullptr; }), true);
        (void)s_bOnce;
    }
    return *s_Instance;
}
void CoroutineJobManager::RestartMain() {
    if (s_Instance) s_Instance->Restart();
}
CoroutineJobRunner* CoroutineJobManager::CreateRunner(const std::string& i_Id, bool i_Ddol) {
    // A runner that exists is returned as it is, whatever i_Ddol says.
    if (auto* known = GetRunner(i_Id)) return known;
    SceneObject* object = SceneObject::Make("cjr_" + i_Id);
    if (i_Ddol) object->SurviveSceneLoads();
    auto* runner = object->AddComponent<CoroutineJobRunner>();
    runner->Init(i_Id);
    runner->onDestroyed = [](const std::string& i_Gone) { // one that goes with its scene must not be handed out again
        if (s_Instance) s_Instance->m_Runners.erase(i_Gone);
    };
    m_Runners[i_Id] = runner;
    return runner;
}
CoroutineJobRunner* CoroutineJobManager::GetRunner(const std::string& i_Id, bool i_Create, bool i_Ddol) {
    auto found = m_Runners.find(i_Id);
    // An entry whose reference is empty counts as absent, and is replaced when i_Create is set.
    if (found != m_Runners.end() && found->second) return found->second.get();
    return i_Create ? CreateRunner(i_Id, i_Ddol) : nullptr;
}
// Does not kill the runner's jobs, which is why Restart flushes first.
void CoroutineJobManager::DestroyRunner(const std::string& i_Id) {
    if (auto* runner = GetRunner(i_Id)) {
        runner->onDestroyed = nullptr; // another of this id may be made before this one is gone
        Destroy(&runner->object());
    }
    m_Runners.erase(i_Id);
}
// The loop ends because DestroyRunner erases the entry even when its runner is gone. The id is
// copied, since erasing destroys the key it would otherwise refer to.
void CoroutineJobManager::DestroyAllRunners() {
    while (!m_Runners.empty()) DestroyRunner(std::string(m_Runners.begin()->first));
}
void CoroutineJobManager::FlushRunner(const std::string& i_Id) {
    if (auto* runner = GetRunner(i_Id)) runner->Flush();
}
void CoroutineJobManager::FlushAllRunners() {
    // A copy again: what a kill sets off may add or remove runners.
    for (const auto& [id, runner] : std::map(m_Runners))
        if (runner) runner->Flush();
}

} // namespace framework
