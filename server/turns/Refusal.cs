namespace Korvo.LocalServer;

/// <summary>
/// Ends a turn that breaks a rule: nothing of it is kept, and the client gets the key of a text that says why.
/// </summary>
public sealed class Refusal(string error) : Exception(error)
{
    /// <summary>For what no honest client sends.</summary>
    public const string BadRequest = ServerError.ERROR_BAD_REQUEST;
    public const string TooMuch = "error_too_much";
    public const string ServerFull = "error_server_full";
    public const string NoRule = ServerError.ERROR_NO_RULE;

    public string Error => Message;
}
