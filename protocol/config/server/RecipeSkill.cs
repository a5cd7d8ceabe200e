namespace Korvo.Protocol;

/// <summary>Effects of a recipe's mastery that are not in the recipe's own record. All are percentages.</summary>
public sealed class RecipeSkill
{
    public int DoubleChance;
    public int RarityChance;

    /// <summary>By how much the price that citizens pay for the result is increased.</summary>
    public int PriceBonus;
}
