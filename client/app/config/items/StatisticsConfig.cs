namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How the player's statistics are shown.</summary>
public sealed class StatisticsConfig
{
    public List<StatisticConfig> Items = [];

    public bool TryGetItem(string id, out StatisticConfig config)
    {
        config = Items.Find(x => x.Id == id);
        return config != null;
    }
}

/// <summary>One line of the statistics.</summary>
public sealed class StatisticConfig : ConfigEntry
{
    public string Id;
    public string Description;
    public ContentReference Icon;
}
