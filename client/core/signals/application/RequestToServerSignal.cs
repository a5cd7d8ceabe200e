namespace Korvo.Core.Signals;

using Korvo.Net;
using Korvo.Remote;

/// <summary>A request was sent to the server, or its reply has arrived.</summary>
public sealed class RequestToServerSignal : IGameSignal
{
    public enum RequestStates
    {
        Started = 0,
        Finished = 1,
    }

    public RequestStates RequestState;
    public RemoteEventName RequestName;

    /// <summary>The request. The signal for the reply contains the same object.</summary>
    public RemoteDataPackage Package;

    /// <summary>Whether the reply has arrived and contains no error.</summary>
    public bool IsOk;
}
