namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Watches over every server in the workshop: whatever carries something is never used up while a plain piece of its
/// kind lies in the storage. Only who sells a piece has named that very one.
/// </summary>
public static class Thrift
{
    static readonly string[] Sales = [$"{RemoteEventName.item_sell}", $"{RemoteEventName.item_sell_pack}"];

    /// <summary>The game's rules, and this one.</summary>
    public static readonly Rulebook Rules = new(typeof(Thrift));

    [Hears]
    static void Watch(Turn turn, Spent spent)
    {
        // What a test takes by itself is its own affair.
        if (turn.Transaction.Occasion == "" || Sales.Contains(turn.Transaction.Occasion))
            return;
        foreach (var gone in spent.Changes.Where(change => change.StandsAlone))
            if (turn.Account.Inventory.Find(item => item.TemplateId == gone.TemplateId && IsPlain(item)) is { } plain)
                throw new InvalidOperationException(
                    $"{gone.TemplateId} {gone.Id} was used up with its {gone.Carries}, and the plain {plain.Id} was not."
                );

        bool IsPlain(InventoryItemDto item) =>
            item is { Count: > 0, Locked: false, Status: not ItemStatus.EQUIPPED, StandsAlone: false }
            && !turn.IsKeptForLesson(item);
    }
}
