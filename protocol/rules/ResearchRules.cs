namespace Korvo.Protocol;

/// <summary>What a technology does lasts: each of its levels brings the same modifier once more.</summary>
public static class ResearchRules
{
    const string Effect = "effect_";

    public static string EffectOf(string technology) => Effect + technology;

    public static bool IsEffect(string modifier) => modifier.StartsWith(Effect, StringComparison.Ordinal);
}
