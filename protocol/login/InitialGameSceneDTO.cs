namespace Korvo.Game.DTO;

/// <summary>Sent after the login: whether the player is in the town, or in a battle that is still running.</summary>
public sealed class InitialGameSceneDTO
{
    [JsonProperty("scene")]
    public GameScene Scene;
}

public enum GameScene
{
    NONE = 0,
    BATTLE = 1,
    TOWN = 2,
}
