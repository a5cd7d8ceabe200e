namespace Korvo.Remote;

/// <summary>Base of every reply, and the reply itself where a status is all there is to say.</summary>
[Discriminator("DataType")]
public class RemoteModel
{
    /// <summary>The number of the request that this answers.</summary>
    public long ID { get; set; }
    public string DataType => GetType().Name;

    /// <summary>"ok", "ignore" or the key of an error text.</summary>
    public string Error { get; set; }
    public string Body { get; set; }
}
