/*
 * Finds the description and icon of a statistic by Id, with a linear search.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The descriptions and icons of the player's statistics.</summary>
public sealed class StatisticsConfig
{
    public List<StatisticConfig> Items = [];

    /// <summary>
    /// Returns false and sets config to null if no entry has this id.
    /// </summary>
    public bool TryGetItem(string id, out StatisticConfig config)
    {
        config = Items.Find(x => x.Id == id);
        return config != null;
    }
}

public sealed class StatisticConfig : ConfigEntry
{
    public string Id;
    public string Description;
    public ContentReference Icon;
}
