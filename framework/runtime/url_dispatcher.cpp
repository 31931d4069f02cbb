/*
 * Downloads texts, textures and audio clips and answers repeated requests from one cache per kind.
 * The public calls end in Dispatch, which either answers from the cache or lists the call as
 * pending and starts PerformCall. That coroutine waits for the request, takes the call off the
 * list, stores the result and only then calls back. A cleaning routine, started by the first
 * request that misses, drops what has grown old.
 */
#include "framework/runtime/url_dispatcher.h"

#include "engine/web/web.h"

namespace framework {

void ZoURLDispatcher::Restart() {
    StopAllRoutines();
    m_PendingCalls.clear();
    m_TextCache.ClearBefore(DateTime::Max());
    m_TextureCache.ClearBefore(DateTime::Max());
    m_AudioClipCache.ClearBefore(DateTime::Max());
}
Routine ZoURLDispatcher::ClearCache_Routine() {
    for (;;) {
        // With the default values, an element stamped 12:00:00 goes in the first pass after
        // 13:00:00, about ten seconds late at most.
        const DateTime oldest = DateTime::UtcNow().AddSeconds(-cacheElementDuration);
        m_TextCache.ClearBefore(oldest);
        m_TextureCache.ClearBefore(oldest);
        m_AudioClipCache.ClearBefore(oldest);
        co_await RealSeconds{checkCacheEvery};
    }
}

void ZoURLDispatcher::TextCall(const std::string& i_Url, ZoTextURLCallSuccessCallback i_OnSuccess,
                               ZoURLCallFailedCallback i_OnFail, const std::string& i_Context) {
    auto call = std::make_shared<ZoTextURLCall>(i_Url);
    // The cache holds RemoteText objects while the caller wants a string, so this wrapper
    // translates, and a null result becomes an empty string. It is set only for a real callback,
    // or Dispatch could not tell that nobody listens.
    if (i_OnSuccess)
        call->m_OnSuccess = [tell = std::move(i_OnSuccess)](const Ref<RemoteText>& i_Text) {
            tell(i_Text ? i_Text->text : "");
        };
    call->m_OnFail = std::move(i_OnFail);
    call->m_Context = i_Context;
    Dispatch(std::move(call), m_TextCache, AudioType::Unknown);
}
void ZoURLDispatcher::TextureCall(const std::string& i_Url, ZoTextureURLCallSuccessCallback i_OnSuccess,
                                  ZoURLCallFailedCallback i_OnFail, const std::string& i_Context) {
    auto call = std::make_shared<ZoTextureURLCall>(i_Url);
    call->m_OnSuccess = std::move(i_OnSuccess);
    call->m_OnFail = std::move(i_OnFail);
    call->m_Context = i_Context;
    TextureCall(call);
}
void ZoURLDispatcher::AudioClipCall(const std::string& i_Url, AudioType i_AudioType,
                                    ZoAudioClipURLCallSuccessCallback i_OnSuccess, ZoURLCallFailedCallback i_OnFail,
                                    const std::string& i_Context) {
    auto call = std::make_shared<ZoAudioClipURLCall>(i_Url, i_AudioType);
    call->m_OnSuccess = std::move(i_OnSuccess);
    call->m_OnFail = std::move(i_OnFail);
    call->m_Context = i_Context;
    AudioClipCall(call);
}
void ZoURLDispatcher::TextureCall(std::shared_ptr<ZoTextureURLCall> i_Call) {
    Dispatch(std::move(i_Call), m_TextureCache, AudioType::Unknown);
}
void ZoURLDispatcher::AudioClipCall(std::shared_ptr<ZoAudioClipURLCall> i_Call) {
    // Read before the pointer is moved away. A null call is passed on, and Dispatch drops it.
    AudioType type = i_Call ? i_Call->m_AudioType : AudioType::Unknown;
    Dispatch(std::move(i_Call), m_AudioClipCache, type);
}

template <class Call, class T>
void ZoURLDispatcher::Dispatch(std::shared_ptr<Call> i_Call, ZoCache<T>& i_Cache, AudioType i_AudioType) {
    if (!i_Call || i_Call->url().empty() || (!i_Call->m_OnSuccess && !i_Call->m_OnFail)) return;
    // A hit never enters the pending list, so CancelCall has no chance to stop it.
    if (T* known = i_Cache.GetCachedElement(i_Call->url(), i_AudioType)) {
        if (i_Call->m_OnSuccess) i_Call->m_OnSuccess(known);
        return;
    }
    if (!m_ClearCacheRoutine.IsRunning()) StartRoutine(ClearCache_Routine(), m_ClearCacheRoutine);
    m_PendingCalls.push_back(i_Call);
    StartRoutine(PerformCall(i_Call, i_Cache, i_AudioType));
}

template <class Call, class T>
Routine ZoURLDispatcher::PerformCall(std::shared_ptr<Call> i_Call, ZoCache<T>& i_Cache, AudioType i_AudioType) {
    // Stamped before the request is sent, so the age of an element includes its download time.
    typename ZoCache<T>::Element element{DateTime::UtcNow(), i_Call->url(), i_AudioType, nullptr};
    auto request = Web::Get(i_Call->url());
    while (!request->bDone) co_await NextFrame{};
    // Canceling does not stop the download. The call leaves the list when the request is done, and
    // a canceled one ends here without being cached or answered.
    RemoveURLCall(i_Call.get());
    if (i_Call->isCanceled()) co_return;
    if (!request->IsGood()) {
        if (i_Call->m_OnFail) i_Call->m_OnFail(request->error);
        co_return;
    }
    if constexpr (std::is_same_v<T, Texture>)
        element.value = request->Picture();
    else if constexpr (std::is_same_v<T, AudioClip>)
        element.value = request->Sound();
    else if (const std::string text = request->Text(); !text.empty()) {
        element.value = std::make_unique<RemoteText>();
        element.value->text = text;
    }
    // Taken before the element is moved; the object itself keeps its address. A good request
    // without content is not cached but still counts as a success, with a null result.
    Ref<T> found = element.value.get();
    if (found) i_Cache.AddCachedElement(std::move(element));
    if (i_Call->m_OnSuccess) i_Call->m_OnSuccess(found);
}

void ZoURLDispatcher::CancelCall(const std::string& i_Context, bool i_CancelAll) {
    for (const auto& call : m_PendingCalls)
        if (call->context() == i_Context) {
            call->Cancel();
            if (!i_CancelAll) return;
        }
}
bool ZoURLDispatcher::RemoveURLCall(ZoURLCall* i_Call) {
    return std::erase_if(m_PendingCalls, [&](const auto& call) { return call.get() == i_Call; }) > 0;
}

} // namespace framework
