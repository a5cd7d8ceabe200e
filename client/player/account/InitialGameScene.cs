namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>The scene that the game opens first; NONE until the server has sent it.</summary>
public sealed class InitialGameScene
{
    public readonly SpecialReactiveProperty<GameScene> GameScene = new(DTO.GameScene.NONE);
}
