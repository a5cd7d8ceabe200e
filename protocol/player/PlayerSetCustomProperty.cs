namespace Korvo.Game.DTO;

/// <summary>Stores a value with the account, under a key that the client chooses.</summary>
public sealed class PlayerSetCustomProperty : RemoteRequest
{
    public string Key;
    public string Value;
}
