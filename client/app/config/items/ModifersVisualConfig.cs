/*
 * Finds the icon and description of an economic modifier by VisualId, with a linear search over
 * Boosters.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The descriptions and icons of economic modifiers.</summary>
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

/// <summary>
/// VisualId is the search key, so it should be unique: an entry that repeats it is never found.
/// </summary>
public sealed class ModifierVisualConfig : ConfigEntry
{
    public string VisualId;
    public ContentReference Icon;
    public string Description;

    [Unused]
    public string DisplayFormat;
}
