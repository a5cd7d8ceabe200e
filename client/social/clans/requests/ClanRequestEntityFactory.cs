/*
 * Turns server records into request entities by passing each one to the injected factory of the
 * wanted class. Received and sent requests share a record type, ClanJoinRequestDTO or
 * MyClanJoinRequestDTO, so the caller has to choose the direction through the method it calls.
 */
namespace Korvo.Social;

using Korvo.Remote;

public sealed class ClanRequestEntityFactory(
    PersonalSentClanRequestEntity.Factory sent,
    PersonalReceivedClanRequestEntity.Factory received,
    MyClanReceivedJoinRequestEntity.Factory clanReceived,
    MyClanSentJoinRequestEntity.Factory clanSent
)
{
    public PersonalSentClanRequestEntity CreateSentClanRequestEntity(ClanJoinRequestDTO record) => sent.Create(record);

    public PersonalReceivedClanRequestEntity CreateReceivedClanRequestEntity(ClanJoinRequestDTO record) =>
        received.Create(record);

    public MyClanReceivedJoinRequestEntity CreateMyClanReceivedJoinRequestEntity(MyClanJoinRequestDTO record) =>
        clanReceived.Create(record);

    public MyClanSentJoinRequestEntity CreateMyClanSentJoinRequestEntity(MyClanJoinRequestDTO record) =>
        clanSent.Create(record);
}
