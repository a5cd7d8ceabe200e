namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// Checks every server in tests: an item with a rune or other improvements may only be used up if the request names
/// exactly this item.
/// </summary>
public static class ItemUseGuard
{
    /// <summary>The handlers of the game, together with this check.</summary>
    public static readonly HandlerRegistry Handlers = new(typeof(ItemUseGuard));

    [EventHandler]
    static void OnItemsSpent(Turn turn, ItemsSpent itemsSpent)
    {
        // A turn without a request belongs to a test, which may take items away directly.
        if (turn.Transaction.AnalyticsContext == "")
            return;
        string request = Json.Write(turn.Transaction.Request);
        if (itemsSpent.Changes.Find(gone => gone.IsCustomized && !request.Contains($"\"{gone.Id}\"")) is { } lost)
            throw new InvalidOperationException(
                $"{lost.TemplateId} {lost.Id} was used up with its {lost.CustomizationKinds}, although the request did not name it."
            );
    }
}
