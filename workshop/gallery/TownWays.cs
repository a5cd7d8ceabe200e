/*
 * Reaches the same kind of screen by tapping visible labels in a chain, where each tap needs the
 * screen that the one before it opened. The level-up entry has nothing to tap, so it builds the
 * data and sends the event itself.
 */
namespace Korvo.Workshop;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

sealed class TownWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["BaseBuildingScreenNode"] = game => game.Tap("Forge"),
        ["TownHallScreenNode"] = game => game.Tap("Town hall").Tap("Workers"),
        ["WorkerDetailsPopupNode"] = game => game.Tap("Town hall").Tap("Workers").Tap("face_worker_1"),
        ["MasterDetailsPopupNode"] = game => game.Tap("Forge").Tap("master"),
        // The late player has no level left to reach.
        ["PlayerLevelUpPopupNode"] = game =>
        {
            var level = new PlayerLevelUpDto
            {
                Level = 3, Reward = [new() { Types = ItemType.COIN, Subtypes = ItemType.COIN, TemplateId = "soft", Count = 150 }]
            };
            GameEventMessage.SendEvent("PlayerLevelUp", data: game.Get<PlayerLevelUpData.PlayerLevelUpDataFactory>().Create(level), isBuffered: true);
            // Lets the game come to rest after the event, before the caller goes on.
            game.Rest();
        },
    };
}
