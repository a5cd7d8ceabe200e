namespace Korvo.Settings.Content;

using System.Text.RegularExpressions;

/// <summary>Removes the variant ("_v" and a number) from an id. All variants look the same.</summary>
public static partial class MultiIdsStringExtension
{
    const string MULTI_MISSION_SYMBOL = "_v";
    const string SIMPLIFY_PATTERN = "_v[0-9]*(?=_|$)";

    [GeneratedRegex(SIMPLIFY_PATTERN)]
    private static partial Regex Variant { get; }

    public static string TryGetSimplifyID(this string id) =>
        id.Contains(MULTI_MISSION_SYMBOL) ? Variant.Replace(id, "") : id;
}
