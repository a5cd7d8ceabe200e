namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The terms of offers to exchange the result of a craft or a failed merge for a better item.</summary>
public sealed class CraftOfferTerms
{
    /// <summary>The chances of an offer after a craft and after a failed merge, in percent.</summary>
    public int CraftChance,
        MergeChance;
    public int Seconds;

    /// <summary>By the rarity of the better item.</summary>
    public Dictionary<Rarity, List<ShortItemDto>> Prices = [];
}
