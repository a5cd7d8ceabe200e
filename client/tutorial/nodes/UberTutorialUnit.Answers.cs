namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;

// Hides all hints while the server handles a request that the player was shown how to make. Otherwise the same hint
// would appear again.
public abstract partial class UberTutorialUnit
{
    const double ReplyTimeout = 30;

    /// <summary>The timeout for the server's reply. Null if the tutorial does not wait for one.</summary>
    IDisposable _replyTimeout;

    /// <summary>The requests that the player sends when he follows the hints.</summary>
    protected virtual RemoteEventName[] _requestsOfSteps => [];

    void OnRequestToServer(RequestToServerSignal signal)
    {
        if (!_requestsOfSteps.Contains(signal.RequestName))
            return;
        if (signal.RequestState == RequestToServerSignal.RequestStates.Finished)
        {
            ContinueHints();
            return;
        }

        StopReplyTimeout();
        _replyTimeout = Clock.After(ReplyTimeout, ContinueHints, unscaled: true);
        HideHighlight();
    }

    /// <summary>The reply has been lost with the connection.</summary>
    void OnReconnected(FastReconnectCompleteSignal signal) => ContinueHints();

    void ContinueHints()
    {
        if (_replyTimeout == null)
            return;
        StopReplyTimeout();
        HandleCurrentScreen();
    }

    void StopReplyTimeout()
    {
        _replyTimeout?.Dispose();
        _replyTimeout = null;
    }
}
