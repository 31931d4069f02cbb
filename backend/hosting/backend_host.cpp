#include "backend/hosting/backend_host.h"

#include "engine/web/web.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/static_configuration.h"

#include <cstring>

namespace backend {

using framework::HostedBackend;

BackendHost::BackendHost(EmbeddedBackend& io_Backend, int i_Port)
    : m_Backend(io_Backend), m_Server(i_Port, [this](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
          if (i_Question.path.starts_with(HostedBackend::c_CallFolder))
              AnswerCall(i_Question, i_Reply);
          else
              ServeFile(i_Question.path, i_Reply);
      }) {
    io_Backend.ServeContent();
}

void BackendHost::AnswerCall(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply) {
    auto answer = [&i_Reply](const Json& i_Result, const framework::PlayFabErrorPtr& i_Error) {
        i_Reply({i_Error ? std::max(i_Error->HttpCode, 400) : 200, HostedBackend::Write(i_Result, i_Error)});
    };
    Json request;
    if (!Json::TryParse(i_Question.body, request) || !request.IsObject())
        return answer({},
                      framework::MakePlayFabError(framework::PlayFabErrorCode::InvalidParams, "This is no request"));
    m_Backend.Send(i_Question.path.substr(std::strlen(HostedBackend::c_CallFolder)),
                   i_Question.Header(HostedBackend::c_TicketHeader), request, answer);
}

// What a game at home finds on its own machine.
void BackendHost::ServeFile(const std::string& i_Path, const WebServer::Reply& i_Reply) {
    std::string body;
    const bool bFound = Web::ReadRouted(framework::RemoteStaticConf::RemoteBaseUrl + i_Path.substr(1), body);
    i_Reply({bFound ? 200 : 404, std::move(body), "application/octet-stream"});
}

} // namespace backend
