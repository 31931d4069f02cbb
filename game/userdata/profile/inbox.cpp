/*
 * Reads and writes the letters, whose content has other fields for each kind. Parse finds the kind
 * first and InboxContent then chooses the fields by it; ToJson goes through the same switch, so
 * both directions agree on the names. After reading, the list drops the letters of kind None.
 */
#include "game/userdata/profile/inbox.h"

#include "game/records/date_forms.h"

#include <algorithm>

namespace game {

// What is in a letter depends on its kind.
struct InboxContent {
    // A reference, so that reading fills the letter itself. Its type must be set before Visit
    // runs.
    InboxMessage& letter;
    void Visit(Fields& v) {
        switch (letter.type) {
            case InboxMessage::Type::Reward:
                v("message", letter.message);
                v("rewards", letter.rewards);
                v("claimed", letter.bClaimed);
                break;
            case InboxMessage::Type::SquadronPromotion:
                v("squadronName", letter.squadronName);
                v("newRole", letter.newRole, BackendEnum<SquadronRole>{});
                break;
            case InboxMessage::Type::HelpshiftResolution:
                v("reportedMessage", letter.reportedMessage);
                v("caseSignature", letter.caseSignature);
                break;
            case InboxMessage::Type::None:
                break;
        }
    }
};

void InboxMessage::Parse(const Json& i_Json) {
    *this = {};
    // Comes before the content: with the type still None, the switch would read none of it.
    type = BackendEnum<Type>().In(i_Json["type"].AsText());
    id = i_Json["id"].AsText();
    date = UtcDate().In(i_Json["creationDate"].AsText());
    InboxContent content{*this};
    if (i_Json["content"].IsObject()) ReadJson(i_Json["content"], content);
}
Json InboxMessage::ToJson() const {
    // InboxContent wants a letter that it may change, which a const method cannot give.
    InboxMessage copy = *this;
    InboxContent content{copy};
    return Json::Object({{"id", id},
                         {"type", NameOf(type)},
                         {"creationDate", UtcDate().Out(date)},
                         {"content", engine::ToJson(content)}});
}

void Inbox::Visit(Fields& v) {
    v("messages", messages);
    if (v.IsReading())
        std::erase_if(messages, [](const auto& letter) { return letter.type == InboxMessage::Type::None; });
}
// The first match, or null. The pointer goes into the vector, so it may dangle once letters are
// added or removed.
InboxMessage* Inbox::Find(std::string_view i_Id) {
    const auto found = std::find_if(messages.begin(), messages.end(), [&](const auto& m) { return m.id == i_Id; });
    return found == messages.end() ? nullptr : &*found;
}

} // namespace game

template struct framework::Document<game::PUD_Inbox>;
