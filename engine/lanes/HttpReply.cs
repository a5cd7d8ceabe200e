namespace Korvo.Engine;

/// <summary>How an HTTP request ended: a status and body, or the reason why there is none.</summary>
public sealed record HttpReply(int Status, byte[] Body, string Error = null)
{
    public bool IsSuccess => Error == null && Status is >= 200 and < 300;

    /// <summary>Nobody has answered.</summary>
    public bool IsMissing => Status == 0;

    /// <summary>Why there is no answer to use; empty after a success.</summary>
    public string Problem => IsSuccess ? "" : Error ?? $"HTTP status {Status}";

    /// <summary>For an answer that does not end where it should.</summary>
    internal static HttpReply TooLong(int status, HttpCall call) =>
        new(status, null, $"the answer is longer than {call.Most} bytes");

    public string Text => Body == null ? "" : System.Text.Encoding.UTF8.GetString(Body);
}
