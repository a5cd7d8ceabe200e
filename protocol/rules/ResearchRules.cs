namespace Korvo.Protocol;

/// <summary>
/// The modifiers of technologies. They have no end, and each level of a technology adds the same modifiers again. Their
/// label is the id of the technology.
/// </summary>
public static class ResearchRules
{
    const string ModifierPrefix = "effect_";

    /// <param name="targetLevel">The level of the items that the modifier affects; 0 for all.</param>
    public static string GetModifierId(string technology, int targetLevel = 0) =>
        ModifierPrefix + technology + (targetLevel == 0 ? "" : $"_{targetLevel}");

    public static bool IsResearchModifier(string modifier) =>
        modifier.StartsWith(ModifierPrefix, StringComparison.Ordinal);
}
