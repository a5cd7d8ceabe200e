namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>
/// The icons and colours of clan boss chests, by level. Higher levels start again with the first entry.
/// </summary>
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

public sealed class ClanBossChestConfig : ConfigEntry
{
    public ContentReference Icon;
    public Color Color;
}
