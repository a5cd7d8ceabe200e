namespace Korvo.Game.DTO;

/// <summary>Stores a small fact with the account.</summary>
public sealed class PlayerSetCustomProperty : RemoteRequest
{
    public string Key;
    public string Value;
}
