namespace Korvo.LocalServer;

using System.Text;

/// <summary>The answer to an HTTP request: a status with a body, or a file of the content folder.</summary>
public sealed record WebReply(int Status, string Type, byte[] Body, string? File = null)
{
    /// <summary>Where the browser is to go on.</summary>
    public string? Location { get; private init; }

    /// <summary>A secret by which the browser will be known from now on.</summary>
    public string? Visit { get; init; }

    /// <summary>A secret by which the browser will be known for a year.</summary>
    public string? Browser { get; init; }

    /// <summary>What must be done before there is an answer; null if this is one.</summary>
    public Func<Func<WebReply>>? Work { get; private init; }

    /// <summary>How soon the work is begun when many wait.</summary>
    public WorkPriority Priority { get; private init; }

    /// <summary>
    /// An answer that takes long to work out, such as one that hangs on a password. The work must not touch the game,
    /// which goes on meanwhile; what it returns gives the answer.
    /// </summary>
    public static WebReply After(Func<Func<WebReply>> work, WorkPriority pace) =>
        new(0, "", []) { Work = work, Priority = pace };

    /// <param name="path">On this server.</param>
    public static WebReply GoTo(string path) => new(303, "text/plain", []) { Location = path };

    public static WebReply Of(object record) =>
        new(200, "application/json", Encoding.UTF8.GetBytes(Json.Write(record)));

    public static WebReply Error(int status, string reason) =>
        new(status, "text/plain", Encoding.UTF8.GetBytes(reason));
}

/// <summary>How soon work is begun for whoever asks for it.</summary>
public enum WorkPriority
{
    Usual,

    /// <summary>Before all others.</summary>
    First,

    /// <summary>One after another, with a pause between them.</summary>
    Slow,
}
