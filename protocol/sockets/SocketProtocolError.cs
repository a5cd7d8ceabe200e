namespace Korvo.Protocol;

/// <summary>A frame that breaks the rules of the socket protocol.</summary>
public sealed class SocketProtocolError(string message, Exception inner = null) : Exception(message, inner)
{
    /// <summary>The beginning of an invalid text, because the text can be of any length.</summary>
    public static string GetExcerpt(string text) => text?.Length > 200 ? text[..200] + "…" : text;
}
