namespace Korvo.Remote;

/// <summary>Base of the requests whose own keys are written before the id.</summary>
public abstract class RemoteRequest : IRemoteData
{
    public long ID { get; set; }
    public string DataType { get; set; }
}
