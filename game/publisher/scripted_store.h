// For developers: a store that knows every product and takes no money. It answers in turn: bought, refused, broken off, and bought
// with the game killed before it hears so. Receipts are kept on this machine, as a real store keeps them on its own.
#pragma once

#include "game/publisher/platform_store.h"

#include <map>

namespace game {

class ScriptedStore : public PlatformStore {
public:
    const Product* Find(const std::string& i_Id) const override;
    void Buy(const std::string& i_Id, std::function<void(Answer)> i_Done) override;
    std::vector<Receipt> unpaid() const override;
    void Finish(const Receipt& i_Receipt) override;

protected:
    virtual void KillTheGame();

private:
    void Keep(const std::vector<Receipt>& i_Receipts);
    mutable std::map<std::string, Product> m_Products;
};

} // namespace game
