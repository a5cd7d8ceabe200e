/*
 * Wraps the engine's factories for clans and members: private data gives the player's own clan,
 * and a public record gives a search result.
 */
namespace Korvo.Social;

using Korvo.Game.DTO;

public sealed class ClanEntitiesFactory(MyClanEntity.Factory own, SearchedClanEntity.Factory searched)
{
    public MyClanEntity CreateMyClanEntity(ClanPrivateData data) => own.Create(data);

    public SearchedClanEntity CreateSearchedClanEntity(PublicClanDTO dto) => searched.Create(dto);
}

public sealed class ClanMembersFactory(ClanMemberEntity.Factory factory)
{
    public ClanMemberEntity CreateClanMember(ClanMemberDTO dto) => factory.Create(dto);
}
