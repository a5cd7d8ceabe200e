namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>Short ways to the map, its expeditions, the citizens who trade, and dialogues.</summary>
public static class NavigationActions
{
    extension(Driver game)
    {
        /// <summary>
        /// Opens the map as a player does it, on the mission that it chooses.
        /// </summary>
        public Driver OpenMap()
        {
            return game.OpenActivities().Tap("Campaign").Wait(1);
        }

        /// <summary>
        /// Opens the cards of all modes. The town's button leads to where one has fought last, and the cards stand as
        /// they were left.
        /// </summary>
        public Driver OpenActivities()
        {
            game.Tap("Battle");
            if (Screen.CurrentNode != "ActivitiesScreenNode")
                game.Back();
            for (int tries = 0; tries < 3 && Screen.Find("before") is [_, ..]; tries++)
                game.Tap("before").Wait(2);
            return game;
        }

        /// <summary>Opens the map on a mission, as a screen does that leads there.</summary>
        public Driver OpenMap(string mission)
        {
            game.Get<CampaignStorage>().SetMissionToSelect(mission);
            return game.SendMessage("show_map_screen_node").Wait(1);
        }

        /// <summary>
        /// Opens a trade: goes from whoever is in sight on to the next, until he stands before the one whom he looks
        /// for.
        /// </summary>
        public Driver OpenTrade(string uid)
        {
            game.Tap("ShowRequestDetails").Wait(0.5);
            bool IsFound() =>
                game.Get<CacheDataController>().GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME)?.Uid
                == uid;
            for (int others = 0; others < 10 && !IsFound(); others++)
                game.Tap("next");
            return game;
        }

        /// <summary>Asks for a material as if a recipe needed so much of it.</summary>
        public Driver RequestMaterial(string material, int count)
        {
            game.Get<FastGrindLogic>()
                .SetUnavailableItems([game.Get<ItemFactory>().GetItem(ItemType.COIN.Of(material, count), null)]);
            return game;
        }

        /// <summary>
        /// Takes all wood and ore, and what is made of them, away, and has the client plan how to get them for a
        /// recipe.
        /// </summary>
        public Driver PlanExpeditionsFor(string recipe)
        {
            game.Pair.RunTurn(turn =>
                turn.Pay([
                    .. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, turn.Account.Count(id))),
                ])
            );
            var crafts = game.WaitForIdle().Get<CraftStorage>();
            var plan = game.Get<CraftDetailedInfo.Factory>().Create();
            plan.SetCraftItem(crafts.GetRecipeData(recipe));
            plan.CollectUsedResourcesForChainCraft();
            game.Get<CacheDataController>().AddCacheData(UIConst.CRAFT_DETAILS_CACHE_NAME, plan);
            return game;
        }

        /// <summary>Until the first phrase can be tapped away.</summary>
        public Driver OpenDialog(Action<DialogController> begin)
        {
            begin(game.Get<DialogController>());
            return game.Wait(0.6).Wait(1);
        }
    }
}
