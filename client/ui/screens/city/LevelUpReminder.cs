namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Only the town celebrates a new level. One that was reached elsewhere, or whose news another screen has covered, is
/// announced again when the player is back and the clouds have parted.
/// </summary>
public sealed class LevelUpReminder(LevelNews levelNews, MainScreenWaiter waiter) : IInitializable, IDisposable
{
    public void Initialize() => Channel.Add<EnterNodeMessage>(OnEnterNode);

    public void Dispose() => Channel.Remove<EnterNodeMessage>(OnEnterNode);

    void OnEnterNode(EnterNodeMessage message)
    {
        if (message is not { isStarted: false, Node.Name: "TownScreenNode" })
            return;
        if (message.PreviousNode?.Name == "PlayerLevelUpPopupNode")
            levelNews.ForgetFirst();
        // A turn for nothing would let a question in before all that waits.
        if (!levelNews.IsAnyWaiting)
            return;
        waiter.AddWaitElement(
            MainScreenOrder.LevelUp,
            turn =>
            {
                levelNews.TellAll();
                turn.Free();
            },
            isNeedAutoRemove: true
        );
    }
}
