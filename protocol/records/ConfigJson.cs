namespace Korvo.Remote;

/// <summary>The configuration, sent after a login. The text is empty if the client's copy is still current.</summary>
public sealed class ConfigJson
{
    public int hash;
    public string cache;
}
