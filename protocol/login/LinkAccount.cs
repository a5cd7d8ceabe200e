namespace Korvo.Remote;

/// <summary>Binds a further sign-in provider to the account.</summary>
public sealed class LinkAccount(CredentialType type, string code) : RemoteRequest
{
    public CredentialType Type = type;
    public string Code = code;
}
