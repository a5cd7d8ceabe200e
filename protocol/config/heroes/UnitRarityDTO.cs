namespace Korvo.Game.DTO;

/// <summary>One rarity step of a hero: the tokens it costs and the perks that it offers.</summary>
public sealed class UnitRarityDTO
{
    public string ID;
    public Rarity Rarity;
    public int ContractNeed;
    public List<string> PerksToSelect = [];
}
