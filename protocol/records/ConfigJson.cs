namespace Korvo.Remote;

/// <summary>
/// The server configuration as it is sent after a login: the document itself, or nothing when the client has it.
/// </summary>
public sealed class ConfigJson
{
    public int hash;
    public string cache;
}
