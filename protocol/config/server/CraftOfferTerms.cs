namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// How often a craft or a failed merge brings the offer of a better piece, for how long, and at which price.
/// </summary>
public sealed class CraftOfferTerms
{
    /// <summary>In percent.</summary>
    public int CraftChance,
        MergeChance;
    public int Seconds;

    /// <summary>By the rarity of the better piece.</summary>
    public Dictionary<Rarity, List<ShortItemDto>> Prices = [];
}
