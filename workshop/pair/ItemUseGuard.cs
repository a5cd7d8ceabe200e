namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// Watches over every server in the workshop: whatever carries something is used up only if the request names that very
/// piece.
/// </summary>
public static class ItemUseGuard
{
    /// <summary>The game's rules, and this one.</summary>
    public static readonly HandlerRegistry Handlers = new(typeof(ItemUseGuard));

    [EventHandler]
    static void OnItemsSpent(Turn turn, ItemsSpent spent)
    {
        // What a test takes by itself is its own affair.
        if (turn.Transaction.Occasion == "")
            return;
        string request = Json.Write(turn.Transaction.Request);
        if (spent.Changes.Find(gone => gone.StandsAlone && !request.Contains($"\"{gone.Id}\"")) is { } lost)
            throw new InvalidOperationException(
                $"{lost.TemplateId} {lost.Id} was used up with its {lost.Carries}, and nobody had named it."
            );
    }
}
