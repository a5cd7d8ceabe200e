namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>Stops the start if the account will be deleted soon, and lets the player restore it.</summary>
public sealed class CheckAccountRemoveTask(GameMessenger gameMessenger, UIMessenger uiMessenger, Player player)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (player.AccountInfo.IsDeletedAccount)
            uiMessenger.Raise("show_removed_account_screen"); // The start ends here. The screen restarts the client.
        else
            TaskComplete();
    }
}
