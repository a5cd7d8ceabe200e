/*
 * Describes one currency as plain data, and converts a hero's rarity token into the same form so
 * that both can be handled alike.
 */
namespace Korvo.Game.DTO;

/// <summary>A currency, material or token, of which the player has an amount instead of single items.</summary>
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

    /// <summary>
    /// The token's texts and icons are dropped, as this type has no fields for them; SellCost,
    /// AidCost and the other unset numbers stay 0.
    /// </summary>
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
