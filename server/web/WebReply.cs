namespace Korvo.LocalServer;

using System.Text;

/// <summary>The answer to an HTTP request: a status with a body, or a file of the content folder.</summary>
public sealed record WebReply(int Status, string Type, byte[] Body, string File = null)
{
    /// <summary>Where the browser is to go on.</summary>
    public string Location { get; private init; }

    /// <summary>A secret by which the browser will be known from now on.</summary>
    public string Visit { get; init; }

    /// <param name="path">On this server.</param>
    public static WebReply GoTo(string path) => new(303, "text/plain", []) { Location = path };

    public static WebReply Of(object record) =>
        new(200, "application/json", Encoding.UTF8.GetBytes(Json.Write(record)));

    public static WebReply Error(int status, string reason) =>
        new(status, "text/plain", Encoding.UTF8.GetBytes(reason));
}
