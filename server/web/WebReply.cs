namespace Korvo.LocalServer;

using System.Text;

/// <summary>The reply to an HTTP request: a status with a body, or with a file of the content folder.</summary>
public sealed record WebReply(int Status, string Type, byte[] Body, string? File = null)
{
    /// <summary>The address of a redirect.</summary>
    public string? Location { get; private init; }

    /// <summary>The new secret that identifies the session of the browser; null if it stays the same.</summary>
    public string? SessionSecret { get; init; }

    /// <summary>The new secret that identifies the browser for a year; null if it stays the same.</summary>
    public string? BrowserSecret { get; init; }

    /// <summary>Slow work that must be done before there is a reply; null if this is the reply.</summary>
    public Func<Func<WebReply>>? Work { get; private init; }

    /// <summary>The priority of <see cref="Work"/>.</summary>
    public WorkPriority Priority { get; private init; }

    /// <summary>
    /// A reply that needs slow work, such as hashing a password. The work runs beside the game and must not touch it.
    /// The function that it returns creates the reply.
    /// </summary>
    public static WebReply Defer(Func<Func<WebReply>> work, WorkPriority priority) =>
        new(Status: 0, Type: "", Body: []) { Work = work, Priority = priority };

    /// <param name="path">A path on this server.</param>
    public static WebReply Redirect(string path) => new(303, "text/plain", []) { Location = path };

    public static WebReply FromRecord(object record) =>
        new(200, "application/json", Encoding.UTF8.GetBytes(Json.Write(record)));

    public static WebReply Error(int status, string reason) =>
        new(status, "text/plain", Encoding.UTF8.GetBytes(reason));
}

/// <summary>The order in which slow work starts.</summary>
public enum WorkPriority
{
    Normal,

    High,

    /// <summary>One after the other, with a pause after each.</summary>
    Throttled,
}
