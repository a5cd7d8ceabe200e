namespace Korvo.Remote;

/// <summary>The base of all replies. Used directly for replies that contain only a status.</summary>
[Discriminator("DataType")]
public class RemoteModel
{
    /// <summary>The id of the request.</summary>
    public long ID { get; set; }
    public string DataType => GetType().Name;

    /// <summary>"ok", "ignore" or the key of an error text.</summary>
    public string Error { get; set; }
    public string Body { get; set; }
}
