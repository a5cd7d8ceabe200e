namespace Korvo.LocalServer;

/// <summary>
/// Thrown when a request breaks a rule. It undoes the whole turn, and the client gets the key of the text that explains
/// it.
/// </summary>
/// <remarks>Each key needs a text in every language. Keys that the code compares are in <see cref="ServerError"/>.</remarks>
public sealed class Refusal(string error) : Exception(error)
{
    /// <summary>For requests that an unmodified client never sends.</summary>
    public const string BadRequest = ServerError.ERROR_BAD_REQUEST;
    public const string TooMuch = "error_too_much";
    public const string ServerFull = "error_server_full";
    public const string NoHandler = ServerError.ERROR_NO_RULE;

    public string Error => Message;
}
