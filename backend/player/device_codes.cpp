/*
 * Makes and redeems the codes that open an account on another machine. Make stores a digest with
 * its end and hands back the plain letters. Use cleans what was typed, looks it up by the same
 * digest, deletes the row that it finds and counts a miss against the sender.
 */
#include "backend/player/device_codes.h"

#include "backend/storage/schema.h"
#include "engine/random/random.h"
#include "engine/text/digest.h"
#include "game/records/device_code.h"

namespace backend {

static const Schema s_Tables("device_codes", {R"(
    CREATE TABLE device_code (account TEXT PRIMARY KEY REFERENCES account ON DELETE CASCADE, digest TEXT UNIQUE NOT NULL,
                              ends INTEGER NOT NULL) WITHOUT ROWID;
)"});

std::string DeviceCodes::Make(Database& io_Database, const std::string& i_Account, DateTime i_Now) {
    constexpr int c_Letters = sizeof game::DeviceCode::c_Letters - 1;
    std::string code;
    // Bytes past the last full round are drawn again: were there 30 letters, 240 to 255 would
    // favour the first sixteen.
    while (int(code.size()) < game::DeviceCode::c_Length)
        if (const int byte = SecretBytes(1)[0]; byte < 256 / c_Letters * c_Letters) // so that all are as frequent
            code += game::DeviceCode::c_Letters[byte % c_Letters];
    const int64_t now = i_Now.unixSeconds();
    io_Database.Run("DELETE FROM device_code WHERE ends <= ?", now);
    // The account is the primary key, so this replaces the row of its older code.
    io_Database.Run("INSERT OR REPLACE INTO device_code (account, digest, ends) VALUES (?, ?, ?)", i_Account,
                    Digest(code), now + c_SecondsGood);
    return code;
}

std::optional<std::string> DeviceCodes::Use(Database& io_Database, const std::string& i_Code,
                                            const std::string& i_Sender, DateTime i_Now) {
    const int64_t now = i_Now.unixSeconds();
    // Asked before the lookup, so a good code is not used up here either.
    if (m_Wrong.IsReached(i_Sender, now)) return {};
    const std::string digest = Digest(game::DeviceCode::Clean(i_Code));
    // Made at 1000, a code ends at 1600: it opens at 1599, but neither at 1600 nor at 999, should
    // the clock go back.
    auto account =
        io_Database.Text("SELECT account FROM device_code WHERE digest = ? AND ends > ? AND ends <= ?", digest, now,
                         now + c_SecondsGood); // a wrong clock made none for a year
    if (account)
        io_Database.Run("DELETE FROM device_code WHERE digest = ?", digest);
    else
        m_Wrong.Count(i_Sender);
    return account;
}

} // namespace backend
