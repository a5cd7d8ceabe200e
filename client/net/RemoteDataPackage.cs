namespace Korvo.Net;

using Korvo.Remote;

/// <summary>A request, stored until its reply arrives.</summary>
public sealed class RemoteDataPackage
{
    public string EventName;
    public RemoteEventName EventNameEnum;
    public IRemoteData Data;
    public Action<RemoteModel> Callback;

    /// <summary>In Unix seconds, by the device's clock.</summary>
    public int SendedTime;
    public int ReSendCount;
    public ServerType ServerType;
}
