/*
 * Reads the backend's answer from JSON into the shared record and writes it back under the same
 * keys. TryParse first checks the result code, then fills the remaining fields, leaving the logs
 * and the exception to their own Parse. Both directions must agree on the key names, since client
 * and backend use the same code.
 */
#include "game/records/cloudscript_response.h"

#include "engine/json/json_fields.h"
#include "game/records/stored_forms.h"

namespace game {

void CloudScriptException::Parse(const Json& i_Json) {
    *this = {};
    // The reset above has set type to Unknown, and a missing or empty type leaves it so.
    if (!i_Json["type"].AsText().empty()) type = i_Json["type"].AsText();
    message = i_Json["message"].AsText();
}
std::string CloudScriptError::GetErrorCode() const {
    // A broken rule goes before a PlayFab error, which is given as its name with the number in
    // brackets. An outcome alone still gives UnknownError.
    if (cloudScriptException) return cloudScriptException->type;
    return playFabError ? Format("{0} ({1})", playFabError->Error, int(playFabError->Error)) : "UnknownError";
}
void BeNotificationResult::Visit(Fields& v) {
    v("id", notificationId);
    v("status", notificationStatus);
}

static std::vector<std::string> Lines(const Json& i_Array) {
    std::vector<std::string> lines;
    for (const Json& line : i_Array.elements())
        if (!line.AsText().empty()) lines.push_back(line.AsText());
    return lines;
}
void CloudScriptGenericResponse::Logs::Parse(const Json& i_Json) {
    infos = Lines(i_Json["info"]);
    warnings = Lines(i_Json["warnings"]);
    errors = Lines(i_Json["errors"]);
    // A single "error" text counts only when "errors" is no array; an empty array wins over it.
    // ToJson writes the array form.
    if (!i_Json["errors"].IsArray() && !i_Json["error"].AsText().empty()) errors = {i_Json["error"].AsText()};
}
Json CloudScriptGenericResponse::Logs::ToJson() const {
    return Json::Object(
        {{"info", engine::ToJson(infos)}, {"warnings", engine::ToJson(warnings)}, {"errors", engine::ToJson(errors)}});
}

bool CloudScriptGenericResponse::TryParse(const Json& i_Result, CloudScriptGenericResponse& o_Response) {
    o_Response = {};
    // The code must match a name exactly, such as "CR" for MustRetry; otherwise the rest is not
    // read.
    if (!FromExactName(i_Result["result"].AsText(), o_Response.result)) return false;
    o_Response.error = i_Result["error"].AsText();
    o_Response.resObject = i_Result["resultObj"];
    o_Response.appVersion = i_Result["appVersion"].AsText();
    o_Response.logs.Parse(i_Result["logs"]);
    if (i_Result["exception"].IsObject()) o_Response.exception.emplace().Parse(i_Result["exception"]);
    // Elements that are no objects are skipped, so the list may be shorter than the array.
    for (const Json& element : i_Result["notifications"].elements())
        if (element.IsObject()) o_Response.notificationResults.push_back(FromJson<BeNotificationResult>(element));
    return true;
}
Json CloudScriptGenericResponse::ToJson() const {
    Json json = Json::Object({{"result", NameOf(result)},
                              {"error", error},
                              {"resultObj", resObject},
                              {"appVersion", appVersion},
                              {"logs", logs.ToJson()}});
    // Written only when there is one, so that reading it back leaves the optional empty.
    if (exception) json.Set("exception", exception->ToJson());
    json.Set("notifications", engine::ToJson(notificationResults));
    return json;
}

} // namespace game
