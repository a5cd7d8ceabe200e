namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;

// The player has done as he was shown, and the server has not answered yet: until then he is shown nothing, least of all
// the same step again.
public abstract partial class UberTutorialUnit
{
    const double LongestWait = 30;

    /// <summary>Null while no answer is awaited.</summary>
    IDisposable _patience;

    /// <summary>What the steps that are shown ask the server for.</summary>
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

    /// <summary>An answer that was on its way is lost.</summary>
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
