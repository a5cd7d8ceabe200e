namespace Korvo.LocalServer;

/// <summary>Ends a request that breaks a rule: nothing of it is kept, and the client gets the error's key.</summary>
public sealed class Refusal(string error) : Exception(error)
{
    public string Error => Message;
}
