namespace Korvo.Net;

using Korvo.Remote;

/// <summary>A request from the moment it is asked for until its reply has come.</summary>
public sealed class RemoteDataPackage
{
    public string EventName;
    public RemoteEventName EventNameEnum;
    public IRemoteData Data;
    public Action<RemoteModel> Callback;

    /// <summary>Unix seconds by the device's clock.</summary>
    public int SendedTime;
    public int ReSendCount;
    public ServerType ServerType;
}
