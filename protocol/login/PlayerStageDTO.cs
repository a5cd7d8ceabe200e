namespace Korvo.Game.DTO;

/// <summary>Requests the player's stage in the game, which decides what content the client downloads.</summary>
public sealed class PlayerStageDTO : RemoteRequest
{
    [JsonProperty("token")]
    public string Token = "";
}
