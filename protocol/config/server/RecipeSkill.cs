namespace Korvo.Protocol;

/// <summary>What mastery has brought that the record of a recipe cannot say. All are percentages.</summary>
public sealed class RecipeSkill
{
    public int DoubleChance;
    public int RarityChance;

    /// <summary>How much more than usual the citizens pay for the result.</summary>
    public int PriceBonus;
}
