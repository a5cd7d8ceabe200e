namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>
/// Goes no further with an account that is about to be deleted: the screen that is shown then lets the player take it
/// back.
/// </summary>
public sealed class CheckAccountRemoveTask(GameMessenger gameMessenger, UIMessenger uiMessenger, Player player)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (player.AccountInfo.IsDeletedAccount)
            uiMessenger.Raise("show_removed_account_screen");
        else
            TaskComplete();
    }
}
