namespace Korvo.Game.DTO;

/// <summary>Asks how far the player has come, which decides what content the client needs.</summary>
public sealed class PlayerStageDTO : RemoteRequest
{
    [JsonProperty("token")]
    public string Token = "";
}
