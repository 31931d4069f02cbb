// Whatever is paid, drawn or claimed on a page. It lives as long as the login: who leaves the page meanwhile loses nothing, and
// finds his rewards in the hangar. It is paid and granted once, however often the line breaks. What it cost and changed comes with
// the answer, so a page runs no rule: it draws its documents when they change.
//
//   Purchase::Begin<BuyChestResult>(m_Page, {                       // false: another one is still under way
//       .function = &PlayFabHandlers::Main::BuyChest,
//       .parameters = Json::Object({{"id", chest.id}}),
//       .title = "market_bought",                                   // over the rewards, a key
//       .rewards = [](const BuyChestResult& r) { return r.rewards; },
//       .onDone = [this](const BuyChestResult& r) { ... }});        // only while the page is open, and when it was granted
//
// A page is open from m_Page.Open() to m_Page.Close(). What a rule refuses is told to the player, who stays where he is.
#pragma once

#include "engine/objects/transform.h"
#include "game/records/reward.h"
#include "game/requests/request_builder.h"

namespace game {

class PurchasePage {
public:
    void Open() { m_Here = std::make_shared<char>(); }
    void Close() { m_Here.reset(); }
    std::weak_ptr<const void> here() const { return m_Here; }

private:
    std::shared_ptr<const void> m_Here;
};

namespace Purchase {

template <class T>
struct Order {
    const CloudScriptFunctionKey* function = nullptr;
    Json parameters = Json::Object();
    std::string title;
    std::function<void(const T& i_Result)> onGranted;              // first, and in any case: also when the page is gone
    std::function<std::vector<Reward>(const T& i_Result)> rewards; // none: there is nothing to show
    std::function<void(const T& i_Result)> onDone;                 // before the rewards are shown
    std::function<void()> onEnded; // also when it was refused or given up: a button may be pressed again
    // The second half, for what is paid by one function and given by another. It comes in any case, and begins with Start.
    std::function<void(const T& i_Result, std::weak_ptr<const void> i_Page)> then;
    Reward::SourceType source = Reward::SourceType::Shop;
    Ref<Transform> chest;      // from which the rewards come
    bool bShownByPage = false; // while it is open it shows them in its own way, from onDone
};

struct Reveal {
    std::string title;
    std::vector<Reward> rewards;
    Reward::SourceType source;
    Ref<Transform> chest;
};
bool IsRunning();
void Show(const Reveal& i_Reveal, bool i_bHere); // or in the hangar, when its page is gone
void Run(RequestPtr i_Request);

template <class T>
void Start(std::weak_ptr<const void> i_Page, Order<T> i_Order) {
    const CloudScriptFunctionKey& function = *i_Order.function;
    const Json parameters = i_Order.parameters;
    auto onAnswer = [page = std::move(i_Page), order = std::move(i_Order)](IRequest& i_Request) {
        const bool bHere = !page.expired();
        if (const auto result = ResponseUtils::GetResult<T>(i_Request)) {
            if (order.onGranted) order.onGranted(*result);
            if (order.then) return order.then(*result, page);
            if (bHere && order.onDone) order.onDone(*result);
            if (order.rewards && !(bHere && order.bShownByPage))
                Show({order.title, order.rewards(*result), order.source, order.chest}, bHere);
        }
        if (bHere && order.onEnded) order.onEnded();
    };
    Run(RequestBuilderHelper::BuildStandardRequest<T>(function, parameters, std::move(onAnswer)));
}
template <class T>
bool Begin(const PurchasePage& i_Page, Order<T> i_Order) {
    if (IsRunning()) return false;
    Start(i_Page.here(), std::move(i_Order));
    return true;
}

} // namespace Purchase

} // namespace game
