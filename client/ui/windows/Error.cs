namespace Korvo.ErrorService;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Shows errors to the player. The methods can be called at any time on the main thread, because the message box opens
/// one frame later.
/// </summary>
public static class Error
{
    /// <summary>
    /// If true, messages without a callback are not shown. Used by the stress test for as long as it runs.
    /// </summary>
    public static bool IsQuiet { get; set; }

    /// <param name="body">The key of the message's text, or the text itself.</param>
    /// <param name="onErrorHandler">Called when the player has pressed "OK".</param>
    /// <param name="title">The key of the title.</param>
    public static void ShowError(string body, Action onErrorHandler = null, string title = "") =>
        Show(body, onErrorHandler, dialog => dialog.ShowError(title, body, onErrorHandler));

    /// <summary>Shows the player why the server has refused a request, and logs the error.</summary>
    /// <param name="shownError">The key of the text to show, if it is not the server's error.</param>
    /// <returns>False if the server has not refused the request. Nothing happens then.</returns>
    public static bool ShowRefusal(
        RemoteModel reply,
        LogCategory category,
        string logPrefix = "",
        string shownError = null
    )
    {
        if (reply.Error == ServerError.OK)
            return false;
        VantorLog.LogError(category, logPrefix + reply.Error);
        ShowError(shownError ?? reply.Error);
        return true;
    }

    /// <summary>Like ShowError, but without the session id, which support uses to find the player's log.</summary>
    public static void ShowLightError(string body, Action onErrorHandler = null, string title = "") =>
        Show(body, onErrorHandler, dialog => dialog.ShowLightError(title, body, onErrorHandler));

    /// <summary>
    /// Shows a message that the player must answer before he can continue. If another message replaces it, it is shown
    /// again afterwards.
    /// </summary>
    /// <returns>Removes the message when it is disposed.</returns>
    public static IDisposable ShowUntilAnswered(string textKey, Action onAnswered)
    {
        var canvas = GlobalCanvas.Instance; // A restart destroys this canvas and, with it, the timers below.
        var message = new CompositeDisposable();

        // The first one replaces a message that is open. It runs before the second one, which runs in every frame.
        message.Add(Clock.NextFrame(ShowMessage, canvas));
        message.Add(Clock.Every(0, ShowAgainIfReplaced, canvas));
        return message;

        void ShowMessage() => message.Add(DialogWindow.Instance.ShowError("", textKey, OnAnswer));

        void ShowAgainIfReplaced()
        {
            bool isRestarting = !UiInput.Enabled; // Only RestartTask disables the input.
            if (!DialogWindow.IsAnyShowed && !isRestarting)
                ShowMessage();
        }

        void OnAnswer()
        {
            message.Dispose();
            onAnswered();
        }
    }

    /// <summary>Returns the text for a failed purchase.</summary>
    /// <param name="error">A text key of the game, or a message from the payment service.</param>
    static string GetPurchaseErrorText(string error)
    {
        // The shop reports a refusal without a reason with the key of this text itself.
        bool hasReason = error != MessagesConst.ERROR_PURCHASING_ERROR;
        string reason = hasReason ? error.Translate(showUnfoundKey: false).TrimEnd() : "";
        return MessagesConst.ERROR_PURCHASING_ERROR.Translate(reason).TrimEnd();
    }

    /// <summary>Shows why a purchase has failed, unless the player has cancelled it himself.</summary>
    /// <param name="onRead">Called in both cases.</param>
    public static void ShowPurchaseError(string error, Action onRead = null)
    {
        // The payment services report this as "cancel" or "UserCancelled".
        bool isCancelledByPlayer = error.Contains("cancel", StringComparison.OrdinalIgnoreCase);
        if (isCancelledByPlayer)
            onRead?.Invoke();
        else if (error.Equals(MessagesConst.OPEN_TRANSACTION_ERROR, StringComparison.OrdinalIgnoreCase))
            ShowError(MessagesConst.OPEN_TRANSACTION_ERROR, onRead, MessagesConst.WARNING_TITLE);
        else
            ShowError(GetPurchaseErrorText(error), onRead, MessagesConst.WARNING_TITLE);
    }

    static void Show(string textKey, Action onOk, Action<DialogWindow> show) =>
        Clock.NextFrame(() =>
        {
            if (IsQuiet && onOk == null)
                return;
            if (GlobalCanvas.Instance)
                show(DialogWindow.Instance);
            else
                VantorLog.LogError(
                    LogCategory.UI,
                    $"The error {textKey} could not be shown, because there is no canvas yet."
                );
        });
}
