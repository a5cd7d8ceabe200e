namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;

// Hides all hints while the server handles a request that the player was shown how to make. Otherwise the same hint
// would appear again.
public abstract partial class UberTutorialUnit
{
    const double LongestWait = 30;

    /// <summary>The timeout for the server's reply. Null if the tutorial does not wait for one.</summary>
    IDisposable _patience;

    /// <summary>The requests that the player sends when he follows the hints.</summary>
    protected virtual RemoteEventName[] _requestsOfSteps => [];

    void FollowRequest(RequestToServerSignal signal)
    {
        if (!_requestsOfSteps.Contains(signal.RequestName))
            return;
        if (signal.RequestState == RequestToServerSignal.RequestStates.Finished)
        {
            GoOn();
            return;
        }
        EndPatience();
        _patience = Clock.After(LongestWait, GoOn, unscaled: true);
        HideHighlight();
    }

    /// <summary>The reply has been lost with the connection.</summary>
    void OnReconnected(FastReconnectCompleteSignal signal) => GoOn();

    void GoOn()
    {
        if (_patience == null)
            return;
        EndPatience();
        FollowScreen();
    }

    void EndPatience()
    {
        _patience?.Dispose();
        _patience = null;
    }
}
