namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A clan in the results of a search.</summary>
public sealed class SearchedClanEntity(
    PublicClanDTO dto,
    ClansStorage clansStorage,
    ClanHeraldicEntity.Factory heraldicFactory
) : PublicClanEntity(dto, clansStorage, heraldicFactory)
{
    /// <summary>Whether players with enough power can join without a request.</summary>
    public bool AutoJoin => Dto.AutoJoin;
    public int MembersCount => Dto.MembersCount;
    public int MembersLimit => Dto.MembersLimit;
    public int[] MembersCountInfo => [MembersCount, MembersLimit];

    /// <summary>Lets a list element be bound to the whole clan.</summary>
    public SearchedClanEntity Self => this;

    public sealed class Factory : Factory<PublicClanDTO, SearchedClanEntity>;
}
