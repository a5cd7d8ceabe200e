namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How economic modifiers are shown.</summary>
public sealed class ModifersVisualConfig
{
    public List<ModifierVisualConfig> Boosters = [];

    [Unused]
    public bool TryGetBooster(string id, out ModifierVisualConfig config)
    {
        config = Boosters.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one modifier.</summary>
public sealed class ModifierVisualConfig : ConfigEntry
{
    public string VisualId;
    public ContentReference Icon;
    public string Description;

    [Unused]
    public string DisplayFormat;
}
