// Title documents of which nobody knows beforehand how many there will be. They share a class and the beginning of their keys, and
// each gets its entry when it arrives: a host writes MilestoneEvents_night, and the game has one more kind of event.
//
//   struct PTD_MilestoneEvent final : TitleSettings<MilestoneEvent> { static constexpr const char* c_KeyBegin = "MilestoneEvents_"; };
//   template struct framework::DocumentFamily<game::PTD_MilestoneEvent>;         // outside all namespaces
#pragma once

#include "framework/backend/documents.h"

namespace framework {

bool AddDocumentFamily(const char* i_KeyBegin, const ClassInfo& i_Class);
const ClassInfo* FindDocumentFamily(const std::string& i_Key); // none for the key of a single document

template <class T>
struct DocumentFamily {
    static const bool s_bRegistered;
};
template <class T>
const bool DocumentFamily<T>::s_bRegistered = AddDocumentFamily(T::c_KeyBegin, ClassOf<T>());

} // namespace framework
