// Puts a backend on the network: the calls of players who play with client --join, and the files that their games download.
// Everything happens inside Work, on the thread that owns the backend.
//
//   BackendHost host(backend, 42637);
//   while (!bStop) host.Work(50);
#pragma once

#include "backend/embedded_backend.h"
#include "engine/web/web_server.h"

namespace backend {

class BackendHost {
public:
    BackendHost(EmbeddedBackend& io_Backend, int i_Port); // 0: any free port. Throws WebServerError
    int port() const { return m_Server.port(); }
    void Work(int i_Milliseconds) { m_Server.Work(i_Milliseconds); } // waits at most so long for a call

private:
    void AnswerCall(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply);
    void ServeFile(const std::string& i_Path, const WebServer::Reply& i_Reply);
    EmbeddedBackend& m_Backend;
    WebServer m_Server;
};

} // namespace backend
