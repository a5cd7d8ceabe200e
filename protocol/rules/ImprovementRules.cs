namespace Korvo.Protocol;

/// <summary>The rule for runes and enchantments in gear.</summary>
public static class ImprovementRules
{
    const int MaxMissingLevels = 1;

    /// <summary>
    /// Whether a rune or enchantment has an effect, or its level is too low for the piece that contains it.
    /// </summary>
    public static bool HasEffect(int gearLevel, int improvementLevel) =>
        gearLevel - improvementLevel <= MaxMissingLevels;
}
