namespace Korvo.Protocol;

/// <summary>A frame that breaks the rules of the socket protocol.</summary>
public sealed class SocketProtocolError(string message, Exception inner = null) : Exception(message, inner)
{
    /// <summary>Enough of a bad text to recognise it, since it may be as long as its sender liked.</summary>
    public static string Excerpt(string text) => text?.Length > 200 ? text[..200] + "…" : text;
}
