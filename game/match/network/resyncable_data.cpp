/*
 * Puts the parameters on the wire first and the dependencies second; Deserialize must read in that
 * same order, or the two lists change places.
 */
#include "game/match/network/resyncable_data.h"

#include "engine/udp/wire_values.h"

namespace game {

void ResyncableData::Serialize(NetDataWriter& io_Writer) const {
    NetworkSerializationUtility::PutObjArray(io_Writer, m_Params);
    NetworkSerializationUtility::PutObjArray(io_Writer, m_Dependencies);
}
void ResyncableData::Deserialize(NetDataReader& io_Reader) {
    m_Params = NetworkSerializationUtility::GetObjArray(io_Reader);
    m_Dependencies = NetworkSerializationUtility::GetObjArray(io_Reader);
}

} // namespace game
