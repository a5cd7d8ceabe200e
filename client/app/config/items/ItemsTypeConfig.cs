/*
 * Finds the name and icon of an item type by a string id.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names and icons of item types.</summary>
public sealed class ItemsTypeConfig
{
    public List<ItemTypeConfig> ItemTypes = [];

    /// <summary>
    /// The first entry with this id wins; without one, config is null and the result is false.
    /// </summary>
    public bool TryGetItemType(string id, out ItemTypeConfig config)
    {
        config = ItemTypes.Find(x => x.Id == id);
        return config != null;
    }
}

public sealed class ItemTypeConfig : ConfigEntry
{
    public string Id;
    public string LocalizationKey;
    public ContentReference Icon;
}
