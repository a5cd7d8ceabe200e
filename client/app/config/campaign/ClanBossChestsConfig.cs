namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How the chests of clan bosses look; higher levels begin again with the first.</summary>
public sealed class ClanBossChestsConfig
{
    public List<ClanBossChestConfig> Chests = [];

    [Unused]
    public bool TryGetChestByLevel(int level, out ClanBossChestConfig chest)
    {
        chest = GetChestByLevel(level);
        return chest != null;
    }

    public ClanBossChestConfig GetChestByLevel(int level) =>
        Chests.Count == 0 ? null : Chests[Math.Max(level, 0) % Chests.Count];
}

/// <summary>The look of one chest.</summary>
public sealed class ClanBossChestConfig : ConfigEntry
{
    public ContentReference Icon;
    public Color Color;
}
