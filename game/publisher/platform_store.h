// The store of the platform, where things would cost money. Nothing does: the store that ships knows no product, and what it does
// not know is not shown. With --developer a scripted one stands there (scripted_store.h).
//
//   if (const auto* product = PlatformStore::Get().Find("gold_1")) Show(product->priceText);
//   PlatformStore::Get().Buy("gold_1", [](PlatformStore::Answer i_Answer) { ... });
//
// What was bought is a receipt, which stays with the store until the backend has paid it.
#pragma once

#include "game/common/namespace.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace game {

class PlatformStore {
public:
    struct Product {
        std::string id, priceText;
    };
    struct Receipt {
        std::string id, productId;
        bool operator==(const Receipt&) const = default;
    };
    enum class Answer { Bought, Refused, BrokenOff };

    virtual ~PlatformStore() = default;
    virtual const Product* Find(const std::string&) const { return nullptr; }
    virtual void Buy(const std::string&, std::function<void(Answer)> i_Done) {
        i_Done(Answer::Refused);
    } // answers once
    virtual std::vector<Receipt> unpaid() const { return {}; }
    virtual void Finish(const Receipt&) {} // it is paid

    static PlatformStore& Get();
    static void Set(std::unique_ptr<PlatformStore> i_Store); // null brings back the store that ships
};

} // namespace game
