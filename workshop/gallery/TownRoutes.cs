/*
 * Leads a driver to the building screens and popups of the town. The routes to buildings go
 * through EnterBuilding, which finds the house by its type and sends a select message with its ID;
 * further taps then continue on the screen that this opens. The level-up popup has no building, so
 * its route sends a game event with made-up data.
 */
namespace Korvo.Workshop;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using static Korvo.Const.HousesConst;
using static Korvo.Const.UIEvents.UIEventsName;

static class TownSetup
{
    extension(Driver game)
    {
        /// <summary>Opens a building like a tap on it, even if a citizen stands in front of it.</summary>
        public Driver EnterBuilding(string houseType) =>
            game.SendUiMessage($"{HOUSE_SELECT}@{game.GetService<PlayerHouses>().GetHouseByType(houseType).ID}");
    }
}

sealed class TownRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["BaseBuildingScreenNode"] = game => game.EnterBuilding(FORGE_HOUSE),
            ["TownHallScreenNode"] = game => game.EnterBuilding(TOWN_HALL_HOUSE).Tap("Workers"),
            ["WorkerDetailsPopupNode"] = game =>
                game.EnterBuilding(TOWN_HALL_HOUSE).Tap("Workers").Tap("face_worker_1"),
            ["MasterDetailsPopupNode"] = game => game.EnterBuilding(FORGE_HOUSE).Tap("master"),
            // Fakes a new level, because the player of the late game has already reached all of them.
            ["PlayerLevelUpPopupNode"] = game =>
            {
                // Level 3 and the 150 coins are only handed to the factory, whose result becomes
                // the event's data.
                var level = new PlayerLevelUpDto
                {
                    Level = 3,
                    Reward =
                    [
                        new()
                        {
                            Types = ItemType.COIN,
                            Subtypes = ItemType.COIN,
                            TemplateId = "soft",
                            Count = 150,
                        },
                    ],
                };
                GameEventMessage.SendEvent(
                    "PlayerLevelUp",
                    data: game.GetService<PlayerLevelUpData.PlayerLevelUpDataFactory>().Create(level),
                    isBuffered: true
                );
                // Keeps the route from ending before the game has settled after the event.
                game.WaitForIdle();
            },
        };
}
