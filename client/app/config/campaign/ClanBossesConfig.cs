/*
 * Finds the texts of a clan boss by visual id, searching the list from its start.
 */
namespace Korvo.Settings.Content;

using Korvo.Logging;

/// <summary>The names and descriptions of clan bosses.</summary>
public sealed class ClanBossesConfig
{
    public List<ClanBossConfig> Bosses = [];

    /// <summary>
    /// An unknown id is logged as an error and still returns null, so callers must check the
    /// result.
    /// </summary>
    public ClanBossConfig GetBossData(string visualId)
    {
        var boss = Bosses.Find(x => x.VisualId == visualId);
        if (boss == null)
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"Boss with id {visualId} client config not found");
        return boss;
    }
}

public sealed class ClanBossConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
}
