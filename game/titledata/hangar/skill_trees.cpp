/*
 * Reads skill trees and links their skills. Each node is first parsed alone with its parents as
 * ids; then the tree turns these ids into places in nodes and enters the children in the opposite
 * direction. Places, unlike pointers, stay right when the tree is copied.
 */
#include "game/titledata/hangar/skill_trees.h"

namespace game {

void PTD_SkillTree::Node::Cell::Visit(Fields& v) {
    v("rowIndex", rowIndex);
    v("columnIndex", columnIndex);
}
static std::vector<std::string> Texts(const Json& i_Array) {
    std::vector<std::string> texts;
    for (const Json& element : i_Array.elements())
        if (!element.AsText().empty()) texts.push_back(element.AsText());
    return texts;
}
void PTD_SkillTree::Node::Parse(const Json& i_Json) {
    *this = {};
    id = i_Json["id"].AsText();
    parentNodes = Texts(i_Json["parentNodes"]);
    for (const Json& effect : i_Json["effects"].elements())
        if (effect.IsObject()) effects.emplace_back().Parse(effect);
    minValue = i_Json["range"]["min"].AsFloat();
    maxValue = i_Json["range"]["max"].AsFloat();
    step = i_Json["steps"].AsFloat();
    // Needs the bounds and the step, so it comes after all three are read.
    ladder = ValueLadder(minValue, maxValue, step);
    aircraftId = i_Json["filter"]["aircraftId"].AsText();
    // An aircraft takes precedence: tags stored beside one are not read.
    if (aircraftId.empty()) aircraftTags = Texts(i_Json["filter"]["aircraftTags"]);
    priceAmount = i_Json["priceAmount"].AsInt();
    assetKey = i_Json["assetKey"].AsText();
    translationKey = i_Json["translationKey"].AsText();
    if (i_Json["coordinates"].IsObject()) coordinates = FromJson<Cell>(i_Json["coordinates"]);
}
void PTD_SkillTree::RerollPriceEntry::Visit(Fields& v) {
    v("quantity", quantity);
    v("pricePerRoll", price);
    v("alternativePricePerRoll", alternativePrice);
    v("discountLabel", discount);
}

static int PlaceOf(const PTD_SkillTree& i_Tree, std::string_view i_SkillId) {
    for (size_t i = 0; i < i_Tree.nodes.size(); ++i)
        if (i_Tree.nodes[i].id == i_SkillId) return int(i);
    return -1;
}
const PTD_SkillTree::Node* PTD_SkillTree::GetNodeById(std::string_view i_SkillId) const {
    // An empty id is stopped here, since PlaceOf would find a node that was stored without one.
    const int place = i_SkillId.empty() ? -1 : PlaceOf(*this, i_SkillId);
    return place < 0 ? nullptr : &nodes[size_t(place)];
}
void PTD_SkillTree::Parse(const Json& i_Json) {
    *this = {};
    id = i_Json["id"].AsText();
    for (const Json& node : i_Json["nodes"].elements())
        if (node.IsObject()) nodes.push_back(FromJson<Node>(node));
    for (const Json& price : i_Json["rerollPrices"].elements())
        if (price.IsObject()) rerollPrices.push_back(FromJson<RerollPriceEntry>(price));
    // Waits until all nodes are in, because a parent may stand later in the document than its
    // child.
    for (size_t i = 0; i < nodes.size(); ++i)
        for (const std::string& parent : nodes[i].parentNodes) {
            const int place = PlaceOf(*this, parent);
            std::vector<int>& parents = nodes[i].parents;
            // Unknown and repeated parents are dropped. If node 1 names node 0 twice and an
            // unknown id once, its parents are {0}, and node 0 gets the child 1 once.
            if (place < 0 || std::find(parents.begin(), parents.end(), place) != parents.end()) continue;
            parents.push_back(place);
            nodes[size_t(place)].children.push_back(int(i));
        }
}

} // namespace game
