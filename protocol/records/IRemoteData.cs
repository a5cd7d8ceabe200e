namespace Korvo.Remote;

/// <summary>What every request has: the number that its reply repeats, and a type, which is always "data" when sent.</summary>
public interface IRemoteData
{
    long ID { get; set; }
    string DataType { get; set; }
}

/// <summary>Base of the requests whose own keys are written before the id.</summary>
public abstract class RemoteRequest : IRemoteData
{
    public long ID { get; set; }
    public string DataType { get; set; }
}

/// <summary>Base of the requests whose id is written first.</summary>
public abstract class IdFirstRequest : IRemoteData
{
    [JsonProperty(Order = -2)] public long ID { get; set; }
    [JsonProperty(Order = -2)] public string DataType { get; set; }
}
