namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Shows each new level of the player in the town. A level that was reached elsewhere, or whose popup was covered by
/// another screen, is shown when the player returns to the town.
/// </summary>
public sealed class LevelUpReminder(LevelUpQueue levelNews, MainScreenWaiter waiter) : IInitializable, IDisposable
{
    public void Initialize() => Channel.AddHandler<EnterNodeMessage>(OnEnterNode);

    public void Dispose() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);

    void OnEnterNode(EnterNodeMessage message)
    {
        if (message is not { isStarted: false, Node.Name: "TownScreenNode" })
            return;

        if (message.PreviousNode?.Name == "PlayerLevelUpPopupNode")
            levelNews.RemoveSeenLevel();

        // Adds no element without a new level. Such an element would free the main screen for a moment, and an
        // unrelated popup could open.
        if (!levelNews.IsAnyWaiting)
            return;

        waiter.AddWaitElement(
            MainScreenOrder.LevelUp,
            element =>
            {
                levelNews.RaiseAll();
                element.Free();
            },
            isNeedAutoRemove: true
        );
    }
}
