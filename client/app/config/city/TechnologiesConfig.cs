namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How technologies look.</summary>
public sealed class TechnologiesConfig
{
    public List<TechnologyConfig> Technologies = [];

    public bool TryGetTechnology(string id, out TechnologyConfig config)
    {
        config = Technologies.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one technology.</summary>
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

/// <summary>What one level of a technology is said to do.</summary>
public sealed class TechnologyLevelConfig : ConfigEntry
{
    public int Level;
    public string Description;
}
