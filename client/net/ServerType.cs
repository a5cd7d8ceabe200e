namespace Korvo.Net;

/// <summary>The game server that receives a request.</summary>
public enum ServerType
{
    meta = 0,
    battle = 1,
}
