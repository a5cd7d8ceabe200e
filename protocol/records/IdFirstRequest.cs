namespace Korvo.Remote;

/// <summary>The base of requests that write the id and type before their own members.</summary>
public abstract class IdFirstRequest : IRemoteData
{
    [JsonProperty(Order = -2)]
    public long ID { get; set; }

    [JsonProperty(Order = -2)]
    public string DataType { get; set; }
}
