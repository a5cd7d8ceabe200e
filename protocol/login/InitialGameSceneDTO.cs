namespace Korvo.Game.DTO;

/// <summary>Tells the client after the login where the player is: in the town, or in a battle still running.</summary>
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
