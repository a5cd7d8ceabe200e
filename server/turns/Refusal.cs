namespace Korvo.LocalServer;

/// <summary>
/// Thrown when a request breaks a rule. It undoes the whole turn, and the client gets the key of the text that explains
/// it.
/// </summary>
/// <remarks>
/// Write a new key where it is thrown, and its text in every language. Only keys that several classes use are
/// constants: here or, if the client needs to know them, in <see cref="ServerError"/>.
/// </remarks>
public sealed class Refusal(string error) : Exception(error)
{
    /// <summary>For requests that an unmodified client never sends.</summary>
    public const string BadRequest = ServerError.ERROR_BAD_REQUEST;
    public const string TooMuch = "error_too_much";
    public const string ServerFull = "error_server_full";
    public const string NoHandler = ServerError.ERROR_NO_RULE;

    public string Error => Message;
}
