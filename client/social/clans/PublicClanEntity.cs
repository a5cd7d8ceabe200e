/*
 * Presents a PublicClanDTO through the members of BaseClanEntity. The emblem is built once, on
 * construction, while the player's relation to the clan is looked up in ClansStorage at each read
 * and so follows later updates.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>A clan with the data that all players can see.</summary>
public class PublicClanEntity(PublicClanDTO dto, ClansStorage clansStorage, ClanHeraldicEntity.Factory heraldicFactory)
    : BaseClanEntity
{
    protected PublicClanDTO Dto => dto;

    public sealed override string ClanId => dto.Id;
    public sealed override string ClanName => dto.Name;
    public sealed override int ClanPower => dto.ClanPower;
    public sealed override string ClanAlias => dto.ShortName;
    public sealed override string Description => dto.Desc;
    public sealed override string LanguageAlias => Localization.GetAlias(dto.Language);
    public sealed override int FromPower => dto.MinimalPower;
    /// <summary>
    /// Without a clan the left side is null, which matches no real id.
    /// </summary>
    public sealed override bool IsOurClan => clansStorage.PlayerClan?.ClanId == ClanId;
    public sealed override ClanHeraldicEntity ClanHeraldic { get; } = heraldicFactory.Create(dto.Crest);
    /// <summary>
    /// Scans the values because the dictionary is keyed by the id of the request, not of the clan.
    /// </summary>
    public sealed override bool IsRequestSent =>
        clansStorage.SentRequests.Values.Any(request => request.ClanId == ClanId);
}
