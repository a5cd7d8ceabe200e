/*
 * Finds a chest's texts, icon and templates by VisualId, with a linear search over the list.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The texts, icons and models of chests.</summary>
public sealed class ChestsConfig
{
    public List<ChestConfig> Chests = [];

    /// <summary>
    /// An unknown id gives false and a null config; among equal ids, the first in the list wins.
    /// </summary>
    public bool TryGetChest(string id, out ChestConfig config)
    {
        config = Chests.Find(x => x.VisualId == id);
        return config != null;
    }
}

public sealed class ChestConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public ContentReference Icon;
    public string OpenChestEvent;
    public ContentReference UITemplate;
    public ContentReference ChestTemplate;
}
