namespace Korvo.Settings.Content;

using Korvo.Logging;

/// <summary>Converts lists of compatible items to sets.</summary>
static class CompatibleItemExtensions
{
    /// <summary>Creates a set for fast searches. Duplicates are errors in the content, but are only logged.</summary>
    public static HashSet<string> ToSet(this List<string> items, string owner)
    {
        var set = new HashSet<string>();
        foreach (var id in items)
            if (!set.Add(id))
                VantorLog.LogError(LogCategory.PLAYER_STATE, $"Dublicate compatible item {id} in {owner}");
        return set;
    }
}
