namespace Korvo.Protocol;

/// <summary>
/// What a technology does lasts: each of its levels brings the same modifiers once more. They bear its id as their
/// label.
/// </summary>
public static class ResearchRules
{
    const string Effect = "effect_";

    /// <param name="ofLevel">For what changes things of one level only.</param>
    public static string EffectOf(string technology, int ofLevel = 0) =>
        Effect + technology + (ofLevel == 0 ? "" : $"_{ofLevel}");

    public static bool IsEffect(string modifier) => modifier.StartsWith(Effect, StringComparison.Ordinal);
}
