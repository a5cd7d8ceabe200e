namespace Korvo.UI.Window;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Tasks;

/// <summary>
/// Ends the start of a player whose account is about to be deleted, and lets him take it back while there is time.
/// </summary>
public sealed class RemovedAccountInfoScreenView : BaseWindow
{
    [Authored("restore")]
    Button _restoreButton;
    PlayerController _playerController;
    TaskFactory _taskFactory;
    IReadOnlyReactiveProperty<LoadingWindow> _loadingWindow;

    [Inject]
    void Construct(
        PlayerController playerController,
        TaskFactory taskFactory,
        IReadOnlyReactiveProperty<LoadingWindow> loadingWindow
    )
    {
        _playerController = playerController;
        _taskFactory = taskFactory;
        _loadingWindow = loadingWindow;
        TokenHelper.DeleteToken(); // The next start signs in again.
    }

    // The start does not go on, so nobody else takes its cover away.
    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        if (_loadingWindow.Value)
            _loadingWindow.Value.HideWindow(0, null);
    }

    public void RestoreAccount()
    {
        VantorLog.Log(LogCategory.PLAYER_STATE, "Try to restore account");
        _playerController.RestoreAccount(RestoreAccountCallback);
        _restoreButton.Interactable = false;
    }

    /// <summary>Does what a player does who has thought better of it.</summary>
    internal void RestoreIfPossible()
    {
        if (_restoreButton.IsInteractable)
            RestoreAccount();
    }

    void RestoreAccountCallback(string error)
    {
        VantorLog.Log(LogCategory.PLAYER_STATE, "Restore account callback: " + error);
        if (string.IsNullOrEmpty(error))
            _taskFactory.Create<RestartTask>().Start();
        else
            Error.ShowError(error);
        _restoreButton.Interactable = true;
    }

    /// <summary>To play another account meanwhile.</summary>
    public void SignInAnew() => _taskFactory.Create<RestartTask>().Start();
}
