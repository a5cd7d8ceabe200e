namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>Names and icons of the kinds of items.</summary>
public sealed class ItemsTypeConfig
{
    public List<ItemTypeConfig> ItemTypes = [];

    public bool TryGetItemType(string id, out ItemTypeConfig config)
    {
        config = ItemTypes.Find(x => x.Id == id);
        return config != null;
    }
}

/// <summary>One kind of item.</summary>
public sealed class ItemTypeConfig : ConfigEntry
{
    public string Id;
    public string LocalizationKey;
    public ContentReference Icon;
}
