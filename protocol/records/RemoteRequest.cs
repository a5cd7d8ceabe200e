namespace Korvo.Remote;

/// <summary>The base of requests that write their own members before the id and type.</summary>
public abstract class RemoteRequest : IRemoteData
{
    public long ID { get; set; }
    public string DataType { get; set; }
}
