namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>Shortcuts to the map, its expeditions, the trades with citizens, and dialogues.</summary>
public static class NavigationActions
{
    extension(Driver game)
    {
        /// <summary>Opens the map like a player. The map itself selects the mission.</summary>
        public Driver OpenMap()
        {
            return game.OpenActivitiesScreen().Tap("Campaign").Wait(1);
        }

        /// <summary>
        /// Opens the screen with all modes, and scrolls to the first one. The town's button can lead to the last
        /// battle's mode instead, and the screen keeps its scroll position.
        /// </summary>
        public Driver OpenActivitiesScreen()
        {
            game.Tap("Battle");
            if (Screen.CurrentNode != "ActivitiesScreenNode")
                game.GoBack();

            // The left arrow, which disappears at the first mode.
            for (int tries = 0; tries < 3 && Driver.IsVisible("before"); tries++)
                game.Tap("before").Wait(2);
            return game;
        }

        /// <summary>Opens the map with this mission selected, as other screens do.</summary>
        public Driver OpenMap(string mission)
        {
            game.GetService<CampaignStorage>().SetMissionToSelect(mission);
            return game.SendUiMessage("show_map_screen_node").Wait(1);
        }

        /// <summary>Opens a trade with a citizen, by going through all trades until it is found.</summary>
        public Driver OpenTrade(string tradeId)
        {
            game.Tap("ShowRequestDetails").Wait(0.5);
            bool IsFound() =>
                game.GetService<CacheDataController>()
                    .GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME)
                    ?.Uid == tradeId;
            for (int others = 0; others < 10 && !IsFound(); others++)
                game.Tap("next");
            return game;
        }

        /// <summary>
        /// Makes the client believe that this much of a material was missing for the last craft. The popup for
        /// expeditions then offers to collect it.
        /// </summary>
        public Driver FakeMissingMaterial(string material, int count)
        {
            var missingItem = game.GetService<ItemFactory>().GetItem(ItemType.COIN.Of(material, count));
            game.GetService<FastGrindLogic>().SetUnavailableItems([missingItem]);
            return game;
        }

        /// <summary>
        /// Removes all wood and ore, and what is made of them. Then lets the client plan how to get the materials for a
        /// recipe. The windows for crafts and expeditions read this plan from the cache.
        /// </summary>
        public Driver PlanMissingMaterials(string recipe)
        {
            game.Pair.RunTurn(turn =>
                turn.Pay([
                    .. "wood ore plank ingot"
                        .Split(' ')
                        .Select(id => ItemType.COIN.Of(id, turn.Account.CountItems(id))),
                ])
            );

            var crafts = game.WaitForIdle().GetService<CraftStorage>();
            var plan = game.GetService<CraftDetailedInfo.Factory>().Create();
            plan.SetCraftItem(crafts.GetRecipeData(recipe));
            plan.CollectUsedResourcesForChainCraft();
            game.GetService<CacheDataController>().AddCacheData(UIConst.CRAFT_DETAILS_CACHE_NAME, plan);
            return game;
        }

        /// <summary>Starts a dialogue, and waits until its first phrase can be tapped away.</summary>
        public Driver OpenDialog(Action<DialogController> start)
        {
            start(game.GetService<DialogController>());
            return game.Wait(1.6);
        }
    }
}
