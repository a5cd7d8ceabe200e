namespace Korvo.Settings.Content;

using Korvo.Logging;

/// <summary>How the bosses that clans fight are told.</summary>
public sealed class ClanBossesConfig
{
    public List<ClanBossConfig> Bosses = [];

    public ClanBossConfig GetBossData(string visualId)
    {
        var boss = Bosses.Find(x => x.VisualId == visualId);
        if (boss == null)
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"Boss with id {visualId} client config not found");
        return boss;
    }
}

/// <summary>One boss.</summary>
public sealed class ClanBossConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
}
