/*
 * Finds a technology's texts and icons by VisualId, and its description by level, through linear
 * searches over public lists.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names, descriptions and icons of technologies.</summary>
public sealed class TechnologiesConfig
{
    public List<TechnologyConfig> Technologies = [];

    /// <summary>
    /// For an unknown id this returns false and sets config to null, so check the result before
    /// using config. Among duplicate ids, the first entry wins.
    /// </summary>
    public bool TryGetTechnology(string id, out TechnologyConfig config)
    {
        config = Technologies.Find(x => x.VisualId == id);
        return config != null;
    }
}

public sealed class TechnologyConfig : ConfigEntry
{
    public string VisualId;
    public string NameKey;
    public bool IsSmall;
    public ContentReference Icon;
    public ContentReference IconLocked;
    public List<TechnologyLevelConfig> LevelsData = [];

    [Unused]
    public string GetDescription(int level) => LevelsData.Find(x => x.Level == level)?.Description ?? "";
}

public sealed class TechnologyLevelConfig : ConfigEntry
{
    public int Level;
    public string Description;
}
