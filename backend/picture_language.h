// This function says in which language tests draw their pages: usually the one they ask for. Who wants to see them all
// in another one names it like this:
//
//   LC_ALL=ja_JP ./build/pictures_tests
#pragma once

#include "framework/runtime/localization.h"

namespace backend {

inline framework::SystemLanguage PictureLanguage(framework::SystemLanguage i_Usual) {
    const framework::SystemLanguage spoken = framework::ApplicationLanguage::GetOriginalLanguage();
    return spoken == framework::SystemLanguage::English ? i_Usual : spoken;
}

} // namespace backend
