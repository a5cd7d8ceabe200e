namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Learns after the login whether the player is in the town or in a battle.</summary>
public sealed class GameSceneLogic(AsyncDeserialize deserialize, InitialGameScene initialGameScene) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<InitialGameSceneDTO>(jsonObject, record => initialGameScene.GameScene.Value = record.Scene);
}
