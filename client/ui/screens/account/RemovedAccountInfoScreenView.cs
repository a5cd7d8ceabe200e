namespace Korvo.UI.Window;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Tasks;

/// <summary>Shown instead of the town if the account will be deleted soon. The player can restore it here.</summary>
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

        // Otherwise, every start would sign in automatically and end here. Without a token, the player can also choose
        // another account.
        TokenHelper.DeleteToken();
    }

    // Hides the loading window, because the start of the game ends here, and no other code does this.
    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        if (_loadingWindow.Value)
            _loadingWindow.Value.HideWindow(duration: 0, onComplete: null);
    }

    public void RestoreAccount()
    {
        VantorLog.Log(LogCategory.PLAYER_STATE, "Try to restore account");
        _playerController.RestoreAccount(RestoreAccountCallback);
        _restoreButton.Interactable = false; // If the reply is lost, the game restarts and creates this screen again.
    }

    /// <summary>Restores the account for an automatic test player, unless a request is already under way.</summary>
    internal void RestoreIfPossible()
    {
        if (_restoreButton.IsInteractable)
            RestoreAccount();
    }

    /// <param name="error">Null or empty if the account was restored.</param>
    void RestoreAccountCallback(string error)
    {
        VantorLog.Log(LogCategory.PLAYER_STATE, "Restore account callback: " + error);
        if (string.IsNullOrEmpty(error))
            _taskFactory.Create<RestartTask>().Start();
        else
            Error.ShowError(error);
        _restoreButton.Interactable = true;
    }

    /// <summary>Restarts the game, so that the player can sign in to another account.</summary>
    public void SignInAnew() => _taskFactory.Create<RestartTask>().Start();
}
