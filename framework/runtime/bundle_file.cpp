/*
 * Writes and reads bundle files and the manifest that lists them. A bundle is the sign, a 32-bit
 * size, a JSON index of that size with a path and a length for each file, and then the files'
 * bytes end to end. No offsets are stored, so the index must keep the order of the data.
 * ReadBundle answers null when the parts do not add up, while BundleManifest::Read drops single
 * bad entries and keeps the rest.
 */
#include "framework/runtime/bundle_file.h"

#include "engine/json/json_fields.h"
#include "engine/text/log.h"

#include <algorithm>
#include <cstring>

namespace framework {

static constexpr std::string_view c_Sign = "CONTENT1";

std::string WriteBundle(const std::map<std::string, std::string>& i_Files) {
    Json index = Json::Array();
    std::string data;
    for (const auto& [path, bytes] : i_Files) {
        index.Append(Json::Array({path, int64_t(bytes.size())}));
        data += bytes;
    }
    const std::string head = index.Write();
    // Counts the index alone, in the machine's own byte order; ReadBundle copies it back the same
    // way.
    const uint32_t size = uint32_t(head.size());
    std::string all(c_Sign);
    all.append(reinterpret_cast<const char*>(&size), sizeof size);
    return all + head + data;
}
std::shared_ptr<const Assets::Bundle> ReadBundle(std::string i_Bytes) {
    auto bundle = std::make_shared<Assets::Bundle>();
    // Moved in before rest is made, so that the view looks at the bytes the bundle owns.
    bundle->bytes = std::move(i_Bytes);
    std::string_view rest = bundle->bytes;
    uint32_t size = 0;
    // The sign and the size take 8 + 4 = 12 bytes; the memcpy below relies on them being there.
    if (rest.size() < c_Sign.size() + sizeof size || !rest.starts_with(c_Sign)) return nullptr;
    std::memcpy(&size, rest.data() + c_Sign.size(), sizeof size);
    rest.remove_prefix(c_Sign.size() + sizeof size);
    Json index;
    if (size > rest.size() || !Json::TryParse(std::string(rest.substr(0, size)), index) || !index.IsArray())
        return nullptr;
    rest.remove_prefix(size);
    for (const Json& file : index.elements()) {
        const int64_t length = file[1].AsInt64();
        // Measured against what is left, not the whole: with 10 bytes left, a length of 11 fails.
        if (length < 0 || uint64_t(length) > rest.size()) return nullptr;
        bundle->files[file[0].AsText()] = rest.substr(0, size_t(length));
        rest.remove_prefix(size_t(length));
    }
    // Bytes left over mean that index and data disagree.
    return rest.empty() ? bundle : nullptr;
}

void BundleManifest::Entry::Visit(Fields& v) {
    v("name", name);
    v("hash", hash);
    v("dependencies", dependencies);
}
void BundleManifest::Visit(Fields& v) {
    v("bundles", bundles);
}
// The pointer leads into bundles and is good only until that list changes.
const BundleManifest::Entry* BundleManifest::Find(const std::string& i_Name) const {
    auto entry = std::find_if(bundles.begin(), bundles.end(), [&](const Entry& e) { return e.name == i_Name; });
    return entry == bundles.end() ? nullptr : &*entry;
}
bool BundleManifest::Read(const std::string& i_Text, BundleManifest& o_Manifest) {
    Json json;
    // Checked before o_Manifest is touched, so unreadable text leaves the old manifest in place.
    if (!Json::TryParse(i_Text, json) || !json["bundles"].IsArray()) return false;
    o_Manifest = {};
    ReadJson(json, o_Manifest);
    std::erase_if(o_Manifest.bundles, [](const Entry& e) { // the hash becomes a file's name, the name an address
        const bool bGood = !e.name.empty() && e.name.find("..") == e.name.npos && e.name.front() != '/' &&
                           e.hash.size() == 64 && e.hash.find_first_not_of("0123456789abcdef") == e.hash.npos;
        if (!bGood) Log::Warning("The manifest names a bundle that cannot be: {}", e.name);
        return !bGood;
    });
    return true;
}
std::string BundleManifest::Write() const {
    return ToJson(*this).Write();
}

} // namespace framework
