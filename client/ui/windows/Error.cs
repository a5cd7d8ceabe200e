namespace Korvo.ErrorService;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Tells the player that something has failed. It can be called from anywhere: the message comes one frame later.
/// </summary>
public static class Error
{
    /// <summary>
    /// While requests go out that the player has not made, messages that only tell him something are left to the log.
    /// </summary>
    public static bool IsQuiet { get; set; }

    /// <param name="body">The key of the error's text.</param>
    public static void ShowError(string body, Action onErrorHandler = null, string title = "") =>
        Show(body, onErrorHandler, dialog => dialog.ShowError(title, body, onErrorHandler));

    /// <summary>Tells the player why the server has refused a request, and notes it in the log.</summary>
    /// <returns>False, and nothing happens, if the server has not refused.</returns>
    public static bool ShowRefusal(RemoteModel reply, LogCategory category)
    {
        if (reply.Error == ServerError.OK)
            return false;
        VantorLog.LogError(category, reply.Error);
        ShowError(reply.Error);
        return true;
    }

    /// <summary>Without the code by which those who help the player find his game.</summary>
    public static void ShowLightError(string body, Action onErrorHandler = null, string title = "") =>
        Show(body, onErrorHandler, dialog => dialog.ShowLightError(title, body, onErrorHandler));

    /// <summary>For a message whose answer alone leads on. It comes again after any that has taken its place.</summary>
    /// <returns>Takes it away.</returns>
    public static IDisposable ShowUntilAnswered(string body, Action onAnswered)
    {
        var canvas = GlobalCanvas.Instance; // A new start takes it away, and this with it.
        var message = new CompositeDisposable();
        message.Add(Clock.Next(Tell, canvas));
        message.Add(Clock.Every(0, Follow, canvas));
        return message;

        void Tell() => message.Add(DialogWindow.Instance.ShowError("", body, Answer));

        void Follow()
        {
            if (!DialogWindow.IsAnyShowed && UiInput.Enabled)
                Tell();
        }

        void Answer()
        {
            message.Dispose();
            onAnswered();
        }
    }

    /// <summary>Why a purchase has failed.</summary>
    /// <param name="error">A key if it is the game's error; the payment service has words of its own.</param>
    static string DescribePurchase(string error) =>
        "message.error_purchasing_error".Translate(error.Translate(showUnfoundKey: false).TrimEnd());

    /// <summary>Says why a purchase has failed, unless the player has called it off himself.</summary>
    /// <param name="onRead">Comes in either case.</param>
    public static void ShowPurchaseError(string error, Action onRead = null)
    {
        if (error.Contains("cancel", StringComparison.OrdinalIgnoreCase))
            onRead?.Invoke();
        else if (error.Equals(MessagesConst.OPEN_TRANSACTION_ERROR, StringComparison.OrdinalIgnoreCase))
            ShowError(MessagesConst.OPEN_TRANSACTION_ERROR, onRead, MessagesConst.WARNING_TITLE);
        else
            ShowError(DescribePurchase(error), onRead, MessagesConst.WARNING_TITLE);
    }

    static void Show(string body, Action onErrorHandler, Action<DialogWindow> show) =>
        Clock.Next(() =>
        {
            if (IsQuiet && onErrorHandler == null)
                return;
            if (GlobalCanvas.Instance)
                show(DialogWindow.Instance);
            else
                VantorLog.LogError(LogCategory.UI, $"There is no canvas yet to show the error {body}.");
        });
}
