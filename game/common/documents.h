// The way to every document of the backend: to the configuration (PTD_, EXT_) and to the player's own state (PUD_).
//
//   if (auto aircraft = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById("fumk2")) Show(aircraft->tier);
//   for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>()) ...
#pragma once

#include "framework/backend/documents.h"
#include "game/common/namespace.h"

namespace game {

class GamePlayFab {
public:
    // The document of this class, the same one all the time. Before there is a backend an empty one answers, never none.
    template <class T>
    static T* Get() {
        framework::Document<T>::Wanted();
        static const ZoName s_Key(T::c_Key);
        if (T* document = Find<T>(s_Key)) return document;
        static T s_Empty;
        s_Empty.Clear();
        return &s_Empty;
    }
    // One of several documents that share a class, by its own key; none when there is no such document.
    template <class T>
    static T* Find(ZoName i_Key) {
        if constexpr (std::is_base_of_v<ZoGamePlayFabTitleDataEntry, T>)
            return ZoGamePlayFabTitleDataHandle::GetEntry<T>(i_Key);
        else
            return ZoGamePlayFabPlayerDataHandle::GetEntry<T>(i_Key);
    }
};

} // namespace game
