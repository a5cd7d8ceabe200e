namespace Korvo.Social;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Requests the result of a sign-in on a web page until there is one. Meanwhile, a message with a cancel button covers
/// the game.
/// </summary>
public sealed class OAuthStatusWaiter : IDisposable
{
    const string STATUS_LINK = "{0}/status?state={1}";
    const string NOT_FIND_ERROR = "message.auth_not_found";
    const string TIME_OUT_ERROR = "message.auth_time_out";
    const string SERVER_ERROR = "message.auth_error";
    const float REQUEST_INTERVAL = 1;

    bool _isActive;
    string _authServerPath;
    string _sessionId;
    HttpCall _statusRequest;
    IDisposable _requestInterval;
    IDisposable _message;

    /// <summary>
    /// Raised when the sign-in has ended. The first value is true if the player is signed in. The second is the key of
    /// the error, which is empty if the player has cancelled.
    /// </summary>
    public event Action<bool, string> OnOAuthComplete;

    public void StartStatusWaiter(string authServerPath, string sessionId)
    {
        _authServerPath = authServerPath;
        _sessionId = sessionId;
        _isActive = true;
        _message = DialogWindow.Instance.ShowMessageWithCancel(
            MessagesConst.WARNING_TITLE,
            "message.auth_wait",
            Cancel
        );
        Device.FocusChanged += OnFocusChanged;
        // Also requests the status without a change of the focus: if the browser opens beside the game, the focus may
        // never change.
        RequestLater();
    }

    /// <summary>Stops waiting, without a result.</summary>
    public void StopStatusWaiter()
    {
        if (!_isActive)
            return;
        _isActive = false;
        Device.FocusChanged -= OnFocusChanged;
        Abort();
        _message.Dispose();
    }

    /// <summary>Cancels the running sign-in, if there is one. No message is shown.</summary>
    public void Cancel()
    {
        if (_isActive)
            Complete(isSuccess: false, error: "");
    }

    void Complete(bool isSuccess, string error)
    {
        StopStatusWaiter();
        OnOAuthComplete?.Invoke(isSuccess, error);
    }

    /// <summary>Requests the status now instead of after the interval.</summary>
    public void GetAdditionalRequest()
    {
        if (!_isActive)
            return;
        Abort();
        RequestStatus();
    }

    // Only disposed by a restart or the end of the game, which also clear Device.FocusChanged and remove the message.
    public void Dispose() => Abort();

    void Abort()
    {
        _requestInterval?.Dispose();
        _statusRequest?.Abort();
        _statusRequest = null;
    }

    /// <summary>
    /// Requests the status at once when the player returns from the browser, without the rest of the interval.
    /// </summary>
    void OnFocusChanged(bool isFocused)
    {
        if (!isFocused)
            return;
        Device.FocusChanged -= OnFocusChanged;
        RequestStatus();
    }

    void RequestLater() => _requestInterval = Clock.After(REQUEST_INTERVAL, RequestStatus, unscaled: true);

    void RequestStatus()
    {
        if (_statusRequest != null)
            return;
        _requestInterval?.Dispose();
        VantorLog.Log(LogCategory.SOCIAL, "Get auth status");
        string url = string.Format(CultureInfo.InvariantCulture, STATUS_LINK, _authServerPath, _sessionId);
        _statusRequest = AsyncServices.Http.Send(
            new HttpCall { Url = url, Timeout = TimeSpan.FromSeconds(30) },
            OnStatusReceived
        );
    }

    void OnStatusReceived(HttpReply reply)
    {
        _statusRequest = null;
        if (!reply.IsSuccess || Json.ReadOrNull<OAuthStatus>(reply.Text) is not { } answer)
        {
            Complete(isSuccess: false, SERVER_ERROR); // The player can sign in again.
            return;
        }
        switch (answer.Status)
        {
            case StatusProgress.in_progress:
                RequestLater();
                break;
            case StatusProgress.complete or StatusProgress.confirmation_send or StatusProgress.registration_complete:
                Complete(isSuccess: true, error: "");
                break;
            case StatusProgress.not_found:
                Complete(isSuccess: false, NOT_FIND_ERROR);
                break;
            case StatusProgress.time_out:
                Complete(isSuccess: false, TIME_OUT_ERROR);
                break;
            default:
                break; // The status is missing or unknown. The message stays until the player cancels.
        }
    }

    sealed class OAuthStatus
    {
        public StatusProgress? Status;
    }

    enum StatusProgress
    {
        not_found,
        in_progress,
        complete,
        time_out,
        confirmation_send,
        registration_complete,
    }
}
