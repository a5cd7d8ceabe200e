namespace Korvo.Social;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Asks the sign-in service how a sign-in on its web page has gone, while a message with a way out covers the game.
/// </summary>
public sealed class OAuthStatusWaiter : IDisposable
{
    const string STATUS_LINK = "{0}/status?state={1}";
    const string NOT_FIND_ERROR = "message.auth_not_found";
    const string TIME_OUT_ERROR = "message.auth_time_out";
    const string SERVER_ERROR = "message.auth_error";
    const float REQUEST_INTERVAL = 1;

    enum StatusProgress
    {
        not_found,
        in_progress,
        complete,
        time_out,
        confirmation_send,
        registration_complete,
    }

    sealed class OAuthStatus
    {
        public StatusProgress Status = (StatusProgress)(-1);
    }

    bool _isActive;
    string _authServerPath;
    string _sessionId;
    HttpCall _statusRequest;
    IDisposable _requestInterval;
    IDisposable _message;

    /// <summary>
    /// Tells whether the player is signed in, and if not, the key of the reason; an empty one when he has given up.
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
            GiveUp
        );
        Device.FocusChanged += OnFocusChanged;
        // The browser may open beside the game, which then never loses the focus.
        RequestLater();
    }

    public void StopStatusWaiter()
    {
        if (!_isActive)
            return;
        _isActive = false;
        Device.FocusChanged -= OnFocusChanged;
        Abort();
        _message.Dispose();
    }

    /// <summary>Ends a sign-in that runs, without a message.</summary>
    public void GiveUp()
    {
        if (_isActive)
            OnOAuthComplete?.Invoke(false, "");
    }

    /// <summary>Asks at once.</summary>
    public void GetAdditionalRequest()
    {
        if (!_isActive)
            return;
        Abort();
        RequestStatus();
    }

    public void Dispose() => Abort();

    void Abort()
    {
        _requestInterval?.Dispose();
        _statusRequest?.Abort();
        _statusRequest = null;
    }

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
        _statusRequest = Lanes.Http.Send(new HttpCall { Url = url, Timeout = TimeSpan.FromSeconds(30) }, Answered);
    }

    void Answered(HttpReply reply)
    {
        _statusRequest = null;
        if (!reply.IsSuccess || Json.ReadOrNull<OAuthStatus>(reply.Text) is not { } answer)
        {
            OnOAuthComplete?.Invoke(false, SERVER_ERROR);
            return;
        }
        switch (answer.Status)
        {
            case StatusProgress.in_progress:
                RequestLater();
                break;
            case StatusProgress.complete or StatusProgress.confirmation_send or StatusProgress.registration_complete:
                OnOAuthComplete?.Invoke(true, "");
                break;
            case StatusProgress.not_found:
                OnOAuthComplete?.Invoke(false, NOT_FIND_ERROR);
                break;
            case StatusProgress.time_out:
                OnOAuthComplete?.Invoke(false, TIME_OUT_ERROR);
                break;
        }
    }
}
