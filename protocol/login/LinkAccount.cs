namespace Korvo.Remote;

/// <summary>Links the account to another sign-in provider.</summary>
public sealed class LinkAccount(CredentialType type, string code) : RemoteRequest
{
    public CredentialType Type = type;
    public string Code = code;
}
