namespace Korvo.Game.DTO;

/// <summary>Everything that is counted rather than owned piece by piece: money, materials, tokens.</summary>
public sealed class CurrencyTemplateDto
{
    public string Id;
    public int Limit;
    public CurrencyType Type;
    public int Level;
    public string MainCategory;
    public string SubCategory;
    public bool IsVisible;
    public Rarity rarity;
    public long SellCost;
    public int IngredientSortOrder;
    public int EnergyForReplacement;
    public int AidCost;

    public string VisualId => Id;

    public static CurrencyTemplateDto FromRarityToken(UnitTokenInfoClientView rarityToken) =>
        new()
        {
            Id = rarityToken.Id,
            MainCategory = rarityToken.MainCategory,
            SubCategory = rarityToken.SubCategory,
            rarity = rarityToken.Rarity,
            Limit = -1,
            Type = CurrencyType.RarityToken,
            Level = 1,
            IsVisible = true,
        };
}
