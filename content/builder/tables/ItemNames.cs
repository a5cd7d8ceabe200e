namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The items that tables can refer to, by name, so that "wood:3" is enough for a price.</summary>
public sealed class ItemNames
{
    readonly Dictionary<string, (ItemType Type, string Id)> _itemsByName = new() { ["level"] = (ItemType.PLAYER, "") };

    /// <param name="name">The name in tables, if it differs from the id.</param>
    public bool AddItem(string id, ItemType type, string name = null) => _itemsByName.TryAdd(name ?? id, (type, id));

    public bool TryGetItem(string name, out ShortItemDto item)
    {
        item = _itemsByName.TryGetValue(name, out var found) ? found.Type.Of(found.Id, 0) : null;
        return item != null;
    }
}
