namespace Korvo.Engine;

/// <summary>The result of an HTTP request: a status and a body, or an error.</summary>
public sealed record HttpReply(int Status, byte[] Body, string Error = null)
{
    public bool IsSuccess => Error == null && Status is >= 200 and < 300;

    /// <summary>True if the server did not reply, for example because of a timeout.</summary>
    public bool HasNoReply => Status == 0;

    /// <summary>The error message. Empty if the request was successful.</summary>
    public string ErrorMessage => IsSuccess ? "" : Error ?? $"HTTP status {Status}";

    /// <summary>Creates the error for a request without a reply.</summary>
    internal static HttpReply CreateNoReplyError(string error) => new(Status: 0, Body: null, error);

    /// <summary>Creates the error for a reply that is longer than <see cref="HttpCall.MaxReplyBytes"/>.</summary>
    internal static HttpReply CreateTooLongError(int status, HttpCall call) =>
        new(status, Body: null, $"the reply is longer than {call.MaxReplyBytes} bytes");

    public string Text => Body == null ? "" : System.Text.Encoding.UTF8.GetString(Body);
}
