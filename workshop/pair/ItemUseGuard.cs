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
        // Requests, timers and battles have a context. Tests run turns without one, and may take any item away.
        bool hasContext = turn.Transaction.AnalyticsContext != "";
        if (!hasContext)
            return;

        string request = Json.Write(turn.Transaction.Request);
        var lost = itemsSpent.Changes.Find(item => item.IsCustomized && !request.Contains($"\"{item.Id}\""));
        if (lost != null)
            throw new InvalidOperationException(
                $"{lost.TemplateId} {lost.Id} was used up with its {lost.CustomizationKinds}, although the request did not name it."
            );
    }
}
