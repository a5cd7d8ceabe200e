namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Receives the scene in which the player starts after the login: the town or a battle.</summary>
public sealed class GameSceneLogic(AsyncDeserialize deserialize, InitialGameScene initialGameScene) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<InitialGameSceneDTO>(jsonObject, record => initialGameScene.GameScene.Value = record.Scene);
}
