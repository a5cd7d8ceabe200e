namespace Korvo.LocalServer;

/// <summary>
/// Marks the static method that answers a request: <c>TheReply Name(Turn turn, TheRequest request)</c>.
/// Without a result the reply is a plain "ok".
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RequestAttribute(RemoteEventName name) : Attribute
{
    public RemoteEventName Name => name;

    /// <summary>The request is also answered before anybody has signed in.</summary>
    public bool IsOpen { get; init; }
}

/// <summary>
/// Marks the static method that shows a part of the player's state: <c>TheRecord Name(Turn turn)</c>.
/// Every view is pushed after the sign-in, and again whenever a request names it in <see cref="Turn.Refresh"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ViewAttribute(RemoteEventName name) : Attribute
{
    public RemoteEventName Name => name;
}
