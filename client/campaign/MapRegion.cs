namespace Korvo.Game.Player;

/// <summary>A part of the world, with one campaign after another.</summary>
public sealed class MapRegion
{
    public List<Campaign> Campaigns = [];
    /// <summary>The one that the map shows.</summary>
    public Campaign CurrentCampaign;
}
