namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The items that tables can refer to, by name, so that "wood:3" is enough for a price.</summary>
public sealed class Ids
{
    readonly Dictionary<string, (ItemType Type, string Id)> _all = new() { ["level"] = (ItemType.PLAYER, "") };

    /// <param name="name">The name in tables, if it differs from the id.</param>
    public bool Add(string id, ItemType type, string name = null) => _all.TryAdd(name ?? id, (type, id));

    public bool TryGet(string name, out ShortItemDto amount)
    {
        amount = _all.TryGetValue(name, out var found) ? found.Type.Of(found.Id, 0) : null;
        return amount != null;
    }
}
