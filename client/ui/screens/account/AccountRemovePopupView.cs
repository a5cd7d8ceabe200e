namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Tasks;

/// <summary>Confirms the deletion of the account. For some days afterwards, the player can restore it.</summary>
public sealed class AccountRemovePopupView : BaseWindow
{
    [Authored("remove")]
    Button _removeButton;
    PlayerController _playerController;
    TaskFactory _taskFactory;

    [Inject]
    void Construct(PlayerController playerController, TaskFactory taskFactory)
    {
        _playerController = playerController;
        _taskFactory = taskFactory;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _removeButton.Interactable = true; // It may still be disabled, if the last reply was lost with the connection.
    }

    public void RemoveAccount()
    {
        VantorLog.Log(LogCategory.PLAYER_STATE, "Try to remove account");
        _playerController.RemoveAccount(RemoveAccountCallback);
        _removeButton.Interactable = false;
    }

    void RemoveAccountCallback(string error)
    {
        VantorLog.Log(LogCategory.PLAYER_STATE, "Remove account callback: " + error);
        if (string.IsNullOrEmpty(error))
        {
            TokenHelper.DeleteToken();
            _taskFactory.Create<RestartTask>().Start();
        }
        else
        {
            Error.ShowError(error);
        }
        _removeButton.Interactable = true;
    }
}
