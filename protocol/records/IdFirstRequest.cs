namespace Korvo.Remote;

/// <summary>Base of the requests whose id is written first.</summary>
public abstract class IdFirstRequest : IRemoteData
{
    [JsonProperty(Order = -2)]
    public long ID { get; set; }

    [JsonProperty(Order = -2)]
    public string DataType { get; set; }
}
