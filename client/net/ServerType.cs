namespace Korvo.Net;

/// <summary>Which of the two game servers a request is for.</summary>
public enum ServerType
{
    meta = 0,
    battle = 1,
}
