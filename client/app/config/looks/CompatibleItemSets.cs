namespace Korvo.Settings.Content;

using Korvo.Logging;

/// <summary>The lists of items that dyes and rarity looks name one by one.</summary>
static class CompatibleItemSets
{
    /// <summary>
    /// A set for quick look-ups. An id that is listed twice is a slip in the table: it is reported and does no harm.
    /// </summary>
    public static HashSet<string> ToSet(this List<string> items, string owner)
    {
        var set = new HashSet<string>();
        foreach (var id in items)
            if (!set.Add(id))
                VantorLog.LogError(LogCategory.PLAYER_STATE, $"Dublicate compatible item {id} in {owner}");
        return set;
    }
}
