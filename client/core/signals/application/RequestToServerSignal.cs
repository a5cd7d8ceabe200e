namespace Korvo.Core.Signals;

using Korvo.Net;
using Korvo.Remote;

/// <summary>A request has gone to the server, or its reply has come.</summary>
public sealed class RequestToServerSignal : IGameSignal
{
    public enum RequestStates
    {
        Started = 0,
        Finished = 1,
    }

    public RequestStates RequestState;
    public RemoteEventName RequestName;

    /// <summary>The request itself, the same in both.</summary>
    public RemoteDataPackage Package;

    /// <summary>The reply has come, and is no refusal.</summary>
    public bool IsOk;
}
